// What was cut or copied last, in each of its formats, for all windows of the program.
#include "platform/user/clipboard.h"

#include <cstring>
#include <utility>

#include "platform/user/window.h"

namespace Layer {

struct Clipboard {
    DWORD opener = 0; // the thread that has it
    std::map<UINT, HANDLE> data;

    bool IsOpenHere() const { return opener == GetCurrentThreadId(); }

    void Set(UINT format, HANDLE next)
    {
        const HANDLE old = std::exchange(data[format], next);
        if (old != next && format == CF_BITMAP)
            DeleteObject(old);
        else if (old != next)
            GlobalFree(old);
    }

    HANDLE Get(UINT format) const { return data.contains(format) ? data.at(format) : nullptr; }

    void Empty()
    {
        for (const auto& entry : data)
            Set(entry.first, nullptr);
    }
};

static Clipboard& TheClipboard()
{
    static Clipboard& clipboard = *new Clipboard;
    return clipboard;
}

void SetClipboardText(const std::string& text)
{
    WindowsLock lock;
    Clipboard& clipboard = TheClipboard();
    if (clipboard.opener && !clipboard.IsOpenHere())
        return;
    clipboard.Empty();
    if (const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, text.size() + 1))
        clipboard.Set(CF_TEXT, memcpy(block, text.c_str(), text.size() + 1));
}

std::string ClipboardText()
{
    WindowsLock lock;
    const HGLOBAL block = TheClipboard().Get(CF_TEXT);
    const auto* text = static_cast<const char*>(block);
    return block ? std::string(text, strnlen(text, GlobalSize(block))) : "";
}

}

using namespace Layer;

// Formats and messages that have a name share their numbers.
UINT RegisterClipboardFormatA(LPCSTR name) { return RegisterWindowMessageA(name); }

BOOL OpenClipboard(HWND)
{
    WindowsLock lock;
    Clipboard& clipboard = TheClipboard();
    if (!clipboard.opener)
        clipboard.opener = GetCurrentThreadId();
    return clipboard.IsOpenHere();
}

BOOL CloseClipboard()
{
    WindowsLock lock;
    if (!TheClipboard().IsOpenHere())
        return FALSE;
    TheClipboard().opener = 0;
    return TRUE;
}

BOOL EmptyClipboard()
{
    WindowsLock lock;
    if (!TheClipboard().IsOpenHere())
        return FALSE;
    TheClipboard().Empty();
    return TRUE;
}

HANDLE SetClipboardData(UINT format, HANDLE data)
{
    WindowsLock lock;
    if (!TheClipboard().IsOpenHere())
        return nullptr;
    TheClipboard().Set(format, data);
    return data;
}

HANDLE GetClipboardData(UINT format)
{
    WindowsLock lock;
    return TheClipboard().IsOpenHere() ? TheClipboard().Get(format) : nullptr;
}

BOOL IsClipboardFormatAvailable(UINT format)
{
    WindowsLock lock;
    return TheClipboard().Get(format) != nullptr;
}
