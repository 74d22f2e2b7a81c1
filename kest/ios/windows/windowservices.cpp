#include "kest/ios/windows/windowservices.h"

#include "kest/ios/core/paneldisplay.h"

#include <shellapi.h>

void WindowServices::HandleExitPanel(ExitAction action)
{
    if (action == exitAsk)
        countdown.exitPrompt = 1;
    if (action != exitConfirm && action != exitCancel)
        return;
    if (VARE_PANEL* question = PanelItems("TIEXIT").Shown())
        display.HidePanelObject(question);
    if (action == exitConfirm)
        countdown.exit = 1;
}

void WindowServices::OpenWebPage() const
{
    if (items.logo.enable)
        ShellExecuteA(nullptr, "open", "https://torvane.example/", nullptr, nullptr, SW_SHOWNORMAL);
}

int WindowServices::QueryAlphanumericKeyboard(int mode)
{
    return (mode != 0 && mode != 1) || PanelItems("TIALPHANUMKBD").Find();
}
