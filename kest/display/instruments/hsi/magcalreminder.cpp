#include "kest/display/instruments/hsi/magcalreminder.h"

#include "kest/display/common/telegramdecoder.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

constexpr uint8_t headingInvalid = 0x02; // of the attitude's validity

static bool NeedsCalibration()
{
    constexpr size_t sender = offsetof(TelegramHeader, variant), payload = sizeof(TelegramHeader);
    constexpr size_t calibrationMark = payload + 73;
    const TelegramDecoder& decoder = TelegramDecoder::Instance();
    auto identification = decoder.GetIdentRecord();
    if (identification[sender] == Magnetometer && identification[calibrationMark] == '?')
        return true;
    int32_t calibration = decoder.GetMagCalIdRecord().At<int32_t>(payload);
    return calibration != 0 && calibration != systemSetup.GetMagCalId();
}

static void DrawReminder()
{
    GraphicsContext context;
    context.InitFonts();
    context.ResetTransform();
    context.Translate(hsiArea.right - 190, hsiArea.top - 50);

    constexpr float width = 110, height = 48;
    context.SetColor(Color::Yellow);
    context.FillRect({ 0, width, 0, height });
    context.SetColor(Color::Black);
    DrawOutline(context, { { 0, 0 }, { 0, height }, { width, height }, { width, 0 } });

    TextRenderer text(context, GetBoldFont());
    text.GetFont().SetSize(14);
    text.SetCentered(true);
    text.DrawTextAt(width / 2, 32, "PERFORM");
    text.DrawTextAt(width / 2, 16, "MAG CAL");
}

void MagCalReminder::Update(int port)
{
    bool invalid = attitudeReaders.ahrs.record.validity & headingInvalid;
    if (headingWasInvalid && !invalid) {
        SensorCommander::SendBareCommand(Magnetometer, port);
        SensorCommander::SendVersionRequest(sequence, Magnetometer, port);
    }
    if (!invalid && NeedsCalibration())
        DrawReminder();
    headingWasInvalid = invalid;
}
