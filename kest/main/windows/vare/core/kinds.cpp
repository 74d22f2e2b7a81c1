#include "kest/main/windows/vare/core/kinds.h"

#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "kest/main/windows/vare/files/panelwriter.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/windows/controls.h"

// What is done to the items of one kind. What a kind has no use for is left out.
template <typename Item> struct Rules {
    void (*read)(PanelRecord& record, Item& item, VARE_PANEL& panel); // from the record with its number
    void (*readAny)(PanelRecord& record, VARE_PANEL& panel); // in place of read: finds the item by itself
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

// The rules for one item, done to a panel's whole array.
template <typename Item> class KindOf final : public ItemKind {
public:
    constexpr KindOf(std::string_view key, std::vector<Item> VARE_PANEL::*items, const Rules<Item>& rules)
        : ItemKind(key)
        , items(items)
        , rules(rules)
    {
    }

    int Count(const VARE_PANEL& panel) const override { return int((panel.*items).size()); }

    void Make(VARE_PANEL& panel, int count) const override
    {
        Free(panel);
        Fill(panel.*items, count, panel);
    }

    void Free(VARE_PANEL& panel) const override
    {
        if (rules.free)
            rules.free(panel);
        else
            (panel.*items).clear();
    }

    void Read(PanelRecord& record, VARE_PANEL& panel) const override
    {
        if (rules.readAny)
            rules.readAny(record, panel);
        else if (record.number >= 0 && record.number < Count(panel))
            rules.read(record, (panel.*items)[record.number], panel);
    }

    void Sort(VARE_PANEL& panel) const override
    {
        if (rules.sort)
            rules.sort(panel.*items);
    }

    void Rescale(VARE_PANEL& panel) const override
    {
        for (Item& item : panel.*items) {
            if (rules.rescale)
                rules.rescale(item, panel);
        }
    }

    void Draw(const VARE_PANEL& panel, HDC dc) const override
    {
        for (const Item& item : panel.*items) {
            if (rules.draw)
                rules.draw(item, panel, dc);
        }
    }

    void CreateControls(VARE_PANEL& panel) const override
    {
        if (rules.createControls)
            rules.createControls(panel);
    }

    void PlaceControls(const VARE_PANEL& panel) const override
    {
        for (const Item& item : panel.*items) {
            if (rules.placeControl)
                rules.placeControl(item, panel);
        }
    }

    void ForgetControls(VARE_PANEL& panel) const override
    {
        for (Item& item : panel.*items) {
            if (rules.forgetControl)
                rules.forgetControl(item);
        }
    }

    void Save(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps) const override
    {
        if (rules.saveWithBitmaps)
            rules.saveWithBitmaps(file, panel, bitmaps);
        else if (rules.save)
            rules.save(file, panel);
    }

private:
    std::vector<Item> VARE_PANEL::*items;
    Rules<Item> rules;
};

using P = VARE_PANEL;

static constexpr KindOf rects(
    "@RECT", &P::rects, { .read = IBISfileLoadRect, .rescale = RescaleRect, .save = IBISwriteRects });
static constexpr KindOf fonts(
    "@FONT", &P::fonts, { .read = IBISfileLoadFont, .rescale = RescaleFont, .save = IBISwriteFonts });
static constexpr KindOf objects(
    "@OBJ", &P::objects, { .read = IBISfileLoadObject, .save = IBISwriteObjects });
static constexpr KindOf subPanels(
    "@VARE", &P::subPanels, { .readAny = IBISfileLoadVare, .save = IBISwriteSubPanels });
static constexpr KindOf bitmapSets("@BMAP", &P::bitmapSets,
    { .readAny = IBISfileLoadBitmap, .rescale = RescaleBitmaps, .saveWithBitmaps = IBISfileSaveBitmaps });
static constexpr KindOf animations("@ANIMATION", &P::animations,
    { .read = IBISfileLoadAnimation, .saveWithBitmaps = IBISfileSaveAnimations });
static constexpr KindOf imageLists("@IMAGELIST", &P::imageLists,
    { .read = IBISfileLoadImageList, .saveWithBitmaps = IBISfileSaveImageLists, .free = IBISfreeImageLists });
static constexpr KindOf shapeStates(
    "@POLYGONSTATE", &P::shapeStates, { .read = IBISfileLoadShapeState, .save = WriteShapeStates });
static constexpr KindOf pointLists(
    "@POLYGONPOINTS", &P::pointLists, { .read = IBISfileLoadPointList, .save = WritePolygonPoints });
static constexpr KindOf polygons("@POLYGON", &P::polygons,
    { .read = IBISfileLoadPolygon,
        .sort = ByName,
        .rescale = RescalePolygon,
        .draw = DrawPolygon,
        .save = IBISwritePolygons });
static constexpr KindOf ellipses("@ELLIPSE", &P::ellipses,
    { .read = IBISfileLoadEllipse,
        .rescale = RescaleEllipse,
        .draw = DrawEllipse,
        .save = IBISwriteEllipses });
static constexpr KindOf hotspots("@HOTS", &P::hotspots,
    { .read = IBISfileLoadHotspot,
        .sort = ByName,
        .rescale = RescaleHotspot,
        .draw = DrawHotspot,
        .saveWithBitmaps = IBISfileSaveHotspots });
static constexpr KindOf elements("@ELEM", &P::elements,
    { .read = IBISfileLoadElement,
        .sort = ByName,
        .rescale = RescaleElement,
        .draw = DrawElement,
        .saveWithBitmaps = IBISfileSaveElements });
static constexpr KindOf sliders("@SLDR", &P::sliders,
    { .read = IBISfileLoadSlider,
        .rescale = RescaleSlider,
        .draw = DrawSlider,
        .saveWithBitmaps = IBISfileSaveSliders });
static constexpr KindOf texts("@TEXT", &P::texts,
    { .read = IBISfileLoadText, .rescale = RescaleText, .draw = DrawTextItem, .save = IBISfileSaveTexts });
static constexpr KindOf knobs("@KNOB", &P::knobs, { .read = IBISfileLoadKnob, .save = IBISfileSaveKnobs });
static constexpr KindOf drawRegions("@DRAWREGION", &P::drawRegions,
    { .read = IBISfileLoadDrawRegion,
        .sort = ByName,
        .rescale = RescaleDrawRegion,
        .save = IBISfileSaveDrawRegions });
static constexpr KindOf drawObjects("@DRAWOBJECT", &P::drawObjects,
    { .read = IBISfileLoadDrawObject,
        .sort = ByName,
        .rescale = RescaleDrawObject,
        .saveWithBitmaps = IBISfileSaveDrawObjects });
static constexpr KindOf rollDigits(
    "@ROLLDIGIT", &P::rollDigits, { .read = IBISfileLoadRollDigit, .save = SaveRollDigits });
static constexpr KindOf edits("@EDIT", &P::edits,
    { .read = IBISfileLoadEdit,
        .rescale = RescaleEdit,
        .createControls = IBIScreateEditControls,
        .placeControl = PlaceItemControl,
        .forgetControl = ForgetEdit,
        .save = IBISfileSaveEdits });
static constexpr KindOf lists("@LIST", &P::lists,
    { .read = IBISfileLoadList,
        .rescale = RescaleList,
        .createControls = IBIScreateListBoxes,
        .placeControl = PlaceItemControl,
        .forgetControl = ForgetWindow,
        .saveWithBitmaps = IBISfileSaveLists });
static constexpr KindOf listViews("@LISTVIEW", &P::listViews,
    { .read = IBISfileLoadListView,
        .rescale = RescaleListView,
        .createControls = IBIScreateListViews,
        .placeControl = PlaceItemControl,
        .forgetControl = ForgetView,
        .save = IBISfileSaveListViews });
static constexpr KindOf combos("@COMBOBOX", &P::combos,
    { .read = IBISfileLoadCombo,
        .rescale = RescaleCombo,
        .createControls = IBIScreateComboBoxes,
        .placeControl = PlaceCombo,
        .forgetControl = ForgetWindow,
        .save = IBISfileSaveCombos });
static constexpr KindOf treeViews("@TREEVIEW", &P::treeViews,
    { .read = IBISfileLoadTreeView,
        .rescale = IBISrescaleTreeView,
        .createControls = IBIScreateTreeViews,
        .placeControl = PlaceItemControl,
        .forgetControl = ForgetView,
        .save = IBISfileSaveTreeViews });

// First what others refer to, then what is drawn, from the lowest layer up, then the controls in the order in
// which their windows are made.
static constexpr const ItemKind* kinds[] = { &rects, &fonts, &objects, &subPanels, &bitmapSets, &animations,
    &imageLists, &shapeStates, &pointLists, &polygons, &ellipses, &hotspots, &elements, &sliders, &texts,
    &knobs, &drawRegions, &drawObjects, &rollDigits, &edits, &lists, &listViews, &combos, &treeViews };

std::span<const ItemKind* const> ItemKinds() { return kinds; }
