// The messages of error codes.
#include <cstring>
#include <winbase.h>

#include "platform/base/givetext.h"

struct ErrorText {
    DWORD error;
    const char* text;
};

static constexpr ErrorText texts[] = {
    { ERROR_SUCCESS, "Everything went well." },
    { ERROR_FILE_NOT_FOUND, "The file was not found." },
    { ERROR_PATH_NOT_FOUND, "The folder was not found." },
    { ERROR_ACCESS_DENIED, "Access is denied." },
    { ERROR_INVALID_HANDLE, "The handle is invalid." },
    { ERROR_NOT_ENOUGH_MEMORY, "There is not enough memory." },
    { ERROR_NOT_SUPPORTED, "This is not supported." },
    { ERROR_FILE_EXISTS, "The file exists already." },
    { ERROR_INVALID_PARAMETER, "A parameter is wrong." },
    { ERROR_DISK_FULL, "The disk is full." },
    { ERROR_INVALID_NAME, "The name is not valid." },
    { ERROR_MOD_NOT_FOUND, "The library was not found." },
    { ERROR_PROC_NOT_FOUND, "The library has no function of this name." },
    { ERROR_DIR_NOT_EMPTY, "The folder is not empty." },
    { ERROR_ALREADY_EXISTS, "This exists already." },
    { ERROR_BAD_EXE_FORMAT, "The file is no program or library for this system." },
    { ERROR_FILE_INVALID, "The file is damaged." },
    { ERROR_DLL_INIT_FAILED, "The library could not start." },
    { ERROR_RESOURCE_NAME_NOT_FOUND, "The resource was not found." },
};

// Only the system's own texts, in one language.
DWORD FormatMessageA(DWORD flags, LPCVOID, DWORD id, DWORD, LPSTR buffer, DWORD size, void*)
{
    std::string text = "Error " + std::to_string(id) + ".";
    for (const ErrorText& known : texts) {
        if (known.error == id)
            text = known.text;
    }
    text += "\r\n";
    if (flags & FORMAT_MESSAGE_ALLOCATE_BUFFER) {
        size = DWORD(text.size() + 1);
        auto allocated = static_cast<LPSTR>(GlobalAlloc(GMEM_FIXED, size));
        memcpy(buffer, &allocated, sizeof allocated); // the caller passed the address of a pointer
        buffer = allocated;
    }
    if (size > text.size())
        return Layer::GiveText(text, buffer, size);
    SetLastError(ERROR_INSUFFICIENT_BUFFER);
    return 0;
}
