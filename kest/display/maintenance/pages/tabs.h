// The row of tabs along the bottom of the maintenance screen.
#pragma once

#include "kest/display/maintenance/pages/maintenancepage.h"

// One tab. Keys may turn it to other pages; Activate brings its base page back.
class PageEntry {
public:
    void SetName(const char* text);
    void Bind(MaintenancePage& page) { basePage = currentPage = &page; }
    void SetIndex(int place) { index = place; }
    void InitLook();

    void Select() { selected = true; }
    void Deselect() { selected = false; }
    void Activate();
    void SetPage(MaintenancePage& page);
    MaintenancePage* GetPage() const { return currentPage; }

    void Draw(); // and its page, if it is the selected tab

private:
    void DrawLabel();

    MaintenancePage *currentPage = nullptr, *basePage = nullptr;
    bool selected = false;
    char name[32] = "";
    int index = 0;
    Sprite selectedLook, normalLook;
};

class PageList {
public:
    bool ResetContext(); // before anything is drawn; always true
    void Add(PageEntry& entry); // a 25th is ignored
    void Reset(); // selects the first tab, and leaves it at its present page
    void Scroll(int steps); // stops at both ends
    PageEntry& GetCurrent() const { return *entries[current]; }
    void DrawAll();

private:
    void SelectOnly(int index);

    std::array<PageEntry*, 24> entries {};
    int count = 0, current = 0;
};
