#include "kest/VIWIN/messagebox.h"

#include <cstring>
#include <utility>

constexpr UINT endBox = 0x3035; // to the hidden window that owns the box
constexpr UINT timeOutTimer = 101;

static thread_local IOS_MessageBox* shownHere; // the box of this thread

bool IOS_MessageBox::Show(std::string newText, std::string newCaption, UINT newFlags, DWORD newTimeOut)
{
    Close();
    text = std::move(newText);
    caption = std::move(newCaption);
    flags = newFlags;
    timeOut = newTimeOut;
    result = 0;
    boxWindow = okButton = icon = nullptr;

    RegisterClassStyled(0, nullptr, nullptr, nullptr, nullptr, "IOS_MessageBox", nullptr);
    created = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    if (thread.Begin(ThreadEntry, this)) {
        HANDLE either[] = { created, thread.handle }; // the thread may end without a box
        WaitForMultipleObjects(2, either, FALSE, INFINITE);
    }
    CloseHandle(created);
    return true;
}

void IOS_MessageBox::Close()
{
    if (IsRunning()) {
        SendMessage(endBox, 0, 0);
        WaitForSingleObject(thread.handle, INFINITE);
    }
    thread.CloseHandles();
}

unsigned IOS_MessageBox::ThreadEntry(void* object)
{
    static_cast<IOS_MessageBox*>(object)->ThreadMain();
    return 0;
}

void IOS_MessageBox::ThreadMain()
{
    shownHere = this;
    if (Create(WS_POPUP | WS_BORDER | WS_SYSMENU, { 0, 0, 10, 10 }, nullptr)) {
        if (timeOut)
            SetTimer(m_hWnd, timeOutTimer, timeOut, nullptr);
        SetWindowsHookExA(WH_CBT, CbtHook, nullptr, GetCurrentThreadId()); // ends with the thread
        UINT type = (flags & ~(hideOkButton | hideBoxIcon)) | MB_SYSTEMMODAL;
        if (flags & hideBoxIcon)
            type |= MB_ICONQUESTION; // keeps an icon's room, though it is hidden
        result = MessageBoxA(m_hWnd, text.c_str(), caption.c_str(), type);
        DestroyWindow();
    }
    thread.End(0);
}

// The message box's loop serves this window, its owner, too; WM_QUIT ends that loop.
LRESULT IOS_MessageBox::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_TIMER && message != endBox)
        return DefWindowProcA(window, message, wParam, lParam);
    PostQuitMessage(0);
    return 0;
}

LRESULT IOS_MessageBox::CbtHook(int code, WPARAM wParam, LPARAM lParam)
{
    const HWND window = reinterpret_cast<HWND>(wParam);
    if (code == HCBT_CREATEWND)
        shownHere->OnWindowCreated(window, *reinterpret_cast<CBT_CREATEWNDA*>(lParam)->lpcs);
    if (code == HCBT_ACTIVATE)
        shownHere->OnActivated();
    if (code == HCBT_SETFOCUS && window == shownHere->okButton && shownHere->flags & hideOkButton)
        return 1; // refused: keys would press the hidden button
    return CallNextHookEx(nullptr, code, wParam, lParam);
}

// The box comes first, then its parts, which are known by the styles that the system gives them.
void IOS_MessageBox::OnWindowCreated(HWND window, CREATESTRUCTA& description)
{
    constexpr LONG iconStyle = 0x50020003, textStyle = 0x50022080;
    if (!boxWindow) {
        boxWindow = window;
        SetEvent(created);
    } else if (description.style == iconStyle) {
        icon = window;
    } else if (description.style == textStyle) {
        if (flags & hideBoxIcon)
            description.x = 20;
    } else if (!strcmp(description.lpszName, "OK")) {
        okButton = window;
    }
}

void IOS_MessageBox::OnActivated()
{
    if (flags & hideOkButton) {
        ::EnableWindow(okButton, FALSE); // Enter would press it even without the focus
        ::ShowWindow(okButton, SW_HIDE);
    }
    if (flags & hideBoxIcon)
        ::ShowWindow(icon, SW_HIDE);
}
