#include "kest/lessons/events/keys/recordingdialog.h"

#include <utility>

constexpr UINT stopMessage = WM_APP + 2; // any but testEndedMessage, which the same dialog gets

namespace {

class StopWindow : public LessonDialog {
public:
    StopWindow(HWND window, HWND& eventDialog)
        : LessonDialog(window)
        , eventDialog(eventDialog)
    {
        const RECT corner = ScreenRectOf(InView({ 8, 60 }));
        SetWindowPos(window, HWND_TOPMOST, corner.left, corner.top, 0, 0, SWP_NOSIZE);
    }

private:
    // The event's dialog takes the window away.
    bool MayClose() override
    {
        PostMessageA(eventDialog, stopMessage, 0, 0);
        return false;
    }

    const HWND eventDialog;
};

}

RecordingDialog::RecordingDialog(HWND window, YLPE_Event& event)
    : EventDialog(window, event)
    , editor(GetWindow(window, GW_OWNER))
{
    ShowWindow(editor, SW_HIDE);
    BindButton(newButton, [this] { RecordAnew(); });
    BindButton(continueButton, [this] { Record(true); });
    BindButton(pauseButton, [this] { Record(false); });
}

RecordingDialog::~RecordingDialog()
{
    if (stopWindow)
        DestroyWindow(stopWindow);
    SetWindowPos(editor, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    if (editor)
        SetForegroundWindow(editor);
    Mailbox mail;
    mail->isRecording = mail->isRecordingDialogShown = false;
}

void RecordingDialog::Update()
{
    Enable({ continueButton, createBranchButton }, isRecording);
    Enable({ pauseButton }, isRecording && !isPaused);
    Enable({ nextBranchButton, endBranchButton }, IsInBranch());
    Enable({ testButton }, HasKeys());
}

void RecordingDialog::RecordAnew()
{
    if (HasKeys() && YLPE_WarningBox("Overwrite the existing sequence?") != IDYES)
        return;
    FreeKeys();
    isRecording = true;
    Record(true);
}

// In a pause the cockpit answers, and nothing is recorded.
void RecordingDialog::Record(bool isActive)
{
    isPaused = !isActive;
    Mailbox()->recorded.clear();
    Mailbox()->isRecording = isActive;
    StepBack(isActive ? "Recording" : "Paused");
}

void RecordingDialog::OnCommand(int id, int)
{
    if (id == testButton && engine.runningEvent && !stopWindow)
        StepBack("Test");
}

void RecordingDialog::StepBack(const char* caption)
{
    HWND self = dialog;
    ShowWindow(dialog, SW_HIDE);
    stopWindow
        = HWND(YLPE_LoadDialog("LPE_StopKeyseqDlg", nullptr, Procedure<StopWindow, HWND>, &self, false));
    SetWindowTextA(stopWindow, caption);
    if (!stopWindow)
        PostMessageA(dialog, stopMessage, 0, 0);
}

// Also at the trainer's end, which may come in the middle of a recording.
void RecordingDialog::Complete()
{
    const bool wasActive = std::exchange(Mailbox()->isRecording, false);
    const std::vector<RecordedElement> recorded = std::exchange(Mailbox()->recorded, {});
    if (wasActive)
        Take(recorded);
}

void RecordingDialog::ComeBack()
{
    if (stopWindow)
        DestroyWindow(std::exchange(stopWindow, nullptr));
    RecordingDialog::Complete();
    Refresh();
    ShowWindow(dialog, SW_SHOW);
    SetForegroundWindow(dialog);
}

std::optional<LRESULT> RecordingDialog::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_SHOWWINDOW)
        Mailbox()->isRecordingDialogShown = wParam != 0;
    else if (message == stopMessage && engine.runningEvent)
        YLPE_EventTerminate(working);
    else if (message == stopMessage || message == testEndedMessage)
        ComeBack();
    return EventDialog::Handle(message, wParam, lParam);
}
