#include "kest/display/devices/navigation/textblocks.h"

#include "kest/display/draw/layout.h"
#include "kest/display/instruments/keys/selectorkeys.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "kest/generic/include/toint32.h"

#include <cmath>
#include <cstdarg>
#include <cstdio>

void TextBlock::Layout()
{
    fontSize = 0.144f * GetLayoutUnit();
    ResetTextRenderer();
    TextRenderer& text = GetTextRenderer();
    text.GetFont().SetSize(fontSize);
    lineHeight = 1.05f * text.GetTextHeight("A");

    originX = 90 + text.GetTextWidth("A");
    originY = { 275, 205, 135 };
    for (float& y : originY)
        y -= 0.75f * lineHeight;
}

void TextBlock::SetRow(int row) const
{
    for (GraphicsContext* context :
        { &GetGraphicsContext(), static_cast<GraphicsContext*>(&GetTextRenderer()) }) {
        context->ResetTransform();
        if (size_t(row) < originY.size())
            context->Translate(originX, originY[row]);
    }
}

float TextBlock::FrameWidth(float sampleWidth) const { return std::trunc(sampleWidth); }

void TextBlock::Draw()
{
    ResetTextRenderer();
    TextRenderer& text = GetTextRenderer();
    text.GetFont().SetSize(fontSize);
    text.SetColor(Color::Black);
    text.FillRect({ 0, FrameWidth(text.GetTextWidth("DTK 061*")), -4.6f * lineHeight, lineHeight });

    bool courseIsTurned = navKey.IsActive() && bezelTask.IsCourseTimerRunning();
    float y = 0;
    for (const TextLine& line : Compose()) {
        bool isLit = line.isCourse && courseIsTurned;
        float room = isLit ? 0.3f * fontSize : 0; // for its box, which would cover the frequency above
        text.SaveStyle();
        if (isLit)
            text.SwapColours();
        text.SetBox(isLit);
        text.DrawTextAt(0, y - room, line.text.data());
        text.SetBox(false);
        text.RestoreStyle();
        y -= lineHeight + 2 * room;
    }
}

[[gnu::format(printf, 1, 2)]] static TextLine Line(const char* format, ...)
{
    TextLine line;
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(line.text.data(), line.text.size(), format, arguments);
    va_end(arguments);
    return line;
}

template <typename Read> static TextLine LineOr(const char* placeholder, const char* context, Read read)
{
    try {
        return read();
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext(context);
        return Line("%s", placeholder);
    }
}

static int WholeDegrees(double direction)
{
    int degrees = ToInt32(std::floor(direction + 0.5));
    return degrees == 0 ? 360 : degrees;
}

static TextLine CourseLine(const char* name, double course)
{
    TextLine line = Line("%s %03d°", name, WholeDegrees(course));
    line.isCourse = true;
    return line;
}

// A TACAN's bearing has a sign.
template <typename Client> static TextLine BearingLine(const Client& client, const char* context)
{
    return LineOr("BRG ---°", context, [&] {
        int degrees = WholeDegrees(client.GetBearing());
        return Line("BRG %03d°", degrees < 0 ? degrees + 360 : degrees);
    });
}

