// The tabs "General" and "Option" of a properties dialog, with their pages.
#pragma once

#include <windows.h>

enum PropertyPage { generalPage, optionPage };

class TabPages {
public:
    bool Init(HWND tabControl, int generalDialog, int optionDialog);
    // Shows the chosen tab's page. It is made when it is first needed, with its PropertyPage as parameter.
    void Show(HINSTANCE library, DLGPROC procedure);
    void Choose(PropertyPage page) const; // before Show

    int Chosen() const; // -1 for none
    HWND Page(PropertyPage page) const { return pages[page]; }

private:
    HWND tabs = nullptr;
    int dialogs[2] = {};
    HWND pages[2] = {};
};
