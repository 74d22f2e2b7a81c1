// What was cut or copied last, in each of its formats, for all windows of the program. Its text is the
// desktop's, too.
#include "platform/user/clipboard.h"

#include <cstring>
#include <utility>

#include "platform/base/codepage.h"
#include "platform/base/spelling.h"
#include "platform/desk/desk.h"
#include "platform/user/window.h"

namespace Layer {

struct Clipboard {
    DWORD opener = 0; // the thread that has it open
    std::map<UINT, HANDLE> data;
    std::string onDesktop; // the desktop's text (UTF-8) when it last agreed with these data
    bool isCopied = false; // changed here since the desktop was told

    bool IsOpenHere() const { return opener == GetCurrentThreadId(); }

    void Set(UINT format, HANDLE next)
    {
        const HANDLE old = std::exchange(data[format], next);
        if (old != next && format == CF_BITMAP)
            DeleteObject(old);
        else if (old != next)
            GlobalFree(old);
        isCopied = true;
    }

    HANDLE Get(UINT format) const { return data.contains(format) ? data.at(format) : nullptr; }

    void Empty()
    {
        for (const auto& entry : data)
            Set(entry.first, nullptr);
    }

    void SetText(const std::string& text)
    {
        Empty();
        if (const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, text.size() + 1))
            Set(CF_TEXT, memcpy(block, text.c_str(), text.size() + 1));
    }

    std::string Text() const
    {
        const HGLOBAL block = Get(CF_TEXT);
        const auto* text = static_cast<const char*>(block);
        return block ? std::string(text, strnlen(text, GlobalSize(block))) : "";
    }

    // Data without a text take the desktop's old text away, too.
    void ShowDesktop()
    {
        if (!std::exchange(isCopied, false))
            return;
        onDesktop = ToUtf8(Text());
        std::erase(onDesktop, '\r');
        GiveDesktopText(onDesktop);
    }
};

static Clipboard& TheClipboard()
{
    static Clipboard& clipboard = *new Clipboard;
    return clipboard;
}

static std::string WithLineEnds(const std::string& text)
{
    std::string result;
    for (const char character : text) {
        if (character == '\n' && !result.ends_with('\r'))
            result += '\r';
        result += character;
    }
    return result;
}

// Another program may have copied something since.
static void FollowDesktop()
{
    Clipboard& clipboard = TheClipboard();
    {
        WindowsLock lock;
        if (clipboard.opener)
            return;
    }
    const std::optional<std::string> text = DesktopText();
    WindowsLock lock;
    if (clipboard.opener || !text || *text == clipboard.onDesktop)
        return;
    clipboard.onDesktop = *text;
    if (text->empty())
        clipboard.Empty();
    else
        clipboard.SetText(WithLineEnds(FromUtf8(SpelledOut(*text))));
    clipboard.isCopied = false;
}

void SetClipboardText(const std::string& text)
{
    WindowsLock lock;
    Clipboard& clipboard = TheClipboard();
    if (clipboard.opener && !clipboard.IsOpenHere())
        return;
    clipboard.SetText(text);
    clipboard.ShowDesktop();
}

std::string ClipboardText()
{
    FollowDesktop();
    WindowsLock lock;
    return TheClipboard().Text();
}

}

using namespace Layer;

// Formats and messages that have a name share their numbers.
UINT RegisterClipboardFormatA(LPCSTR name) { return RegisterWindowMessageA(name); }

BOOL OpenClipboard(HWND)
{
    FollowDesktop();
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
    TheClipboard().ShowDesktop();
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
    FollowDesktop();
    WindowsLock lock;
    return TheClipboard().Get(format) != nullptr;
}
