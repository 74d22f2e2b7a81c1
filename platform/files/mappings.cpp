// Files and named memory seen as bytes in memory.
#include <map>
#include <mutex>
#include <sys/mman.h>
#include <sys/stat.h>
#include <windows.h>

#include "platform/files/failure.h"
#include "platform/files/openedfile.h"
#include "platform/sync/names.h"

using namespace Layer;

// Either part of a file or memory; the file or the name lives as long as a mapping or view of it.
class Mapping : public KernelObject {
public:
    std::shared_ptr<OpenedFile> file;
    std::unique_ptr<NamedMemory> named;
    uint64_t size = 0;
    bool mayWrite = false;
};

struct View {
    std::shared_ptr<Mapping> mapping;
    size_t size;
};

static std::mutex viewsLock;

static std::multimap<const void*, View>& Views()
{
    static auto& views = *new std::multimap<const void*, View>;
    return views;
}

static BOOL MapFile(Mapping& mapping, uint64_t size)
{
    struct stat status;
    if (fstat(mapping.file->number, &status) != 0)
        return Failed();
    mapping.size = size ? size : uint64_t(status.st_size);
    if (mapping.size == 0)
        return FailedWith(ERROR_FILE_INVALID);
    if (mapping.size <= uint64_t(status.st_size))
        return TRUE;
    if (!mapping.mayWrite)
        return FailedWith(ERROR_NOT_ENOUGH_MEMORY);
    return ftruncate(mapping.file->number, off_t(mapping.size)) == 0 ? TRUE : Failed();
}

static BOOL MapMemory(Mapping& mapping, uint64_t size, LPCSTR name)
{
    if (size == 0)
        return FailedWith(ERROR_INVALID_PARAMETER);
    std::string own = "unnamed " + std::to_string(getpid()) + " " + std::to_string(uintptr_t(&mapping));
    mapping.named = NamedMemory::Open("memory", name ? name : own, size);
    mapping.size = mapping.named ? mapping.named->size : 0;
    return mapping.named != nullptr;
}

HANDLE CreateFileMappingA(
    HANDLE file, SECURITY_ATTRIBUTES*, DWORD protect, DWORD sizeHigh, DWORD sizeLow, LPCSTR name)
{
    auto mapping = std::make_shared<Mapping>();
    uint64_t size = uint64_t(sizeHigh) << 32 | sizeLow;
    mapping->mayWrite = protect == PAGE_READWRITE;
    if (file != INVALID_HANDLE_VALUE) {
        mapping->file = FindObject<OpenedFile>(file);
        if (!mapping->file)
            return nullptr;
        if (mapping->mayWrite && !mapping->file->mayWrite) {
            SetLastError(ERROR_ACCESS_DENIED);
            return nullptr;
        }
    }
    if (!(mapping->file ? MapFile(*mapping, size) : MapMemory(*mapping, size, name)))
        return nullptr;
    SetLastError(mapping->named && mapping->named->existed ? ERROR_ALREADY_EXISTS : NO_ERROR);
    return NewHandle(mapping);
}

static bool ReadAt(int file, uint64_t offset, char* bytes, size_t size)
{
    for (size_t done = 0; done < size;) {
        ssize_t step = pread(file, bytes + done, size - done, off_t(offset + done));
        if (step < 0)
            return false;
        if (step == 0)
            return true; // cut short since: zeros follow
        done += size_t(step);
    }
    return true;
}

// A private copy is read at once, so that nobody can change or shorten it below the reader.
static void* CopyOf(const Mapping& mapping, uint64_t offset, size_t size)
{
    void* bytes = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (bytes == MAP_FAILED || ReadAt(mapping.file->number, offset, static_cast<char*>(bytes), size))
        return bytes;
    munmap(bytes, size);
    return MAP_FAILED;
}

LPVOID MapViewOfFile(HANDLE handle, DWORD access, DWORD offsetHigh, DWORD offsetLow, SIZE_T bytes)
{
    auto mapping = FindObject<Mapping>(handle);
    if (!mapping)
        return nullptr;
    uint64_t offset = uint64_t(offsetHigh) << 32 | offsetLow;
    bool writes = access & FILE_MAP_WRITE;
    if (offset > mapping->size || bytes > mapping->size - offset || (writes && !mapping->mayWrite)) {
        SetLastError(ERROR_ACCESS_DENIED);
        return nullptr;
    }
    size_t size = bytes ? bytes : size_t(mapping->size - offset);
    void* address;
    if (mapping->named)
        address = static_cast<char*>(mapping->named->bytes) + offset;
    else if (access == FILE_MAP_COPY)
        address = CopyOf(*mapping, offset, size);
    else
        address = mmap(nullptr, size, writes ? PROT_READ | PROT_WRITE : PROT_READ, MAP_SHARED,
            mapping->file->number, off_t(offset));
    if (address == MAP_FAILED) {
        Failed();
        return nullptr;
    }
    std::lock_guard hold(viewsLock);
    Views().insert({ address, { mapping, size } });
    return address;
}

BOOL FlushViewOfFile(LPCVOID address, SIZE_T bytes)
{
    std::lock_guard hold(viewsLock);
    auto view = Views().find(address);
    if (view == Views().end())
        return FailedWith(ERROR_INVALID_PARAMETER);
    size_t size = bytes ? std::min(bytes, view->second.size) : view->second.size;
    return msync(const_cast<void*>(address), size, MS_SYNC) == 0 ? TRUE : Failed();
}

BOOL UnmapViewOfFile(LPCVOID address)
{
    std::unique_lock hold(viewsLock);
    auto view = Views().extract(address);
    hold.unlock();
    if (!view)
        return FailedWith(ERROR_INVALID_PARAMETER);
    if (view.mapped().mapping->file)
        munmap(const_cast<void*>(address), view.mapped().size);
    return TRUE;
}
