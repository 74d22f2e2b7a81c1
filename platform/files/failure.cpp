#include "platform/files/failure.h"

#include <cerrno>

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

BOOL Failed()
{
    SetLastError(ErrorOf(errno));
    return FALSE;
}

}
