#include "platform/files/failure.h"

#include <cerrno>
#include <unistd.h>

namespace Layer {

struct ErrorPair {
    int system;
    DWORD error;
};

static constexpr ErrorPair errors[] = {
    { ENOENT, ERROR_FILE_NOT_FOUND },
    { ENOTDIR, ERROR_PATH_NOT_FOUND },
    { EACCES, ERROR_ACCESS_DENIED },
    { EPERM, ERROR_ACCESS_DENIED },
    { EROFS, ERROR_ACCESS_DENIED },
    { EISDIR, ERROR_ACCESS_DENIED },
    { ETXTBSY, ERROR_ACCESS_DENIED },
    { EEXIST, ERROR_ALREADY_EXISTS },
    { ENOTEMPTY, ERROR_DIR_NOT_EMPTY },
    { ENOSPC, ERROR_DISK_FULL },
    { EDQUOT, ERROR_DISK_FULL },
    { ENOMEM, ERROR_NOT_ENOUGH_MEMORY },
    { ENAMETOOLONG, ERROR_INVALID_NAME },
    { EBADF, ERROR_INVALID_HANDLE },
};

DWORD ErrorOf(int systemError)
{
    for (ErrorPair pair : errors) {
        if (pair.system == systemError)
            return pair.error;
    }
    return ERROR_INVALID_PARAMETER;
}

BOOL FailedWith(DWORD error)
{
    SetLastError(error);
    return FALSE;
}

BOOL Failed() { return FailedWith(ErrorOf(errno)); }

BOOL Failed(const std::string& native)
{
    Failed();
    size_t end = native.rfind('/');
    bool folderIsMissing
        = end != std::string::npos && end > 0 && access(native.substr(0, end).c_str(), F_OK) != 0;
    if (GetLastError() == ERROR_FILE_NOT_FOUND && folderIsMissing)
        SetLastError(ERROR_PATH_NOT_FOUND);
    return FALSE;
}

}
