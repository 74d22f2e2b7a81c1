// A whole file as one block of memory. Its bytes may be changed there; the file stays as it is.
#pragma once

#include <openfile.h>

class MappedFile {
public:
    // The first byte; null for a file that can't be read and for an empty one.
    char* Open(const std::string& name)
    {
        content = ReadWholeFile(name).value_or("");
        return GetBase();
    }
    void Close() { content.clear(); }
    char* GetBase() { return content.empty() ? nullptr : content.data(); }
    size_t GetSize() const { return content.size(); }

private:
    std::string content;
};
