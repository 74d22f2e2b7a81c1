#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/ask/menu.h"
#include "kest/lessons/events/flow/jump.h"

#include <algorithm>
#include <utility>

using Menu = YLPE_MenuEvData;

namespace {

class ItemDialog : public LessonDialog {
public:
    ItemDialog(HWND window, std::string& text)
        : LessonDialog(window)
    {
        constexpr int textBox = 102;
        BindText(textBox, text, Menu::longestText);
    }
};

// Of the types of fill, the window and the boxes each have four.
struct OfferedFills {
    const char* names[4];
    MenuFill::Type types[4];
};

constexpr OfferedFills windowFills = { { "Grey", "Bitmap", "Color", "Transparent" },
    { MenuFill::grey, MenuFill::tiled, MenuFill::colored, MenuFill::seeThrough } };
constexpr OfferedFills boxFills = { { "None", "Color", "Darker", "Lighter" },
    { MenuFill::grey, MenuFill::colored, MenuFill::darkened, MenuFill::lightened } };

// The line of a combo box for a fill's type. A type that isn't offered stays until another is chosen.
struct FillChoice {
    FillChoice(MenuFill& fill, const OfferedFills& offered)
        : fill(fill)
        , offered(offered)
    {
        const auto found = std::ranges::find(offered.types, fill.type);
        taken = line = found == std::end(offered.types) ? 0 : int32_t(found - offered.types);
    }

    void Take()
    {
        if (std::exchange(taken, line) != line)
            fill.type = offered.types[line];
    }

    MenuFill& fill;
    const OfferedFills& offered;
    int32_t line, taken;
};

class MenuDialog : public EventDialogOf<Menu> {
public:
    MenuDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindText(questionBox, record.question.text, Menu::longestText);
        BindCheck(testBox, record.isTest);
        BindNumber(answerField, record.answer, { 0, Menu::mostItems });
        BindButton(addButton, [this] { Add(); });
        BindButton(changeButton, [this] { Change(); });
        BindButton(deleteButton, [this] { Delete(); });
        BindButton(jumpButton, [this] { EditJump(); });
        BindButton(noJumpButton, [this] { DropJump(); });
        BindWindow();
        BindQuestion();
        BindColumn();
    }

private:
    enum Id {
        questionBox = 102,
        testBox,
        answerField,
        itemList = 120,
        addButton,
        changeButton,
        deleteButton,
        jumpButton,
        noJumpButton,
        fileField = 130,
        browseButton,
        scrollBox,
        movableBox,
        invertBox = 140,
        highlightFillButton,
        highlightFillSwatch,
        highlightTextButton,
        highlightTextSwatch,
        lineSpaceField,
    };

    // The three groups have the same controls: a group's number plus one of these.
    static constexpr int windowGroup = 200, questionGroup = 300, columnGroup = 400;
    enum InGroup {
        fillList,
        fillButton,
        fillSwatch,
        borderList,
        borderButton,
        borderSwatch,
        borderWidthField,
        fontButton,
        textButton,
        textSwatch,
        alignmentList,
        leftField,
        topField,
        wideField,
        highField,
    };

    void BindGround(int group, FillChoice& choice, YLPE_MenuBorder& border)
    {
        static constexpr const char* borders[]
            = { "None", "Raised", "Sunken", "Raised, shaded", "Sunken, shaded", "Color" };
        BindChoice(group + fillList, choice.line, choice.offered.names);
        BindColor(group + fillButton, group + fillSwatch, choice.fill.color);
        BindChoice(group + borderList, border.type, borders);
        BindColor(group + borderButton, group + borderSwatch, border.color);
        BindNumber(group + borderWidthField, border.width, { 0, YLPE_MenuBorder::widest });
    }

    void BindBox(int group, FillChoice& choice, MenuBoxStyle& style)
    {
        static constexpr const char* alignments[] = { "Left", "Center", "Right" };
        BindGround(group, choice, style.border);
        BindFont(group + fontButton, style.font, style.textColor);
        BindColor(group + textButton, group + textSwatch, style.textColor);
        BindChoice(group + alignmentList, style.alignment, alignments);
    }

    void BindWindow()
    {
        BindGround(windowGroup, windowFill, record.border);
        BindFile(fileField, browseButton, record.fileName, FileFilter::bitmaps);
        BindCheck(scrollBox, record.isScroll);
        BindCheck(movableBox, record.isMovable);
        BindRect(record.rect);
    }

