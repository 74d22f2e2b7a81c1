// A key sequence in a tree view: one item for each keystroke, branch point and branch, in the same order.
#pragma once

#include "kest/lessons/events/keys/keysequence.h"

#include <commctrl.h>

HIMAGELIST MakeKeyTreeImages(); // the caller destroys it

void YLPE_KeyTreeFill(HWND tree, YLPE_KeySequence& sequence);
HTREEITEM YLPE_KeyTreeInsertList(
    HWND tree, std::span<const YLPE_Keystroke> list, HTREEITEM parent, HTREEITEM after); // gives the last

// Null where there is none.
YLPE_Keystroke* YLPE_KeyTreeKeystrokeOf(HWND tree, YLPE_KeySequence& sequence, HTREEITEM item);
YLPE_Keystroke* YLPE_KeyTreeSelected(HWND tree, YLPE_KeySequence& sequence, HTREEITEM* item = nullptr);

// The sequence's items stand below the parent, or at the top of the tree when it is null.
void YLPE_KeyTreeRefreshTexts(HWND tree, YLPE_KeySequence& sequence, HTREEITEM parent = nullptr);
HTREEITEM YLPE_KeyTreeFindByNumber(
    HWND tree, YLPE_KeySequence& sequence, const YLPE_Keystroke& keystroke, HTREEITEM parent = nullptr);

// Selects the new one. False after it has said why not.
bool YLPE_KeyTreeInsertAfterSelection(HWND tree, YLPE_KeySequence& sequence, const YLPE_Keystroke& keystroke);

void YLPE_KeySeqRenumber(YLPE_KeySequence& sequence); // from its first keystroke's number on
