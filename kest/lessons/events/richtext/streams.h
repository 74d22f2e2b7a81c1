// Moves a page into a rich edit control, or a window that passes its messages on to one, and back.
#pragma once

#include "kest/lessons/events/richtext/richtext.h"

void YLPE_RTextSetMargins(HWND control, const YLPE_RTextPage& page);
void StreamIn(HWND control, std::string_view rtf);

// For dialogs with these controls. One that only shows the pages lacks the margins' fields.
enum PageControl { pageEditor = 102, leftField = 140, rightField, topField, bottomField };

// A page without text leaves the editor's text as it is. The fields tell their dialog that they have changed.
void YLPE_RTextPageLoad(HWND dialog, YLPE_RTextEvData& record, int index);
void YLPE_RTextPageSave(HWND dialog, YLPE_RTextPage& page);
