// The trainer with its layout editor.
#pragma once

#include "kest/layout/editor/commands.h"
#include "tests/kest/layout/trainer.h"

#include <commctrl.h>

class Editor : public Trainer {
protected:
    static constexpr POINT onMfd { 1000, 300 };

    static HWND Window() { return FindWindowA("LAYOUTED", nullptr); }
    static HWND Dialog(const char* title) { return FindWindowA("#32770", title); }

    static void Command(int command)
    {
        PostMessageA(Window(), WM_COMMAND, WPARAM(command), 0);
        Settle();
    }

    static void Enter(const std::string& text)
    {
        TypeText(text);
        Press(VK_RETURN);
    }

    void Edit(const std::string& file, SIZE size = { 1280, 960 })
    {
        Launch({}, size);
        Press(VK_F11);
        Command(commandOpen);
        Enter(file);
    }

    // Also on the dialog's pages.
    static HWND Item(HWND dialog, int id)
    {
        for (HWND child = GetWindow(dialog, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
            if (const HWND found = GetDlgCtrlID(child) == id ? child : Item(child, id))
                return found;
        }
        return nullptr;
    }

    static void Fill(HWND field, const std::string& text)
    {
        ClickAt(MiddleOf(field));
        SendMessageA(field, EM_SETSEL, 0, -1);
        TypeKey(VK_DELETE);
        TypeText(text);
    }

    // The text of the message box that is open, which the key answers.
    static std::string Answer(int key)
    {
        std::string text;
        const HWND box = GetActiveWindow();
        for (HWND part = GetWindow(box, GW_CHILD); part && text.empty(); part = GetWindow(part, GW_HWNDNEXT))
            text = SendMessageA(part, WM_GETDLGCODE, 0, 0) & DLGC_STATIC ? TextOf(part) : "";
        Press(key);
        return text;
    }

    static void ChooseFromMenu(POINT at, const std::string& text)
    {
        ClickAt(at, VK_RBUTTON);
        const auto menu = HMENU(GetWindowLongA(FindWindowA("#32768", nullptr), GWL_USERDATA));
        for (UINT position = 0; int(position) < GetMenuItemCount(menu); position++) {
            char name[50] = "";
            RECT item {};
            GetMenuStringA(menu, position, name, sizeof name, MF_BYPOSITION);
            if (name == text && GetMenuItemRect(nullptr, menu, position, &item))
                return ClickAt({ item.left + 9, item.top + 9 });
        }
        ADD_FAILURE() << text << " isn't offered";
    }

    static bool IsModified() { return TextOf(Window()).ends_with("*]"); }

    static std::string Layouts()
    {
        const HWND combo = Item(Window(), 1001);
        std::string names;
        for (LRESULT i = 0; i < SendMessageA(combo, CB_GETCOUNT, 0, 0); i++) {
            char name[300] = "";
            SendMessageA(combo, CB_GETLBTEXT, WPARAM(i), LPARAM(name));
            names += (i == SendMessageA(combo, CB_GETCURSEL, 0, 0) ? "*" : "") + std::string(name) + "|";
        }
        return names;
    }

    static POINT Thumbnail(const char* name)
    {
        const HWND list = FindWindowExA(Window(), nullptr, WC_LISTVIEWA, nullptr);
        const LVFINDINFOA wanted { LVFI_STRING, name };
        RECT icon { LVIR_ICON };
        SendMessageA(
            list, LVM_GETITEMRECT, SendMessageA(list, LVM_FINDITEM, -1, LPARAM(&wanted)), LPARAM(&icon));
        POINT middle { (icon.left + icon.right) / 2, (icon.top + icon.bottom) / 2 };
        ClientToScreen(list, &middle);
        return middle;
    }

    std::string Path(const std::string& file) const { return folder + "/data/panels/" + file; }
    std::string File(const std::string& file) const { return ReadWholeFile(Path(file)).value_or(""); }

    // Without comments and empty lines.
    std::string Records(const std::string& file) const
    {
        std::istringstream text(File(file));
        std::string records;
        for (std::string line; std::getline(text, line);)
            records += line.starts_with('@') ? line + "\n" : "";
        return records;
    }

    testing::AssertionResult Holds(const std::string& file, const std::string& text) const
    {
        return File(file).find(text) != std::string::npos ? testing::AssertionSuccess()
                                                          : testing::AssertionFailure() << File(file);
    }
};
