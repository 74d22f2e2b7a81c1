// Every typed value goes through here: checked while it is typed, committed when its field is left.
#pragma once

#include "kest/ios/core/stationpart.h"

#include <map>

struct NdbAirport;
struct PageField;

constexpr const char* unknownIdent = "Ident either empty or not in Database";

// What an identifier stands for.
struct FoundPlace {
    double latitude = noValue, longitude = noValue, elevation = noAltitude;
};

enum EditCase { upperCase, lowerCase };

struct NameOrder {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return ComesBefore(a, b); }
};
template <typename Value> using ByName = std::map<std::string, Value, NameOrder>;

class ValueEntry : StationPart<UsesPublished, UsesControls, UsesCountdowns, UsesEntry, UsesKeys, UsesCommand,
                       AsksDisplay, AsksPages, AsksQuantityPages, AsksQuickSetup, AsksStation> {
public:
    using StationPart::StationPart;

    void FollowPageFields(VARE_PANEL& page); // once a frame

    // Commits the page's field being edited, or the one named. Null stands for the page that is shown.
    bool CommitEntry(VARE_PANEL* page, Text name = "");
    bool CheckEntryText(); // after every change; false when it was refused
    bool IsTyped(Text field) const { return entry.isChanged && SameIgnoringCase(field, entry.field); }
    bool OnEntryKey(Text hotspot); // before every click; false swallows it
    std::string ReadEntryText(const VARE_PANEL& page) const;

    // These tell the user what is wrong.
    bool CheckRangeInt(int value, double minimum, double maximum, Text label);
    bool CheckRangeReal(double value, double minimum, double maximum, Text label);
    void ReportError(const std::string& text, const VARE_PANEL* panel = nullptr);

    // Both trim the identifier, make it upper case and find waypoints too. Only airports have an elevation.
    bool LookUpAirport(std::string& ident, FoundPlace* place = nullptr);
    bool LookUpNavaid(std::string& ident, FoundPlace* place = nullptr);

    static bool IsNumberText(std::string_view text);
    static void UpperCase(std::string& text);
    static void SetEditCase(Text panel, Text edit, EditCase letters);
    static void FocusEditAll(Text panel, Text edit);
    static int FindEditIndex(const VARE_PANEL* panel, Text edit); // -1 for none

    void SetEnteredText(Text name, Text text); // only for a name that the table has
    bool GetEnteredText(Text name, std::string* text) const;
    ByName<std::string> enteredTexts; // what the pages open with

    // What the fields of the open dialog fall back to when a text is refused.
    std::array<std::string, 4> dialogTexts;

    void StorePageValue(const PageField& field, double value); // and asks the models to take it
    void RecomputeDeviation();
    std::string PublishedText(const PageField& field) const;
    void ShowPressures(PanelItems page) const;

    // What is too much for hectopascals is taken for pascals, as recorded keys may type them.
    static double KeyboardPressure(const PageField& field, double typed);

private:
    void FollowActiveField(VARE_PANEL& page, VARE_EDIT& field);
    bool MoveOnTo(VARE_PANEL& page, const VARE_EDIT& field);
    void TakeBack(const VARE_PANEL& page);

    void CommitPageField(const VARE_PANEL& page, const PageField& field, double value);
    void CommitDialogField(const VARE_PANEL& dialog, std::string text, double value);
    void CommitFirstField(const VARE_PANEL& dialog, std::string text, double value);
    void CommitKeyboardValue(const VARE_PANEL& dialog, const PageField& field, double value);
    void CommitAirport(const VARE_PANEL& dialog, std::string ident);
    void CommitNavaid(const VARE_PANEL& dialog, std::string ident);
    bool CommitWhole(const VARE_PANEL& dialog, double value, double minimum, double maximum, Text label);

    // These answer whether the text has changed.
    bool CheckKeyboardText();
    bool CheckPositionText();
    bool CheckArmText();
    bool Remember(int dialogField, const std::string& text);

    bool CheckPageText(const VARE_PANEL& page);
    void PreviewPressures(PanelItems page, const PageField& typed, double value) const;
    void Refuse(PanelItems panel, Text field, const std::string& message, Text textBefore);

    // Of the page's field being edited: the last good text, and the first one, which Escape brings back.
    std::string acceptedText, textBefore;
    bool isRefused = false; // by the latest check
};
