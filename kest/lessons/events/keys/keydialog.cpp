// The keystroke sequence's dialog. While presses are recorded it hides behind a small window that stops that.
#include "kest/VIWIN/treeview.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/keys/keysequence.h"

#include <utility>

namespace {

// Equal presses in frames that follow each other are one keystroke that is held.
void Append(std::vector<YLPE_Keystroke>& keys, const RecordedElement& element, int32_t time)
{
    YLPE_Keystroke* last = keys.empty() ? nullptr : &keys.back();
    if (last && element.kind == YLPE_Keystroke::pressed && last->action == element.kind
        && last->panel == element.panel && last->hotspot == element.hotspot && last->repeats == element.count
        && last->time + last->hold + 1 == time) {
        last->hold++;
        return;
    }
    keys.push_back({ .time = time,
        .repeats = element.count,
        .panel = element.panel,
        .hotspot = element.hotspot,
        .action = element.kind,
        .scroll = element.scroll,
        .scaleX = element.scaleX,
        .scaleY = element.scaleY });
}

class KeySequenceDialog : public EventDialogOf<YLPE_KeySequence> {
public:
    KeySequenceDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindNumber(speedField, record.speed, { 1, 255 });
        BindNumber(lineWidthField, record.lineWidth, { 0, 255 });
        BindCheck(interactiveBox, record.isInteractive);
        BindCheck(realtimeBox, record.isRealtime);
        BindColor(colorButton, swatch, record.color);
        BindButton(continueButton, [this] { Record(); });
        BindButton(newButton, [this] {
            if (IsBusy()
                || (!record.keystrokes.empty()
                    && YLPE_WarningBox("Overwrite the existing sequence?") != IDYES))
                return;
            record.keystrokes.clear();
            Record();
        });
    }

private:
    enum Id {
        tree = 102,
        newButton,
        continueButton,
        speedField,
        lineWidthField,
        colorButton,
        swatch,
        interactiveBox = 120,
        realtimeBox
    };

    void AddLines(const ITreeView& view, HTREEITEM parent, std::vector<YLPE_Keystroke>& keys,
        const std::string& outline)
    {
        int32_t number = 0;
        for (YLPE_Keystroke& key : keys) {
            key.branchNumber = ++number;
            key.outline = outline + std::to_string(number);
            AddLines(view, view.InsertItemText(parent, YLPE_KeystrokeText(key).c_str()), key.children,
                key.outline + '.');
        }
    }

    void Update() override
    {
        const ITreeView view(Item(tree));
        view.DeleteAll();
        AddLines(view, TVI_ROOT, record.keystrokes, "");
        Enable({ testButton, continueButton }, !record.keystrokes.empty());
    }

    void Record()
    {
        if (IsBusy())
            return;
        const int32_t before
            = record.keystrokes.empty() ? 0 : record.keystrokes.back().time + record.keystrokes.back().hold;
        Mailbox()->isRecording = true;
        ShowWindow(dialog, SW_HIDE);
        YLPE_LoadDialog("LPE_StopKeyseqDlg", nullptr, Procedure<StopWindow, KeySequenceDialog>, this, true);
        Mailbox()->isRecording = false;
        const std::vector<RecordedElement> recorded = std::exchange(Mailbox()->recorded, {});
        for (const RecordedElement& element : recorded)
            Append(record.keystrokes, element, before + element.frame);
        ShowWindow(dialog, SW_SHOW);
    }

    struct StopWindow : LessonDialog {
        StopWindow(HWND window, KeySequenceDialog&)
            : LessonDialog(window)
        {
            const RECT corner = ScreenRectOf({ 8, 60 });
            SetWindowPos(window, HWND_TOPMOST, corner.left, corner.top, 0, 0, SWP_NOSIZE);
        }
    };
};

}

const DLGPROC YLPE_KeySeqDlgProc = LessonDialog::Procedure<KeySequenceDialog>;
