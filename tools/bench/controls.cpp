#include "kest/VIWIN/treeview.h"
#include "kest/components/print.h"
#include "tools/bench/bench.h"

#include <commdlg.h>
#include <layertest.h>
#include <openfile.h>
#include <shellapi.h>

constexpr int count = 2000;

static void Fill(const ITreeView& tree)
{
    constexpr int inChapter = 20;
    tree.DeleteAll();
    for (int chapter = 0; chapter < count / inChapter; chapter++) {
        const HTREEITEM item = tree.InsertItemText(nullptr, Printed("Chapter %d", chapter).c_str(), 1);
        for (int i = 1; i < inChapter; i++)
            tree.InsertItemText(item, Printed("Malfunction %d.%d", chapter, i).c_str(), 0);
        tree.Expand(item, TVE_EXPAND);
    }
    tree.GetVisibleCount(); // arranges them
}

static void MeasureTree()
{
    const RECT place = { 0, 0, 500, 600 };
    ITreeView tree;
    tree.Create(
        WS_POPUP | WS_VISIBLE | TVS_HASLINES | TVS_HASBUTTONS | TVS_LINESATROOT, &place, nullptr, nullptr, 0);
    SHFILEINFOA info;
    tree.SetImageList(
        HIMAGELIST(SHGetFileInfoA("C:\\", 0, &info, sizeof info, SHGFI_SYSICONINDEX | SHGFI_SMALLICON)),
        TVSIL_NORMAL);
    Bench::Measure("fill a tree with 2,000 items", [&] { Fill(tree); });
    Bench::Measure("paint that tree",
        [&] { RedrawWindow(tree.m_hWnd, nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW); });
    tree.Destroy();
}

static UINT_PTR CancelOncePainted(HWND hook, UINT message, WPARAM, LPARAM lParam)
{
    if (message == WM_NOTIFY && reinterpret_cast<NMHDR*>(lParam)->code == CDN_INITDONE) {
        ShowWindow(GetParent(hook), SW_SHOW);
        RedrawWindow(GetParent(hook), nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_UPDATENOW);
        SendMessageA(GetParent(hook), WM_COMMAND, IDCANCEL, 0);
    }
    return 0;
}

static void MeasureDialog()
{
    char path[MAX_PATH];
    GetTempPathA(sizeof path, path);
    const std::string folder = Printed("%sbench-%u", path, GetCurrentProcessId());
    auto fileOf = [&](int number) { return Printed("%s\\flight %d.snp", folder.c_str(), number); };
    CreateDirectoryA(folder.c_str(), nullptr);
    for (int i = 0; i < count; i++)
        OpenFilePath(fileOf(i), "w");
    path[0] = '\0';
    OPENFILENAMEA request = { .lStructSize = sizeof request,
        .lpstrFile = path,
        .nMaxFile = sizeof path,
        .lpstrInitialDir = folder.c_str(),
        .Flags = OFN_ENABLEHOOK,
        .lpfnHook = CancelOncePainted };
    Layer::AnswerBoxes(0);
    Bench::Measure("open the file dialog on 2,000 files", [&] { GetOpenFileNameA(&request); });
    Layer::AnswerBoxes(IDOK);
    for (int i = 0; i < count; i++)
        DeleteFileA(fileOf(i).c_str());
    RemoveDirectoryA(folder.c_str());
}

static Bench::Area controls("Controls", [] {
    MeasureTree();
    MeasureDialog();
});
