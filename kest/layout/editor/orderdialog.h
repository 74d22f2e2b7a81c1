// The controls of the dialog that serves the Layout Manager and, cut short, Insert from file.
#pragma once

#include "kest/main/windows/vare/files/config.h"

constexpr int orderDialog = 105;

enum OrderDialogItem {
    defaultCombo = 1002,
    widthField = 1004,
    heightField = 1005,
    defaultGroup = 1006,
    sizeGroup = 1007,
    widthLabel = 1008,
    heightLabel = 1009,
    orderGroup = 1010,
    orderList = 1011,
    moveUpButton = 1015,
    moveDownButton = 1016,
};

void FillOrderDialog(HWND dialog, const VARE_CONFIG& shown, int selected);
void TakeDesignSize(HWND dialog, int field, VARE_CONFIG& shown); // only for widthField and heightField
