#include "kest/main/windows/vare/items/regions.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/record.h"

// @DRAWREGION_012:{name}:x,y,width,height
void IBISfileLoadDrawRegion(PanelRecord& record, VARE_DRAWREGION& region, VARE_PANEL&)
{
    region = {};
    bool hasName = record.HasName();
    std::string_view name = record.NextWithBraces();
    if (hasName)
        region.name = Cut(SplitBraces(name).first, 24);
    else
        region.name = Printed("DRAWREGION%03d", record.number);
    Box box;
    record.Read(box);
    region.rect.Set(ToRect(box));
}

void IBISfileSaveDrawRegions(std::string& file, const VARE_PANEL& panel)
{
    file += "//@DRAWREGION_[num]:{[name]}: [x],[y],[w],[h]\n";
    for (const VARE_DRAWREGION& region : panel.drawRegions) {
        Box box = ToBox(region.rect.design);
        Print(file, "@DRAWREGION_%03d:{%s}:%d,%d,%d,%d\n", NumberOf(&region, panel.drawRegions),
            region.name.c_str(), box.x, box.y, box.width, box.height);
    }
}

void RescaleDrawRegion(VARE_DRAWREGION& region, const VARE_PANEL& panel)
{
    region.rect.Rescale(panel.scaleX, panel.scaleY);
}

// @ROLLDIGIT_012:{name}{text}:first,second,third,fourth, and six numbers that nobody needs
void IBISfileLoadRollDigit(PanelRecord& record, VARE_ROLLDIGIT& digit, VARE_PANEL&)
{
    digit = {};
    BracedTexts texts = SplitBraces(record.NextWithBraces());
    digit.name = Cut(texts.first, 99);
    digit.text = Cut(texts.second, 149);
    record.Read(digit.first) && record.Read(digit.second) && record.Read(digit.third)
        && record.Read(digit.fourth);
}

void SaveRollDigits(std::string& file, const VARE_PANEL& panel)
{
    file += "//Roll digits\n";
    for (const VARE_ROLLDIGIT& digit : panel.rollDigits)
        Print(file, "@ROLLDIGIT_%03d:{%s}{%s}:%d,%d,%.0f,%.0f,0,0,0,0,0,0\n",
            NumberOf(&digit, panel.rollDigits), digit.name.c_str(), digit.text.c_str(), digit.first,
            digit.second, digit.third, digit.fourth);
}

bool IBISgetDrawRegion(Text panels, Text name, RECT* rect, POINT* offset)
{
    VARE_PANEL* panel = nullptr;
    AnyName(panels, [&](std::string_view panelName) {
        panel = IBISfindPanel(panelSystem.root, panelName);
        return panel != nullptr;
    });
    const VARE_DRAWREGION* region = panel ? FindByName(panel->drawRegions, name) : nullptr;
    if (!region)
        return false;
    *rect = region->rect.current;
    if (offset)
        *offset = {};
    return true;
}
