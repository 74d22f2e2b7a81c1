// Icons and names of files, links, drives, and opening without a desktop.
#include <commctrl.h>
#include <layertest.h>
#include <shlobj.h>

#include "tests/platform/files/folder.h"

class Shell : public InFolder {
protected:
    static SHFILEINFOA InfoOf(const char* path, DWORD attributes, UINT flags = 0)
    {
        SHFILEINFOA info = {};
        SHGetFileInfoA(path, attributes, &info, sizeof info,
            SHGFI_USEFILEATTRIBUTES | SHGFI_SYSICONINDEX | SHGFI_DISPLAYNAME | flags);
        return info;
    }

    // "target|description", or the step that failed.
    static std::string Resolved(const std::string& path)
    {
        IShellLinkA* link;
        IPersistFile* file;
        if (FAILED(CoCreateInstance(CLSID_ShellLink, nullptr, CLSCTX_INPROC_SERVER, IID_IShellLinkA,
                reinterpret_cast<void**>(&link))))
            return "create";
        link->QueryInterface(IID_IPersistFile, reinterpret_cast<void**>(&file));
        WCHAR wide[MAX_PATH];
        MultiByteToWideChar(CP_ACP, 0, path.c_str(), -1, wide, MAX_PATH);
        std::string result = FAILED(file->Load(wide, STGM_READ)) ? "load"
            : FAILED(link->Resolve(nullptr, 0))                  ? "resolve"
                                                                 : "";
        char target[MAX_PATH], description[MAX_PATH];
        if (result.empty() && link->GetPath(target, MAX_PATH, nullptr, SLGP_SHORTPATH) == S_OK
            && link->GetDescription(description, MAX_PATH) == S_OK)
            result = target + std::string("|") + description;
        file->Release();
        link->Release();
        return result;
    }
};

TEST_F(Shell, EachKindOfFileHasItsIconAndName)
{
    const SHFILEINFOA infos[]
        = { InfoOf("C:\\", FILE_ATTRIBUTE_DIRECTORY), InfoOf("C:\\snaps\\", FILE_ATTRIBUTE_DIRECTORY),
              InfoOf("C:\\snaps", FILE_ATTRIBUTE_DIRECTORY, SHGFI_OPENICON),
              InfoOf("a.snp", FILE_ATTRIBUTE_NORMAL), InfoOf("far.LNK", FILE_ATTRIBUTE_NORMAL) };
    std::set<int> icons;
    std::string names;
    for (const SHFILEINFOA& info : infos) {
        icons.insert(info.iIcon);
        names += info.szDisplayName + std::string(";");
    }
    EXPECT_EQ(icons.size(), 5u);
    EXPECT_EQ(names, "Local Disk (C:);snaps;snaps;a.snp;far;");
    SHFILEINFOA info;
    EXPECT_FALSE(SHGetFileInfoA("missing", 0, &info, sizeof info, SHGFI_SYSICONINDEX));
}

TEST_F(Shell, LinksLeadToWhatIsThere)
{
    Write("far/away/x", "");
    Write("whole.lnk", Shown() + "\\far\r\nFar off\r\n");
    Write("far/near.lnk", "away\n");
    Write("chain.lnk", "far\\near.lnk\nChain");
    Write("self.lnk", "self.lnk\n");
    Write("lost.lnk", "nowhere\n");
    Write("empty.lnk", "");
    const std::pair<const char*, std::string> cases[] = { { "whole.lnk", Shown() + "\\far|Far off" },
        { "chain.lnk", Shown() + "\\far\\away|Chain" }, { "self.lnk", "resolve" }, { "lost.lnk", "resolve" },
        { "empty.lnk", "load" }, { "far", "load" }, { "none.lnk", "load" } };
    for (const auto& [link, expected] : cases)
        EXPECT_EQ(Resolved(link), expected) << link;
}

TEST_F(Shell, DrivesAreTheOwnOneAndThoseThatHaveAFolder)
{
    Write("drives/e/x", "");
    char roots[20];
    EXPECT_EQ(GetLogicalDrives(), 0b10100u);
    EXPECT_EQ(GetLogicalDriveStringsA(8, roots), 9u);
    ASSERT_EQ(GetLogicalDriveStringsA(sizeof roots, roots), 8u);
    EXPECT_EQ(std::string(roots, 9), std::string("C:\\\0E:\\\0", 9));
}

TEST_F(Shell, WithoutADesktopOpeningIsOnlyLogged)
{
    Write("docs/help.html", "");
    std::string log;
    Layer::HearDebugOutput([&](const std::string& text) { log += text; });
    auto open = [](const char* file, const char* within = nullptr) {
        return intptr_t(ShellExecuteA(nullptr, "open", file, nullptr, within, SW_SHOWNORMAL));
    };
    EXPECT_GT(open("HELP.html", "docs"), 32);
    EXPECT_GT(open("https://torvane.example/"), 32);
    EXPECT_EQ(open("--help"), SE_ERR_FNF);
    Layer::HearDebugOutput({});
    EXPECT_EQ(log, "open HELP.html\nopen https://torvane.example/\n");
}
