// XML documents, for the readers and writers of fonts, object libraries, colour tables and vector tables.
#pragma once

#include "kest/vlx2/files/xml.h"

#include <span>

// Reads the file and its declaration. Go on reading with the same tag.
int XMLopenDocument(const char* path, XMLstream* stream, XMLtag* tag);
// The next opening or end tag; false at the end of the file.
bool XMLnextTag(XMLstream* stream, XMLtag* tag);

XMLstream XMLnewDocument(const char* root, const char* dtd);
// The old file stays unless the writers' result is 0 and all of the new one will read back.
int XMLsaveDocument(const char* path, const XMLstream& stream, int result);

// Attributes with a few possible values. One that has none of them is remembered as a fault.
class XMLchoices {
public:
    explicit XMLchoices(const XMLtag& tag)
        : tag(tag)
    {
    }

    bool Flag(std::string_view attribute, bool absent); // by its first letter, Y or N in either case
    int Keyword(std::string_view attribute, std::span<const std::string_view> words, int absent);
    bool HasFault() const { return hasFault; }

private:
    const XMLtag& tag;
    bool hasFault = false;
};

// Builds a tag and writes it: XMLwriter(stream, "VERTEX").Real("X", x).Real("Y", y).Empty();
class XMLwriter {
public:
    XMLwriter(XMLstream* stream, std::string_view name);

    XMLwriter& Text(const char* name, std::string_view value);
    XMLwriter& Required(const char* name, std::string_view value); // its reader refuses an empty one
    XMLwriter& Int(const char* name, int value) { return Text(name, std::to_string(value)); }
    XMLwriter& Real(const char* name, double value);
    XMLwriter& Flag(const char* name, bool value) { return Text(name, value ? "Y" : "N"); }

    void Empty() { Write(&XMLtag::SetEmpty); }
    void Start() { Write(&XMLtag::SetStart); }
    void End() { Write(&XMLtag::SetEnd); }
    void Declaration() { Write(&XMLtag::SetDeclaration); }

private:
    void Write(void (XMLtag::*setKind)());

    XMLstream* stream;
    XMLtag tag;
};
