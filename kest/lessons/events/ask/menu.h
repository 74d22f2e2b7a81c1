// The selection menu: a window with a question box and a column of items, each of which may lead somewhere.
#pragma once

#include "kest/lessons/engine/textbox.h"
#include "kest/lessons/model/kind.h"

#include <optional>

constexpr COLORREF menuGrey = RGB(192, 192, 192);

struct YLPE_MenuBorder {
    enum Type { none, raised, sunken, raisedShaded, sunkenShaded, solid }; // lesson files hold the numbers
    static constexpr int32_t widest = 100;

    COLORREF color = RGB(0, 0, 0); // of a solid one
    int32_t width = 2;
    int32_t type = raised;
};

// The window knows grey, tiled, colored and seeThrough; the boxes in it colored, darkened and lightened.
struct MenuFill {
    enum Type { grey, tiled, colored, darkened, lightened, seeThrough }; // lesson files hold the numbers

    COLORREF color = menuGrey;
    int32_t type = grey;
};

// How the question box or an item looks.
struct MenuBoxStyle {
    MenuFill fill;
    YLPE_MenuBorder border;
    COLORREF textColor = RGB(0, 0, 0);
    LOGFONTA font = SystemFont();
    int32_t alignment = alignLeft;
};

struct MenuQuestion : MenuBoxStyle {
    LessonRect rect; // in the window
    std::string text;
};

struct MenuColumn : MenuBoxStyle {
    bool invertsBorder = true; // of the highlighted item
    COLORREF highlightFill = RGB(0, 0, 128), highlightText = RGB(255, 255, 255);
    int32_t lineSpace = 5;
    int32_t x = 0, y = 0; // from the question box's left edge, and from its bottom
    int32_t width = 0;
};

struct YLPE_MenuItem {
    std::string text;
    int32_t height = 0; // as it was last shown
    std::optional<YLPE_Event> jump;
};

struct YLPE_MenuEvData {
    static constexpr size_t longestText = 4999, mostItems = 1000; // longer questions don't fit .lpn files

    MenuFill fill;
    std::string fileName; // of the tile
    YLPE_MenuBorder border;
    LessonRect rect;
    bool isScroll = false, isMovable = false;
    MenuColumn column { { .fill = { .type = MenuFill::colored } } };
    MenuQuestion question { { .border = { .type = YLPE_MenuBorder::none } } };
    bool isTest = false; // it is recorded and scored like a multiple-choice test
    int32_t answer = 0; // from 1; 0 for none
    std::vector<YLPE_MenuItem> items;
};

extern const EventKind menuKind;
extern const DLGPROC YLPE_MenuEvDlgProc;

YLPE_MenuItem* YLPE_MenuItemAt(YLPE_MenuEvData& menu, int index); // null when there is none
bool YLPE_MenuEvStart(YLPE_Event& event);
bool HasRightAnswer(YLPE_MenuEvData& menu); // or needs none; else says so
void YLPE_MenuEvEditPosition(YLPE_Event& event);
