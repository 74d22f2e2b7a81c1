// The maintenance pages with equipment that answers, and with logs that keep their records.
#include "kest/display/maintenance/recording/logrecords.h"
#include "tests/kest/display/gallery/gallery.h"
#include "tests/kest/display/maintenance/technician.h"

#include <windowpicture.h>

static void FillLogs(MemoryLogs& logs)
{
    for (uint8_t i = 0; i < 30; i++) {
        EventRecord event { 61'340u * i, 800, { 2004, 6, 15 }, { 14, i, uint8_t(i * 7 % 60) },
            uint8_t(3 + i * 5 % 69) };
        logs.Append(eventsLog, &event);
    }
    for (FdrRecord record { FdrRecord::attitude }; logs.BytesOf(fdrLog).size() < 33'000;)
        logs.Append(fdrLog, &record);
}

// Each character is a key; a blank lets a second pass.
static Scene Page(const char* name, Tab tab, const std::string& keys = "",
    void (*then)(Technician&) = nullptr, const Installation& installation = {})
{
    auto take = [=](int width, int height, const std::string& path) {
        MemoryLogs logs;
        FillLogs(logs);
        Technician pfd(installation);
        pfd.peer.answers = true;
        pfd.Open(tab);
        for (char key : keys) {
            pfd.Press(key, key != ' ');
            pfd.Wait(key == ' ' ? 1000 : 300);
        }
        if (then)
            then(pfd);
        pfd.rig.OpenGlass(width, height);
        pfd.Wait(200);
        return Layer::SaveWindowPicture(pfd.rig.glass, path);
    };
    return { .name = std::string("maintenance-") + name, .takeAlone = take };
}

static void CalibrateOnTheBench(Technician& pfd)
{
    pfd.attitude.validity = 1 << 1;
    pfd.WarmUp();
    pfd.Press('A');
    pfd.Wait(64'000);
}

static void ScrollBack(Technician& pfd)
{
    pfd.Turn(BezelCode::rightTurn, -12);
    pfd.Turn(BezelCode::rightTurn, 3);
}

static void SetBugAndSync(Technician& pfd)
{
    pfd.attitude.heading = 355;
    pfd.Wait(300);
    pfd.Press('4');
}

static void RefuseBack(Technician& pfd) { pfd.Leave(); }

static void AskOldUnit(Technician& pfd)
{
    pfd.peer.answers = false;
    systemSetup.Load();
    pfd.Press('4');
    pfd.Wait(28'000);
}

static const std::string altitudes = "2D " + std::string(38, 'D');
static const Installation mirage { { "Piper PA46" }, { { Technician::modelWord, Model::mirage } } };
static const Installation meridian { { "Piper PA46" }, { { Technician::modelWord, Model::meridian } } };

static const Scenes scenes {
    Page("system", SystemTab, "AAA"),
    Page("avionics", AvionicsTab, "A4", nullptr, mirage),
    Page("display", DisplayTab, "D", nullptr, meridian),
    Page("refused", AvionicsTab, "D", RefuseBack),
    Page("information", SystemInfoTab, "  "),
    Page("status-hxb", SystemInfoTab, "4  "),
    Page("status-bnrw", SystemInfoTab, "44  "),
    Page("status-dlnt", SystemInfoTab, "444  "),
    Page("status-adu", SystemInfoTab, "4444  "),
    Page("status-mpu", SystemInfoTab, "44444  "),
    Page("events", LoggingTab, " ", ScrollBack),
    Page("events-cleared", LoggingTab, " 4 "),
    Page("download", LoggingTab, " B   "),
    Page("cal-magnetometer", CalibrationTab, "3" + std::string(12, 'A')),
    Page("cal-heading", CalibrationTab, "B", SetBugAndSync),
    Page("cal-heading-refused", CalibrationTab, "B4"),
    Page("cal-accelerometers", CalibrationTab, "4  ", CalibrateOnTheBench),
    Page("cal-incompatible", CalibrationTab, "", AskOldUnit),
    Page("cal-altitude-underway", CalibrationTab, "2D " + std::string(19, 'D')),
    Page("cal-altitude", CalibrationTab, altitudes),
    Page("cal-pitot", CalibrationTab, altitudes + "A" + std::string(12, 'D') + " "),
};
