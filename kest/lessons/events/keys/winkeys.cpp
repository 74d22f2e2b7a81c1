#include "kest/lessons/events/keys/winkeys.h"

#include "kest/lessons/events/keys/recordingdialog.h"

using WinKeys = YLPE_WinKeySeqEvData;

static void ListFields(LessonFields& fields, WinKeys& record)
{
    constexpr size_t mostKeys = 100'000, captionWidth = 50;
    fields.About("the Windows Keystrokes event structure");
    fields.Flag("IS_INTERACTIVE", record.isInteractive);
    fields.Int(nullptr, record.value);
    fields.Unused(4); // the first key
    bool hasKeys = !record.keys.empty();
    fields.Flag(nullptr, hasKeys, 4);
    fields.Unused(4); // the last key
    fields.About("the Windows keystrokes");
    fields.List(
        nullptr, "WINKEYSEQUENCE.KEYS/WINKEYSEQUENCE.KEY", record.keys, mostKeys, [&](YLPE_WinKey& key) {
            fields.Int("MESSAGE", key.message);
            fields.Int("LPARAM", key.lParam);
            fields.Int("WPARAM", key.wParam);
            fields.Unused(4);
            fields.Int("TIME", key.time);
            fields.Int("RECT/LEFT", key.rect.left);
            fields.Int("RECT/TOP", key.rect.top);
            fields.Int("RECT/RIGHT", key.rect.right);
            fields.Int("RECT/BOTTOM", key.rect.bottom);
            fields.Text("CAPTION", key.caption, captionWidth);
            fields.Unused(8); // its links
        });
}

static bool YLPE_WinKeySeqFree(WinKeys& record)
{
    record.keys.clear();
    return true;
}

// The value's control is missing from the template.
static void YLPE_WinKeySeqEvReadDialog(HWND dialog, WinKeys& record)
{
    record.isInteractive = IsDlgButtonChecked(dialog, RecordingDialog::interactiveBox);
    record.value = 0;
}

static bool YLPE_WinKeySeqEvStart(YLPE_Event&) { return true; }

namespace {

class WinKeysDialog : public RecordingDialog {
public:
    WinKeysDialog(HWND window, YLPE_Event& event)
        : RecordingDialog(window, event)
    {
        Check(interactiveBox, record.isInteractive);
    }

private:
    bool HasKeys() const override { return !record.keys.empty(); }
    void FreeKeys() override { YLPE_WinKeySeqFree(record); }
    void Complete() override { YLPE_WinKeySeqEvReadDialog(dialog, record); }

    WinKeys& record = working.As<WinKeys>();
};

}

constexpr DLGPROC YLPE_WinKeySeqEvDlgProc = LessonDialog::Procedure<WinKeysDialog>;

const EventKind windowsKeystrokesKind = {
    .code = YLPE_EventKind::windowsKeystrokes,
    .name = "Windows Keystrokes",
    .element = "EVENT.WINKEYSEQUENCE",
    .record = recordOf<WinKeys>,
    .menuText = "&Windows keystrokes",
    .isInsertable = false,
    .dialog = { "LPE_InsertKeystrokeDlg", YLPE_WinKeySeqEvDlgProc },
    .start = YLPE_WinKeySeqEvStart,
};
