#include "kest/display/maintenance/bezel/pageselectorkey.h"

#include "kest/display/maintenance/pages/tabs.h"
#include "kest/generic/include/text.h"

PageSelectorKey::PageSelectorKey(const char* keyName) { SetText(name, keyName); }

void PageSelectorKey::AddPage(MaintenancePage& page)
{
    if (pageCount == pageLimit)
        return;
    pages[pageCount++] = &page;
    page.AddKey(*this);
}

void PageSelectorKey::OnKey(int code, bool pressed, int)
{
    active = code == bezelCode && pressed;
    if (!active || !entry || pageCount == 0)
        return;
    index = (index + 1) % pageCount;
    entry->SetPage(*pages[index]);
}

ShortText PageSelectorKey::GetCaption() const { return ShortText("%d of %d", index + 1, pageLimit); }
