#include <algorithm>
#include <programtext.h>
#include <pugixml.hpp>
#include <string>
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

// As a plain editor saves it. The parser would drop all its accented letters.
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
    const pugi::xml_parse_result result
        = document->load_buffer(file.data(), file.size(), pugi::parse_default | pugi::parse_ws_pcdata_single,
            isConverted ? pugi::encoding_utf8 : pugi::encoding_auto);
    if (result)
        return nullptr;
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

const char* VxmlGetAttribute(VxmlElement* element, const char* name)
{
    const pugi::xml_attribute attribute = Node(element).attribute(name);
    return attribute ? Outside(attribute.value()) : nullptr;
}

// A comment or a CDATA section cuts it into pieces.
const char* VxmlGetText(VxmlElement* element)
{
    static thread_local std::string whole;
    whole.clear();
    for (const pugi::xml_node piece : Node(element))
        whole += piece.value();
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