static TextLine TimeLine(double time)
{
    int seconds = ToInt32(time);
    return Line("%01d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

TextLines GPSTextBlock::Compose() const
{
    constexpr const char* context = "in GPSTextBlock::Draw";
    TextLines lines;
    lines[0] = LineOr("--ID--", "failed next waypoint ID in GPSTextBlock::Draw",
        [&] { return Line("%.5s", nav.GetNextWaypointId()); });
    if (lineMode == course)
        lines[1] = LineOr("DTK ---°", context, [&] { return CourseLine("DTK", nav.GetDesiredTrack()); });
    if (lineMode == bearing)
        lines[1] = BearingLine(nav, context);
    lines[2] = LineOr("---.- nm", "failed next waypoint dist. in GPSTextBlock::Draw",
        [&] { return Line(nav.GetDistance() < 25 ? "%.1f nm" : "%.0f nm", nav.GetDistance()); });
    lines[3] = LineOr("-:--:--", "failed next waypoint ETE in GPSTextBlock::Draw",
        [&] { return nav.GetEte() < 10 * 3600 ? TimeLine(nav.GetEte()) : Line("9:99:99"); });
    return lines;
}

const char* VHFTextBlock::GetTypeText() const
{
    if (nav.GetFlags().localizer != 1)
        return "VOR";
    return nav.GetVerticalDevPercentValid() == StatusValid ? "ILS" : "LOC";
}

TextLines VHFTextBlock::Compose() const
{
    constexpr const char* context = "in VHFTextBlock::Draw";
    TextLines lines;
    lines[0] = LineOr(
        "-TYPE-", "failed VHF nav aid type in VHFTextBlock::Draw", [&] { return Line("%s", GetTypeText()); });
    lines[1] = LineOr("-FREQ-", "failed nav aid freq in VHFTextBlock::Draw",
        [&] { return Line("%06.2f", nav.GetFrequency()); });
    if (lineMode == course)
        lines[2] = LineOr("CRS ---°", context, [&] { return CourseLine("CRS", nav.GetCourse()); });
    if (lineMode == bearing)
        lines[2] = BearingLine(nav, context);

    if (dme.IsStale()) // as it always is in an aircraft without one
        return lines;
    lines[lineMode == onLocalizer ? 2 : 3] = LineOr("", context, [&] {
        return dme.GetFrequency() == nav.GetFrequency() ? Line("DME %.1f nm", dme.GetDistance())
                                                        : TextLine {};
    });
    return lines;
}

TextLines ADFTextBlock::Compose() const
{
    TextLine direction = BearingLine(adf, "in ADFTextBlock::Draw");
    if (!showsFrequency)
        return { direction };
    TextLine frequency = LineOr("-FREQ-", "failed nav aid freq in ADFTextBlock::Draw",
        [&] { return Line("%05.1f", adf.GetFrequency()); });
    return { frequency, direction };
}

TextLines DMETextBlock::Compose() const
{
    constexpr int32_t hold = 4;
    return {
        LineOr("-FREQ-", "failed nav aid freq in DMETextBlock::Draw",
            [&] { return Line(dme.GetHoldMode() == hold ? "%05.2fH" : "%05.2f", dme.GetFrequency()); }),
        LineOr("--.- nm", "in DMETextBlock::Draw", [&] { return Line("%.1f nm", dme.GetDistance()); }),
    };
}

static TextLine ChannelLine(const TacanClient& tacan)
{
    if (tacan.IsChannelValid() && tacan.IsAirToAir())
        return Line("A/A");
    constexpr const char* suffixes[] = { "Y", "Z", "X", "W" };
    size_t mode = tacan.GetChannelMode();
    return Line("%03d%s", ToInt32(tacan.GetChannel()), mode < std::size(suffixes) ? suffixes[mode] : "");
}

TextLines TCNTextBlock::Compose() const
{
    constexpr const char* context = "in TCNTextBlock::Draw";
    TextLines lines;
    lines[0]
        = LineOr("-CH-", "failed nav aid freq in TCNTextBlock::Draw", [&] { return ChannelLine(tacan); });
    if (lineMode == course) {
        lines[1] = LineOr("CRS ---°", context, [&] {
            tacan.CheckFresh();
            return CourseLine("CRS", selectedCourse);
        });
    }
    if (lineMode == bearing)
        lines[1] = BearingLine(tacan, context);
    lines[2] = LineOr("--.- nm", context, [&] { return Line("%.1f nm", tacan.GetDistance()); });
    lines[3] = LineOr("-:--:--", context, [&] { return TimeLine(tacan.GetTimeToStation() * 60); });
    return lines;
}
