#pragma once

#include "kest/display/maintenance/bezel/softkey.h"

class MaintenancePage;
class PageEntry;

// Steps a tab of the maintenance mode through its pages.
class PageSelectorKey : public LabelKey {
public:
    explicit PageSelectorKey(const char* keyName);

    void SetPageEntry(PageEntry& tab) { entry = &tab; }
    void AddPage(MaintenancePage& page); // the page gets this key too; a seventh is ignored

    void OnKey(int code, bool pressed, int steps) override;
    void Release() override { index = 0; }
    ShortText GetCaption() const;

private:
    static constexpr int pageLimit = 6; // the caption says it too: "1 of 6"

    void SetRect() override { ResetPosition(); }
    void MeasureLabel() override { }
    void DrawLabel() override { DrawCaptionText(name, At(0.5f, 0.75f)); }
    void DrawValue() override { DrawValueText(GetCaption(), 60); }

    char name[16];
    PageEntry* entry = nullptr;
    std::array<MaintenancePage*, pageLimit> pages {};
    int pageCount = 0, index = 0;
};
