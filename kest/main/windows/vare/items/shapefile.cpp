// Shapes in panel files. Their looks (states) and point lists are records of their own, which stand first: a
// shape names them and gets copies.
//     @POLYGONSTATE_001:LINE_DOT,2,RED,NONE
//     @POLYGONPOINTS_000:0,0,10,0,10,10
//     @POLYGON_000:{name}{caption}:flags,centreX,centreY,angle,@POLYGONPOINTS_000,@POLYGONSTATE_001{state},...
//     @ELLIPSE_000:{name}{caption}:x,y,width,height,@POLYGONSTATE_001,...
#include "kest/components/print.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/files/record.h"

#include <cctype>

constexpr size_t mostStates = 75, mostPoints = 149;

// By pen style.
constexpr const char* lineNames[]
    = { "LINE_SOLID", "LINE_DASH", "LINE_DOT", "LINE_DASHDOT", "LINE_DASHDOTDOT", "LINE_NONE" };

static bool IsWord(std::string_view field) { return !field.empty() && isalpha(BYTE(field[0])); }

static int PenStyle(std::string_view name)
{
    if (SameIgnoringCase(name, "LINE_NULL"))
        return PS_NULL;
    for (int style = PS_SOLID; style <= PS_NULL; style++) {
        if (SameIgnoringCase(name, lineNames[style]))
            return style;
    }
    return PS_SOLID;
}

// A name, or red, green and blue.
static COLORREF ReadColor(std::string_view field, PanelRecord& record, const VARE_PANEL& panel)
{
    if (IsWord(field))
        return IBISgetColorByName(&panel, field);
    int green = 0, blue = 0;
    record.Read(green) && record.Read(blue);
    return RGB(ToNumber(field), green, blue);
}

void IBISfileLoadShapeState(PanelRecord& record, VARE_SHAPESTATE& state, VARE_PANEL& panel)
{
    state = {};
    std::string_view field = record.Next();
    if (IsWord(field)) {
        state.penStyle = PenStyle(field);
        field = record.Next();
    }
    if (!field.empty())
        state.penWidth = std::clamp(ToNumber(field), 0, 1000);
    field = record.Next();
    if (!field.empty())
        state.penColor = ReadColor(field, record, panel);
    field = record.Next();
    bool isFilled
        = !field.empty() && !SameIgnoringCase(field, "NONE") && !SameIgnoringCase(field, "FILL_NONE");
    if (isFilled)
        state.fillColor = ReadColor(field, record, panel);
}

void IBISfileLoadPointList(PanelRecord& record, VARE_POINTLIST& list, VARE_PANEL&)
{
    list = {};
    POINT point;
    while (list.points.size() < mostPoints && record.Read(point.x) && record.Read(point.y))
        list.points.push_back(point);
}

template <typename Shape> static void ReadNames(PanelRecord& record, Shape& shape)
{
    BracedTexts names = SplitBraces(record.NextWithBraces());
    shape.name = Cut(names.first, 49);
    shape.caption = Cut(names.second, 99);
}

template <typename Shape> static void ReadStates(PanelRecord& record, Shape& shape, VARE_PANEL& panel)
{
    std::string_view field;
    while (shape.states.size() < mostStates && !(field = record.NextWithBraces()).empty()) {
        if (!field.starts_with("@POLYGONSTATE"))
            continue;
        const VARE_SHAPESTATE* shared = ItemNamedBy(field, panel.shapeStates);
        if (!shared)
            continue;
        shape.states.push_back(*shared);
        shape.states.back().name = Cut(SplitBraces(field).first, 99);
    }
}

void IBISfileLoadEllipse(PanelRecord& record, VARE_ELLIPSE& ellipse, VARE_PANEL& panel)
{
    ellipse = {};
    ReadNames(record, ellipse);
    Box box;
    record.Read(box);
    ellipse.rect.Set(ToRect(box));
    ReadStates(record, ellipse, panel);
}

// C0 leaves the outline open. Arrows count only behind a C0: A0 at the start, A1 at the end, A2 at both.
static void ReadFlags(VARE_POLYGON& polygon, std::string_view flags)
{
    for (size_t i = 0; i + 1 < flags.size() && flags[i] != 'N'; i++) {
        char flag = flags[i], digit = flags[i + 1];
        if (flag == 'C')
            polygon.isClosed = digit == '1';
        else if (flag == 'F')
            polygon.isFilled = true;
        else if (flag == 'A' && !polygon.isClosed) {
            polygon.hasArrowAtStart |= digit == '0' || digit == '2';
            polygon.hasArrowAtEnd |= digit == '1' || digit == '2';
        }
    }
}

void IBISfileLoadPolygon(PanelRecord& record, VARE_POLYGON& polygon, VARE_PANEL& panel)
{
    polygon = {};
    ReadNames(record, polygon);
    std::string_view field = record.Next();
    polygon.isClosed = !field.empty(); // also when the centre stands here, without flags
    if (IsWord(field)) {
        ReadFlags(polygon, field);
        field = record.Next();
    }
    POINT centre { ToNumber(field), 0 };
    record.Read(centre.y) && record.Read(polygon.angle);
    polygon.centre.Set(centre);
    field = record.Next();
    if (field.starts_with("@POLYGONPOINTS")) {
        if (const VARE_POINTLIST* list = ItemNamedBy(field, panel.pointLists))
            polygon.points = polygon.designPoints = list->points;
    }
    ReadStates(record, polygon, panel);
}

