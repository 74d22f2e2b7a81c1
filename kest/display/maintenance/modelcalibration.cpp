// What the sensor unit is told when the display has been moved to another type of aircraft.
#include "kest/display/common/maths.h"
#include "kest/display/maintenance/calibration/accelcalcontroller.h"
#include "kest/display/maintenance/pages/acmodelkey.h"
#include "kest/display/maintenance/setupports.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

constexpr uint8_t mountingBlock = 1, alignmentBlock = 2; // types of configuration blocks

TypeCalibration SetupTask::GetTypeCalibration(int32_t model)
{
    using namespace Model;
    if (model == sr20 || model == sr20Plus || model == srv || model == srvPlus)
        return { "SR20/VTypeCal   ", 7.0f, 0.1f };
    if (model == sr22 || model == sr22Plus)
        return { "SR22TypeCal     ", 8.5f, 0.1f };
    if (model >= saratogaHp && model <= arrow)
        return { "PiperTypeCal    ", 0, 0 };
    if (model == a500)
        return { "A500TypeCal     ", 7.0f, 0 };
    if (model >= legacy && model <= propJet)
        return { "LKitTypeCal     ", 0, 0 };
    if (model == sai160)
        return { "SymphonyTypeCal ", 8.0f, 0 };
    return { "NullTypeCal     ", 0, 0 };
}

void SetupTask::UploadModelCalibration()
{
    if (!acModelKey.NeedsMagCal())
        return;
    SendTypeCalibration(systemSetup.GetModel());
    SendDefaultAlignment();
    AccelCalController::SendRestart(AttitudeProcessor);
}

void SetupTask::SendTypeCalibration(int32_t model)
{
    TimeDataDate today = timeClient.record.gpsDate;
    ShortText date = today.month >= 1 && today.month <= 12
        ? ShortText("%2d/%2d/%4d", today.day, today.month, today.year)
        : ShortText("Not Avail ");

    auto [name, pitch, roll] = GetTypeCalibration(model);
    float ca = CosDegF(pitch), sa = SinDegF(pitch), cb = CosDegF(roll), sb = SinDegF(roll);
    const float mounting[] = { ca, 0, -sa, sb * sa, cb, sb * ca, cb * sa, -sb, cb * ca };
    setupPorts.SendConfigBlock(
        InertialUnit, { mountingBlock, name, static_cast<const char*>(date), mounting });
}

// No offsets, and the identity matrix. The unit gets this very name and date: nothing is to be filled in.
void SetupTask::SendDefaultAlignment()
{
    constexpr float alignment[] = { 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1 };
    setupPorts.SendConfigBlock(Magnetometer, { alignmentBlock, "DEFAULT!     ok?", "mm/dd/yyyy", alignment });
}
