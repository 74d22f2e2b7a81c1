#include "kest/vlx2/calllists.h"
#include "tests/kest/vlx2/checks/drawing.h"

#include <layertest.h>

using Objects = Drawing;

static VLXLine* NewLine(const VLXpoint& start, const VLXpoint& end)
{
    auto* line = new VLXLine;
    line->SetStart(start);
    line->SetEnd(end);
    return line;
}

// Each is a dot at 5,0 with the position 10,0, twice the size and turned left.
TEST_F(Objects, ApplyTheirTransformInTheirOwnOrder)
{
    const VLXpoint dot { 5, 0 }, offset { 100, 100 };
    VLXLine line;
    VLXRectangle rectangle;
    VLXPolygon polygon;
    VLXEllipse ellipse;
    polygon.AddVertex({});
    polygon.AddVertex({});
    ellipse.SetRadius({ 0.01, 0.01 });
    const struct {
        VLXObject& object;
        VLXpoint moved, turned, scaled;
    } cases[] = {
        { line, { 10, -5 }, { 10, -5 }, { 0, -20 } },
        { rectangle, { 20, -10 }, { 0, -30 }, { 0, -30 } },
        { polygon, { 0, -30 }, { 0, -30 }, { 0, -30 } },
        { ellipse, { 20, -10 }, { 20, -10 }, { 20, -10 } },
    };
    auto at = [&](VLXpoint point) {
        return [=] { VLXline(100 + point.x, 100 + point.y, 100 + point.x, 100 + point.y); };
    };
    for (const auto& one : cases) {
        VLXObject& object = one.object;
        SCOPED_TRACE(object.GetKind());
        object.Translate(dot);
        object.Move({ 10, 0 });
        object.Scale(2);
        object.Rotate(90);
        EXPECT_TRUE(Alike([&] { object.Draw(offset); }, at(one.moved)));
        EXPECT_TRUE(Alike([&] { object.Draw(offset, 0); }, at(one.turned)));
        EXPECT_TRUE(Alike([&] { object.Draw(offset, 0, 1); }, at(one.scaled)));
        EXPECT_TRUE(Alike([&] { std::unique_ptr<VLXObject>(object.Clone())->Draw(offset); }, at(dot)));
    }
}

TEST_F(Objects, OfTextAreBoundedByTheirSizeClass)
{
    VLXText text;
    text.SetAll({ 100, 50 }, -1, -1, vlxSizeS, 0, vlxLeft, vlxTop, false, "AB", false);
    EXPECT_EQ(text.GetBounds(), (VLXrect { 100, 50, 124, 65 }));
    text.SetVertical(true);
    text.SetLatAlign(vlxCentre);
    text.SetLatAlign(3);
    text.Scale(3);
    EXPECT_EQ(text.GetBounds(), (VLXrect { 95, 50, 105, 82 }));
}

TEST(CommandLists, KeepOrderAndBounds)
{
    VLXCommandList list;
    VLXObject *a = NewLine({ 0, 0 }, { 10, 10 }), *b = NewLine({ 20, 8 }, { 4, 4 }),
              *c = NewLine({ -5, 0 }, { 0, 1 });
    for (VLXObject* object : { a, b, c })
        list.AddCommand(object);
    auto order = [&] { return std::vector { list.First(), list.Next(list.First()), list.Last() }; };
    list.PopCommandToFront(c);
    list.PopCommand(c);
    EXPECT_EQ(order(), (std::vector { c, a, b }));
    list.PushCommand(a);
    list.PopCommand(b);
    EXPECT_EQ(order(), (std::vector { b, c, a }));
    list.PushCommandToBack(b);
    EXPECT_EQ(list.Prev(b), a);

    list.ScaleXY(2, 2);
    list = list;
    EXPECT_EQ(list.GetBounds(), (VLXrect { -5, 0, 20, 10 }));
    EXPECT_EQ(list.Nearest({ 10, 6 }), b);
    EXPECT_EQ(list.Nearest({ 15, 9 }), nullptr);
    list.RemoveCommand(b);
    list.TranslateGeometry({ 5, 0 });
    EXPECT_EQ(list.GetBounds(), (VLXrect { 0, 0, 15, 10 }));
}

TEST(CommandLists, ReadSymbolsByTheirOwnRules)
{
    const double program[] = { 7, 0, 10, 0, 5, 0, 11, 0, 1, 1, 40, 0, 30, 0, 1, 2, 3, 4, 52, 0, 2, 0.7, 3, 3,
        0, 0, 9, 9, 99, 0, 30, 0, 1, 2, 3, 4 };
    VLXCommandList list;
    list.FromSymbol(program);
    ASSERT_EQ(list.Objects().GetCount(), 2);
    EXPECT_EQ(list.First()->GetBounds(), (VLXrect { 1, 2, 3, 4 }));
    EXPECT_EQ(list.First()->GetColorIndex(), 5);
    EXPECT_TRUE(dynamic_cast<VLXPolygon&>(*list.Last()).IsClosed());
    list.FromSymbol({ program, 27 });
    EXPECT_EQ(list.Objects().GetCount(), 1);
}

