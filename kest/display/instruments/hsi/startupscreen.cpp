#include "kest/display/instruments/hsi/startupscreen.h"

#include "kest/display/draw/layout.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/instruments/tasks/navdisplaytask.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

#include <ranges>

using enum AdahrsSection::State;

constexpr int warmUpLimit = 120, stopLimit = 180, tail = 2; // seconds

constexpr Corner centre { hsiArea.CentreX(), 0.58f * hsiArea.top };
constexpr float halfWidth = 183, halfHeight = 84;

static int SecondsLeft() { return ToInt32(Finite(navClients.countdown.GetSeconds())); }

static int Cycles(int seconds)
{
    int period = navDisplayTask.GetPeriod();
    return period ? seconds * (1000 / period) : seconds;
}

static void CountDown(int& cycles) { cycles -= cycles > 0; }

void AhrsStartupScreen::Layout() { textSize = 0.16f * GetLayoutUnit(); }

AhrsStartupScreen::Phase AhrsStartupScreen::CurrentPhase()
{
    int state = navClients.countdown.GetState(), seconds = SecondsLeft();
    if (state == Starting)
        return Phase::standby;
    if (state == InitialAlignment)
        return Phase::stationary;
    if (seconds <= 0)
        return Phase::over;
    if (state == Aligning)
        return seconds > 45 ? Phase::warmingUp : seconds >= 40 ? Phase::awaitingStop : Phase::finalAlignment;
    return state == QuickRestart ? Phase::quickRestart : Phase::other;
}

void AhrsStartupScreen::UpdateVisibility()
{
    visible = false;
    Phase phase = CurrentPhase();
    bool aligning = phase != Phase::over && phase != Phase::other;
    visible = (aligning || !finalDone) && adahrs.GetSelectedUnit() != OtherUnit;
}

void AhrsStartupScreen::Update()
{
    try {
        UpdateVisibility();
        switch (CurrentPhase()) {
        case Phase::standby:
            stopLeft = Cycles(stopLimit);
            warmUpLeft = Cycles(warmUpLimit);
            break;
        case Phase::warmingUp:
            CountDown(warmUpLeft);
            break;
        case Phase::awaitingStop:
            CountDown(stopLeft);
            break;
        case Phase::finalAlignment:
            stopLeft = Cycles(stopLimit);
            warmUpLeft = 0;
            BeginFinalAlignment();
            break;
        case Phase::over:
            CountDownTail();
            break;
        default:
            break;
        }
    } catch (const Bel::Client::Exception&) {
        // Without a countdown there is no screen.
    }
}

void AhrsStartupScreen::BeginFinalAlignment()
{
    finalDone = false;
    tailLeft = Cycles(tail);
}

void AhrsStartupScreen::CountDownTail()
{
    if (tailLeft > 0) {
        tailLeft--;
        return;
    }
    finalDone = true;
    tailLeft = Cycles(tail);
}

void AhrsStartupScreen::Draw()
{
    if (!visible)
        return;
    DrawFrame();

    TextRenderer& text = GetBoldTextRenderer();
    MatrixScope scope(text);
    text.ResetTransform();
    text.Translate(centre.x, centre.y);
    DrawHeader();

    text.SetCentered(true);
    text.SetBoxStyle(false, Color::Red, Color::Black);
    try {
        DrawPhase();
    } catch (const Bel::Client::Exception&) {
        DrawFailure(true);
    }
}

void AhrsStartupScreen::DrawFrame() const
{
    GraphicsContext& context = GetGraphicsContext();
    MatrixScope scope(context);
    context.ResetTransform();
    context.Translate(centre.x, centre.y);
    for (float edge : { -halfWidth, halfWidth })
        cells::halfMessageBox.Draw(context, { 0, edge, -halfHeight, halfHeight });
    context.SetColor(Color::Black);
    context.SetLineWidth(2);
    context.DrawLine(-133, 0, 133, 0);
    context.SetLineWidth(1);
}

void AhrsStartupScreen::DrawHeader() const
{
    TextRenderer& text = GetBoldTextRenderer();
    text.GetFont().SetSize(textSize - 6);
    text.SetBoxStyle(false, Color::Black, Color::Black);
    float line = text.GetLineHeight(), top = halfHeight - line - 5;

    text.SetAlign(TextRenderer::Left);
    text.DrawTextAt(-175, top, SystemSetup::GetModelBaseName(systemSetup.GetModel()));
    text.SetAlign(TextRenderer::Right);
    text.DrawTextAt(175, top, "Valdira KRD7300 R6.0");

    char partNumber[sizeof(IdentityText) + 8];
    snprintf(partNumber, sizeof partNumber, "S/W P/N %s", systemSetup.GetSoftwareVersionId().data());
    text.SetAlign(TextRenderer::Centred);
    text.DrawTextAt(0, -halfHeight + line + 2, partNumber);
}

// Rows are lines of the full text size, upwards from the rule.
void AhrsStartupScreen::DrawLine(float row, const char* words, float smaller) const
{
    TextRenderer& text = GetBoldTextRenderer();
    text.GetFont().SetSize(textSize);
    float y = row * text.GetLineHeight();
    text.GetFont().SetSize(textSize - smaller);
    text.DrawTextAt(0, y, words);
}

