#include "kest/display/maintenance/calibration/apcalpage.h"

#include "kest/display/common/maths.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

ApCalPage apCalPage;

void SyncHdgKey::SetRect()
{
    ActionKey::SetRect();
    outOfRange = false;
}

// The heading's remaining error is added to its old offset. The flight director's commands are read without
// offsets, so these are set anew, even when the heading can't be corrected.
void SyncHdgKey::Press()
{
    constexpr double largestBias = 20;
    try {
        double remaining
            = setupTask.hsiClient.GetHeadingBug() - double(setupTask.ahrs1Client.GetMagHeading());
        double bias = Wrap360(systemSetup.GetHeadingOffset() + remaining);
        if (bias >= 180)
            bias -= 360;
        outOfRange = std::abs(bias) > largestBias;
        if (!outOfRange)
            systemSetup.SetHeadingOffset(float(bias));

        double pitch = setupTask.flightDirectorClient.GetPitchCommand();
        double roll = setupTask.flightDirectorClient.GetRollCommand();
        systemSetup.SetFdPitchOffset(float(0 - pitch));
        systemSetup.SetFdRollOffset(float(0 - roll));
    } catch (const Bel::Client::Exception&) {
        // What is not valid is not calibrated.
    }
}

void SyncHdgKey::DrawLabel()
{
    ActionKey::DrawLabel();
    if (!outOfRange)
        return;
    PageText text = PageText::OnScreen(16);
    float line = text.GetLineHeight();
    text.Translate(rect.right + 10, rect.bottom + 2 * line);
    text.Write(0, 0, "Unable to complete Heading Calibration:\nHeading Bias outside allowable range.\n\n",
        Color::Yellow);
    text.Write(0, -3 * line,
        "Ensure aircraft has stabilized on\n"
        "selected heading and repeat\n"
        "calibration procedure.\n"
        "If problem persists, refer to Valdira\n"
        "Field Level Troubleshooting Guide,\n"
        "PFD Installation Manual, or\n"
        "contact Belmark Customer Service.");
}

void ApCalPage::DrawContents()
{
    PageText text = PageText::Bold(grid.fontSize);
    text.Centre(-2 * grid.column, 2 * grid.row, "Autopilot Calibration");
    text.Write(-22 * grid.column, 0,
        "1. Ensure A/P NAV mode is centered via screwdriver\n"
        "   setting on A/P control head.\n\n"
        "2. In smooth air, engage A/P HDG mode and ALT hold mode.\n\n"
        "3. Wait until heading and altitude are stable.\n\n"
        "4. When stable, press the \"Sync HDG\" button.\n\n"
        "5. Press the \"Back to PFD\" button and verify that\n"
        "   NAV and HDG modes are aligned.");
}
