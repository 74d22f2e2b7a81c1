#include "platform/richtext/formats.h"

#include <algorithm>
#include <cstring>
#include <winbase.h>

#include "platform/base/codepage.h"
#include "platform/gdi/typeface.h"

namespace Layer::Rich {

static int Distance(int64_t twips)
{
    return int(std::clamp<int64_t>(twips, -longestDistance, longestDistance));
}

CharFormat Changed(CharFormat format, const CHARFORMATA& record)
{
    const DWORD mask = record.dwMask, effects = mask & allEffects;
    format.effects = (format.effects & ~effects) | (record.dwEffects & effects);
    if (mask & CFM_FACE) {
        format.face.assign(record.szFaceName, strnlen(record.szFaceName, LF_FACESIZE - 1));
        format.pitchAndFamily = record.bPitchAndFamily;
    }
    if (mask & CFM_CHARSET)
        format.charSet = record.bCharSet;
    if (mask & CFM_SIZE) // programs may pass the height of a font, which can be negative
        format.size = std::clamp(std::abs(Distance(record.yHeight)), smallestSize, largestSize);
    if (mask & CFM_OFFSET)
        format.offset = std::clamp(record.yOffset, -largestSize, largestSize);
    if (mask & CFM_COLOR && record.dwEffects & CFE_AUTOCOLOR)
        format.color.reset();
    else if (mask & CFM_COLOR)
        format.color = record.crTextColor & 0xFFFFFF;
    return format;
}

ParaFormat Changed(ParaFormat format, const PARAFORMAT2& record)
{
    const DWORD mask = record.dwMask;
    if (mask & PFM_ALIGNMENT && record.wAlignment >= PFA_LEFT && record.wAlignment <= PFA_CENTER)
        format.alignment = record.wAlignment;
    const int start
        = mask & PFM_STARTINDENT ? Distance(record.dxStartIndent) : format.left + format.firstLine;
    if (mask & PFM_OFFSET)
        format.firstLine = -Distance(record.dxOffset);
    format.left = Distance(start - format.firstLine);
    if (mask & PFM_RIGHTINDENT)
        format.right = Distance(record.dxRightIndent);
    if (mask & PFM_TABSTOPS) {
        format.tabs.resize(size_t(std::clamp<int>(record.cTabCount, 0, MAX_TAB_STOPS)));
        std::transform(record.rgxTabs, record.rgxTabs + format.tabs.size(), format.tabs.begin(), Distance);
        std::ranges::sort(format.tabs);
    }
    return format;
}

CHARFORMATA RecordOf(const CharFormat& format)
{
    CHARFORMATA record
        = { sizeof record, allEffects | CFM_FACE | CFM_CHARSET | CFM_SIZE | CFM_OFFSET | CFM_COLOR,
              format.effects | (format.color ? 0 : CFE_AUTOCOLOR), format.size, format.offset,
              format.color.value_or(GetSysColor(COLOR_WINDOWTEXT)), format.charSet, format.pitchAndFamily };
    format.face.copy(record.szFaceName, LF_FACESIZE - 1);
    return record;
}

PARAFORMAT2 RecordOf(const ParaFormat& format)
{
    PARAFORMAT2 record = { .cbSize = sizeof record,
        .dwMask = PFM_STARTINDENT | PFM_RIGHTINDENT | PFM_OFFSET | PFM_ALIGNMENT | PFM_TABSTOPS,
        .dxStartIndent = format.left + format.firstLine,
        .dxRightIndent = format.right,
        .dxOffset = -format.firstLine,
        .wAlignment = format.alignment,
        .cTabCount = SHORT(format.tabs.size()) };
    std::ranges::copy(format.tabs, record.rgxTabs);
    return record;
}

static DWORD BitIf(bool holds, DWORD bit) { return holds ? bit : 0; }

DWORD Differences(const CharFormat& one, const CharFormat& other)
{
    return (one.effects ^ other.effects) | BitIf(one.face != other.face, CFM_FACE)
        | BitIf(one.charSet != other.charSet, CFM_CHARSET) | BitIf(one.size != other.size, CFM_SIZE)
        | BitIf(one.offset != other.offset, CFM_OFFSET) | BitIf(one.color != other.color, CFM_COLOR);
}

DWORD Differences(const ParaFormat& one, const ParaFormat& other)
{
    return BitIf(one.alignment != other.alignment, PFM_ALIGNMENT)
        | BitIf(one.left + one.firstLine != other.left + other.firstLine, PFM_STARTINDENT)
        | BitIf(one.firstLine != other.firstLine, PFM_OFFSET)
        | BitIf(one.right != other.right, PFM_RIGHTINDENT) | BitIf(one.tabs != other.tabs, PFM_TABSTOPS);
}

template <typename To, typename From> static To Converted(const From& from, auto convert)
{
    To to = { sizeof to, from.dwMask, from.dwEffects, from.yHeight, from.yOffset, from.crTextColor,
        from.bCharSet, from.bPitchAndFamily };
    std::ranges::transform(from.szFaceName, to.szFaceName, convert);
    return to;
}

CHARFORMATA Narrow(const CHARFORMATW& record) { return Converted<CHARFORMATA>(record, FromUnicode); }
CHARFORMATW Wide(const CHARFORMATA& record) { return Converted<CHARFORMATW>(record, ToUnicode); }

CharFormat FormatOf(HFONT font)
{
    LOGFONTA description;
    if (!GetObjectA(font, sizeof description, &description))
        GetObjectA(GetStockObject(SYSTEM_FONT), sizeof description, &description);
    const TEXTMETRICA& metrics = Typeface::For(description)->Metrics();
    constexpr int twipsInPoint = 20; // whole points: the font dialog would round other sizes, unasked
    const int points = MulDiv(metrics.tmHeight - metrics.tmInternalLeading, twipsInPixel, twipsInPoint);
    return { .face = description.lfFaceName,
        .charSet = description.lfCharSet,
        .pitchAndFamily = description.lfPitchAndFamily,
        .size = std::clamp(points * twipsInPoint, smallestSize, largestSize),
        .effects = BitIf(description.lfWeight >= FW_BOLD, CFE_BOLD) | BitIf(description.lfItalic, CFE_ITALIC)
            | BitIf(description.lfUnderline, CFE_UNDERLINE) | BitIf(description.lfStrikeOut, CFE_STRIKEOUT) };
}

LOGFONTA FontOf(const CharFormat& format, BYTE quality)
{
    LOGFONTA font = { .lfHeight = -Pixels(format.size),
        .lfWeight = format.effects & CFE_BOLD ? FW_BOLD : FW_NORMAL,
        .lfItalic = bool(format.effects & CFE_ITALIC),
        .lfUnderline = bool(format.effects & CFE_UNDERLINE),
        .lfStrikeOut = bool(format.effects & CFE_STRIKEOUT),
        .lfQuality = quality,
        .lfPitchAndFamily = format.pitchAndFamily };
    format.face.copy(font.lfFaceName, LF_FACESIZE - 1);
    return font;
}

int Pixels(int twips) { return MulDiv(twips, 1, twipsInPixel); }

constexpr int pixelsInInch = 1440 / twipsInPixel, himetricInInch = 2540;
int FromHimetric(int length) { return MulDiv(length, pixelsInInch, himetricInInch); }
int ToHimetric(int pixels) { return MulDiv(pixels, himetricInInch, pixelsInInch); }

}
