// The library's own dialect of XML: one tag a line, no indentation, no escapes. There is no tree; each reader
// walks its file tag by tag.
#pragma once

#include <string>
#include <string_view>
#include <vector>

enum XMLresult {
    xmlFailed = -1, // to write; or a font without its design size
    xmlComplete = 0,
    xmlNotXml = 1,
    xmlEndOfFile = 2,
    xmlUnknownElement = 3, // at the top level
    xmlTooNew = 4,
    xmlMissingAttribute = 5,
    xmlExtraAttribute = 6,
    xmlReopened = 7, // an element begins inside itself, or inside one of its children
    xmlBadChannel = 8,
    xmlBadAlpha = 9,
    xmlMisplaced = 11,
    xmlBadValue = 12,
    xmlMissingChild = 17,
    xmlCannotOpen = 18,
};

enum XMLtagKind { XMLTAG_EMPTY, XMLTAG_START, XMLTAG_END, XMLTAG_COMMENT, XMLTAG_DECLARATION };

// The whole text of a file, while it is read or written.
struct XMLstream {
    std::string text;
    size_t position = 0;
    bool isSpoiled = false; // something has been written that wouldn't read back
};

// Names are cut at 63 characters, values at 127.
class XMLattribute {
public:
    static constexpr size_t longestName = 63, longestValue = 127;

    void Clear() { *this = {}; }
    void SetName(std::string_view text) { name = text.substr(0, longestName); }
    void SetValue(std::string_view text) { value = text.substr(0, longestValue); }
    void SetValue(const char* text) { SetValue(std::string_view(text ? text : "")); }
    void SetValueInt(int number) { value = std::to_string(number); }
    void SetValueDouble(double number) { SetValue(std::to_string(number)); } // six decimals
    void SetValueChar(char character) { value.assign(1, character); }

    const std::string& GetName() const { return name; }
    const std::string& GetValue() const { return value; }
    int GetValueInt() const; // the number that it begins with, or 0
    double GetValueDouble() const;

private:
    std::string name, value;
};

class XMLtag {
public:
    static constexpr int mostAttributes = 32;

    void Clear(); // the kind stays
    void SetName(std::string_view text) { name = text.substr(0, XMLattribute::longestName); }
    const std::string& GetName() const { return name; }

    XMLtagKind GetKind() const { return kind; }
    void SetEmpty() { kind = XMLTAG_EMPTY; }
    void SetStart() { kind = XMLTAG_START; }
    void SetEnd() { kind = XMLTAG_END; }
    void SetComment() { kind = XMLTAG_COMMENT; }
    void SetDeclaration() { kind = XMLTAG_DECLARATION; }
    bool IsEmpty() const { return kind == XMLTAG_EMPTY; }
    bool IsStart() const { return kind == XMLTAG_START; }
    bool IsEnd() const { return kind == XMLTAG_END; }
    bool IsComment() const { return kind == XMLTAG_COMMENT; }
    bool IsDeclaration() const { return kind == XMLTAG_DECLARATION; }

    int AddAttribute(const XMLattribute& attribute); // its position, or -1 when there is no room
    const std::vector<XMLattribute>& Attributes() const { return attributes; }
    int GetAttributeCount() const { return int(attributes.size()); }
    // Behind the last attribute these give an empty text, or 0.
    const std::string& GetAttributeName(int i) const { return At(i).GetName(); }
    const std::string& GetAttributeValue(int i) const { return At(i).GetValue(); }
    int GetAttributeInt(int i) const { return At(i).GetValueInt(); }
    double GetAttributeDouble(int i) const { return At(i).GetValueDouble(); }

    // By name; of two the later counts.
    const XMLattribute* Find(std::string_view attribute) const;
    std::string Text(std::string_view attribute) const;
    int Int(std::string_view attribute, int absent) const;
    double Real(std::string_view attribute, double absent) const;
    bool HasOnly(std::initializer_list<std::string_view> names) const;

private:
    const XMLattribute& At(int i) const;

    XMLtagKind kind = XMLTAG_START;
    std::string name;
    std::vector<XMLattribute> attributes;
};

// Both drop line breaks and give the count before the bracket, or a full buffer's; -1 at the end of the file.
constexpr int xmlBufferSize = 512;
int XMLreadTag(XMLstream* stream, char* buffer, int length); // up to and with the next '>'
int XMLpeekTag(XMLstream* stream, char* buffer, int length); // up to the next '<'

// A text that is no tag is refused. The tag then has no name, and the kind that was set last, here or before.
bool XMLparseTag(const char* text, XMLtag* tag);
void XMLwriteTag(XMLstream* stream, const XMLtag& tag);
