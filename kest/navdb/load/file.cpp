#include "kest/navdb/load/file.h"

#include "kest/components/warning.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/binaryfile.h"
#include "kest/navdb/load/textfile.h"
#include "kest/navdb/settings.h"

#include <openfile.h>

struct NdbHeader {
    std::string_view version, tag, body;
    int count;
};

static NdbHeader ReadHeader(std::string_view content)
{
    NdbHeader header {};
    header.version = TakeLine(content);
    header.tag = TakeLine(content);
    header.body = content;
    size_t digits = header.tag.find_first_of("-0123456789");
    header.count = digits == header.tag.npos ? 0 : LeadingNumber<int>(header.tag.substr(digits));
    return header;
}

static NdbLoaded ReadBody(const NdbHeader& header, const NdbFileKind& kind)
{
    auto read = [&]<typename File>(NdbLoaded (*reader)(File&), NdbForm form) {
        File file(header.body, header.count, form, kind);
        return reader(file);
    };
    if (header.version == "QXVNDBv1.1")
        return read(kind.readText, &NdbMessage::older);
    if (header.version == "QXVNDBv3.0" && kind.hasNewerForm)
        return read(kind.readText, &NdbMessage::newer);
    if (header.version == "QXVNDBv2.0" && kind.readBinary)
        return read(kind.readBinary, &NdbMessage::binary);
    if (header.version == "QXVNDBv1.7" && kind.readFlatText)
        return read(kind.readFlatText, &NdbMessage::flat);
    if (header.version == "QXVNDBv2.7" && kind.readFlatBinary)
        return read(kind.readFlatBinary, &NdbMessage::binary);
    ShowError("%s", kind.wrongForm);
    return ndbFailed;
}

NdbLoaded NDBloadFile(const char* fileName, const NdbFileKind& kind, NdbAbsence absence)
{
    NDBinit(ndbStandardFiles);
    if (!ndbConfig.wasRead)
        NDBreadConfig();

    std::optional<std::string> content = ReadWholeFile(ndbSettings.folder + "\\" + fileName);
    if (!content) {
        if (absence != NdbAbsence::IsSilent)
            ShowError(kind.cannotOpen, fileName);
        return absence == NdbAbsence::Fails ? ndbFailed : ndbComplete;
    }

    NdbHeader header = ReadHeader(*content);
    if (!header.tag.starts_with(kind.tag) || header.count < 0) {
        ShowError(kind.wrongTag, fileName);
        return ndbFailed;
    }
    if (header.count == 0)
        return ndbComplete;

    try {
        return ReadBody(header, kind);
    } catch (const NdbNoMemory&) {
        return ndbFailed;
    }
}
