// Which font file stands for which face. Files are named, not searched for: texts have the same pixels and
// the same widths on every machine.
#pragma once

#include <string>
#include <wingdi.h>

namespace Layer {

struct FaceFile {
    std::string path;
    double widthFactor = 1; // narrower or wider than the file's own letters
};

FaceFile FaceFileFor(const LOGFONTA& description);

}
