#include "kest/vlx2/files/document.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/vlx2/backend.h"

#include <cmath>
#include <openfile.h>

static std::string Fixed(std::string path)
{
    VLXfixPath(path.data());
    return path;
}

static bool ReadAnyTag(XMLstream* stream, XMLtag* tag)
{
    char text[xmlBufferSize];
    if (!stream || XMLreadTag(stream, text, sizeof text) < 0)
        return false;
    XMLparseTag(text, tag); // a refused tag has no name, and every reader refuses that
    return true;
}

int XMLopenDocument(const char* path, XMLstream* stream, XMLtag* tag)
{
    std::optional<std::string> text = ReadWholeFile(Fixed(path));
    if (!text)
        return xmlCannotOpen;
    *stream = { std::move(*text) };
    for (tag->SetComment(); tag->IsComment();) {
        if (!ReadAnyTag(stream, tag))
            return xmlEndOfFile;
    }
    return tag->IsDeclaration() && LowerCase(tag->GetName()).starts_with("xml") ? xmlComplete : xmlNotXml;
}

bool XMLnextTag(XMLstream* stream, XMLtag* tag)
{
    while (ReadAnyTag(stream, tag)) {
        if (!tag->IsComment() && !tag->IsDeclaration())
            return true;
    }
    return false;
}

XMLstream XMLnewDocument(const char* root, const char* dtd)
{
    XMLstream stream;
    XMLwriter(&stream, "xml").Text("version", "1.0").Text("encoding", "ISO-8859-1").Declaration();
    Print(stream.text, "<!DOCTYPE %s SYSTEM \"%s\">\r\n", root, dtd);
    return stream;
}

int XMLsaveDocument(const char* path, const XMLstream& stream, int result)
{
    if (result != xmlComplete)
        return result;
    return !stream.isSpoiled && ReplaceWholeFile(Fixed(path), stream.text) ? xmlComplete : xmlFailed;
}

bool XMLchoices::Flag(std::string_view attribute, bool absent)
{
    bool value = absent;
    for (const XMLattribute& given : tag.Attributes()) {
        if (given.GetName() != attribute)
            continue;
        const char letter = LowerCase(given.GetValue()[0]);
        hasFault |= letter != 'y' && letter != 'n';
        value = letter == 'y';
    }
    return value;
}

int XMLchoices::Keyword(std::string_view attribute, std::span<const std::string_view> words, int absent)
{
    int value = absent;
    for (const XMLattribute& given : tag.Attributes()) {
        if (given.GetName() != attribute)
            continue;
        const auto found = std::ranges::find(words, given.GetValue());
        hasFault |= found == words.end();
        value = int(found - words.begin());
    }
    return value;
}

XMLwriter::XMLwriter(XMLstream* stream, std::string_view name)
    : stream(stream)
{
    tag.SetName(name);
}

XMLwriter& XMLwriter::Text(const char* name, std::string_view value)
{
    XMLattribute attribute;
    attribute.SetName(name);
    attribute.SetValue(value);
    stream->isSpoiled |= value.size() > attribute.longestValue;
    tag.AddAttribute(attribute);
    return *this;
}

XMLwriter& XMLwriter::Required(const char* name, std::string_view value)
{
    stream->isSpoiled |= value.empty();
    return Text(name, value);
}

XMLwriter& XMLwriter::Real(const char* name, double value)
{
    stream->isSpoiled |= !std::isfinite(value);
    return Text(name, std::to_string(value));
}

void XMLwriter::Write(void (XMLtag::*setKind)())
{
    (tag.*setKind)();
    XMLwriteTag(stream, tag);
}