TEST(Groups, AreCopiedWholeEvenIntoThemselves)
{
    VLXGroup root;
    VLXGroup* inner = root.NewGroup("same");
    root.NewObject("same")->AddCommand(NewLine({}, { 1, 1 }));
    EXPECT_EQ(root.FindEntry("same"), inner);
    root.Assign(&root);
    inner->Assign(&root);
    EXPECT_EQ(root.Objects().GetCount(), 1);
    EXPECT_NE(inner->FindObject("same")->First(), root.FirstObject()->First());
    EXPECT_FALSE(inner->FindGroup("same")->FirstGroup());
    root.RemoveEntry(inner->FirstObject()); // not its own
    EXPECT_TRUE(inner->FirstObject());
    root.RemoveEntry(inner);
    EXPECT_EQ(root.FindEntry("same"), root.FirstObject());
}

TEST_F(Objects, FollowChangesOfTheirTables)
{
    VLXObjectLibrary& library = sheet.library;
    VLXdefaultColorTable(&library);
    VLXdefaultColorTable(&library);
    VLXColorEntry amber = library.GetColorByPen(library.ColorRefToPen("C25"));
    EXPECT_EQ(VLXgetPenColor(amber.pen), RGB(216, 156, 46));
    EXPECT_EQ(library.NextColor(amber).name, "");
    amber.red = 1;
    library.ModifyColor(amber);
    EXPECT_EQ(VLXgetPenColor(library.ColorNameToPen("Amber")), RGB(1, 156, 46));
    library.RemoveColor(amber);
    EXPECT_EQ(VLXgetPenColor(amber.pen), 0u);
    EXPECT_EQ(library.ColorNameToPen("Amber"), -1);

    VLXdefaultVectorTable(&library);
    VLXVectorEntry dash = library.NextVector(library.FirstVector());
    dash.stipple = "110000";
    library.ModifyVector(dash);
    EXPECT_EQ(Row(0, 10,
                  [&] {
                      VLXstippleLineStyle({ {}, { 9, 0 } }, library.VectorRefToStyle("V2"));
                  }),
        "###...###.");
}

class CallLists : public Drawing {
protected:
    CallLists()
        : Drawing(withGL)
    {
    }
};

TEST_F(CallLists, AreReplayedWithWhatHasBeenDoneSince)
{
    VLXCommandList list;
    list.AddCommand(NewLine({ -10, 0 }, { -5, 0 })); // outside the view
    EXPECT_EQ(Lit([&] { list.Record(); }), 0);
    ASSERT_TRUE(list.IsRecorded());
    list.Translate({ 20, 0 });
    list.Rotate(90);
    list.SetColor(redPen);
    auto inUnits = [](const Draw& draw) {
        return [=] {
            VLXsetViewUnits(side / 2, side / 2);
            draw();
        };
    };
    EXPECT_TRUE(Alike(inUnits([&] {
        list.DrawScaled({ 50, 50 }, 90, 2);
    }),
        [] {
            VLXpenColor(redPen);
            VLXline(60, 100, 40, 100);
        }));
}

TEST_F(CallLists, GoWithTheirLastUser)
{
    std::string heard;
    Layer::HearDebugOutput([&](const std::string& text) { heard += text; });
    SampleLibrary(sheet);
    VLXCommandList copy;
    copy = *sheet.library.FindObject("Label"); // which calls the lists of its glyphs
    const Pixels before = Picture([&] { sheet.library.DrawObject("Label", { 100, 100 }); });
    sheet.library.Clear();
    EXPECT_EQ(heard.find("Label"), heard.npos);
    EXPECT_EQ(Picture([&] { copy.Draw({ 100, 100 }); }), before);
    heard.clear();
    copy.AddCommand(NewLine({}, { 3, 0 }));
    EXPECT_EQ(heard, "VLX: call list deleted for object Label. AddCommand fn.\n");
    EXPECT_EQ(Lit([&] { copy.Draw({ 100, 100 }); }), 4);
    Layer::HearDebugOutput({});
}

TEST_F(CallLists, CallOthersButNotThemselves)
{
    const int inner = VLXnewCallList(0);
    VLXrectFill({ 0, 0, 4, 2 });
    VLXendCallList();
    const int outer = VLXnewCallList(0);
    VLXcallListExtended(inner, { 10, 0 }, 0, 2, 1);
    VLXcallList(outer);
    VLXendCallList();
    EXPECT_TRUE(Alike(
        [&] {
            VLXcallListExtended(outer, { 5, 5 }, 0, 3, 3);
        },
        [] {
            VLXrectFill({ 35, 5, 59, 11 });
        }));

    const int font = VLXloadFontInViews("./round.fnt");
    EXPECT_TRUE(VLXfontIsListAllocated(font, 'A') && !VLXfontIsListAllocated(font, 'B'));
}
