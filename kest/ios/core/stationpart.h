// The station is made of small parts. Each derives from StationPart and names there the shared records that
// it uses and the other parts that it asks: they are then its members. The options and the frame's inputs are
// there for all to read.
#pragma once

#include "kest/ios/core/commands.h"
#include "kest/ios/core/configuration.h"
#include "kest/ios/core/controls.h"
#include "kest/ios/core/hostslots.h"
#include "kest/ios/core/keypresses.h"
#include "kest/ios/core/panelitems.h"
#include "kest/ios/core/state.h"

struct ReadsInputs {
    const IOSConfiguration& config;
    const IOSItems& items;
    const IOSInputs& inputs;
};

struct UsesPublished {
    IOSInterface& published;
};
struct UsesControls {
    IOSControls& controls;
};
struct UsesButtons {
    class ButtonRegistry& buttons;
};
struct UsesCountdowns {
    Countdowns& countdown;
};
struct UsesSwitches {
    Switches& switches;
};
struct UsesEntry {
    EntryState& entry;
};
struct UsesKeys {
    KeyPresses& keys;
};
struct UsesHost {
    const HostSlots& host;
};
struct UsesCommand {
    int& activeCommand;
};

struct AsksDisplay {
    class PanelDisplay& display;
};
struct AsksPages {
    class SimControlPages& pages;
};
struct AsksValueEntry {
    class ValueEntry& valueEntry;
};
struct AsksDialogs {
    class EntryDialogs& dialogs;
};
struct AsksKeyboard {
    class PcKeyboard& keyboard;
};
struct AsksRunways {
    class RunwayEntry& runways;
};
struct AsksQuantityPages {
    class QuantityPages& quantityPages;
};
struct AsksSwitchPages {
    class SwitchPages& switchPages;
};
struct AsksToolbar {
    class Toolbar& toolbar;
};
struct AsksQuickSetup {
    class QuickSetup& quickSetup;
};
struct AsksServices {
    class GroundServices& services;
};
struct AsksMalfunctions {
    class Malfunctions& malfunctions;
};
struct AsksArmDialog {
    class ArmDialog& armDialog;
};
struct AsksMalfunctionPage {
    class MalfunctionPage& malfunctionPage;
};
struct AsksSnapshots {
    class SnapshotPanel& snapshots;
};
struct AsksQuickSlots {
    class QuickSlots& quickSlots;
};
struct AsksBrowser {
    class FileBrowser& browser;
};
struct AsksHooks {
    class DialogHooks& hooks;
};
struct AsksStation {
    class CIOS& ios; // for its own requests and commands
};

// Everything that there is: a part copies from it the references that it names.
template <typename... Members> struct Together : Members... {
};
using StationMembers = Together<ReadsInputs, UsesPublished, UsesControls, UsesButtons, UsesCountdowns,
    UsesSwitches, UsesEntry, UsesKeys, UsesHost, UsesCommand, AsksDisplay, AsksPages, AsksValueEntry,
    AsksDialogs, AsksKeyboard, AsksRunways, AsksQuantityPages, AsksSwitchPages, AsksToolbar, AsksQuickSetup,
    AsksServices, AsksMalfunctions, AsksArmDialog, AsksMalfunctionPage, AsksSnapshots, AsksQuickSlots,
    AsksBrowser, AsksHooks, AsksStation>;

template <typename... Named> class StationPart : protected ReadsInputs, protected Named... {
public:
    explicit StationPart(const StationMembers& station)
        : ReadsInputs(station)
        , Named(station)...
    {
    }
    StationPart(const StationPart&) = delete;
};
