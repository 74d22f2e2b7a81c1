// Panels and layouts on their way back to their files.
#include "pictures.h"

#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/files/paths.h"

#include <filesystem>
#include <utility>

class Saving : public PanelTest {
protected:
    std::string Content(const std::string& name)
    {
        return ReadWholeFile(folder + "/" + name).value_or("none");
    }

    void SetReadOnly(const std::string& name)
    {
        SetFileAttributesA((folder + "/" + name).c_str(), FILE_ATTRIBUTE_READONLY);
    }

    std::string Rewritten(const std::string& records)
    {
        Write("test.cfg", "@QXVIBISv1.0\n" + records);
        EXPECT_EQ(IBISloadConfig("test.cfg", &layouts), 0);
        EXPECT_TRUE(IBISwriteConfig(folder + "\\test.cfg", &layouts));
        return Content("test.cfg").substr(sizeof "@QXVIBISv1.0");
    }

    const std::string plain = "@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n";
    VARE_CONFIG layouts;
};

TEST_F(Saving, OnlySetsThatAgreeInEverythingBecomeOne)
{
    Write("two.bmp", PictureFile({ "rg" }));
    Write("ground.bmp", PictureFile({ "bbbb" }));
    VARE_PANEL* panel
        = Load("@VARE:@BMAP_005:@ELEM_003:@OBJN_001\n@BGND:@BMAP_004\n@BMAP_000:two.bmp\n"
               "@BMAP_001:two.bmp,0,0,0,0,1,1\n@BMAP_002:two.bmp,0,0,1,0,1,1\n"
               "@BMAP_003:TWO.bmp,0,0,0,0,1,1\n@BMAP_004:ground.bmp\n@OBJ_000:1,2,3\n"
               "@ELEM_000:N,0,0,@BMAP_001\n@ELEM_001:N,1,0,@BMAP_002\n@ELEM_002:N,2,0,@BMAP_003\n");
    ASSERT_TRUE(IBISwritePanelFile(folder + "\\top.ibs", panel));
    EXPECT_TRUE(Content("top.ibs").starts_with("@QXVIBISv1.0\n@VARE:@BMAP_003:@ELEM_003:@OBJN_001:\n\n"));
    EXPECT_EQ(Drawn(*IBISload("top.ibs", nullptr), 4, 1)[0], "rgrb");
}

TEST_F(Saving, SubPanelsAndTheConfigurationBarReadBack)
{
    CreateDirectoryA((folder + "/parts").c_str(), nullptr);
    Write("parts/key.ibs", "@QXVIBISv1.0\n" + plain);
    Write("parts/group.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,9,9\n@VARE_000:parts\\key.ibs,{Key}"
        "\n");
    for (const char* bar : { "O2S1OO1:bar.cfg,0.25,0.5,0.1,0.2", "N:bar.cfg,800,600,200,300,80,120" }) {
        panelSettings.bar = {};
        VARE_PANEL* root = Load("@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,9,9\n@VARE_000:"
                                "parts\\group.ibs,{Group}\n@CFGBAR:"
            + std::string(bar));
        ASSERT_TRUE(IBISwritePanelFile(folder + "\\top.ibs", root));
        ASSERT_TRUE(IBISwritePanelFile(folder + "\\parts\\group.ibs", IBISfindPanel(root, "Group")));
        const ConfigurationBar before = std::exchange(panelSettings.bar, {});

        EXPECT_TRUE(IBISfindPanel(IBISload("top.ibs", nullptr), "Key"));
        EXPECT_EQ(Messages(), "");
        const ConfigurationBar& after = panelSettings.bar;
        EXPECT_EQ(std::tie(after.file, after.options, after.side, after.isInFractions),
            std::tie(before.file, before.options, before.side, before.isInFractions));
        EXPECT_DOUBLE_EQ(after.width, 0.25);
        EXPECT_DOUBLE_EQ(after.y, 0.2);
    }
}

TEST_F(Saving, KeepsBackupsAndLeavesReadOnlyFilesAlone)
{
    CreateDirectoryA((folder + "/v1.0").c_str(), nullptr);
    Write("v1.0/my.old.cfg", "older layouts");
    Write("top.cfg", "old layouts");
    VARE_PANEL* panel = Load(plain);
    EXPECT_TRUE(IBISsave(folder + "\\top.cfg", panel, &layouts));
    EXPECT_EQ(Content("top.bak"), "@QXVIBISv1.0\n" + plain);
    EXPECT_EQ(Content("top.cfg.bak"), "old layouts");
    EXPECT_TRUE(IBISsave(folder + "\\v1.0\\my.old.cfg", panel, &layouts));
    EXPECT_EQ(Content("v1.0/my.bak"), "older layouts");

    panel->fileName = "New.ibs";
    EXPECT_TRUE(IBISsave(folder + "\\top.cfg", panel, &layouts));
    EXPECT_TRUE(Content("new.ibs").starts_with("@QXVIBISv1.0"));
    panel->fileName = "top";

    Write("top.ibs", "precious");
    SetReadOnly("top.ibs");
    Layer::AnswerBoxes(IDNO);
    EXPECT_FALSE(IBISsave(folder + "\\new.cfg", panel, &layouts));
    EXPECT_TRUE(Messages().ends_with("overwrite?\nData will not be saved.\n"));
    EXPECT_FALSE(IBISwritePanelFile(folder + "\\top.ibs", panel));
    EXPECT_EQ(Content("top.ibs") + Content("new.cfg"), "preciousnone");
    Layer::AnswerBoxes(IDYES);
    EXPECT_TRUE(IBISsave(folder + "\\new.cfg", panel, &layouts));
    EXPECT_EQ(Content("top.bak"), "precious");

    SetReadOnly("new.cfg");
    EXPECT_FALSE(IBISsave(folder + "\\new.cfg", panel, &layouts));
    panel->folder += "\\gone";
    EXPECT_FALSE(IBISsave(folder + "\\top.cfg", panel, &layouts));
    EXPECT_TRUE(Messages().ends_with("top.ibs.\nThe file is probably read only.\n"));
}

