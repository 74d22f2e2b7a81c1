#include "kest/display/maintenance/calibration/accelcalpage.h"

#include "kest/display/draw/layout.h"
#include "kest/display/maintenance/pages/actionkey.h"

AccelCalPage accelCalPage;

static ActionKey calibrateAccelsKey({ 'A', "Calibrate", "Accels", [] { accelCalController.Start(); } });

constexpr float textColumn = -22, resultColumn = 22;

void AccelCalPage::Layout() { grid = PageGrid::For(0.06f * GetLayoutUnit(), 2); }

void AccelCalPage::AddKeys() { AddKey(calibrateAccelsKey); }

void AccelCalPage::DrawContents()
{
    accelCalController.Step();
    DrawInstructions();
    DrawCountdown();
    DrawStatus();
}

void AccelCalPage::DrawInstructions()
{
    constexpr char placeIt[] = "With a digital inclinometer placed on top of the PFD, as shown";
    constexpr char levelIt[] = "the inclinometer is within 0.1° of level.";
    const struct {
        float row;
        const char* text;
        Color colour = Color::White;
    } lines[] = {
        { -0.5f, placeIt },
        { -1.5f, "in the calibration guidelines position A, shim the chassis until" },
        { -2.5f, levelIt },
        { -3.9f, placeIt },
        { -4.9f, "in the calibration guidelines position B, shim the chassis until" },
        { -5.9f, levelIt },
        { -8.3f, "Time Remaining:", Color::Yellow },
        { -10.7f, "Press the \"Calibrate Accels\" button when both values" },
        { -11.7f, "are within 0.1° of level." },
        { -12.7f, "DO NOT MOVE PFD UNTIL CALIBRATION IS COMPLETE.", Color::Yellow },
    };
    PageText text = PageText::Bold(grid.fontSize);
    text.Centre(-2 * grid.column, 2 * grid.row, "Accelerometer Calibration");
    for (const auto& line : lines)
        text.Write(textColumn * grid.column, line.row * grid.row, line.text, line.colour);
}

void AccelCalPage::DrawCountdown()
{
    if (!accelCalController.IsIdle()) {
        int seconds = int(accelCalController.GetCountdown());
        PageText::Regular(grid.fontSize + 20)
            .Write(resultColumn * grid.column, -8.6f * grid.row,
                ShortText("%2d:%02d", seconds / 60, seconds % 60), Color::Yellow, TextRenderer::Right);
    }
    GraphicsContext screen;
    screen.ResetTransform();
    screen.SetColor(Color::Yellow);
    DrawOutline(screen, Edges { 140, 660, 255, 295 });
}

void AccelCalPage::DrawStatus()
{
    const AccelCalController& procedure = accelCalController;
    PageText bold = PageText::Bold(grid.fontSize);
    float x = textColumn * grid.column, y = -13.7f * grid.row;
    auto result = [&](const char* text, Color colour) {
        PageText::Regular(grid.fontSize)
            .Write(resultColumn * grid.column, y, text, colour, TextRenderer::Right);
    };

    if (procedure.IsRefused())
        bold.Write(x, y, "Calibration must be performed on a bench.", Color::Yellow);
    else if (procedure.IsUnderway())
        bold.Write(x, y, "IRU calibration underway.");

    if (procedure.IsWaiting()) {
        result("Standby...", Color::Yellow);
    } else if (procedure.IsDone()) {
        result("Done", Color::Yellow);
        bold.Write(x, y - grid.row, "Calibration was successful.", Color::Yellow);
    } else if (procedure.IsFailed()) {
        result("Failed", Color::Red);
    }
}
