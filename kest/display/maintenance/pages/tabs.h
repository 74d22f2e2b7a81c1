// The row of tabs along the bottom of the maintenance screen.
#pragma once

#include "kest/display/maintenance/pages/maintenancepage.h"

// One tab. It opens with its base page; keys may turn it to others.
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

    void Draw(); // the selected one with its page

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
    bool ResetContext();
    void Add(PageEntry& entry); // a 25th is ignored
    void Reset(); // the first tab, with the page that it showed last
    void Scroll(int steps); // stops at both ends
    PageEntry& GetCurrent() const { return *entries[current]; }
    void DrawAll();

private:
    void SelectOnly(int index);

    std::array<PageEntry*, 24> entries {};
    int count = 0, current = 0;
};
