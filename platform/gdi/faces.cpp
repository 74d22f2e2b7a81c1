#include "platform/gdi/faces.h"

#include <unistd.h>

#include "platform/base/codepage.h"

namespace Layer {

struct Family {
    const char *regular, *bold, *italic, *boldItalic;
    double widthFactor = 1;
};

#define LIBERATION(name)                                                                                     \
    "liberation2/Liberation" name "-Regular.ttf", "liberation2/Liberation" name "-Bold.ttf",                 \
        "liberation2/Liberation" name "-Italic.ttf", "liberation2/Liberation" name "-BoldItalic.ttf"
#define DEJAVU(name)                                                                                         \
    "dejavu/DejaVu" name ".ttf", "dejavu/DejaVu" name "-Bold.ttf", "dejavu/DejaVu" name "-Oblique.ttf",      \
        "dejavu/DejaVu" name "-BoldOblique.ttf"

static constexpr Family sans = { LIBERATION("Sans") };
static constexpr Family serif = { LIBERATION("Serif") };
static constexpr Family mono = { LIBERATION("Mono") };
static constexpr Family wide = { DEJAVU("Sans") };
static constexpr Family narrow = { DEJAVU("SansCondensed"), 0.955 };

static constexpr struct {
    const char* face;
    const Family* family;
} faces[] = {
    { "Arial", &sans },
    { "Helvetica", &sans },
    { "MS Sans Serif", &sans },
    { "MS Shell Dlg", &sans },
    { "Times New Roman", &serif },
    { "Times", &serif },
    { "MS Serif", &serif },
    { "Courier New", &mono },
    { "Courier", &mono },
    { "Verdana", &wide },
    { "Tahoma", &narrow },
};

static const Family& FamilyOf(const LOGFONTA& description)
{
    for (auto [face, family] : faces) {
        if (SameText(face, description.lfFaceName))
            return *family;
    }
    if ((description.lfPitchAndFamily & 3) == FIXED_PITCH)
        return mono;
    return (description.lfPitchAndFamily & 0xF0) == FF_ROMAN ? serif : sans;
}

FaceFile FaceFileFor(const LOGFONTA& description)
{
    const Family& family = FamilyOf(description);
    bool isBold = description.lfWeight >= FW_SEMIBOLD;
    const std::string file = description.lfItalic ? (isBold ? family.boldItalic : family.italic)
                                                  : (isBold ? family.bold : family.regular);
    // Some systems have the same letters in another folder. Where they are missing, another face serves.
    const FaceFile choices[] = {
        { file, family.widthFactor },
        { "liberation" + file.substr(file.find('/')), family.widthFactor },
        { isBold ? "dejavu/DejaVuSans-Bold.ttf" : "dejavu/DejaVuSans.ttf", 0.88 },
    };
    for (const auto& [name, widthFactor] : choices) {
        const std::string path = "/usr/share/fonts/truetype/" + name;
        if (access(path.c_str(), R_OK) == 0)
            return { path, widthFactor };
    }
    return {};
}

}
