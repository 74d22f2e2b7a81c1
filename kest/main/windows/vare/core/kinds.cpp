#include "kest/main/windows/vare/core/kinds.h"

#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "kest/main/windows/vare/files/panelwriter.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/windows/controls.h"

// What is done to the items of one kind. What a kind has no use for is left out.
template <typename Item> struct Rules {
    void (*read)(PanelRecord& record, Item& item, VARE_PANEL& panel); // the record of its number
    void (*readAny)(PanelRecord& record, VARE_PANEL& panel); // or any record, and finds the item itself
    void (*sort)(std::vector<Item>& items);
    void (*rescale)(Item& item, const VARE_PANEL& panel);
    void (*draw)(const Item& item, const VARE_PANEL& panel, HDC dc);
    void (*createControls)(VARE_PANEL& panel);
    void (*placeControl)(const Item& item, const VARE_PANEL& panel);
    void (*forgetControl)(Item& item);
    void (*save)(std::string& file, const VARE_PANEL& panel);
    void (*saveWithBitmaps)(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
    void (*free)(VARE_PANEL& panel); // where emptying the array isn't enough
};

template <typename Item> static void ByName(std::vector<Item>& items)
{
    std::ranges::stable_sort(items, ComesBefore, &Item::name);
}

template <typename Item> static void Fill(std::vector<Item>& items, int count, VARE_PANEL&)
{
    items.resize(count);
}

static void Fill(std::vector<std::unique_ptr<VARE_PANEL>>& panels, int count, VARE_PANEL& parent)
{
    for (int i = 0; i < count; i++)
        panels.emplace_back(std::make_unique<VARE_PANEL>())->parent = &parent;
}

// Makes the rules for one item into those for a panel's whole array.
template <typename Item>
static ItemKind Kind(std::string_view key, std::vector<Item> VARE_PANEL::*items, const Rules<Item>& rules)
{
    ItemKind kind { .key = key,
        .read = rules.readAny,
        .createControls = rules.createControls,
        .save = rules.saveWithBitmaps };
    kind.count = [items](const VARE_PANEL& panel) { return int((panel.*items).size()); };
    kind.free
        = [items, free = rules.free](VARE_PANEL& panel) { free ? free(panel) : (panel.*items).clear(); };
    kind.make = [items, free = kind.free](VARE_PANEL& panel, int count) {
        free(panel);
        Fill(panel.*items, count, panel);
    };
    if (auto read = rules.read) {
        kind.read = [=](PanelRecord& record, VARE_PANEL& panel) {
            if (record.number >= 0 && record.number < int((panel.*items).size()))
                read(record, (panel.*items)[record.number], panel);
        };
    }
    auto forEach = [items](auto step) {
        return [=](auto& panel, auto... more) {
            for (auto& item : panel.*items)
                step(item, panel, more...);
        };
    };
    if (auto save = rules.save)
        kind.save
            = [=](std::string& file, const VARE_PANEL& panel, const BitmapTable&) { save(file, panel); };
    if (auto sort = rules.sort)
        kind.sort = [=](VARE_PANEL& panel) { sort(panel.*items); };
    if (rules.rescale)
        kind.rescale = forEach(rules.rescale);
    if (rules.draw)
        kind.draw = forEach(rules.draw);
    if (rules.placeControl)
        kind.placeControls = forEach(rules.placeControl);
    if (auto forget = rules.forgetControl)
        kind.forgetControls = forEach([=](Item& item, VARE_PANEL&) { forget(item); });
    return kind;
}

// First what others refer to, then what is drawn, from the lowest layer up, then the controls in the order in
// which their windows are made.
static std::vector<ItemKind> AllKinds()
{
    using P = VARE_PANEL;
    return {
        Kind(
            "@RECT", &P::rects, { .read = IBISfileLoadRect, .rescale = RescaleRect, .save = IBISwriteRects }),
        Kind(
            "@FONT", &P::fonts, { .read = IBISfileLoadFont, .rescale = RescaleFont, .save = IBISwriteFonts }),
        Kind("@OBJ", &P::objects, { .read = IBISfileLoadObject, .save = IBISwriteObjects }),
        Kind("@VARE", &P::subPanels, { .readAny = IBISfileLoadVare, .save = IBISwriteSubPanels }),
        Kind("@BMAP", &P::bitmapSets,
            { .readAny = IBISfileLoadBitmap,
                .rescale = RescaleBitmaps,
                .saveWithBitmaps = IBISfileSaveBitmaps }),
        Kind("@ANIMATION", &P::animations,
            { .read = IBISfileLoadAnimation, .saveWithBitmaps = IBISfileSaveAnimations }),
        Kind("@IMAGELIST", &P::imageLists,
            { .read = IBISfileLoadImageList,
                .saveWithBitmaps = IBISfileSaveImageLists,
                .free = IBISfreeImageLists }),
        Kind("@POLYGONSTATE", &P::shapeStates, { .read = IBISfileLoadShapeState, .save = WriteShapeStates }),
        Kind("@POLYGONPOINTS", &P::pointLists, { .read = IBISfileLoadPointList, .save = WritePolygonPoints }),

        Kind("@POLYGON", &P::polygons,
            { .read = IBISfileLoadPolygon,
                .sort = ByName,
                .rescale = RescalePolygon,
                .draw = DrawPolygon,
                .save = IBISwritePolygons }),
        Kind("@ELLIPSE", &P::ellipses,
            { .read = IBISfileLoadEllipse,
                .rescale = RescaleEllipse,
                .draw = DrawEllipse,
                .save = IBISwriteEllipses }),
        Kind("@HOTS", &P::hotspots,
            { .read = IBISfileLoadHotspot,
                .sort = ByName,
                .rescale = RescaleHotspot,
                .draw = DrawHotspot,
                .saveWithBitmaps = IBISfileSaveHotspots }),
        Kind("@ELEM", &P::elements,
            { .read = IBISfileLoadElement,
                .sort = ByName,
                .rescale = RescaleElement,
                .draw = DrawElement,
                .saveWithBitmaps = IBISfileSaveElements }),
        Kind("@SLDR", &P::sliders,
            { .read = IBISfileLoadSlider,
                .rescale = RescaleSlider,
                .draw = DrawSlider,
                .saveWithBitmaps = IBISfileSaveSliders }),
        Kind("@TEXT", &P::texts,
            { .read = IBISfileLoadText,
                .rescale = RescaleText,
                .draw = DrawTextItem,
                .save = IBISfileSaveTexts }),
        Kind("@KNOB", &P::knobs, { .read = IBISfileLoadKnob, .save = IBISfileSaveKnobs }),
        Kind("@DRAWREGION", &P::drawRegions,
            { .read = IBISfileLoadDrawRegion,
                .sort = ByName,
                .rescale = RescaleDrawRegion,
                .save = IBISfileSaveDrawRegions }),
        Kind("@DRAWOBJECT", &P::drawObjects,
            { .read = IBISfileLoadDrawObject,
                .sort = ByName,
                .rescale = RescaleDrawObject,
                .saveWithBitmaps = IBISfileSaveDrawObjects }),
        Kind("@ROLLDIGIT", &P::rollDigits, { .read = IBISfileLoadRollDigit, .save = SaveRollDigits }),

        Kind("@EDIT", &P::edits,
            { .read = IBISfileLoadEdit,
                .rescale = RescaleEdit,
                .createControls = IBIScreateEditControls,
                .placeControl = PlaceItemControl,
                .forgetControl = ForgetEdit,
                .save = IBISfileSaveEdits }),
        Kind("@LIST", &P::lists,
            { .read = IBISfileLoadList,
                .rescale = RescaleList,
                .createControls = IBIScreateListBoxes,
                .placeControl = PlaceItemControl,
                .forgetControl = ForgetWindow,
                .saveWithBitmaps = IBISfileSaveLists }),
        Kind("@LISTVIEW", &P::listViews,
            { .read = IBISfileLoadListView,
                .rescale = RescaleListView,
                .createControls = IBIScreateListViews,
                .placeControl = PlaceItemControl,
                .forgetControl = ForgetView,
                .save = IBISfileSaveListViews }),
        Kind("@COMBOBOX", &P::combos,
            { .read = IBISfileLoadCombo,
                .rescale = RescaleCombo,
                .createControls = IBIScreateComboBoxes,
                .placeControl = PlaceCombo,
                .forgetControl = ForgetWindow,
                .save = IBISfileSaveCombos }),
        Kind("@TREEVIEW", &P::treeViews,
            { .read = IBISfileLoadTreeView,
                .rescale = IBISrescaleTreeView,
                .createControls = IBIScreateTreeViews,
                .placeControl = PlaceItemControl,
                .forgetControl = ForgetView,
                .save = IBISfileSaveTreeViews }),
    };
}

// Made before all other objects, so that it ends after them: panels may be freed at the very end.
[[gnu::init_priority(101)]] static const std::vector<ItemKind> kinds = AllKinds();

std::span<const ItemKind> ItemKinds() { return kinds; }
