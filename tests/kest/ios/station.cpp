#include "tests/kest/ios/station.h"

#include "kest/navdb/loadall.h"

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
    flightDisplay.autopilotDiscretes[3] = true; // no altitude has been captured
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

// The panels that are shown, from the top down.
static VARE_PANEL* TopPanelWith(const std::function<bool(VARE_PANEL&)>& has)
{
    for (HWND window = GetWindow(panelSystem.mainWindow, GW_CHILD); window;
         window = GetWindow(window, GW_HWNDNEXT)) {
        if (VARE_PANEL* panel = IBISgetPanelFromWindow(window); panel && panel->isVisible && has(*panel))
            return panel;
    }
    return nullptr;
}

static void ClickMiddle(const RECT& place)
{
    Layer::Click((place.left + place.right) / 2, (place.top + place.bottom) / 2);
}

void Station::Click(const char* hotspot, const char* panelName)
{
    const VARE_PANEL* panel = TopPanelWith([&](VARE_PANEL& candidate) {
        return (!panelName || candidate.name == panelName) && FindByName(candidate.hotspots, hotspot);
    });
    ASSERT_TRUE(panel) << hotspot << " isn't on the screen";
    RECT place {};
    IBISgetHotspotRectByName(panel->name, hotspot, &place);
    ClickMiddle(place);
    Frames(5);
}

void Station::ClickField(const char* field)
{
    VARE_PANEL* panel
        = TopPanelWith([&](VARE_PANEL& candidate) { return FindByName(candidate.edits, field); });
    ASSERT_TRUE(panel) << field << " isn't on the screen";
    RECT place {};
    GetWindowRect(FindByName(panel->edits, field)->window, &place);
    ClickMiddle(place);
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
    const HWND window = IBISfindList(panel, list)->window;
    const LRESULT row = SendMessageA(window, LB_FINDSTRINGEXACT, WPARAM(-1), reinterpret_cast<LPARAM>(text));
    ASSERT_GE(row, 0) << text << " isn't listed";
    RECT place {};
    SendMessageA(window, LB_GETITEMRECT, WPARAM(row), reinterpret_cast<LPARAM>(&place));
    MapWindowPoints(window, nullptr, reinterpret_cast<POINT*>(&place), 2);
    ClickMiddle(place);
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
