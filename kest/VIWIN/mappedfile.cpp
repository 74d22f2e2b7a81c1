#include "kest/VIWIN/mappedfile.h"

#include <utility>

struct Access {
    DWORD rights, share, creation, protection, room, view;
};

constexpr Access reading = { .rights = GENERIC_READ,
    .share = FILE_SHARE_READ,
    .creation = OPEN_EXISTING,
    .protection = PAGE_READONLY,
    .room = 0, // the whole file
    .view = FILE_MAP_COPY };
constexpr Access writing = { .rights = GENERIC_READ | GENERIC_WRITE,
    .share = FILE_SHARE_READ | FILE_SHARE_WRITE,
    .creation = CREATE_ALWAYS,
    .protection = PAGE_READWRITE,
    .room = 0x10000000,
    .view = FILE_MAP_WRITE };

// The mapping keeps the file open, and the view keeps the mapping.
char* MappedFile::Open(const std::string& name, bool makesNew)
{
    Unmap();
    isReadOnly = !makesNew;
    size = 0;
    const Access& access = makesNew ? writing : reading;
    const HANDLE file = CreateFileA(
        name.c_str(), access.rights, access.share, nullptr, access.creation, FILE_ATTRIBUTE_NORMAL, nullptr);
    if (file == INVALID_HANDLE_VALUE)
        return nullptr;
    size = GetFileSize(file, nullptr);
    const HANDLE mapping = CreateFileMappingA(file, nullptr, access.protection, 0, access.room, nullptr);
    CloseHandle(file);
    if (!mapping)
        return nullptr;
    base = static_cast<char*>(MapViewOfFile(mapping, access.view, 0, 0, 0));
    CloseHandle(mapping);
    return base;
}

void MappedFile::Unmap()
{
    if (!base)
        return;
    if (!isReadOnly && size)
        FlushViewOfFile(base, size);
    UnmapViewOfFile(std::exchange(base, nullptr));
}
