// A page of the maintenance mode, and the tab that shows it.
#pragma once

#include "kest/display/draw/widget.h"

class SoftKey;

class MaintenancePage : public Widget {
public:
    virtual void AddKey(SoftKey& key) = 0;
    virtual void Enter() = 0;
};

class PageEntry {
public:
    void SetPage(MaintenancePage& page)
    {
        currentPage = &page;
        page.Enter();
    }
    MaintenancePage* GetPage() const { return currentPage; }

private:
    MaintenancePage* currentPage = nullptr;
};
