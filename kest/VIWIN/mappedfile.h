// A whole file as one block of memory.
#pragma once

#include <string>
#include <windows.h>

class MappedFile {
public:
    MappedFile() = default;
    MappedFile(const MappedFile&) = delete;
    virtual ~MappedFile() { Unmap(); }

    // Returns the first byte, or null when the file can't be opened or is empty. Changes to its bytes stay in
    // memory. With makesNew they are written, and a new file of 256 MiB replaces any old one.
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
