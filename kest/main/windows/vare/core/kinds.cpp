#include "kest/main/windows/vare/core/kinds.h"

#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "kest/main/windows/vare/files/record.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"

template <auto items> static int Count(const VARE_PANEL& panel) { return int((panel.*items).size()); }

template <auto items> static void Make(VARE_PANEL& panel, int count)
{
    (panel.*items).clear();
    (panel.*items).resize(count);
}

template <auto items> static void Free(VARE_PANEL& panel) { (panel.*items).clear(); }

template <auto items, auto read> static void Read(PanelRecord& record, VARE_PANEL& panel)
{
    if (record.number >= 0 && record.number < Count<items>(panel))
        read(record, (panel.*items)[record.number], panel);
}

template <auto items, auto change> static void ForEach(VARE_PANEL& panel)
{
    for (auto& item : panel.*items)
        change(item, panel);
}

template <auto items, auto draw> static void DrawEach(const VARE_PANEL& panel, HDC dc)
{
    for (const auto& item : panel.*items)
        draw(item, panel, dc);
}

template <auto items> static void SortByName(VARE_PANEL& panel)
{
    auto name = [](const auto& item) -> const std::string& { return item.name; };
    std::ranges::stable_sort(panel.*items, ComesBefore, name);
}

static int CountSubPanels(const VARE_PANEL& panel) { return int(panel.subPanels.size()); }

static void MakeSubPanels(VARE_PANEL& panel, int count)
{
    panel.subPanels.clear();
    for (int i = 0; i < count; i++)
        panel.subPanels.emplace_back(std::make_unique<VARE_PANEL>())->parent = &panel;
}

static void FreeSubPanels(VARE_PANEL& panel) { panel.subPanels.clear(); }

template <typename Function> constexpr bool isGiven = !std::is_null_pointer_v<Function>;

enum Order { asInFile, byName };
using Save = void (*)(std::string& file, const VARE_PANEL& panel);
using CreateControls = void (*)(VARE_PANEL& panel);

template <auto items, Order order, auto read, auto rescale = nullptr, auto draw = nullptr>
static constexpr ItemKind Kind(
    std::string_view key, Save save = nullptr, CreateControls createControls = nullptr)
{
    ItemKind kind { key, Count<items>, Make<items>, Free<items>, Read<items, read> };
    if constexpr (isGiven<decltype(rescale)>)
        kind.rescale = ForEach<items, rescale>;
    if constexpr (isGiven<decltype(draw)>)
        kind.draw = DrawEach<items, draw>;
    if constexpr (order == byName)
        kind.sort = SortByName<items>;
    kind.save = save;
    kind.createControls = createControls;
    return kind;
}

static constexpr ItemKind BitmapSets()
{
    constexpr auto sets = &VARE_PANEL::bitmapSets;
    return { "@BMAP", Count<sets>, Make<sets>, Free<sets>, IBISfileLoadBitmap, ForEach<sets, RescaleBitmaps>,
        nullptr, nullptr, nullptr, IBISfileSaveBitmaps };
}

using P = VARE_PANEL;

// First what others refer to, then what is drawn, from the lowest layer up. Behind a kind's array and order:
// how a record is read, how it follows the panel's scale, how it is drawn as it is now.
static constexpr ItemKind kinds[] = {
    Kind<&P::rects, asInFile, IBISfileLoadRect, RescaleRect>("@RECT", IBISwriteRects),
    Kind<&P::fonts, asInFile, IBISfileLoadFont, RescaleFont>("@FONT", IBISwriteFonts),
    Kind<&P::objects, asInFile, IBISfileLoadObject>("@OBJ", IBISwriteObjects),
    { "@VARE", CountSubPanels, MakeSubPanels, FreeSubPanels, IBISfileLoadVare, nullptr, nullptr, nullptr,
        nullptr, IBISwriteSubPanels },
    BitmapSets(), Kind<&P::animations, asInFile, IBISfileLoadAnimation>("@ANIMATION", IBISfileSaveAnimations),
    Kind<&P::shapeStates, asInFile, IBISfileLoadShapeState>("@POLYGONSTATE"),
    Kind<&P::pointLists, asInFile, IBISfileLoadPointList>("@POLYGONPOINTS"),
    Kind<&P::polygons, byName, IBISfileLoadPolygon, RescalePolygon, DrawPolygon>(
        "@POLYGON", IBISwritePolygons),
    Kind<&P::ellipses, asInFile, IBISfileLoadEllipse, RescaleEllipse, DrawEllipse>(
        "@ELLIPSE", IBISwriteEllipses),
    Kind<&P::hotspots, byName, IBISfileLoadHotspot, RescaleHotspot, DrawHotspot>(
        "@HOTS", IBISfileSaveHotspots),
    Kind<&P::elements, byName, IBISfileLoadElement, RescaleElement, DrawElement>(
        "@ELEM", IBISfileSaveElements),
    Kind<&P::sliders, asInFile, IBISfileLoadSlider, RescaleSlider, DrawSlider>("@SLDR", IBISfileSaveSliders),
    Kind<&P::texts, asInFile, IBISfileLoadText, RescaleText, DrawTextItem>("@TEXT", IBISfileSaveTexts),
    Kind<&P::knobs, asInFile, IBISfileLoadKnob>("@KNOB", IBISfileSaveKnobs),
    Kind<&P::drawRegions, byName, IBISfileLoadDrawRegion, RescaleDrawRegion>(
        "@DRAWREGION", IBISfileSaveDrawRegions),
    Kind<&P::rollDigits, asInFile, IBISfileLoadRollDigit>("@ROLLDIGIT", SaveRollDigits),
    Kind<&P::edits, asInFile, IBISfileLoadEdit, RescaleEdit>(
        "@EDIT", IBISfileSaveEdits, IBIScreateEditControls),
    Kind<&P::lists, asInFile, IBISfileLoadList, RescaleList>("@LIST", IBISfileSaveLists, IBIScreateListBoxes),
    Kind<&P::combos, asInFile, IBISfileLoadCombo, RescaleCombo>(
        "@COMBOBOX", IBISfileSaveCombos, IBIScreateComboBoxes),
    // Still without a row: list views, tree views and image lists, draw objects.
};

std::span<const ItemKind> ItemKinds() { return kinds; }