static bool LookTheSame(const VARE_SHAPESTATE& a, const VARE_SHAPESTATE& b)
{
    return a.penWidth == b.penWidth && a.penStyle == b.penStyle && a.penColor == b.penColor
        && a.fillColor == b.fillColor;
}

static int NumberAmong(const std::vector<VARE_SHAPESTATE>& states, const VARE_SHAPESTATE& state)
{
    auto isSame = [&](const VARE_SHAPESTATE& other) { return LookTheSame(other, state); };
    return int(std::ranges::find_if(states, isSame) - states.begin());
}

std::vector<VARE_SHAPESTATE> IBIScollectShapeStates(const VARE_PANEL& panel)
{
    std::vector<VARE_SHAPESTATE> states;
    auto add = [&](const auto& shape) {
        for (const VARE_SHAPESTATE& state : shape.states) {
            if (NumberAmong(states, state) == int(states.size()))
                states.push_back(state);
        }
    };
    std::ranges::for_each(panel.polygons, add);
    std::ranges::for_each(panel.ellipses, add);
    return states;
}

std::vector<VARE_POINTLIST> IBIScollectPolygonPoints(const VARE_PANEL& panel)
{
    std::vector<VARE_POINTLIST> lists;
    for (const VARE_POLYGON& polygon : panel.polygons)
        lists.push_back({ polygon.designPoints });
    return lists;
}

static void WriteColor(std::string& file, COLORREF color, const VARE_PANEL& panel)
{
    int index = IBISfindColorIndex(&panel, color);
    std::string name = index < 0 ? "" : IBIScolorToName(index);
    file += name.empty() ? Printed("%d,%d,%d", GetRValue(color), GetGValue(color), GetBValue(color)) : name;
}

void WriteShapeStates(std::string& file, const VARE_PANEL& panel)
{
    file += "//Polygon States\n";
    int number = 0;
    for (const VARE_SHAPESTATE& look : IBIScollectShapeStates(panel)) {
        Print(file, "@POLYGONSTATE_%03d:%s,%d,", number++, lineNames[look.penStyle], look.penWidth);
        WriteColor(file, look.penColor, panel);
        file += ",";
        if (look.fillColor == notFilled)
            file += "FILL_NONE";
        else
            WriteColor(file, look.fillColor, panel);
        file += "\n";
    }
}

void WritePolygonPoints(std::string& file, const VARE_PANEL& panel)
{
    file += "//Polygon Points\n";
    int number = 0;
    for (const VARE_POINTLIST& list : IBIScollectPolygonPoints(panel)) {
        Print(file, "@POLYGONPOINTS_%03d:", number++);
        for (size_t i = 0; i < list.points.size(); i++) {
            if (i > 0)
                file += i % 7 == 0 ? ",\\\n          " : ",";
            Print(file, "%d,%d", list.points[i].x, list.points[i].y);
        }
        file += "\n";
    }
}

template <typename Shape>
static void WriteNames(std::string& file, const char* key, int number, const Shape& shape)
{
    Print(file, "%s_%03d:{%s}", key, number, shape.name.c_str());
    if (!shape.caption.empty())
        Print(file, "{%s}", shape.caption.c_str());
    file += ":";
}

static std::string FlagsOf(const VARE_POLYGON& polygon)
{
    std::string flags = polygon.isClosed ? "" : "C0";
    if (polygon.hasArrowAtStart || polygon.hasArrowAtEnd)
        flags += !polygon.hasArrowAtEnd ? "A0" : polygon.hasArrowAtStart ? "A2" : "A1";
    return flags + (polygon.isFilled ? "F1N" : "N");
}

void IBISwritePolygons(std::string& file, const VARE_PANEL& panel)
{
    const std::vector<VARE_SHAPESTATE> shared = IBIScollectShapeStates(panel);
    file += "//Polygon\n";
    for (const VARE_POLYGON& polygon : panel.polygons) {
        int number = NumberOf(&polygon, panel.polygons);
        WriteNames(file, "@POLYGON", number, polygon);
        const POINT& centre = polygon.centre.design;
        Print(file, "%s,%d,%d,%.2f,@POLYGONPOINTS_%03d", FlagsOf(polygon).c_str(), centre.x, centre.y,
            polygon.angle, number);
        for (const VARE_SHAPESTATE& state : polygon.states) {
            std::string name
                = state.name.empty() ? std::to_string(NumberOf(&state, polygon.states)) : state.name;
            Print(file, ",@POLYGONSTATE_%03d{%s}", NumberAmong(shared, state), name.c_str());
        }
        file += "\n";
    }
}

void IBISwriteEllipses(std::string& file, const VARE_PANEL& panel)
{
    const std::vector<VARE_SHAPESTATE> shared = IBIScollectShapeStates(panel);
    file += "//Ellipses\n";
    for (const VARE_ELLIPSE& ellipse : panel.ellipses) {
        WriteNames(file, "@ELLIPSE", NumberOf(&ellipse, panel.ellipses), ellipse);
        Box box = ToBox(ellipse.rect.design);
        Print(file, "%d,%d,%d,%d", box.x, box.y, box.width, box.height);
        for (const VARE_SHAPESTATE& state : ellipse.states)
            Print(file, ",@POLYGONSTATE_%03d", NumberAmong(shared, state));
        file += "\n";
    }
}
