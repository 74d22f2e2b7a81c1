// The registry: a profile file on the user's drive, with a section for each key. A text stands in quotes, or
// its outer blanks would be lost.
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <winreg.h>

#include "platform/base/handles.h"

using namespace Layer;

class RegistryKey : public KernelObject {
public:
    explicit RegistryKey(std::string name)
        : name(std::move(name))
    {
    }

    const std::string name; // from HKEY_CURRENT_USER on
};

constexpr const char* registryFile = "C:\\Windows\\registry.ini";

// False for a name that would be read back as something else.
static bool IsName(LPCSTR name, const char* special)
{
    const std::string_view text = name ? name : "";
    constexpr const char* blanks = " \t";
    return !text.empty() && text.find_first_of(special) == text.npos && !strchr(blanks, text.front())
        && !strchr(blanks, text.back());
}

LONG RegCreateKeyExA(HKEY parent, LPCSTR name, DWORD, LPSTR, DWORD, DWORD, SECURITY_ATTRIBUTES*, HKEY* key,
    DWORD* /* disposition */)
{
    if (!IsName(name, "]\r\n"))
        return ERROR_INVALID_PARAMETER;
    std::string path = name;
    if (parent != HKEY_CURRENT_USER) {
        const auto above = FindObject<RegistryKey>(parent);
        if (!above)
            return ERROR_INVALID_HANDLE;
        path = above->name + '\\' + path;
    }
    *key = HKEY(NewHandle(std::make_shared<RegistryKey>(path)));
    return ERROR_SUCCESS;
}

LONG RegCloseKey(HKEY key) { return CloseHandle(key) ? ERROR_SUCCESS : ERROR_INVALID_HANDLE; }

static LONG Write(HKEY key, LPCSTR name, LPCSTR value)
{
    const auto object = FindObject<RegistryKey>(key);
    if (!object)
        return ERROR_INVALID_HANDLE;
    if (!IsName(name, "=[\r\n"))
        return ERROR_INVALID_PARAMETER;
    CreateDirectoryA("C:\\Windows", nullptr);
    if (WritePrivateProfileStringA(object->name.c_str(), name, value, registryFile))
        return ERROR_SUCCESS;
    return LONG(GetLastError());
}

LONG RegSetValueExA(HKEY key, LPCSTR name, DWORD, DWORD type, const BYTE* data, DWORD size)
{
    if (type != REG_SZ || !data)
        return ERROR_NOT_SUPPORTED;
    const std::string text(
        reinterpret_cast<const char*>(data), strnlen(reinterpret_cast<const char*>(data), size));
    return Write(key, name, ('"' + text + '"').c_str());
}

static std::optional<std::string> ValueOf(const std::string& key, LPCSTR name)
{
    constexpr const char* missing = "\n"; // no value holds one
    std::string value(256, 0);
    for (;;) {
        const DWORD length = GetPrivateProfileStringA(
            key.c_str(), name, missing, value.data(), DWORD(value.size()), registryFile);
        if (length + 1 < value.size()) {
            value.resize(length);
            return value == missing ? std::nullopt : std::optional(value);
        }
        value.resize(2 * value.size());
    }
}

LONG RegQueryValueExA(HKEY key, LPCSTR name, LPDWORD, LPDWORD type, BYTE* data, LPDWORD size)
{
    const auto object = FindObject<RegistryKey>(key);
    if (!object)
        return ERROR_INVALID_HANDLE;
    const std::optional<std::string> text = ValueOf(object->name, name);
    if (!text)
        return ERROR_FILE_NOT_FOUND;
    if (type)
        *type = REG_SZ;
    if (!size)
        return data ? ERROR_INVALID_PARAMETER : ERROR_SUCCESS;
    const DWORD room = std::exchange(*size, DWORD(text->size() + 1));
    if (!data)
        return ERROR_SUCCESS;
    if (room < *size)
        return ERROR_MORE_DATA;
    memcpy(data, text->c_str(), *size);
    return ERROR_SUCCESS;
}

LONG RegDeleteValueA(HKEY key, LPCSTR name)
{
    const auto object = FindObject<RegistryKey>(key);
    if (object && !ValueOf(object->name, name))
        return ERROR_FILE_NOT_FOUND;
    return Write(key, name, nullptr);
}
