#include "kest/display/maintenance/calibration/calibrationpage.h"

#include "kest/display/maintenance/calibration/accelcalpage.h"
#include "kest/display/maintenance/calibration/aducalpage.h"
#include "kest/display/maintenance/calibration/apcalpage.h"
#include "kest/display/maintenance/calibration/magcalpage.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

CalibrationPage calibrationPage;

static void OpenMagCal()
{
    calibrationPage.TurnTo(magCalPage);
    magCalPage.Reset();
}

static void OpenAduCal()
{
    calibrationPage.TurnTo(aduCalPage);
    aduCalProcedure.Start();
}

static ActionKey performMagCalKey({ '3', "Perform", "Mag Cal", OpenMagCal });
static PerformIruMxKey performIruMxKey;
static ActionKey performAduCalKey({ '2', "Perform", "ADU Cal", OpenAduCal });
static ActionKey performApCalKey({ 'B', "Perform", "A/P Cal", [] { calibrationPage.TurnTo(apCalPage); } });

void CalibrationPage::AddKeys()
{
    AddKey(performMagCalKey);
    AddKey(performIruMxKey);
    AddKey(performAduCalKey);
    AddKey(performApCalKey);
}

void CalibrationPage::DrawContents()
{
    DrawHeading("Calibration Page");
    performIruMxKey.CheckCompatibility();
}

void PerformIruMxKey::Press()
{
    check = requested;
    messageCycles = setupTask.Cycles(10000);
    accelCalController.Reset();
}

void PerformIruMxKey::CheckCompatibility()
{
    if (check == unasked)
        return;
    IdentityText answer = systemSetup.StepIruVersion();
    std::string_view version = answer.data();
    if (version == "0XB277" || version == "Failed") {
        check = incompatible;
    } else if (version == "Pending...") {
        check = checking;
    } else {
        check = unasked;
        calibrationPage.TurnTo(accelCalPage);
    }
}

void PerformIruMxKey::Draw()
{
    constexpr Notice notice { .width = 320, .fontSize = 14, .textAt = { 5, 4 }, .outlined = true };
    const Corner beside = { rect.right + 3, rect.CentreY() };
    ActionKey::Draw();
    if (check == incompatible && messageCycles-- <= 0)
        check = unasked;
    if (check == checking)
        notice.Draw(beside, "Checking software compatibility \nStandby...");
    else if (check == incompatible)
        notice.Draw(beside, "Incompatible software for Accel Cal.\nRefer to PFD Troubleshooting Guide.");
}