void AhrsStartupScreen::DrawPhase()
{
    Phase phase = CurrentPhase();
    int seconds = SecondsLeft();
    navClients.countdown.GetTimeA(); // not shown, but it has to be valid
    int taxiTime = ToInt32(Finite(navClients.countdown.GetTaxiTime()));

    switch (phase) {
    case Phase::standby:
        DrawLine(2, "INITIAL AHRS ALIGNMENT");
        DrawLine(-2.25f, "PLEASE STANDBY");
        break;
    case Phase::stationary:
        DrawLine(2, "INITIAL AHRS ALIGNMENT");
        DrawLine(-1, "REMAIN STATIONARY");
        DrawLine(-2.5f, ShortText("OK TO TAXI IN %02d SECONDS", taxiTime));
        break;
    case Phase::warmingUp:
        if (warmUpLeft == 0)
            return DrawFailure(false);
        DrawLine(2, "AHRS WARMING UP");
        DrawLine(-2, "OK TO TAXI");
        break;
    case Phase::awaitingStop:
        if (stopLeft == 0)
            return DrawFailure(false);
        DrawLine(2, "READY FOR FINAL AHRS ALIGNMENT", 2);
        DrawLine(-1, "BRING AIRCRAFT TO A STOP");
        DrawLine(-2.5f, "AS SOON AS PRACTICAL");
        break;
    case Phase::finalAlignment:
        BeginFinalAlignment();
        DrawFinalAlignment(seconds + tail);
        break;
    case Phase::quickRestart:
        DrawLine(2, "ATTEMPTING QUICK RESTART");
        DrawLine(-2.25f, ShortText("READY TO GO IN %02d SECONDS", seconds));
        break;
    case Phase::over: // Update counts the tail down too: it passes in half its time
        if (tailLeft > 0)
            DrawFinalAlignment(seconds + tailLeft / Cycles(1) + 1);
        CountDownTail();
        break;
    case Phase::other:
        break;
    }
}

void AhrsStartupScreen::DrawFinalAlignment(int seconds) const
{
    DrawLine(2, "FINAL AHRS ALIGNMENT");
    DrawLine(-1, "REMAIN STATIONARY");
    DrawLine(-2.5f, ShortText("READY TO GO IN %02d SECONDS", seconds));
}

namespace {

struct Diagnosis {
    const char *cause, *advice;
};

}

static Diagnosis Diagnose(bool softwareFault)
{
    constexpr uint8_t noMagnetometer = 0x20, sensorFailed = 0x80; // of the mode flags
    constexpr uint8_t fieldDisturbed = 0x02; // of the auxiliary flags
    uint8_t mode = navClients.ahrsAp.GetModeFlags();

    if (softwareFault)
        return { "SOFTWARE FAULT EXPERIENCED", "Recommend Power Cycle" };
    if (mode & noMagnetometer && navClients.ahrsAp.GetAuxFlags() & fieldDisturbed)
        return { "MAGNETIC ANOMALY IN THE AREA", "Recommend Moving Aircraft" };
    if (mode & noMagnetometer)
        return { "NO COMM. WITH MAGNETOMETER", "" };
    if (mode & sensorFailed)
        return { "ATTITUDE SENSOR FAILURE", "Recommend One-Time Power Cycle" };
    return { "MOTION SENSED - STOP AIRCRAFT", "Alignment Should Resume Within 2 Mins" };
}

void AhrsStartupScreen::DrawFailure(bool softwareFault) const
{
    Diagnosis diagnosis = Diagnose(softwareFault);
    DrawLine(2, "UNABLE TO COMPLETE ALIGNMENT", 1);
    DrawLine(-2, diagnosis.cause, 1);
    DrawLine(-2 - 1.25f * (textSize - 3) / textSize, diagnosis.advice, 3.5f);
}

void FastErectPrompt::Layout() { textSize = 0.3f * GetLayoutUnit(); }

void FastErectPrompt::Draw()
{
    try {
        if (navClients.countdown.GetSeconds() > 0 && navClients.countdown.GetState() == FastErect)
            return DrawLines({ "Continue straight and", "level flight for",
                ShortText("%d more seconds.", SecondsLeft()) });
    } catch (const Bel::Client::Exception&) {
        // The sensor may still ask for it.
    }
    try {
        if (navClients.ahrs1.GetFastErectFlag())
            DrawLines({ "Maintain straight and", "level flight, then press", "the \"FAST ERECT\" button." });
    } catch (const Bel::Client::Exception&) {
    }
}

void FastErectPrompt::DrawLines(std::initializer_list<const char*> lines) const
{
    TextRenderer& text = GetBoldTextRenderer();
    text.SetCentered(true);
    text.SetBoxStyle(true, Color::Yellow, Color::Black);
    text.GetFont().SetSize(textSize);
    const float lineHeight = text.GetLineHeight(), step = 1.2f * lineHeight;
    float y = 2 * lineHeight - step * (lines.size() - 1);
    for (const char* line : std::views::reverse(lines)) { // a line's box reaches into the one above
        text.DrawTextAt(0, y, line);
        y += step;
    }
}
