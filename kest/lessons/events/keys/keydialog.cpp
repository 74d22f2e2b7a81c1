// The keystroke sequence's dialog. What is recorded, and each new branch, goes behind the tree's selection.
#include "kest/VIWIN/treeview.h"
#include "kest/lessons/events/keys/keytree.h"
#include "kest/lessons/events/keys/recordingdialog.h"

#include <algorithm>

using Keystroke = YLPE_Keystroke;

// Equal presses in frames that follow each other are one keystroke that is held.
static std::vector<Keystroke> AsKeystrokes(std::span<const RecordedElement> recorded)
{
    std::vector<Keystroke> keys;
    for (const RecordedElement& element : recorded) {
        Keystroke* last = keys.empty() ? nullptr : &keys.back();
        if (last && element.action == Keystroke::pressed && last->action == element.action
            && last->panel == element.panel && last->hotspot == element.hotspot
            && last->repeats == element.count && last->time + last->hold == element.frame) {
            last->hold++;
            continue;
        }
        keys.push_back({ .time = element.frame,
            .repeats = element.count,
            .panel = element.panel,
            .hotspot = element.hotspot,
            .action = element.action,
            .scroll = element.scroll,
            .scaleX = element.scaleX,
            .scaleY = element.scaleY });
    }
    return keys;
}

// The last frame that a realtime playback spends on the list. It follows only the first of several branches.
static int32_t LastFrame(std::span<const Keystroke> list)
{
    int32_t last = 0;
    for (const Keystroke& key : list) {
        if (key.type == Keystroke::keystroke)
            last = std::max(last, key.time + key.hold - 1);
        else if (!key.children.empty())
            last = std::max(last, LastFrame(key.children.front().children));
    }
    return last;
}

static int32_t Later(int32_t time, int32_t frames) { return std::min(time + frames, Keystroke::latest); }

static void Delay(std::span<Keystroke> list, int32_t frames)
{
    for (Keystroke& key : list) {
        key.time = key.time > 0 ? Later(key.time, frames) : 0;
        Delay(key.children, frames);
    }
}

// Opens a gap of so many frames behind the keystroke, and gives the last frame before that gap.
static int32_t OpenGap(YLPE_KeySequence& sequence, const Keystroke* behind, int32_t frames)
{
    const std::vector<Keystroke*> path = PathTo(sequence, behind);
    int32_t before = 0;
    if (behind && behind->type == Keystroke::branch)
        Delay(path.back()->children, frames);
    for (size_t level = path.size(); level-- > 0;) {
        const std::span<Keystroke> list = level > 0 ? path[level - 1]->children : sequence.keystrokes;
        const size_t index = path[level] - list.data();
        if (path[level]->type != Keystroke::branch) {
            before = std::max(before, LastFrame(list.first(index + (path[level] == behind))));
            Delay(list.subspan(index + 1), frames);
        } else if (index > 0) {
            frames = 0; // what follows the branch point keeps time with its first branch
        }
    }
    return std::min(before, Keystroke::latest);
}

namespace {

class KeySequenceDialog : public RecordingDialog {
public:
    KeySequenceDialog(HWND window, YLPE_Event& event)
        : RecordingDialog(window, event)
    {
        constexpr Limits speeds = { 1, 255 }, lineWidths = { 0, 255 };
        BindNumber(speedField, record.speed, speeds);
        BindSpin(speedSpin, speedField, speeds);
        BindNumber(lineWidthField, record.lineWidth, lineWidths);
        BindSpin(lineWidthSpin, lineWidthField, lineWidths);
        BindCheck(interactiveBox, record.isInteractive);
        BindCheck(realtimeBox, record.isRealtime);
        BindColor(colorButton, swatch, record.color);
        BindButton(attemptsButton, [this] { EditAttempts(record.attempts, working, dialog); });
        BindButton(createBranchButton, [this] { CreateBranch(); });
        BindButton(nextBranchButton, [this] { NextBranch(); });
        BindButton(endBranchButton, [this] { SelectAround(Keystroke::branchPoint); });

        isRecording = HasKeys(); // a stored sequence can be continued too
        view.SetImageList(images, TVSIL_NORMAL);
        YLPE_KeySeqRenumber(record);
        YLPE_KeyTreeFill(view.m_hWnd, record);
        if (HasKeys())
            Select(record.keystrokes.back());
    }
    ~KeySequenceDialog() override { ImageList_Destroy(images); }

private:
    bool HasKeys() const override { return !record.keystrokes.empty(); }
    bool IsInBranch() override { return Around(Keystroke::branch); }

    void FreeKeys() override
    {
        record.keystrokes.clear();
        YLPE_KeyTreeFill(view.m_hWnd, record);
    }

    void Take(std::span<const RecordedElement> recorded) override
    {
        if (recorded.empty())
            return;
        const int32_t before
            = OpenGap(record, YLPE_KeyTreeSelected(view.m_hWnd, record), recorded.back().frame);
        for (Keystroke& key : AsKeystrokes(recorded)) {
            key.time = Later(key.time, before);
            if (!Insert(key))
                return;
        }
    }

    void Update() override
    {
        RecordingDialog::Update();
        Enable({ attemptsButton }, record.isInteractive);
        Enable({ realtimeBox }, !record.isInteractive);
        Enable({ speedField, speedSpin, lineWidthField, lineWidthSpin, colorButton },
            !record.isInteractive && !record.isRealtime);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_NOTIFY && reinterpret_cast<NMHDR*>(lParam)->code == TVN_SELCHANGED)
            Update();
        return RecordingDialog::Handle(message, wParam, lParam);
    }

    bool Insert(const Keystroke& key) { return YLPE_KeyTreeInsertAfterSelection(view.m_hWnd, record, key); }
    void Select(const Keystroke& key) { view.SelectItem(YLPE_KeyTreeFindByNumber(view.m_hWnd, record, key)); }

    // The innermost branch that the selection is in or on, or that branch's point; null outside all branches.
    Keystroke* Around(Keystroke::Type type)
    {
        std::vector<Keystroke*> path = PathTo(record, YLPE_KeyTreeSelected(view.m_hWnd, record));
        while (!path.empty() && path.back()->type != Keystroke::branch)
            path.pop_back();
        return path.empty() ? nullptr : path[path.size() - (type == Keystroke::branch ? 1 : 2)];
    }

    bool SelectAround(Keystroke::Type type)
    {
        const Keystroke* around = Around(type);
        if (around)
            Select(*around);
        return around;
    }

    void CreateBranch()
    {
        if (Insert({ .type = Keystroke::branchPoint }))
            Insert({ .type = Keystroke::branch });
    }

    void NextBranch()
    {
        if (SelectAround(Keystroke::branch))
            Insert({ .type = Keystroke::branch });
    }

    YLPE_KeySequence& record = working.As<YLPE_KeySequence>();
    const ITreeView view { Item(tree) };
    const HIMAGELIST images = MakeKeyTreeImages();
};

}

const DLGPROC YLPE_KeySeqDlgProc = LessonDialog::Procedure<KeySequenceDialog>;
