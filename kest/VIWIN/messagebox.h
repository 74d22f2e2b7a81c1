// A message box that leaves its caller free: it stands on a thread of its own, and the caller asks in every
// frame whether it is still up.
#pragma once

#include "kest/VIWIN/basewindow.h"
#include "kest/VIWIN/threadobject.h"

// Beside the usual flags of a message box.
constexpr UINT hideOkButton = 0x00200000; // the box ends by its close button, a time-out or Close()
constexpr UINT hideBoxIcon = 0x00400000;

class IOS_MessageBox final : public BaseWindow {
public:
    using BaseWindow::BaseWindow;
    ~IOS_MessageBox()
    {
        Close();
        UnregisterClass(); // its window procedure may be in a library that is unloaded now
    }

    // Closes a box that is still up, and returns as soon as the new one stands. Without a time-out (ms) the
    // box stays until it is answered.
    bool Show(std::string text, std::string caption, UINT flags, DWORD timeOut = 0);
    bool IsRunning() const { return thread.IsActive(); }
    void Close();

    // Once the box has ended: IDYES, IDNO and so on, 0 when nobody has answered.
    int GetResult() const { return result; }
    HWND GetBoxWindow() const { return boxWindow; }

    // Whatever the caller wants to remember with the box, such as what it has asked.
    IOS_MessageBox& SetUserValue(DWORD value)
    {
        userValue = value;
        return *this;
    }
    DWORD GetUserValue() const { return userValue; }

private:
    static unsigned ThreadEntry(void* object);
    static LRESULT CbtHook(int code, WPARAM wParam, LPARAM lParam);
    void ThreadMain();
    void OnWindowCreated(HWND window, CREATESTRUCTA& description);
    void OnActivated();
    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override;

    // While the thread runs these are its own.
    std::string text, caption;
    UINT flags = 0;
    DWORD timeOut = 0;
    int result = 0;
    HWND boxWindow = nullptr, okButton = nullptr, icon = nullptr;

    ThreadObject thread;
    HANDLE created = nullptr; // signalled when the box stands
    DWORD userValue = 0;
};
