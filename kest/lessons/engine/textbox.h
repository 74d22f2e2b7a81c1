// Texts in display windows.
#pragma once

#include "kest/lessons/engine/windowtools.h"

enum TextAlignment { alignLeft, alignCenter, alignRight }; // lesson files hold the numbers

// Without word wrap or clipping.
void YLPE_DrawTextBox(
    HDC dc, RECT rect, std::string_view text, COLORREF color, const LOGFONTA& font, int alignment);

// Replaces each "$NAME$" of a parameter of engine.lesson by its value, or by what spell makes of that.
std::string YLPE_ExpandParams(
    std::string_view text, std::string (*spell)(const std::string& value) = nullptr);

LOGFONTA SystemFont();
TEXTMETRICA MetricsOf(const LOGFONTA& font);

// What the dialogs of text and rich text hand on to the next new event. Only the editor's thread uses it.
struct LastUsedText {
    LOGFONTA font = SystemFont();
    COLORREF color = RGB(0, 0, 0), background = RGB(255, 255, 255);
    LessonRect rect;
};
LastUsedText& LastText();

template <typename Record> void TakeLastUsedText(YLPE_Event& event)
{
    Record& text = event.As<Record>();
    text.font = LastText().font;
    text.color = LastText().color;
    text.background = LastText().background;
    text.rect = InView(LastText().rect);
}
