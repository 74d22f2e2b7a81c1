#include "kest/vlx2/files/xml.h"

#include "kest/generic/include/leadingnumber.h"

int XMLattribute::GetValueInt() const { return LeadingNumber<int>(value); }
double XMLattribute::GetValueDouble() const { return LeadingNumber<double>(value); }

void XMLtag::Clear()
{
    name.clear();
    attributes.clear();
}

int XMLtag::AddAttribute(const XMLattribute& attribute)
{
    if (GetAttributeCount() == mostAttributes)
        return -1;
    attributes.push_back(attribute);
    return GetAttributeCount() - 1;
}

const XMLattribute& XMLtag::At(int i) const
{
    static const XMLattribute none;
    return size_t(i) < attributes.size() ? attributes[i] : none;
}

const XMLattribute* XMLtag::Find(std::string_view attribute) const
{
    const auto found
        = std::ranges::find(attributes.rbegin(), attributes.rend(), attribute, &XMLattribute::GetName);
    return found == attributes.rend() ? nullptr : &*found;
}

std::string XMLtag::Text(std::string_view attribute) const
{
    const XMLattribute* found = Find(attribute);
    return found ? found->GetValue() : "";
}

int XMLtag::Int(std::string_view attribute, int absent) const
{
    const XMLattribute* found = Find(attribute);
    return found ? found->GetValueInt() : absent;
}

double XMLtag::Real(std::string_view attribute, double absent) const
{
    const XMLattribute* found = Find(attribute);
    return found ? found->GetValueDouble() : absent;
}

bool XMLtag::HasOnly(std::initializer_list<std::string_view> names) const
{
    return std::ranges::all_of(
        attributes, [&](const XMLattribute& one) { return std::ranges::count(names, one.GetName()) > 0; });
}

// The bracket stays unread.
static int ReadUpTo(char bracket, XMLstream* stream, char* buffer, int length)
{
    int count = 0;
    bool hasEnded = false;
    for (; count < length - 1; stream->position++) {
        hasEnded = stream->position >= stream->text.size();
        if (hasEnded || stream->text[stream->position] == bracket)
            break;
        if (const char character = stream->text[stream->position]; character != '\n' && character != '\r')
            buffer[count++] = character;
    }
    buffer[count] = 0;
    return hasEnded ? -1 : count;
}

int XMLpeekTag(XMLstream* stream, char* buffer, int length)
{
    return stream && length > 0 ? ReadUpTo('<', stream, buffer, length) : 0;
}

int XMLreadTag(XMLstream* stream, char* buffer, int length)
{
    if (!stream || length <= 0)
        return 0;
    const int count = ReadUpTo('>', stream, buffer, length);
    if (count >= 0 && count < length - 1) {
        buffer[count] = stream->text[stream->position++];
        buffer[count + 1] = 0;
    }
    return count;
}

static void SkipAll(std::string_view characters, std::string_view& text)
{
    text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
}

static bool Skip(char character, std::string_view& text)
{
    const bool isThere = text.starts_with(character);
    text.remove_prefix(isThere);
    return isThere;
}

static bool ParseAttributes(std::string_view text, XMLtag* tag)
{
    for (size_t sign;
         (sign = text.find('=')) != text.npos && tag->GetAttributeCount() < tag->mostAttributes;) {
        const std::string_view name = text.substr(0, sign);
        text.remove_prefix(sign);
        SkipAll(" =", text);
        const size_t end
            = text.starts_with('"') || text.starts_with('\'') ? text.find(text[0], 1) : text.npos;
        if (end == text.npos) {
            tag->Clear();
            return false;
        }
        XMLattribute attribute;
        attribute.SetName(name.substr(0, name.find_last_not_of(' ') + 1));
        attribute.SetValue(text.substr(1, end - 1));
        tag->AddAttribute(attribute);
        text.remove_prefix(end + 1);
        SkipAll(" ", text);
    }
    return true;
}

bool XMLparseTag(const char* whole, XMLtag* tag)
{
    tag->Clear();
    std::string_view text = whole;
    const size_t end = text.find('>');
    if (end == text.npos)
        return false;
    text = text.substr(0, end);
    const bool isEmpty = text.ends_with('/');
    if (isEmpty) {
        tag->SetEmpty();
        text.remove_suffix(1);
    }
    if (!Skip('<', text))
        return false;
    if (Skip('!', text)) {
        tag->SetComment();
        return true;
    }
    if (!isEmpty)
        tag->SetStart();
    if (Skip('?', text))
        tag->SetDeclaration();
    if (Skip('/', text))
        tag->SetEnd();

    // One blank ends the name. If there are more, the first attribute's name begins with them.
    const size_t blank = text.find(' ');
    tag->SetName(text.substr(0, blank));
    return tag->IsEnd() || blank == text.npos || ParseAttributes(text.substr(blank + 1), tag);
}

static void WriteAttribute(XMLstream& stream, const XMLattribute& attribute)
{
    const std::string& value = attribute.GetValue();
    const char quote = value.find('"') == value.npos ? '"' : '\'';
    if (value.find(quote) != value.npos || value.find_first_of(">\r\n") != value.npos)
        stream.isSpoiled = true;
    stream.text += ' ' + attribute.GetName() + '=' + quote + value + quote;
}

void XMLwriteTag(XMLstream* stream, const XMLtag& tag)
{
    constexpr struct {
        const char *opening, *closing;
    } byKind[] = { { "<", "/>" }, { "<", ">" }, { "</", ">" }, { "<!", "!>" }, { "<?", "?>" } };
    if (!stream)
        return;
    stream->text += byKind[tag.GetKind()].opening + tag.GetName();
    for (const XMLattribute& attribute : tag.Attributes()) {
        if (!tag.IsEnd())
            WriteAttribute(*stream, attribute);
    }
    stream->text += byKind[tag.GetKind()].closing;
    stream->text += "\r\n";
}
