// The panel of the control head: what the pilot presses, types and drags becomes a request in its channel,
// and the panel shows what the control head answers.
#pragma once

#include "kest/blocks/cio.h"
#include "kest/links/panels/speedslider.h"
#include "kest/main/core/crtx.h"
#include "kest/main/windows/vare/core/cibscont.h"

#include <optional>

class CPANEL_CONTROL : public CRtx, public CIBSReceiver {
public:
    explicit CPANEL_CONTROL(CIO_CONTROL& channel);
    bool Run(RtxMode mode, double dt) override;
    // Nobody else needs to know when this panel comes and goes.
    bool OnPanelOpen(int, int) override { return true; }
    bool OnPanelClose() override { return true; }
    bool OnHotspot(const char* hotspot) override;
    bool OnRelease(const char* hotspot) override;
    int Update() override { return Refresh(); }

private:
    // A subclassed window, whose messages come to us first. It carries the module as its property "THIS".
    struct Subclass {
        bool Take(HWND taken, WNDPROC ours, CPANEL_CONTROL* module); // false when it had it already
        void GiveBack();

        HWND window = nullptr;
        WNDPROC previous = nullptr;
    };

    static LRESULT ControlPanelWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    static LRESULT ControlFreqEditProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    void Init();
    void Shutdown();
    void NumberSlider();
    void UpdateControls();
    bool Refresh();

    bool* ButtonNamed(const char* hotspot);
    void PressAdd();
    void AddWaypoint();
    void ShowWaypoints();
    void ShowValue(const char* edit, const std::string& value, std::string& shown);
    void TakeWindows(); // what they paint and hear comes to us first
    void TakeFrequency();
    void Tune(bool isEntered); // to what is typed
    void ForgetFrequency(); // what is half typed

    CIO_CONTROL& channel;
    std::optional<SpeedSlider> slider;
    HWND shownList = nullptr; // the window that has the lines
    std::array<std::string, 50> shownLines;
    std::string shownFrequency, shownSpeed;
    Subclass panelWindow, frequencyEdit;
    bool isTypedInClosed = false; // the frequency's field was destroyed while it was typed in
    HBRUSH highlight = nullptr;
};
