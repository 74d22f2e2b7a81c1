// The keyboards that pop up for a value, an airport or a position. A result of false is a refused OK, or a
// dialog that isn't there.
#pragma once

#include "kest/ios/pages/valueentry.h"

#include <optional>

class EntryDialogs : StationPart {
public:
    using StationPart::StationPart;

    void Start();
    // Whose keyboard a command opens.
    static bool IsNumberEntry(int command);
    static bool IsEnvironmentEntry(int command);

    void OpenEntryDialog(int command, Text prompt, Text unit);
    bool FollowEntryDialog(); // once a frame; false when the active command has no keyboard
    static constexpr int okKey = 44, cancelKey = 45;
    bool OnKeyboardKey(int key);

    bool NumberEntryDialog(DialogMode mode, Text prompt = "", Text unit = "");
    bool EnvironmentEntryDialog(DialogMode mode, Text prompt = "", Text unit = "");
    bool PositionEntryDialog(DialogMode mode);

    static constexpr auto airportPrepare = DialogMode(0), airportOpen = DialogMode(1); // not dialogOpen
    bool DefaultAirportDialog(DialogMode mode);

    void RefreshPositionFields(); // once a frame, until the instructor types
    bool TypeIntoFirstField(unsigned code); // of a position, when no field has been chosen yet

    // The next number entry goes into this field.
    void SetEntryTarget(Text panel, Text field, bool hasDecimals);

    // For the landing runway's dialog, which is one of the kind.
    bool LeavesEnterWaiting(); // for an on-screen key that was clicked just before it
    DialogMode TakeAnswer(); // by the keys: OK, cancel or, for none, dialogFrame
    DialogMode TakeAirportAnswer();
    void OpenForAirport();
    void ClearLetterKeyboard(VARE_PANEL& dialog);
    void FollowAirportField(VARE_PANEL& dialog);
    void CancelKeyboard(PanelItems keyboard);
    void CloseKeyboard(PanelItems keyboard);
    void ReturnToPanelBelow(); // its command is the active one again

    std::string defaultAirport; // its identifier; may begin with '@'
    std::string DefaultAirportIdent() const; // without that

private:
    // Hands the mode to the dialog that belongs to the command. No value: it has none.
    std::optional<bool> RunDialogOf(int command, DialogMode mode, Text prompt = "", Text unit = "");
    bool OnOkKey();
    void OnCancelKey();
    void SendKey(unsigned code);

    void OpenNumberKeyboard(Text prompt, Text unit);
    DialogMode TakeNumberAnswer(VARE_PANEL& dialog);
    void FollowNumberField(VARE_PANEL& dialog);
    void AcceptNumber();
    void CloseNumberEntry();
    bool AcceptEnvironmentValue(VARE_PANEL& dialog);
    void FollowEnvironmentField(VARE_PANEL& dialog);

    void PrepareAirportDialog();
    void FollowDefaultChoice();
    void MoveThirdLabel(VARE_PANEL& dialog, bool toTheLeft);
    bool AcceptAirport(VARE_PANEL& dialog);
    void MoveToAirport(const std::string& ident, const FoundPlace& place);

    void OpenPositionDialog();
    bool AcceptPosition(VARE_PANEL& dialog);
    void FollowPositionFields(VARE_PANEL& dialog);

    bool TakeField(VARE_PANEL& dialog, VARE_EDIT& field);
    void BlinkUnlessTyping(VARE_PANEL& dialog);

    struct {
        std::string panel, field;
        bool hasDecimals = false;
    } target;
    const VARE_EDIT* typingIn = nullptr; // the position's field that has the keyboard
    bool awaitsFirstField = false; // none has had it since the position's dialog opened
    bool isFirstAirport = true, isLabelMoved = false;
    std::string keptAirport; // the default, when the dialog has opened
    bool namesDefault = false; // it is the one that is typed
};

constexpr const char* keyboardFields[]
    = { "KEYBD_ENTRY_FIELD00", "KEYBD_ENTRY_FIELD01", "KEYBD_ENTRY_FIELD02", "KEYBD_ENTRY_FIELD03" };
constexpr const char* airportField = keyboardFields[1];
