#include "kest/display/maintenance/pages/statuspages.h"

#include "kest/display/common/linkprotocol.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/maintenance/pages/pagetext.h"
#include "kest/display/maintenance/setupports.h"
#include "kest/display/maintenance/setuptask.h"

#include <cmath>

// Labels left of the screen's centre line, values right of it.
class StatusRows {
public:
    StatusRows() { text.Translate(400, 500); }

    void Add(const char* label, const char* format, auto value)
    {
        text.Write(0, 0, label, Color::White, TextRenderer::Right);
        text.Write(0, 0, PageLine(format, value), Color::Yellow);
        Skip();
    }

    void AddSupply(const char* label, double volts) { Add(label, "%3.1f (V)", volts); }

    // Eight discretes, from the highest down: their numbers over their states.
    void AddDiscretes(uint32_t word, int highest)
    {
        float column = text.GetTextWidth("310");
        text.Write(0, 0, "Discretes: ", Color::White, TextRenderer::Right);
        for (int i = 0; i < 8; i++) {
            text.Write(i * column, 0, ShortText("%2d", highest - i));
            text.Write(i * column, -0.5f * height, "---");
            text.Write(
                i * column, -1.1f * height, ShortText("%2d", word >> (highest - i - 1) & 1), Color::Yellow);
        }
        Skip(3);
    }

    // The note keeps its row also while it isn't shown.
    void AddTimeout(bool timedOut, const char* note)
    {
        if (timedOut)
            text.Centre(0, 0, note, Color::Red);
        Skip();
    }

    void Skip(int count = 1) { text.Translate(0, -count * height); }

private:
    PageText text = PageText::OnScreen(14);
    float height = text.GetLineHeight();
};

// Volts for one count of a board's converter. A further factor of a supply undoes its voltage divider.
constexpr double hxbStep = 6.25e-5, dlntStep = 6.25e-5, bnrwStep = 5.0 / 65536;

static double BoardTemperature(double volts)
{
    return std::sqrt((1.8639 - volts) / 3.88e-6 + 2196200) - 1481.96;
}

static void RequestSensedValues(int channel, int count)
{
    for (uint8_t index = 0; index < count; index++)
        setupPorts.Request(Board::sensedValueRequest, channel, { index });
}

// The time-outs show until the first replies have come.
void StatusPage::Enter()
{
    MaintenancePage::Enter();
    int second = setupTask.Cycles(1000);
    requestTimer.Set(second);
    replyTimer.Set(3 * second / 2);
    replyTimer.Expire();
    secondReplyTimer.Set(second / 2);
    secondReplyTimer.Expire();
}

void StatusPage::DrawContents()
{
    for (DatabusMessage reply; setupPorts.Read(reply);)
        TakeReply(reply);
    if (requestTimer.TickAndRestart())
        SendRequests();
    StatusRows rows;
    DrawRows(rows);
}

void HxbStatusPage::Enter()
{
    StatusPage::Enter();
    secondReplyTimer = replyTimer;
    linkStatusCount = 0;
}

void HxbStatusPage::SendRequests() { RequestSensedValues(Board::hxbChannel, Board::hxbValues); }

void HxbStatusPage::TakeReply(const DatabusMessage& reply)
{
    if (reply.channel != Board::hxbChannel)
        return;
    if (reply.code == Board::sensedValue && TakeSensedValue(sensed, reply))
        replyTimer.Restart();
    if (reply.code == Board::linkStatus) {
        link = NumberAt<LinkStatus>(reply, 0);
        linkStatusCount++;
        secondReplyTimer.Restart();
    }
}

