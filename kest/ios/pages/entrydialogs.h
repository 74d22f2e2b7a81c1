// The keyboards that pop up for a value, an airport or a position. A result of false is a refused OK, or a
// dialog that isn't there.
#pragma once

#include "kest/ios/pages/valueentry.h"

// The airport's dialog can be prepared without being opened: the first two aren't those of DialogMode.
enum AirportMode : int {
    airportPrepare,
    airportOpen,
    airportFrame = dialogFrame,
    airportOk = dialogOk,
    airportCancel = dialogCancel,
    airportClose = dialogClose,
};

class EntryDialogs : StationPart<UsesPublished, UsesControls, UsesCountdowns, UsesEntry, UsesKeys, UsesHost,
                         UsesCommand, AsksDisplay, AsksValueEntry, AsksKeyboard, AsksRunways,
                         AsksQuantityPages, AsksQuickSetup, AsksMalfunctionPage, AsksStation> {
public:
    using StationPart::StationPart;

    void Start();
    // Which of the two dialogs with the number keyboard a command opens.
    static bool IsNumberEntry(int command);
    static bool IsEnvironmentEntry(int command);

    void OpenEntryDialog(int command, Text prompt, Text unit);
    bool FollowEntryDialog(); // once a frame; false when the active command has no keyboard
    static constexpr int okKey = 44, cancelKey = 45; // TBKEY44 and TBKEY45 on the panels
    bool OnKeyboardKey(int key);

    bool NumberEntryDialog(DialogMode mode, Text prompt = "", Text unit = "");
    bool EnvironmentEntryDialog(DialogMode mode, Text prompt = "", Text unit = "");
    bool DefaultAirportDialog(AirportMode mode);
    bool PositionEntryDialog(DialogMode mode);
    bool LandingRunwayDialog(DialogMode mode); // asks for the airport, then opens the list

    void PrepareAirport(); // opens nothing; the first time it moves the aircraft to the airport in the field

    void RefreshPositionFields(); // once a frame; not one that the instructor is in or has changed

    // The next number entry goes into this field.
    void SetEntryTarget(Text panel, Text field, bool hasDecimals);

    void ReturnToPanelBelow(); // its command is the active one again

    std::string defaultAirport; // its identifier; may begin with '@'
    std::string DefaultAirportIdent() const; // without that

private:
    // All that one dialog does in its own way.
    struct Steps {
        PanelItems keyboard;
        void (EntryDialogs::*open)(VARE_PANEL& dialog, Text prompt, Text unit);
        void (EntryDialogs::*follow)(VARE_PANEL& dialog); // in a frame without an answer
        bool (EntryDialogs::*accept)(VARE_PANEL& dialog); // false when it is refused
        // By the keys: OK, cancel or, for none, dialogFrame.
        DialogMode (EntryDialogs::*takeAnswer)() = &EntryDialogs::TakeAnswer;
        void (EntryDialogs::*close)(PanelItems keyboard) = &EntryDialogs::CloseKeyboard;
    };
    static const Steps numberSteps, environmentSteps, airportSteps, positionSteps, landingRunwaySteps;
    static const Steps* StepsOf(int command); // null for one without a dialog
    bool Run(const Steps& steps, DialogMode mode, Text prompt = "", Text unit = "");

    bool OnOkKey();
    void OnCancelKey();
    void SendKey(unsigned code);
    DialogMode TakeAnswer();
    void CloseKeyboard(PanelItems keyboard);

    void OpenNumberKeyboard(VARE_PANEL& dialog, Text prompt, Text unit);
    void FollowNumberField(VARE_PANEL& dialog);
    bool AcceptNumber(VARE_PANEL& dialog);
    void CloseNumberEntry(PanelItems keyboard);
    void FollowEnvironmentField(VARE_PANEL& dialog);
    bool AcceptEnvironmentValue(VARE_PANEL& dialog);

    void ClearLetterKeyboard(VARE_PANEL& dialog);
    void MoveThirdLabel(VARE_PANEL& dialog, bool toTheLeft);
    void OpenForAirport();
    void FollowAirportField(VARE_PANEL& dialog);

    void OpenAirportDialog(VARE_PANEL& dialog, Text prompt, Text unit);
    void FollowAirportDialog(VARE_PANEL& dialog);
    void FollowDefaultChoice();
    bool AcceptAirport(VARE_PANEL& dialog);
    void MoveToAirport(const std::string& ident, const FoundPlace& place);

    void OpenLandingRunwayDialog(VARE_PANEL& dialog, Text prompt, Text unit);
    bool AcceptLandingAirport(VARE_PANEL& dialog);

    DialogMode TakePositionAnswer();
    void OpenPositionDialog(VARE_PANEL& dialog, Text prompt, Text unit);
    void FollowPositionFields(VARE_PANEL& dialog);
    bool AcceptPosition(VARE_PANEL& dialog);

    bool TakeField(VARE_PANEL& dialog, VARE_EDIT& field);
    void BlinkUnlessTyping(VARE_PANEL& dialog);

    struct {
        std::string panel, field;
        bool hasDecimals = false;
    } target;
    const VARE_EDIT* typingIn = nullptr; // the position's field that has the keyboard
    bool isFirstAirport = true, isLabelMoved = false;
    std::string keptAirport; // the default, when the dialog has opened
    bool namesDefault = false; // the typed airport is the default one
};

constexpr const char* keyboardFields[]
    = { "KEYBD_ENTRY_FIELD00", "KEYBD_ENTRY_FIELD01", "KEYBD_ENTRY_FIELD02", "KEYBD_ENTRY_FIELD03" };
constexpr const char* airportField = keyboardFields[1];
