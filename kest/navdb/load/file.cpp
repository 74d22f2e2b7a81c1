#include "kest/navdb/load/file.h"

#include "kest/components/warning.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/binaryfile.h"
#include "kest/navdb/load/textfile.h"
#include "kest/navdb/settings.h"

#include <new>
#include <openfile.h>

struct Header {
    std::string_view version, tag, body;
    int count;
};

static Header ReadHeader(std::string_view content)
{
    Header header {};
    header.version = TakeLine(content);
    header.tag = TakeLine(content);
    header.body = content;
    size_t digits = header.tag.find_first_of("-0123456789");
    header.count = digits == header.tag.npos ? 0 : LeadingNumber<int>(header.tag.substr(digits));
    return header;
}

static const std::string_view newerText = "QXVNDBv3.0";

static NdbLoaded ReadBody(const Header& header, const NdbFileKind& kind)
{
    auto read = [&]<typename File>(NdbLoaded (*reader)(File&), bool newer = false) {
        File file(header.body, header.count, newer, kind);
        return reader(file);
    };
    if (header.version == "QXVNDBv1.1")
        return read(kind.readText);
    if (header.version == newerText)
        return read(kind.readText, true);
    if (header.version == "QXVNDBv2.0" && kind.readBinary)
        return read(kind.readBinary);
    if (header.version == "QXVNDBv1.7" && kind.readFlatText)
        return read(kind.readFlatText);
    if (header.version == "QXVNDBv2.7" && kind.readFlatBinary)
        return read(kind.readFlatBinary);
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
            ShowError("Error: Unable to open %s", fileName);
        return absence == NdbAbsence::Fails ? ndbFailed : ndbComplete;
    }

    Header header = ReadHeader(*content);
    if (!header.tag.starts_with(kind.tag) || header.count < 0) {
        ShowError("%s", kind.wrongTag);
        return ndbFailed;
    }
    if (header.count == 0)
        return ndbComplete;

    try {
        return ReadBody(header, kind);
    } catch (const std::bad_alloc&) {
        ShowError("%s", NDBwording(kind.noMemory, header.version == newerText).c_str());
        return ndbFailed;
    }
}
