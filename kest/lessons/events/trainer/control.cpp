#include "kest/lessons/events/trainer/control.h"

#include "kest/lessons/engine/eventdialog.h"

namespace {

// The flags in the order of their bytes, which is that of their check boxes too.
template <typename Record> struct FlagField {
    const char* path;
    bool Record::*flag;
};

constexpr int firstBox = 102;

constexpr FlagField<YLPE_DisEnEvData> lockFlags[] = {
    { "IS_FREEZE", &YLPE_DisEnEvData::freeze },
    { "IS_ACCELERATE", &YLPE_DisEnEvData::acceleration },
    { "IS_FLIGHTCONTROLS", &YLPE_DisEnEvData::flightControls },
    { "IS_REPOSITION", &YLPE_DisEnEvData::reposition },
    { "IS_RESETFREEZE", &YLPE_DisEnEvData::resets },
    { "IS_PANNING", &YLPE_DisEnEvData::panning },
    { "IS_BACKGROUND", &YLPE_DisEnEvData::background },
};

constexpr FlagField<YLPE_FlightActionEvData> actionFlags[] = {
    { "IS_FREEZE", &YLPE_FlightActionEvData::freeze },
    { "IS_ACCELERATE", &YLPE_FlightActionEvData::acceleration },
    { "IS_TAKEOFF", &YLPE_FlightActionEvData::takeoff },
    { "IS_GROUNDRESET", &YLPE_FlightActionEvData::groundReset },
    { "IS_IRSALIGN", &YLPE_FlightActionEvData::irsAlign },
    { "IS_FREEPLAY", &YLPE_FlightActionEvData::freePlay },
};

struct DisableEnableDialog : EventDialogOf<YLPE_DisEnEvData> {
    DisableEnableDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        int box = firstBox;
        for (const auto& field : lockFlags)
            BindCheck(box++, record.*field.flag);
        constexpr int backgroundBox = 108;
        Enable({ backgroundBox }, sharedEngine.simulatorWindow != nullptr); // once the player has started
    }
};

struct FlightActionDialog : EventDialogOf<YLPE_FlightActionEvData> {
    FlightActionDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        int box = firstBox;
        for (const auto& field : actionFlags)
            BindCheck(box++, record.*field.flag);
    }
};

constexpr DLGPROC YLPE_DisEnEvDlgProc = LessonDialog::Procedure<DisableEnableDialog>;
constexpr DLGPROC YLPE_FlightActionEvDlgProc = LessonDialog::Procedure<FlightActionDialog>;

}

static void ListFields(LessonFields& fields, YLPE_DisEnEvData& locks)
{
    fields.About("the Disable/Enable event structure");
    for (const auto& [path, flag] : lockFlags)
        fields.Flag(path, locks.*flag);
}

static bool RequestLocks(YLPE_Event& event)
{
    const auto& locks = event.As<YLPE_DisEnEvData>();
    LessonInterface& requests = engine.player->Requests();
    requests.lockRequest = true;
    requests.lockFreeze = locks.freeze;
    requests.lockAcceleration = locks.acceleration;
    requests.flightControls = locks.flightControls;
    requests.lockReposition = locks.reposition;
    requests.lockResets = locks.resets;
    requests.lockPanning = locks.panning;
    requests.lockBackground = locks.background;
    return true;
}

const EventKind disableEnableKind = {
    .code = YLPE_EventKind::disableEnable,
    .name = "Disable/Enable",
    .element = "EVENT.DISEN",
    .record = recordOf<YLPE_DisEnEvData>,
    .dialog = { "LPE_InsertDsblDlg", YLPE_DisEnEvDlgProc },
    .start = RequestLocks,
    .isRemovable = false,
};

static void ListFields(LessonFields& fields, YLPE_FlightActionEvData& action)
{
    fields.About("the Flight Action event structure");
    for (const auto& [path, flag] : actionFlags)
        fields.Flag(path, action.*flag);
}

static bool RequestAction(YLPE_Event& event)
{
    const auto& action = event.As<YLPE_FlightActionEvData>();
    LessonInterface& requests = engine.player->Requests();
    requests.flightActionRequest = true;
    requests.freeze = action.freeze;
    requests.acceleration = action.acceleration;
    requests.takeoff = action.takeoff;
    requests.groundReset = action.groundReset;
    requests.irsAlign = action.irsAlign;
    engine.player->SetFreePlay(action.freePlay);
    return true;
}

const EventKind flightActionKind = {
    .code = YLPE_EventKind::flightAction,
    .name = "Flight Action",
    .element = "EVENT.FLIGHTACTION",
    .record = recordOf<YLPE_FlightActionEvData>,
    .dialog = { "LPE_InsertFlightDlg", YLPE_FlightActionEvDlgProc },
    .start = RequestAction,
    .isRemovable = false,
};
