// A click often leaves the focus on a panel instead of its field. A blinking marker then shows where typing
// goes, and the panel's characters are passed on to that field.
#pragma once

#include "kest/ios/core/stationpart.h"

constexpr char caretMarker = '|'; // part of the field's text while it shows
enum : bool { removeMarker, blinkMarker }; // the latter once a frame

struct TextSelection {
    size_t start = 0, caret = 0; // the caret stands at its end
};

class PcKeyboard : StationPart<AsksValueEntry> {
public:
    using StationPart::StationPart;

    void Start();
    void Stop();
    void OnPanelChar(unsigned character);

    // The flag changes nothing. False when there was nothing to do.
    bool UpdateCaretMarker(VARE_PANEL* panel, VARE_EDIT* edit, bool blink, bool flag = false);
    bool UpdateCaretMarkerByName(VARE_PANEL* panel, Text edit, bool blink, bool flag = false);
    void SetTarget(VARE_PANEL* panel, VARE_EDIT* edit) { target = { panel, edit }; }
    void ForgetClosedPanel(); // one that others have closed
    void ForgetPanel(const VARE_PANEL* panel); // when it closes

private:
    void Reset();
    void Blink(std::string text);
    void PutCaretBack(const VARE_PANEL& panel, const VARE_EDIT& edit, std::string text);

    struct {
        VARE_PANEL* panel = nullptr;
        VARE_EDIT* edit = nullptr;
    } target;
    double blinkTime = 0; // s since the marker came or went
    bool wasShown = false;
    TextSelection selection; // the marker stands at its caret, also while it is dark
};

void CIOS_OnPanelChar(WPARAM character, LPARAM keyData);
bool CIOS_UpdateCaretMarker(VARE_PANEL* panel, VARE_EDIT* edit, bool blink, bool flag = false);

void InsertCharAt(std::string& text, char character, size_t position); // nothing beyond the end
void RemoveChar(std::string& text, char character);
