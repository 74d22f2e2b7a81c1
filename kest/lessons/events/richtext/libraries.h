// The two ways to show rich text: the windowless control of notepane.dll, or layers of rich edit windows.
#pragma once

#include "notepane/notepane.h"

void OpenRichTextLibraries();
void CloseRichTextLibraries();

// A control that draws into its caller's window. When one can't be made, no later one is tried.
class WindowlessText {
public:
    WindowlessText() = default;
    WindowlessText(const WindowlessText&) = delete;
    ~WindowlessText() { Destroy(); }

    static bool IsAvailable();
    bool Create(HWND window, bool isTransparent);
    void Destroy();
    void Send(HWND window, UINT message, WPARAM wParam, LPARAM lParam) const; // nothing without a control
    explicit operator bool() const { return control; }

private:
    ControlWindow* control = nullptr;
};

// Blended text can only darken what lies beneath it. So a mask with the same text comes first and turns white
// what the letters will cover: then their colours come out true.
enum class Layering { opaqueText, blendingText, mask };

// The layer covers its parent, above the earlier layers, and leaves the clicks to the parent.
HWND CreateTextLayer(HWND parent, Layering layering);
void FitTextLayer(HWND layer); // to its parent's size
