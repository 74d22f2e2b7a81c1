#include "kest/display/maintenance/pages/tabs.h"

#include "kest/display/instruments/shapes.h"
#include "kest/generic/include/text.h"

static GraphicsContext tabContext;

void PageEntry::SetName(const char* text) { SetText(name, text); }

void PageEntry::InitLook()
{
    normalLook = cells::tab.On({ 0, 90, 0, 26 });
    selectedLook = cells::selectedTab.On({ 0, 100, 0, 33 });
    tabContext.SetColor(Color::White);
}

void PageEntry::Activate()
{
    currentPage = basePage;
    basePage->ReleaseKeys();
}

void PageEntry::SetPage(MaintenancePage& page)
{
    currentPage = &page;
    page.Enter();
}

void PageEntry::Draw()
{
    if (selected)
        currentPage->Draw();
    MatrixScope frame(tabContext);
    tabContext.Translate(100.0f * index + (selected ? 100 : 105), 0);
    (selected ? selectedLook : normalLook).Draw(tabContext);
    DrawLabel();
}

void PageEntry::DrawLabel()
{
    TextOn(tabContext, 12, TextRenderer::Centred).DrawTextAt(selected ? 50 : 45, 13, name);
}

bool PageList::ResetContext()
{
    GraphicsContext::InitFonts();
    tabContext.ResetTransform();
    return true;
}

void PageList::Add(PageEntry& entry)
{
    if (count == int(entries.size()))
        return;
    entry.InitLook();
    entry.SetIndex(count);
    entries[count++] = &entry;
}

void PageList::Reset() { SelectOnly(0); }

void PageList::Scroll(int steps)
{
    SelectOnly(std::clamp(current + steps, 0, count - 1));
    GetCurrent().Activate();
}

void PageList::SelectOnly(int index)
{
    GetCurrent().Deselect();
    current = index;
    GetCurrent().Select();
}

void PageList::DrawAll()
{
    for (int i = 0; i < count; i++)
        entries[i]->Draw();
}
