// A progress bar, as a control in a window or in a small window of its own.
#pragma once

#include <string>

#include "kest/VIWIN/basewindow.h"
#include "kest/VIWIN/iwindow.h"

enum ProgressFlags {
    progressTitle = 1, // also makes a control smooth
    progressCaption = 2, // a text above the bar
    progressSmooth = 0x10,
    progressTitleBar = 0x10000,
    progressPlainFrame = 0x400000
};

class CProgressBar : public IWindow {
public:
    CProgressBar();

    // Texts are needed only where the flags ask for them, and have at most 259 characters.
    bool Create(HWND parent, int x, int y, int width, int height, int flags, const char* caption = nullptr,
        const char* title = nullptr);
    bool CreatePopup(HWND owner, int width, int height, int flags, const char* caption = nullptr,
        const char* title = nullptr);
    bool ClosePopup();

    bool SetRange(int maximum, int step);
    void StepIt();
    bool SetPos(int position);
    bool SetText(const char* text);
    bool SetTitle(const char* text);

private:
    class Frame : public BaseWindow {
    public:
        explicit Frame(CProgressBar& bar);
        ~Frame() { DeleteObject(font); }
        LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override;
        bool Open(HWND owner, SIZE size);
        SIZE Measure(const std::string& text);

    private:
        void Paint(HWND window);

        CProgressBar& bar;
        HFONT font = nullptr;
    };

    bool KeepTexts(int newFlags, const char* newCaption, const char* newTitle);
    bool CreateControl(HWND parent, const RECT& place, DWORD style);

    int flags = 0;
    std::string caption, title;
    HWND container = nullptr; // the frame, or the window that it was put into
    Frame frame;
};
