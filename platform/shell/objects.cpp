// Shortcuts (.lnk files) as COM objects.
#include <atomic>
#include <openfile.h>
#include <shlobj.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/shell/fileinfo.h"

namespace Layer {

static std::string Narrow(LPCWSTR text)
{
    std::string narrow;
    for (; text && *text; text++)
        narrow += FromUnicode(*text);
    return narrow;
}

static bool IsThere(const std::string& path)
{
    return !path.empty() && GetFileAttributesA(path.c_str()) != INVALID_FILE_ATTRIBUTES;
}

struct Link {
    std::string target, description;
};

// A relative target counts from the link's folder.
static std::optional<Link> ReadLink(const std::string& path)
{
    constexpr DWORD longest = 4096;
    const FilePointer file = OpenFilePath(path, "rb");
    if (!file)
        return {};
    auto nextLine = [&] {
        char line[longest] = "";
        const std::string text = fgets(line, sizeof line, file.get()) ? line : "";
        return text.substr(0, text.find_first_of("\r\n"));
    };
    Link link = { nextLine(), nextLine() };
    if (link.target.empty())
        return {};
    if (link.target.find_first_of("\\/") != 0 && link.target.find(':') != 1)
        link.target.insert(0, path.substr(0, path.find_last_of("\\/:") + 1));
    return link;
}

static std::optional<std::string> Followed(std::string target)
{
    constexpr int longestChain = 8;
    for (int step = 0; step < longestChain && IsLinkName(target); step++)
        target = ReadLink(target).value_or(Link {}).target;
    char full[MAX_PATH];
    if (IsLinkName(target) || !IsThere(target)
        || GetFullPathNameA(target.c_str(), MAX_PATH, full, nullptr) >= MAX_PATH)
        return {};
    return full;
}

std::optional<std::string> LinkTarget(const std::string& link) { return Followed(link); }

// Counts its references: the last release deletes it.
class ShellLink : public IShellLinkA, public IPersistFile {
public:
    virtual ~ShellLink() = default;

    HRESULT QueryInterface(REFIID wanted, void** object) override
    {
        *object = nullptr;
        if (wanted == IID_IShellLinkA || wanted == IID_IUnknown)
            *object = static_cast<IShellLinkA*>(this);
        else if (wanted == IID_IPersistFile)
            *object = static_cast<IPersistFile*>(this);
        else
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }

    ULONG AddRef() override { return ++users; }

    ULONG Release() override
    {
        const ULONG left = --users;
        if (!left)
            delete this;
        return left;
    }

    HRESULT Load(LPCWSTR path, DWORD) override
    {
        const auto read = ReadLink(Narrow(path));
        if (read)
            link = *read;
        return read ? S_OK : E_FAIL;
    }

    HRESULT Save(LPCWSTR path, BOOL) override
    {
        return ReplaceWholeFile(Narrow(path), link.target + "\n" + link.description + "\n") ? S_OK : E_FAIL;
    }

    HRESULT Resolve(HWND, DWORD) override
    {
        const auto target = Followed(link.target);
        if (target)
            link.target = *target;
        return target ? S_OK : E_FAIL;
    }

    // A path that is cut would be another one.
    HRESULT GetPath(LPSTR buffer, int size, WIN32_FIND_DATAA* found, DWORD) override
    {
        if (int(link.target.size()) >= size)
            return E_INVALIDARG;
        CopyText(link.target, buffer, size);
        if (found)
            FindClose(FindFirstFileA(link.target.c_str(), found));
        return link.target.empty() ? S_FALSE : S_OK;
    }

    HRESULT GetDescription(LPSTR buffer, int size) override
    {
        CopyText(link.description, buffer, size);
        return S_OK;
    }

    HRESULT SetPath(LPCSTR path) override { return SetLine(link.target, path); }
    HRESULT SetDescription(LPCSTR description) override { return SetLine(link.description, description); }

private:
    static HRESULT SetLine(std::string& line, LPCSTR text)
    {
        if (!text || std::string_view(text).find_first_of("\r\n") != std::string_view::npos)
            return E_INVALIDARG;
        line = text;
        return S_OK;
    }

    Link link;
    std::atomic<ULONG> users = 1;
};

}

using namespace Layer;

// The objects need no preparation of their thread.
HRESULT CoInitialize(LPVOID) { return S_OK; }
void CoUninitialize() { }

HRESULT CoCreateInstance(REFCLSID kind, IUnknown*, DWORD, REFIID wanted, void** object)
{
    *object = nullptr;
    if (kind != CLSID_ShellLink)
        return REGDB_E_CLASSNOTREG;
    auto* link = new ShellLink;
    const HRESULT result = link->QueryInterface(wanted, object);
    link->Release();
    return result;
}
