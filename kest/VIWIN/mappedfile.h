// A whole file as one block of memory.
#pragma once

#include <string>
#include <windows.h>

class MappedFile {
public:
    MappedFile() = default;
    MappedFile(const MappedFile&) = delete;
    virtual ~MappedFile() { Unmap(); }

    // The first byte; null for a file that can't be opened and for an empty one that is only read. The bytes
    // of a file that is read may be changed too: the file stays as it is. Only a new one can be written: it
    // takes the place of an old one, and is 256 MiB long.
    char* Open(const std::string& name, bool makesNew = false);
    void Unmap();
    void Close() { Unmap(); }

    char* GetBase() const { return base; }
    DWORD GetSize() const { return size; }
    void SetSize(DWORD bytes) { size = bytes; } // how much of a writable view is flushed at its end

private:
    bool isReadOnly = true;
    char* base = nullptr;
    DWORD size = 0;
};
