#include "kest/main/windows/vare/items/treeviews.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/viewstyles.h"

// Empty braces are no field: then the place comes next.
static bool StylesFollow(PanelRecord record)
{
    return record.Next(controlSeparators).find_first_not_of("0123456789- \t") != std::string_view::npos;
}

void IBISfileLoadTreeView(PanelRecord& record, VARE_TREEVIEW& tree, VARE_PANEL& panel)
{
    record.Read(tree.name, 99, controlSeparators);
    if (StylesFollow(record))
        tree.styleText = record.Next(controlSeparators);
    Box box;
    record.Read(box, controlSeparators);
    tree.box.Set(box);
    ReadFontAndImages(record, tree, panel);
}

void IBISfileSaveTreeViews(std::string& file, const VARE_PANEL& panel)
{
    file += "//@TREEVIEW_nnn:{name}{style}:x,y,w,h,@FONT_nnn,@IMAGELIST_nnn\n";
    for (const VARE_TREEVIEW& tree : panel.treeViews) {
        const Box& box = tree.box.design;
        Print(file, "@TREEVIEW_%03d:{%s}{%s}:\\\n\t%d,%d,%d,%d", NumberOf(&tree, panel.treeViews),
            tree.name.c_str(), tree.styleText.c_str(), box.x, box.y, box.width, box.height);
        file += tree.font ? Printed(",@FONT_%03d", NumberOf(tree.font, panel.fonts)) : ", ";
        if (tree.imageList)
            Print(file, ",@IMAGELIST_%03d", NumberOf(tree.imageList, panel.imageLists));
        file += "\n";
    }
}

void IBISrescaleTreeView(VARE_TREEVIEW& tree, const VARE_PANEL& panel) { RescaleView(tree, panel); }

void IBIScreateTreeViews(VARE_PANEL& panel)
{
    for (VARE_TREEVIEW& tree : panel.treeViews) {
        tree.window = CreateViewWindow(
            tree.view, tree.box.current, panel, IBISgetTreeViewStyle(&tree), IBISgetTreeViewExStyle(&tree));
        if (tree.imageList) {
            IBISbuildImageList(tree.imageList, &panel);
            tree.view.SetImageList(tree.imageList->images.handle, TVSIL_NORMAL);
        }
        GiveFont(tree);
    }
}

DWORD IBISgetTreeViewStyle(const VARE_TREEVIEW* tree) { return TreeViewStyleOf(tree->styleText); }
DWORD IBISgetTreeViewExStyle(const VARE_TREEVIEW* tree) { return ExtendedStyleOf(tree->styleText); }
RECT IBISgetTreeViewRect(const VARE_TREEVIEW* tree) { return ToRect(tree->box.current); }

VARE_TREEVIEW* IBISfindTreeView(Text panel, Text tree)
{
    return FindItem(&VARE_PANEL::treeViews, panelSystem.root, panel, tree).item;
}

VARE_TREEVIEW* IBISfindTreeViewByWindow(VARE_PANEL* panel, HWND window)
{
    return panel ? FindByWindow(panel->treeViews, window) : nullptr;
}

int IBISgetTreeViewNotify(const VARE_TREEVIEW* tree) { return tree ? tree->lastNotification : 0; }
