#include "tests/kest/ios/station.h"

#include "kest/navdb/loadall.h"
#include "tests/kest/panelclicks.h"

namespace fs = std::filesystem;

Station::Station()
{
    Layer::StopClock();
    Layer::AnswerBoxes(IDOK);
    Layer::TakeShownBoxes();
    const fs::path data = PROGRAM_FOLDER "/data";
    for (const char* made : { "/data", "/tmp", "/snapshots" })
        fs::create_directory(folder + made);
    for (const char* shared : { "panels", "navdb", "aircraft" })
        fs::create_symlink(data / shared, folder + "/data/" + shared);
    for (const char* copied : { "malfunctions.dat", "malfoptions.dat" })
        fs::copy_file(data / copied, folder + "/data/" + copied);

    app.appFolder = folder;
    app.dataFolder = folder + "/data";
    OptionsDat = COptionFile("options.dat");
    EXPECT_EQ(OptionsDat.LoadPath(data / "options.dat"), 0);
    OptionsDat.Set("IOS_DEFAULT", "GROUNDRESETSNAPCOUNTER", "5"); // there is no flight display to wait for
    UserCfg = COptionFile("user.cfg");
    UserCfg.Parse(
        "[DIRECTORY]\nPATH_TMP=.\\tmp\nPATH_SNP=.\\snapshots\nPATH_HELP=.\nPATH_LFI=.\\data\\aircraft\n");
    SimSettings.PATH_NDB = folder + "/data/navdb";
    SimSettings.DEFAULT_LAT = 37.69401;
    SimSettings.DEFAULT_LON = -121.8099;
    SnapGlobals = SnapPanelLayout;

    SharedData.GRTX = &CRtx::initRunning;
    SharedData.GAPP = &app;
    SharedData.GLPN = &lessons.published;
    SharedData.GIBS = &panels.published;
    SharedData.GSNAP = &snapshots.published;
    SharedData.GIOS = &ios.published;
    SharedData.GNDB = &database.published;
    SharedData.GSAERO = &aircraft.published;
    SharedData.GSENV = &environment.published;
    SharedData.GSHWCONTROL = &head.published;
    SharedData.GSHWPFD = &flightDisplay;
    flightDisplay.autopilotDiscretes[noAltitudeCapture] = true;
}

Station::~Station()
{
    if (app.mainWindow) {
        EXPECT_EQ(Messages(), "") << "nobody has expected these";
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        DestroyWindow(app.mainWindow);
    }
    NDBfreeAll();
    LFIfreeSearchPath();
    OptionsDat = optionsBefore;
    UserCfg = userBefore;
    SimSettings = settingsBefore;
}

void Station::Start(std::initializer_list<OptionChange> changes)
{
    for (const OptionChange& change : changes)
        OptionsDat.Set(change.section, change.key, change.value);
    app.mainWindow = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, windowSize.cx, windowSize.cy });
    app.windowWidth = windowSize.cx;
    app.windowHeight = windowSize.cy;
    LFIsetSearchPath((folder + "/data/aircraft").c_str());
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    Frames(10);
}

void Station::Restart()
{
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    DestroyWindow(app.mainWindow);
    Start();
}

void Station::Frames(int count)
{
    for (int i = 0; i < count; i++) {
        Layer::Advance(100);
        Step(1);
        app.functionKeys = {};
    }
}

void Station::Click(const char* hotspot, const char* panelName)
{
    ClickHotspot(hotspot, panelName);
    Frames(5);
}

void Station::ClickField(const char* field)
{
    ClickEdit(field);
    Frames(4);
}

void Station::Type(const std::string& text)
{
    Layer::TypeText(text);
    Frames(1);
}

void Station::Key(int key)
{
    Layer::TypeKey(key);
    Frames(4);
}

void Station::Enter(const char* field, const std::string& text)
{
    ClickField(field);
    SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
    Type(text);
    Key(VK_RETURN);
}

void Station::ClickKeys(std::string_view characters)
{
    constexpr std::string_view keys = "QWERTYUIOPASDFGHJKLZXCVBNM0123456789_\b\x7F <>.-";
    for (char character : characters)
        Click(("TBKEY" + std::to_string(keys.find(character))).c_str());
}

void Station::ClickRow(const char* panel, const char* list, const char* text)
{
    ClickListRow(panel, list, text);
    Frames(3);
}

void Station::OpenTab(int tab)
{
    if (!IsShown("TITABS"))
        Click("TBMENU");
    Click(("TBTAB" + std::to_string(tab)).c_str());
}

bool Station::IsUsable(const char* panel, const char* hotspot)
{
    return IBISisHotspotEnabled(panelSystem.root, panel, hotspot);
}

std::string Station::Label(const char* panel, const char* text)
{
    return std::string(Text(IBISgetText(panelSystem.root, panel, text)));
}

std::string Station::Messages()
{
    std::string lines;
    for (const Layer::ShownBox& box : Layer::TakeShownBoxes())
        lines += (lines.empty() ? "" : "\n") + box.text;
    return lines;
}

void Station::Picture(const char* name)
{
    if (const char* pictures = getenv("PICTURES"))
        Layer::SavePicture(std::string(pictures) + "/" + name + ".png");
}

void Station::TakeOff()
{
    Click("TBSTEN");
    Click("TBSTEN");
    ClickRow("TIRRWY", "RRWY", "RW25R");
    Click("TBRRWY_OK");
    for (int frame = 0; frame < 1200 && aero.cas < 80; frame++)
        Step(1);
    ios.RequestReposition({ .altitude = env.altitude + 200, .speed = aero.cas }); // no display flies it
    Frames(5);
}

void Station::PutInTheAir()
{
    ios.RequestReposition({ .altitude = 4000, .heading = 90, .speed = 120 });
    ios.controls.flightFreeze.Switch(true);
    Frames(5);
}
