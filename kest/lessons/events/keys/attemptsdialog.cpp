#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/events/keys/attempts.h"
#include "kest/lessons/model/boxes.h"

#include <algorithm>

namespace {

struct AttemptsEditing {
    YLPE_Attempts& table;
    const YLPE_Event& owner;
};

// The controls hold one attempt of their own, which "Add" and "Update" copy into the table.
class AttemptsDialog : public LessonDialog {
public:
    AttemptsDialog(HWND window, AttemptsEditing& editing)
        : LessonDialog(window)
        , editing(editing)
    {
        YLPE_AttemptsCopy(table, editing.table);
        BindCheck(noActionBox, isNoAction);
        BindCheck(highlightBox, highlights);
        BindCheck(textBox, showsText);
        BindCheck(jumpBox, jumps);
        BindText(textField, shown.text, longestName);
        BindNumber(widthField, shown.width, widths);
        BindSpin(widthSpin, widthField, widths);
        BindColor(colorButton, swatch, shown.color);
        BindButton(jumpButton, [this] { EditJump(); });
        BindButton(addButton, [this] { Add(); });
        BindButton(updateButton, [this] { Change(); });
        BindButton(deleteButton, [this] { Delete(); });
        YLPE_AttemptsDlgRefresh();
        Send(list, LB_SETCURSEL, 0);
        YLPE_AttemptsDlgShowEntry();
    }

private:
    enum Id {
        list = 102,
        addButton,
        updateButton,
        deleteButton,
        noActionBox = 120,
        highlightBox,
        textBox,
        jumpBox,
        colorButton = 130,
        widthField,
        widthSpin,
        textField,
        jumpButton,
        jumpField,
        swatch = 1115,
    };
    static constexpr Limits widths = { 1, Attempt::widest };

    static void Refuse(const char* text) { MessageBoxA(BoxOwner(), text, nullptr, MB_OK); }

    static std::string ActionsOf(const Attempt& attempt)
    {
        constexpr std::pair<int32_t, const char*> names[] = { { Attempt::highlights, "Highlight" },
            { Attempt::showsText, "Text" }, { Attempt::jumps, "Jump" } };
        std::string actions;
        for (const auto& [action, name] : names) {
            if (attempt.type & action)
                (actions += actions.empty() ? "" : "/") += name;
        }
        return actions.empty() ? "No action" : actions;
    }

    void YLPE_AttemptsDlgRefresh()
    {
        std::vector<std::string> lines;
        for (const Attempt& attempt : table.attempts)
            lines.push_back(std::to_string(lines.size() + 1) + ": " + ActionsOf(attempt));
        FillList(list, lines);
        Enable({ highlightBox, textBox, jumpBox }, !isNoAction);
        Enable({ colorButton, widthField, widthSpin }, highlights);
        Enable({ textField }, showsText);
        Enable({ jumpButton }, jumps);
    }

    // Colour, width and jump stay for an attempt that has none of its own.
    void YLPE_AttemptsDlgShowEntry()
    {
        if (Selection(list) < 0)
            return;
        const Attempt& attempt = table.attempts[Selection(list)];
        isNoAction = attempt.type == 0;
        highlights = attempt.type & Attempt::highlights;
        showsText = attempt.type & Attempt::showsText;
        jumps = attempt.type & Attempt::jumps;
        shown.text = showsText ? attempt.text : "";
        if (highlights) {
            shown.color = attempt.color;
            shown.width = attempt.width;
        }
        if (jumps)
            shown.jump = attempt.jump;
        SetText(jumpField, jumps ? NestedJumpText(shown.jump) : "");
        showsSelected = true;
        Refresh();
        Repaint();
    }

    void Update() override { YLPE_AttemptsDlgRefresh(); }

    void OnCommand(int id, int code) override
    {
        if (id == list && code == LBN_SELCHANGE)
            YLPE_AttemptsDlgShowEntry();
    }

    // The jump of the selected attempt is changed at once, without "Update".
    void EditJump()
    {
        if (EditNestedJump(shown.jump, editing.owner, dialog) && Selection(list) >= 0) {
            if (Attempt& selected = table.attempts[Selection(list)]; selected.type & Attempt::jumps)
                selected.jump = shown.jump;
        }
        SetText(jumpField, NestedJumpText(shown.jump));
    }

    // A box that isn't checked takes no action away; only "No action" does.
    void CopyInto(Attempt& attempt) const
    {
        if (isNoAction) {
            attempt.type = 0;
            return;
        }
        if (highlights) {
            attempt.type |= Attempt::highlights;
            attempt.color = shown.color;
            attempt.width = shown.width;
        }
        if (showsText) {
            attempt.type |= Attempt::showsText;
            attempt.text = shown.text;
        }
        if (jumps) {
            attempt.type |= Attempt::jumps;
            attempt.jump = shown.jump;
        }
    }

    bool HasAction() const { return isNoAction || highlights || showsText || jumps; }

    void Add()
    {
        if (table.attempts.size() >= YLPE_Attempts::most)
            return Refuse("Reached the Max number of attempts");
        if (!HasAction())
            return Refuse("Select the action of the attempt.");
        CopyInto(table.attempts.emplace_back());
        showsSelected = false;
    }

    void Change()
    {
        if (Selection(list) < 0)
            Refuse("Nothing was selected.");
        else
            CopyInto(table.attempts[Selection(list)]);
        showsSelected = true;
    }

    // The last one, whichever is selected.
    void Delete()
    {
        if (table.attempts.empty())
            return Refuse("Nothing to delete.");
        table.attempts.pop_back();
        if (Selection(list) == int(table.attempts.size())) { // the controls still show the deleted one
            Send(list, LB_SETCURSEL, -1);
            showsSelected = false;
        }
    }

    // As "Update" does, or "Add" for the first one.
    void TakeWhatShows()
    {
        if (Selection(list) >= 0)
            CopyInto(table.attempts[Selection(list)]);
        else if (table.attempts.empty() && HasAction())
            CopyInto(table.attempts.emplace_back());
    }

    bool Accept() override
    {
        if (showsSelected)
            TakeWhatShows();
        YLPE_AttemptsFree(editing.table);
        YLPE_AttemptsCopy(editing.table, table);
        return true;
    }

    const AttemptsEditing editing;
    YLPE_Attempts table;
    Attempt shown;
    bool isNoAction = false, highlights = false, showsText = false, jumps = false;
    bool showsSelected = true; // and not what "Add" has taken or "Delete" has removed
};

}

constexpr DLGPROC YLPE_AttemptsDlgProc = LessonDialog::Procedure<AttemptsDialog, AttemptsEditing>;

bool EditAttempts(YLPE_Attempts& table, const YLPE_Event& owner, HWND parent)
{
    AttemptsEditing editing = { table, owner };
    return YLPE_LoadDialog("LPE_InsertAttemptsDlg", parent, YLPE_AttemptsDlgProc, &editing, true) == IDOK;
}