TEST_F(Saving, LayoutsKeepAllThatTheirFileSaid)
{
    Load(plain);
    const std::string whole
        = "@CONFIG:@CONFIG_002\n@DEFAULT_CONFIG=Main\n@BACKGROUND_COLOR:1,2,3\n"
          "@COORDSTYLE:0,1024,768\n@DESIGNSIZE:800,600\n\n"
          "@CONFIG000:{Main},5,0,SCALE\n@VARE000:top,1,2,3,4,MOVABLE\n"
          "@VARE001:top,1,2,3,4,SCREEN_SELECTOR_PARENT\n@VARE002:top,1,2,3,4,POPUP,5,6,7,8\n"
          "@VARE004:top,1,2,3,4,POPUPICON,5,6,7,8\n\n"
          "@CONFIG001:{Large},1,1,NOSCALE,INVISIBLE\n"
          "@VARE000:top,3,4,100,80,VIRTUAL,1,2,30,20,5,6,0.50,0.50\n\n";
    EXPECT_EQ(Rewritten(whole), whole);
    EXPECT_EQ(
        Rewritten(
            "@CONFIG:@CONFIG_001\n@COORDSTYLE:1\n@CONFIG000:{Parts},1,0\n@VARE000:TOP.ibs,0.5,0,0.25,1\n"),
        "@CONFIG:@CONFIG_001\n//@DEFAULT_CONFIG=\n@COORDSTYLE:0,1280,1024\n\n"
        "@CONFIG000:{Parts},1,0,SCALE\n@VARE000:top,640,0,320,1024\n\n");
}

// The pixels of a panel in the size of its design.
static std::vector<DWORD> PixelsOf(const VARE_PANEL& panel)
{
    SIZE size = panel.designSize;
    BITMAPINFO info { { sizeof info.bmiHeader, size.cx, size.cy, 1, 32 } };
    void* bits = nullptr;
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CreateDIBSection(dc, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    SelectObject(dc, bitmap);
    DrawPanel(panel, dc);
    std::vector pixels(static_cast<DWORD*>(bits), static_cast<DWORD*>(bits) + size.cx * size.cy);
    DeleteDC(dc);
    DeleteObject(bitmap);
    return pixels;
}

TEST_F(Saving, EveryStarterPanelShowsTheSamePixelsAgain)
{
    for (const auto& file : std::filesystem::directory_iterator(NativePath(PROGRAM_FOLDER "/data/panels"))) {
        if (file.path().extension() == ".ibs")
            std::filesystem::copy(file.path(), NativePath(folder));
        else
            std::filesystem::create_symlink(file.path(), NativePath(folder) / file.path().filename());
    }
    VARE_PANEL* root = IBISload("cockpit.ibs", nullptr);
    IBISprepareTree();
    std::vector<std::vector<DWORD>> before;
    for (const auto& panel : root->subPanels) {
        before.push_back(PixelsOf(*panel));
        ASSERT_TRUE(IBISwritePanelFile(panel->folder + "\\" + panel->fileName + ".ibs", panel.get()));
    }
    ASSERT_TRUE(IBISwritePanelFile(folder + "\\cockpit.ibs", root));

    root = IBISload("cockpit.ibs", nullptr);
    IBISprepareTree();
    EXPECT_EQ(Messages(), "");
    ASSERT_EQ(root->subPanels.size(), before.size());
    for (size_t i = 0; i < before.size(); i++)
        EXPECT_TRUE(PixelsOf(*root->subPanels[i]) == before[i]) << root->subPanels[i]->name;
}

TEST(PanelPaths, AreTakenApartAndPutTogether)
{
    EXPECT_EQ(IBISbaseName("C:\\a.b\\panel.old.ibs"), "panel.old");
    EXPECT_EQ(IBISbaseName("C:\\a.b\\panel"), "");
    EXPECT_EQ(IBISresolvePath("C:\\a\\b\\c", "..\\..\\x.cfg"), "C:\\a\\x.cfg");
    const std::array<const char*, 3> ways[] = {
        { "C:\\a\\b", "c:\\A\\b", "" },
        { "C:\\a", "C:\\a\\b\\c", "B\\C" },
        { "C:\\a\\panels\\x", "C:\\a\\panels2", "..\\..\\PANELS2" },
        { "C:\\a\\b", "C:\\a", ".." },
        { "C:\\a", "D:\\a", "D:\\A" },
    };
    for (auto [from, to, way] : ways)
        EXPECT_EQ(IBISmakeRelativePath(from, to), way) << from;
}
