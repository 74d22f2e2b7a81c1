// The files that hold one picture. Each reader gives nothing for one that is damaged or too large.
#pragma once

#include <optional>
#include <string>
#include <windef.h>

#include "platform/imaging/pixmap.h"

namespace Imaging {

std::optional<Pixmap> ReadPng(std::string_view file);
std::optional<Pixmap> ReadJpeg(std::string_view file);
std::optional<Pixmap> ReadBmp(std::string_view file, const std::string& path);

std::optional<Pixmap> CopyOfBitmap(HBITMAP bitmap); // opaque

}
