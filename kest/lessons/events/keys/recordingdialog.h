// The base class of both keystroke events' dialogs. It hides the editor's window, and gives way to a small
// stop window while the author works the cockpit.
#pragma once

#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/mailbox.h"

class RecordingDialog : public EventDialog {
public:
    enum Id {
        tree = 102,
        newButton,
        continueButton,
        speedField,
        lineWidthField,
        colorButton,
        swatch,
        interactiveBox = 120,
        realtimeBox,
        pauseButton,
        createBranchButton,
        nextBranchButton,
        endBranchButton,
        attemptsButton,
        speedSpin,
        lineWidthSpin,
    };

    ~RecordingDialog() override;

protected:
    RecordingDialog(HWND window, YLPE_Event& event);

    virtual bool HasKeys() const = 0;
    virtual bool IsInBranch() { return false; }
    virtual void FreeKeys() = 0;
    virtual void Take(std::span<const RecordedElement> /* recorded */) { }

    void Complete() override;
    void Update() override;
    void OnCommand(int id, int code) override;
    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    bool isRecording = false; // begun, also while the dialog shows or it is paused

private:
    void RecordAnew();
    void Record(bool isActive);
    void StepBack(const char* caption);
    void ComeBack();

    const HWND editor;
    HWND stopWindow = nullptr;
    bool isPaused = false;
};
