// Formats as callers give and get them: in records with a mask.
#pragma once

#include "platform/richtext/text.h"

namespace Layer::Rich {

constexpr DWORD allEffects = CFM_BOLD | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT;

// With all that the mask names taken from the record.
CharFormat Changed(CharFormat format, const CHARFORMATA& record);
ParaFormat Changed(ParaFormat format, const PARAFORMAT2& record);

// With a full mask.
CHARFORMATA RecordOf(const CharFormat& format);
PARAFORMAT2 RecordOf(const ParaFormat& format);

// The bits of a mask in which the two differ.
DWORD Differences(const CharFormat& one, const CharFormat& other);
DWORD Differences(const ParaFormat& one, const ParaFormat& other);

CHARFORMATA Narrow(const CHARFORMATW& record);
CHARFORMATW Wide(const CHARFORMATA& record);

CharFormat FormatOf(HFONT font);
LOGFONTA FontOf(const CharFormat& format, BYTE quality);

constexpr int twipsInPixel = 15; // at the 96 pixels per inch that GetDeviceCaps tells of a screen
int Pixels(int twips);
int FromHimetric(int length);
int ToHimetric(int pixels);

}
