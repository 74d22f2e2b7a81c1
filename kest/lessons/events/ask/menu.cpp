#include "kest/lessons/events/ask/menu.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/ask/menuwindow.h"
#include "kest/lessons/events/ask/records.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/model/fields.h"

#include <algorithm>

using Menu = YLPE_MenuEvData;

static void BorderFields(LessonFields& fields, YLPE_MenuBorder& border)
{
    constexpr int32_t beyondAnyWindow = 16'000;
    fields.Color("BORDER/COLOR", border.color);
    fields.Int("BORDER/WIDTH", border.width);
    border.width = std::clamp(border.width, -beyondAnyWindow, beyondAnyWindow);
    fields.Byte("BORDER/TYPE", border.type);
}

static void GroundFields(LessonFields& fields, MenuBoxStyle& style)
{
    fields.Color("MENU.BACKGROUND/COLOR", style.fill.color);
    fields.Byte("MENU.BACKGROUND/TYPE", style.fill.type);
    BorderFields(fields, style.border);
}

static void LetteringFields(LessonFields& fields, MenuBoxStyle& style)
{
    fields.Color("TEXTSTRUCT/COLOR", style.textColor);
    fields.Font("TEXTSTRUCT/LOGFONT", style.font);
    fields.Look("TEXTSTRUCT/ALIGNMENT", style.alignment, { alignLeft, alignRight });
}

static void ColumnFields(LessonFields& fields, MenuColumn& column)
{
    GroundFields(fields, column);
    fields.Unused(1);
    LetteringFields(fields, column);
    fields.Flag("MENUITEM.HIGHLIGHT/TYPE", column.invertsBorder);
    fields.Color("MENUITEM.HIGHLIGHT/BACKGROUNDCOLOR", column.highlightFill);
    fields.Color("MENUITEM.HIGHLIGHT/TEXTCOLOR", column.highlightText);
    fields.Y("LINESPACE", column.lineSpace);
    fields.Unused(255);
    fields.X("LOCATION/X", column.x);
    fields.Y("LOCATION/Y", column.y);
    fields.X("WIDTH", column.width);
    fields.Unused(4);
}

static void QuestionFields(LessonFields& fields, MenuQuestion& question)
{
    GroundFields(fields, question);
    LetteringFields(fields, question);
    fields.Rect("", question.rect);
    fields.Text("TEXTSTRUCT/DESCRIPTION", question.text, Menu::longestText + 1);
}

static void ListFields(LessonFields& fields, Menu& menu)
{
    fields.About("the Menu event structure");
    fields.Color("MENU.BACKGROUND/COLOR", menu.fill.color);
    fields.FileName("MENU.BACKGROUND/FILENAME", menu.fileName);
    fields.Byte("MENU.BACKGROUND/TYPE", menu.fill.type);
    BorderFields(fields, menu.border);
    fields.Rect("", menu.rect);
    fields.Flag("IS_SCROLL", menu.isScroll);
    fields.Flag("IS_MOVE", menu.isMovable);
    fields.Within("MENU.ITEM", [&] { ColumnFields(fields, menu.column); });
    fields.Within("MENU.DESCRIPTION", [&] { QuestionFields(fields, menu.question); });
    fields.Flag("TYPE", menu.isTest, 4);
    fields.Int("ANSWER", menu.answer, { 0, Menu::mostItems });
    fields.Unused(16);

    fields.About("the Menu items");
    fields.List(nullptr, "MENUITEM", menu.items, Menu::mostItems, [&](YLPE_MenuItem& item) {
        fields.String("DESCRIPTION", item.text, Menu::longestText);
        fields.Nested(item.jump, YLPE_EventKind::jump);
    });
}

YLPE_MenuItem* YLPE_MenuItemAt(Menu& menu, int index)
{
    return size_t(index) < menu.items.size() ? &menu.items[index] : nullptr;
}

// Without its tile the menu can still be used.
static HWND Open(YLPE_Event& event, decltype(OpenDisplayWindow)* open, const char* name)
{
    Menu& menu = event.As<Menu>();
    event.state.DropOwn();
    if (menu.fill.type == MenuFill::tiled && !menu.fileName.empty())
        LoadImageOrSay(menu.fileName, event.state.Own<OpenMenu>().tile);
    return open(event, name, YLPE_MenuEvWndProc);
}

void YLPE_MenuEvEditPosition(YLPE_Event& event) { Open(event, OpenPositionWindow, "LPE_EditEventMenuDlg"); }

bool HasRightAnswer(Menu& menu)
{
    const bool hasAnswer = !menu.isTest || YLPE_MenuItemAt(menu, menu.answer - 1);
    if (!hasAnswer)
        YLPE_ErrorBox("No answer was defined");
    return hasAnswer;
}

bool YLPE_MenuEvStart(YLPE_Event& event)
{
    Menu& menu = event.As<Menu>();
    if (YLPE_IsWindowShown(event.state.window)) {
        event.state.Own<OpenMenu>().isHeld = false;
        return true; // the menu stands, and is waited for
    }
    if (menu.items.empty()) {
        YLPE_ErrorBox("No menu item was defined");
        return false;
    }
    return HasOpened(Open(event, OpenDisplayWindow, "LPE_TestEventMenuDlg"));
}

static bool IsChosen(YLPE_Event& event)
{
    if (event.state.window)
        return false;
    Menu& menu = event.As<Menu>();
    const YLPE_MenuItem* chosen = YLPE_MenuItemAt(menu, event.state.Own<OpenMenu>().chosen);
    if (menu.isTest) {
        AnsweredQuestion answered { .question = menu.question.text };
        if (const YLPE_MenuItem* correct = YLPE_MenuItemAt(menu, menu.answer - 1))
            answered.correct = correct->text;
        if (chosen)
            answered.chosen = chosen->text;
        RecordAnswer(event, answered);
    }
    if (chosen)
        TakeNestedJump(chosen->jump);
    return true;
}

const EventKind menuKind = {
    .code = YLPE_EventKind::menu,
    .name = "Selection Menu",
    .element = "EVENT.MENU",
    .record = recordOf<Menu>,
    .dialog = { "LPE_InsertMenuDlg", YLPE_MenuEvDlgProc },
    .start = YLPE_MenuEvStart,
    .stopTest = StopWindowTest,
    .isDone = IsChosen,
    .hold = [](YLPE_Event& event, bool isHeld) { event.state.Own<OpenMenu>().isHeld = isHeld; },
    .isQuestion = [](const YLPE_Event& event) { return event.As<Menu>().isTest; },
};
