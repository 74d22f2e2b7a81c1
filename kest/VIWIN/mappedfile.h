// A whole file as one block of memory.
#pragma once

#include <string>
#include <windows.h>

class MappedFile {
public:
    MappedFile() = default;
    MappedFile(const MappedFile&) = delete;
    virtual ~MappedFile() { Unmap(); }

    // Returns the first byte; null for a file that can't be opened, or is only read and empty. Changes to the
    // bytes of a file that is only read stay in memory. With makesNew a file of 256 MiB replaces any old one.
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