    void BindQuestion()
    {
        LessonRect& rect = record.question.rect;
        BindBox(questionGroup, questionFill, record.question);
        BindNumber(questionGroup + leftField, rect.x, coordinates);
        BindNumber(questionGroup + topField, rect.y, coordinates);
        BindNumber(questionGroup + wideField, rect.width, coordinates);
        BindNumber(questionGroup + highField, rect.height, coordinates);
    }

    void BindColumn()
    {
        MenuColumn& column = record.column;
        BindBox(columnGroup, columnFill, column);
        BindNumber(columnGroup + leftField, column.x, coordinates);
        BindNumber(columnGroup + topField, column.y, coordinates);
        BindNumber(columnGroup + wideField, column.width, coordinates);
        BindNumber(lineSpaceField, column.lineSpace, { 0, coordinates.highest });
        BindCheck(invertBox, column.invertsBorder);
        BindColor(highlightFillButton, highlightFillSwatch, column.highlightFill);
        BindColor(highlightTextButton, highlightTextSwatch, column.highlightText);
    }

    // The items.

    YLPE_MenuItem* Selected() { return YLPE_MenuItemAt(record, Selection(itemList)); }

    void ListItems()
    {
        std::vector<std::string> lines;
        for (const YLPE_MenuItem& item : record.items) {
            std::string_view text = item.text;
            lines.push_back(Printed("%zu.  ", lines.size() + 1) + std::string(TakeLine(text)));
            if (item.jump)
                lines.back() += "  ->  " + item.jump->As<YLPE_JumpEvData>().segmentId;
        }
        if (lines != listed)
            FillList(itemList, listed = lines);
    }

    bool EditText(std::string& text)
    {
        std::string typed = text;
        const DLGPROC procedure = LessonDialog::Procedure<ItemDialog, std::string>;
        if (YLPE_LoadDialog("LPE_MenuItemDlg", dialog, procedure, &typed, true) != IDOK)
            return false;
        text = typed;
        return true;
    }

    // Inserts behind the selected item, or at the end. The right answer stays with its item.
    void Add()
    {
        YLPE_MenuItem item;
        if (!EditText(item.text))
            return;
        const int count = int(record.items.size()), index = Selected() ? Selection(itemList) + 1 : count;
        record.items.insert(record.items.begin() + index, item);
        record.answer += record.answer > index && record.answer <= count;
        Refresh();
        Send(itemList, LB_SETCURSEL, index);
    }

    void Change()
    {
        if (YLPE_MenuItem* item = Selected())
            EditText(item->text);
    }

    void Delete()
    {
        if (!Selected())
            return;
        const int index = Selection(itemList);
        record.items.erase(record.items.begin() + index);
        record.answer = record.answer == index + 1 ? 0 : record.answer - (record.answer > index);
        Refresh();
    }

    void EditJump()
    {
        if (YLPE_MenuItem* item = Selected())
            EditNestedJump(item->jump, working, dialog);
    }

    void DropJump()
    {
        if (YLPE_MenuItem* item = Selected())
            item->jump.reset();
    }

    void OnCommand(int id, int code) override
    {
        if (id == itemList && code == LBN_DBLCLK)
            Change();
        if (id == itemList)
            Update();
    }

    void Update() override
    {
        for (FillChoice* choice : { &windowFill, &questionFill, &columnFill })
            choice->Take();
        ListItems();
        const YLPE_MenuItem* item = Selected();
        Enable({ addButton }, record.items.size() < Menu::mostItems);
        Enable({ changeButton, deleteButton, jumpButton }, item);
        Enable({ noJumpButton }, item && item->jump);
        Enable({ answerField }, record.isTest);
        Enable({ fileField, browseButton }, record.fill.type == MenuFill::tiled);
    }

    void EditPosition() override { YLPE_MenuEvEditPosition(working); }
    bool Validate() override { return HasRightAnswer(record); }

    FillChoice windowFill { record.fill, windowFills }, questionFill { record.question.fill, boxFills },
        columnFill { record.column.fill, boxFills };
    std::vector<std::string> listed;
};

}

const DLGPROC YLPE_MenuEvDlgProc = LessonDialog::Procedure<MenuDialog>;