void HxbStatusPage::DrawRows(StatusRows& rows)
{
    rows.Add("Board Temperature: ", "%4.2f (deg C)", BoardTemperature(sensed[5] * hxbStep));
    rows.AddSupply("28V Source: ", sensed[0] * hxbStep * 10.810811);
    rows.AddSupply("12V Source: ", sensed[4] * hxbStep * 4.8192773);
    rows.AddSupply("5V Source: ", sensed[1] * hxbStep * 2);
    rows.AddSupply("3.3V Source: ", sensed[2] * hxbStep * 1.3414634);
    rows.AddSupply("2.5V Source: ", sensed[3] * hxbStep);
    rows.Skip();
    rows.Add("BF Link Status: ", "0x%x", link.status);
    rows.Add("BF Telegram Format Errors: ", "%d", link.formatErrors);
    rows.Add("BF Sync Pulse Errors: ", "%d", link.syncPulseErrors);
    rows.Add("BF Illegal Pulse Errors: ", "%d", link.illegalPulseErrors);
    rows.Add("BF Packets Received: ", "%d", link.packetsReceived);
    rows.Add("BF Messages Accepted: ", "%d", link.messagesAccepted);
    rows.Add("BF Messages Transmitted: ", "%d", link.messagesTransmitted);
    rows.Add("Num Link Status Msg Received: ", "%d", linkStatusCount);
    rows.AddTimeout(replyTimer.Tick(), "HXB Sensed Voltage Messages Timed-out.");
    rows.AddTimeout(secondReplyTimer.Tick(), "Byteflight Link Status Messages Timed-out.");
}

void DlntStatusPage::SendRequests() { RequestSensedValues(Board::dlntChannel, Board::dlntValues); }

void DlntStatusPage::TakeReply(const DatabusMessage& reply)
{
    if (reply.channel == Board::dlntChannel && TakeSensedValue(sensed, reply))
        replyTimer.Restart();
}

void DlntStatusPage::DrawRows(StatusRows& rows)
{
    rows.Add("Board Temperature: ", "%4.2f (deg C)", BoardTemperature(sensed[0] * dlntStep));
    rows.Add("LCD Illumination: ", "%d (index position)", sensed[1]);
    rows.Add("Dimming Bus: ", "%4.2f (V)", sensed[2] * 9.0 / 16384);
    rows.Add("Repeator Status: ", "0x%x", sensed[3]);
    rows.AddTimeout(replyTimer.Tick(), "DLNT Messages Timed-out.");
}

void BnrwStatusPage::SendRequests() { RequestSensedValues(Board::bnrwChannel, Board::bnrwValues); }

void BnrwStatusPage::TakeReply(const DatabusMessage& reply)
{
    if (reply.channel != Board::bnrwChannel)
        return;
    if (reply.code != Board::sensedValue) {
        discretes = uint32_t(ReadBigEndian16(reply.data + 2)) << 16 | ReadBigEndian16(reply.data + 4);
        secondReplyTimer.Restart();
    } else if (TakeSensedValue(sensed, reply)) {
        replyTimer.Restart();
    }
}

void BnrwStatusPage::DrawRows(StatusRows& rows)
{
    rows.Add("Board Temperature: ", "%4.2f", BoardTemperature(sensed[6] * bnrwStep));
    rows.AddSupply("28V Source: ", sensed[0] * bnrwStep * 10.810811);
    rows.AddSupply("15V Source: ", sensed[5] * bnrwStep * 6.0240965);
    rows.AddSupply("-15V Source: ", sensed[2] * bnrwStep * -5.882353);
    rows.AddSupply("5V Source: ", sensed[3] * bnrwStep * 2);
    rows.AddSupply("3.3V Source: ", sensed[4] * bnrwStep * 1.3414634);
    rows.AddSupply("1.8V Source: ", sensed[1] * bnrwStep);
    rows.Skip();
    rows.Add("Discrete Word: ", "0x%08x", discretes);
    rows.Skip();
    for (int highest : { 32, 24, 16, 8 })
        rows.AddDiscretes(discretes, highest);
    rows.AddTimeout(replyTimer.Tick(), "BNRW Sensed Voltage Messages Timed-out.");
    rows.AddTimeout(secondReplyTimer.Tick(), "BNRW Discrete Input Messages Timed-out.");
}

void AduStatusPage::SendRequests() { setupPorts.Command(SensorCommand::requestAdcEngineering); }

