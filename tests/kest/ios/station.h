// The instructor station on the trainer's own panels, options, aircraft and database, worked with mouse and
// keyboard. Its folders are the test's own.
#pragma once

#include "kest/blocks/app.h"
#include "kest/blocks/shwpfd.h"
#include "kest/components/tables/lfitable.h"
#include "kest/ios/core/cios.h"
#include "kest/lessons/player/clpn.h"
#include "kest/links/control/controlhead.h"
#include "kest/links/panels/controlpanel.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/snapshot/csnap.h"
#include "kest/main/snapshot/panellayout.h"
#include "kest/main/windows/vare/core/cibs.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/models/aero/csaero.h"
#include "kest/models/aero/csenv.h"
#include "kest/models/aero/cslfi.h"
#include "kest/navdb/cndb.h"
#include "tests/kest/modules.h"
#include "tests/platform/user/stage.h"
#include "tests/temporaryfolder.h"

struct OptionChange {
    const char *section, *key, *value;
};

class Station : public ModuleTest {
protected:
    Station();
    ~Station() override;

    // With the shipped options, but for these.
    void Start(std::initializer_list<OptionChange> changes = {});
    void Restart(); // as a new run of the program with the same options
    void Frames(int count);

    // Hotspots and fields are looked for on the panels that are shown, the one opened last first.
    void Click(const char* hotspot, const char* panel = nullptr);
    void ClickField(const char* field);
    void Type(const std::string& text);
    void Key(int key);
    void Enter(const char* field, const std::string& text); // click, replace the text, Enter
    void ClickKeys(std::string_view characters); // of the on-screen keyboard
    void ClickRow(const char* panel, const char* list, const char* text);
    void OpenTab(int tab);

    static bool IsShown(const char* panel) { return IBISgetVisiblePanel(panel); }
    static bool IsUsable(const char* panel, const char* hotspot);
    static std::string Field(const char* panel, const char* field)
    {
        return PanelItems(panel).Typed(field, 50);
    }
    static std::string Label(const char* panel, const char* text);
    static std::string Messages(); // the boxes since the last call, a line for each
    static void Picture(const char* name); // into the folder PICTURES, when that is set

    void TakeOff(); // from the home runway, until the wheels are 10 ft up
    void PutInTheAir(); // frozen, at 4000 ft

    TemporaryFolder folder;
    SIZE windowSize { 1280, 960 };
    const COptionFile optionsBefore = OptionsDat, userBefore = UserCfg;
    const SimSettingsRecord settingsBefore = SimSettings;
    AppInterface app;
    PfdLinkBlock flightDisplay;
    CIO_CONTROL channel;

    CLPN lessons { "CLPN@cLPN" };
    CIBS panels { "CIBS@cIBS" };
    CSNAP snapshots { "CSNAP@cSNAP" };
    CIOS ios { "CIOS@cIOS" };
    CNDB database { "CNDB@cNDB" };
    CSLFI tables { "CSLFI@cSLFI" };
    CSAERO aircraft { "CSAERO@cSAERO" };
    CSENV environment { "CSENV@cSENV" };
    CSHWCONTROL head { "CSHWCONTROL@cSHWCONTROL", channel };
    CPANEL_CONTROL headPanel { channel };

    const IOSInterface& published = ios.published;
    const EnvOutput& env = environment.published;
    const AeroOutput& aero = aircraft.published;
};
