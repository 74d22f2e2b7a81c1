// Write pictures as PNG, JPEG and GIF files, and throw when they can't.
#pragma once

#include "tools/panelart/canvas.h"

void WritePng(const std::string& path, const Canvas& picture);
void WriteJpeg(const std::string& path, const Canvas& picture);
// All frames share the colours that are most frequent in the first.
void WriteGif(const std::string& path, const std::vector<Canvas>& frames, int milliseconds);