void AduStatusPage::DrawRows(StatusRows& rows)
{
    const Adc1MiniEngineeringData& adu = setupTask.adc1EngineeringClient.record;
    rows.Add("Time Stamp: ", "%d", adu.sequence);
    rows.Add("Status Word: ", "0x%x", adu.statusWord);
    rows.Add("Raw Differential Pres.: ", "%d (counts)", adu.rawDifferentialPressure);
    rows.Add("Raw Static Pres.: ", "%d (counts)", adu.rawStaticPressure);
    rows.Add("Differential Pres.: ", "%f (mbars)", adu.differentialPressure);
    rows.Add("Static Pres.: ", "%f (mbars)", adu.staticPressure);
    rows.Add("Raw Diff. Pres. Transducer Temp.: ", "%d (counts)", adu.rawDifferentialTemp);
    rows.Add("Raw Static. Pres. Transducer Temp.: ", "%d (counts)", adu.rawStaticTemp);
    rows.Add("Diff. Pres. Transducer Temp.: ", "%4.2f (deg C)", adu.differentialTemp);
    rows.Add("Static. Pres. Transducer Temp.: ", "%4.2f (deg C)", adu.staticTemp);
    rows.Add("Diff. Pres. Heater Setting: ", "%d (counts)", adu.differentialHeater);
    rows.Add("Static Pres. Heater Setting: ", "%d (counts)", adu.staticHeater);
    rows.Add("Raw Board Temperature: ", "%d (counts)", adu.rawBoardTemp);
    rows.Add("Raw Cygnal Chip Temperature: ", "%d (counts)", adu.rawChipTemp);
    rows.Add("Board Temperature: ", "%4.2f (deg C)", adu.boardTemp);
    rows.Add("Voltage 5: ", "%d (counts)", adu.voltage5);
    rows.Add("Voltage_8: ", "%d (counts)", adu.voltage8);
    rows.Add("Sequence: ", "%d", adu.telegramSequence);
    rows.AddTimeout(
        setupTask.adc1EngineeringClient.IsStale(), "Air Data Mini Engineering Message Timed-out.");
}

void MpuStatusPage::SendRequests() { setupPorts.Command(SensorCommand::requestAhrsEngineering); }

void MpuStatusPage::DrawRows(StatusRows& rows)
{
    const Ahrs1MiniEngineeringData& mpu = setupTask.ahrs1EngineeringClient.record;
    rows.Add("Time Stamp: ", "%d", mpu.sequence);
    rows.Add("Vert. Mis. Angle: ", "%f (deg)", mpu.verticalMisalignment);
    rows.Add("Derived Vert. Rate: ", "%f (m/s/s)", mpu.derivedVerticalRate);
    rows.Add("Gyro Bias X: ", "%f (deg/s)", mpu.gyroBias[0]);
    rows.Add("Gyro Bias Y: ", "%f (deg/s)", mpu.gyroBias[1]);
    rows.Add("Gyro Bias Z: ", "%f (deg/s)", mpu.gyroBias[2]);
    rows.Add("Bias Rate Drift X: ", "%f (milli-deg/s/s)", mpu.biasRateDrift[0]);
    rows.Add("Bias Rate Drift Y: ", "%f (milli-deg/s/s)", mpu.biasRateDrift[1]);
    rows.Add("Bias Rate Drift Z: ", "%f (milli-deg/s/s)", mpu.biasRateDrift[2]);
    rows.Add("IRU Temp. Counts: ", "%d (counts)", mpu.iruTempCounts);
    rows.Add("IRU Temperature: ", "%f (deg C)", mpu.iruTemp);
    rows.Add("Spare flops: ", "%d (spare flops)", mpu.spareFlops);
    rows.Add("Out of Seq. Messages: ", "%d", mpu.outOfSequenceMessages);
    rows.Add("Mag Field X: ", "%d (nT)", mpu.magField[0]);
    rows.Add("Mag Field Y: ", "%d (nT)", mpu.magField[1]);
    rows.Add("Mag Field Z: ", "%d (nT)", mpu.magField[2]);
    rows.Add("Mag Seq. Number: ", "%d", mpu.magSequence);
    rows.Add("Seq. Increment: ", "%d", mpu.sequenceIncrement);
    rows.Add("MPU GoNoGo: ", "0x%x", setupTask.autopilotClient.GetModeFlags());
    rows.AddTimeout(setupTask.ahrs1EngineeringClient.IsStale(), "AHRS Mini Engineering Message Timed-out.");
    rows.AddTimeout(setupTask.autopilotClient.IsStale(), "AHRS AP Client Timed-out.");
}
