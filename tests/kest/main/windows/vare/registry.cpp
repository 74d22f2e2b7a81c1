// Modal panels and the events that wait for the end of the frame.
#include "testpanels.h"

TEST(ModalPanels, AreListedOnceAndAtMostFifty)
{
    EXPECT_TRUE(IBISsetModalPanel("TIEXIT", true));
    EXPECT_FALSE(IBISsetModalPanel("tiexit", true));
    EXPECT_TRUE(IBISisModalPanel("TiExit"));
    for (int i = 1; i < 50; i++)
        EXPECT_TRUE(IBISsetModalPanel("P" + std::to_string(i), true));
    EXPECT_FALSE(IBISsetModalPanel("ONE MORE", true));
    EXPECT_TRUE(IBISsetModalPanel("TIEXIT", false));
    EXPECT_FALSE(IBISsetModalPanel("TIEXIT", false));
    for (int i = 1; i < 50; i++)
        EXPECT_TRUE(IBISsetModalPanel("P" + std::to_string(i), false));
    EXPECT_FALSE(IBISisModalOpen());
}

TEST(History, KeepsFiftyEventsInTheirOrder)
{
    VARE_PANEL panel;
    panel.name = std::string(60, 'n');
    EmptyHistory();
    for (int i = 0; i < 51; i++)
        IBISpushHistory(&panel, i, -i);
    EXPECT_EQ(WaitingEvents(), 50);
    for (int i = 0; i < 50; i++) {
        const VARE_EVENTREC* event = IBISpopHistory();
        ASSERT_TRUE(event);
        EXPECT_EQ(event->x, i);
        EXPECT_EQ(event->panelName, std::string(49, 'n'));
    }
    EXPECT_FALSE(IBISpopHistory());
}

class Registry : public PanelTest { };

TEST_F(Registry, LessonToolbarsStayOpen)
{
    Write("bar.ibs", "@QXVIBISv1.0\n@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,50,40\n");
    VARE_PANEL* root = Load("@VARE:@RECT_001:@VARE_002\n@RECT_000:RED,RED,0,0,800,600\n"
                            "@VARE_000:bar.ibs,{LessonTlb}0,0,50,40\n@VARE_001:bar.ibs,{OTHER}0,0,50,40\n");
    ASSERT_TRUE(root);
    for (auto& panel : root->subPanels)
        panel->isVisible = true;
    EXPECT_FALSE(IBISclosePanel(IBISfindPanel(root, "LESSONTLB"), false));
    EXPECT_TRUE(IBISgetVisiblePanel("LESSONTLB"));
    EXPECT_TRUE(IBISclosePanel(IBISfindPanel(root, "OTHER"), false));
    EXPECT_FALSE(IBISgetVisiblePanel("OTHER"));
    const VARE_EVENTREC* event = IBISpopHistory();
    ASSERT_TRUE(event);
    EXPECT_EQ(event->kind, panelClosed);
    EXPECT_STREQ(event->panelName, "OTHER");
}

TEST_F(Registry, ModalPanelsEndWithTheirTree)
{
    const std::string records = "@VARE:@RECT_001\n@RECT_000:RED,RED,0,0,800,600\n";
    ASSERT_TRUE(Load(records));
    EXPECT_TRUE(IBISsetModalPanel("TIEXIT", true));
    ASSERT_TRUE(Load(records));
    EXPECT_FALSE(IBISisModalOpen());
    IBISsetModalPanel("TIEXIT", false);
}
