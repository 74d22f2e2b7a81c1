#include <algorithm>
#include <programtext.h>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>
#include <windows.h>

#pragma GCC visibility push(default)
#include "outside/vxmldll/vxmldll.h"
#pragma GCC visibility pop

struct VxmlDocument : pugi::xml_document, pugi::xml_writer {
    void write(const void* bytes, size_t size) override
    {
        written.append(static_cast<const char*>(bytes), size);
    }

    std::string written;
    std::vector<size_t> lineEnds; // of the parsed file
};

static pugi::xml_node Node(VxmlElement* element)
{
    return pugi::xml_node(reinterpret_cast<pugi::xml_node_struct*>(element));
}

static VxmlElement* Element(pugi::xml_node node)
{
    return reinterpret_cast<VxmlElement*>(node.internal_object());
}

static bool IsAscii(std::string_view text)
{
    return std::ranges::none_of(text, [](char character) { return character & 0x80; });
}

// The letters of the code page's upper half.
static const std::wstring& UpperHalf()
{
    static const std::wstring letters = [] {
        std::wstring all;
        for (int code = 0x80; code <= 0xFF; code++) {
            const char character = char(code);
            WCHAR letter = 0;
            MultiByteToWideChar(CP_ACP, 0, &character, 1, &letter, 1);
            all += wchar_t(letter);
        }
        return all;
    }();
    return letters;
}

static std::string Inside(std::string_view text)
{
    if (IsAscii(text))
        return std::string(text);
    std::wstring wide;
    for (const unsigned char character : text)
        wide += character < 0x80 ? wchar_t(character) : UpperHalf()[character - 0x80];
    return pugi::as_utf8(wide);
}

static thread_local std::string answer;

static const char* Outside(const char* text)
{
    if (IsAscii(text))
        return text;
    answer = TextOfUtf8(text);
    return answer.c_str();
}

VxmlDocument* VxmlCreate() { return new VxmlDocument; }

void VxmlFree(VxmlDocument* document) { delete document; }

// Whether the file is in code page 1252, not UTF-8: the parser would drop its accented letters.
static bool IsInCodePage(const std::string& file)
{
    const bool isWide = file.find('\0') != file.npos;
    return !isWide && !IsAscii(file) && pugi::as_utf8(pugi::as_wide(file)) != file;
}

const char* VxmlParse(VxmlDocument* document, const char* bytes, size_t size)
{
    std::string file(bytes, size);
    const bool isConverted = IsInCodePage(file);
    if (isConverted)
        file = Inside(file);
    const pugi::xml_parse_result result = document->load_buffer(file.data(), file.size(),
        pugi::parse_default | pugi::parse_comments | pugi::parse_ws_pcdata_single,
        isConverted ? pugi::encoding_utf8 : pugi::encoding_auto);
    document->lineEnds.clear();
    if (result) {
        const bool isWide = file.find('\0') != file.npos; // UTF-16: its offsets aren't the document's
        for (size_t end = 0; !isWide && (end = file.find('\n', end)) != file.npos; end++)
            document->lineEnds.push_back(end);
        return nullptr;
    }
    const auto line = 1 + std::ranges::count(std::string_view(file).substr(0, result.offset), '\n');
    answer = std::string(result.description()) + " in line " + std::to_string(line);
    return answer.c_str();
}

const char* VxmlWrite(VxmlDocument* document)
{
    document->written.clear();
    document->save(*document, "  ", pugi::format_default, pugi::encoding_utf8);
    return document->written.c_str();
}

VxmlElement* VxmlTop(VxmlDocument* document) { return Element(*document); }

static VxmlElement* FirstElementFrom(pugi::xml_node node, const char* name)
{
    while (node && (node.type() != pugi::node_element || (name && std::string_view(name) != node.name())))
        node = node.next_sibling();
    return Element(node);
}

VxmlElement* VxmlFirstChild(VxmlElement* element, const char* name)
{
    return FirstElementFrom(Node(element).first_child(), name);
}

VxmlElement* VxmlNextSibling(VxmlElement* element, const char* name)
{
    return FirstElementFrom(Node(element).next_sibling(), name);
}

const char* VxmlName(VxmlElement* element) { return Outside(Node(element).name()); }

// "EVENT/ID" for an attribute or an element with something in it, and one name for all comments.
struct NameCollector : pugi::xml_tree_walker {
    bool for_each(pugi::xml_node& node) override
    {
        const std::string name = node.name();
        if (node.type() == pugi::node_comment)
            names.insert("<!--");
        if (node.type() == pugi::node_element && (node.first_child() || node.first_attribute()))
            names.insert(node.parent().name() + ('/' + name));
        for (const pugi::xml_attribute attribute : node.attributes())
            names.insert(name + '/' + attribute.name());
        return true;
    }

    std::set<std::string> names;
};

bool VxmlHasMore(VxmlDocument* document, VxmlDocument* other)
{
    NameCollector own, others;
    document->traverse(own);
    other->traverse(others);
    return !std::ranges::includes(others.names, own.names);
}

int VxmlLine(VxmlDocument* document, VxmlElement* element)
{
    const ptrdiff_t offset = Node(element).offset_debug();
    const std::vector<size_t>& ends = document->lineEnds;
    return offset < 0 || ends.empty()
        ? 0
        : 1 + int(std::ranges::lower_bound(ends, size_t(offset)) - ends.begin());
}

const char* VxmlGetAttribute(VxmlElement* element, const char* name)
{
    const pugi::xml_attribute attribute = Node(element).attribute(name);
    return attribute ? Outside(attribute.value()) : nullptr;
}

// Comments and CDATA sections cut the text into pieces.
const char* VxmlGetText(VxmlElement* element)
{
    static thread_local std::string whole;
    whole.clear();
    for (const pugi::xml_node piece : Node(element)) {
        if (piece.type() != pugi::node_comment)
            whole += piece.value();
    }
    return Outside(whole.c_str());
}

VxmlElement* VxmlAddChild(VxmlElement* element, const char* name)
{
    return Element(Node(element).append_child(name));
}

void VxmlSetAttribute(VxmlElement* element, const char* name, const char* value)
{
    pugi::xml_node node = Node(element);
    pugi::xml_attribute attribute = node.attribute(name);
    (attribute ? attribute : node.append_attribute(name)).set_value(Inside(value).c_str());
}

void VxmlSetText(VxmlElement* element, const char* text) { Node(element).text().set(Inside(text).c_str()); }
