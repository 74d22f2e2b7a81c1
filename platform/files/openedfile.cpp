// Files by handle: CreateFileA and its kin, and the older family around _lopen.
#include "platform/files/openedfile.h"

#include <cstring>
#include <fcntl.h>
#include <openfile.h>
#include <sys/stat.h>
#include <windows.h>

#include "platform/files/failure.h"

using namespace Layer;

static int CreationFlags(DWORD creation)
{
    switch (creation) {
    case CREATE_NEW:
        return O_CREAT | O_EXCL;
    case CREATE_ALWAYS:
        return O_CREAT | O_TRUNC;
    case OPEN_ALWAYS:
        return O_CREAT;
    case TRUNCATE_EXISTING:
        return O_TRUNC;
    default:
        return 0;
    }
}

HANDLE CreateFileA(
    LPCSTR path, DWORD access, DWORD, SECURITY_ATTRIBUTES*, DWORD creation, DWORD attributes, HANDLE)
{
    std::string native = NativePath(path ? path : "");
    struct stat status;
    bool exists = stat(native.c_str(), &status) == 0;
    if (exists && S_ISDIR(status.st_mode)) {
        SetLastError(ERROR_ACCESS_DENIED);
        return INVALID_HANDLE_VALUE;
    }
    bool mayWrite = access & GENERIC_WRITE;
    int flags = !mayWrite ? O_RDONLY : access & GENERIC_READ ? O_RDWR : O_WRONLY;
    mode_t rights = attributes & FILE_ATTRIBUTE_READONLY ? 0444 : 0666;
    int number = open(native.c_str(), flags | CreationFlags(creation) | O_CLOEXEC, rights);
    if (number < 0) {
        Failed(native);
        if (creation == CREATE_NEW && exists)
            SetLastError(ERROR_FILE_EXISTS);
        return INVALID_HANDLE_VALUE;
    }
    bool tellsOldFile = exists && (creation == CREATE_ALWAYS || creation == OPEN_ALWAYS);
    SetLastError(tellsOldFile ? ERROR_ALREADY_EXISTS : NO_ERROR);
    return NewHandle(std::make_shared<OpenedFile>(number, mayWrite));
}

// Reads until the size is reached, the file ends or the system refuses.
BOOL ReadFile(HANDLE handle, LPVOID buffer, DWORD size, DWORD* done, LPVOID)
{
    if (done)
        *done = 0;
    auto file = FindObject<OpenedFile>(handle);
    if (!file)
        return FALSE;
    DWORD got = 0;
    ssize_t step = 0;
    while (got < size && (step = read(file->number, static_cast<char*>(buffer) + got, size - got)) > 0)
        got += DWORD(step);
    if (done)
        *done = got;
    return step < 0 ? Failed() : TRUE;
}

DWORD SetFilePointer(HANDLE handle, LONG distance, LONG* distanceHigh, DWORD from)
{
    auto file = FindObject<OpenedFile>(handle);
    if (!file)
        return INVALID_SET_FILE_POINTER;
    int64_t offset = distanceHigh ? int64_t(*distanceHigh) * (int64_t(1) << 32) + DWORD(distance) : distance;
    int origin = from == FILE_BEGIN ? SEEK_SET : from == FILE_CURRENT ? SEEK_CUR : SEEK_END;
    off_t position = lseek(file->number, offset, origin);
    if (position < 0) {
        SetLastError(ERROR_NEGATIVE_SEEK);
        return INVALID_SET_FILE_POINTER;
    }
    if (distanceHigh)
        *distanceHigh = LONG(position >> 32);
    SetLastError(NO_ERROR);
    return DWORD(position);
}

DWORD GetFileSize(HANDLE handle, DWORD* sizeHigh)
{
    auto file = FindObject<OpenedFile>(handle);
    struct stat status;
    if (!file || fstat(file->number, &status) != 0)
        return INVALID_FILE_SIZE;
    if (sizeHigh)
        *sizeHigh = DWORD(uint64_t(status.st_size) >> 32);
    return DWORD(status.st_size);
}

// The older family gives the same handles as numbers.
static HANDLE HandleOf(HFILE file) { return reinterpret_cast<HANDLE>(intptr_t(file)); }
static HFILE NumberOf(HANDLE handle) { return HFILE(reinterpret_cast<intptr_t>(handle)); }

static DWORD AccessOf(UINT mode)
{
    constexpr DWORD accesses[] = { GENERIC_READ, GENERIC_WRITE, GENERIC_READ | GENERIC_WRITE, GENERIC_READ };
    return accesses[mode & 3];
}

HFILE _lopen(LPCSTR path, int mode)
{
    return NumberOf(CreateFileA(path, AccessOf(UINT(mode)), 0, nullptr, OPEN_EXISTING, 0, nullptr));
}

UINT _lread(HFILE file, LPVOID buffer, UINT size)
{
    DWORD done;
    return ReadFile(HandleOf(file), buffer, size, &done, nullptr) ? done : UINT(HFILE_ERROR);
}

LONG _llseek(HFILE file, LONG offset, int origin)
{
    return LONG(SetFilePointer(HandleOf(file), offset, nullptr, DWORD(origin)));
}

HFILE _lclose(HFILE file) { return CloseHandle(HandleOf(file)) ? 0 : HFILE_ERROR; }

// With OF_EXIST the file is only looked at: the handle given back is closed already.
HFILE OpenFile(LPCSTR path, OFSTRUCT* info, UINT style)
{
    bool creates = style & OF_CREATE;
    DWORD access = creates ? GENERIC_READ | GENERIC_WRITE : AccessOf(style);
    HFILE file = NumberOf(
        CreateFileA(path, access, 0, nullptr, creates ? CREATE_ALWAYS : OPEN_EXISTING, 0, nullptr));
    if (info) {
        *info = { .cBytes = sizeof *info, .nErrCode = WORD(file == HFILE_ERROR ? GetLastError() : 0) };
        GetFullPathNameA(path, sizeof info->szPathName, info->szPathName, nullptr);
    }
    if (style & OF_EXIST && file != HFILE_ERROR)
        _lclose(file);
    return file;
}
