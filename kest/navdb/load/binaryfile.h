#pragma once

#include "kest/generic/include/text.h"
#include "kest/navdb/load/input.h"
#include "kest/navdb/load/reference.h"

#include <cstring>

// Packed records. Whatever is read behind the end is zero.
class NdbBinaryFile : public NdbInput {
public:
    using NdbInput::NdbInput;

    bool Holds(size_t bytes); // or else the file has ended early
    bool NextRecord() { return Holds(kind.recordSize); }
    char First() const { return rest.size() > identifierAt ? rest[identifierAt] : 0; }
    int BucketCount() { return Int32(); }

    char Letter() { return Take<char>(); }
    int Int16() { return Take<int16_t>(); }
    int Int32() { return Take<int32_t>(); }
    float Number(); // noValue where the file marks it as missing
    void Position(float& latitude, float& longitude);
    template <size_t size> void Text(char (&target)[size], size_t width);
    void Skip(size_t bytes); // over what means nothing in a file: types, reserves and addresses
    NdbReference Reference(size_t identWidth = 6);

    size_t identifierAt = 1; // in the next record

private:
    template <typename Value> Value Take()
    {
        Value value {};
        if (rest.size() >= sizeof value)
            memcpy(&value, rest.data(), sizeof value);
        Skip(sizeof value);
        return value;
    }
};

template <size_t size> void NdbBinaryFile::Text(char (&target)[size], size_t width)
{
    std::string_view field = rest.substr(0, width);
    SetText(target, field.substr(0, field.find('\0')));
    Skip(width);
}

// The fields that records begin with, but for the type: the loader sets that, since others rely on it.
void ReadPlace(NdbBinaryFile& file, NdbPlace& place);
void ReadFacility(NdbBinaryFile& file, NdbFacility& facility);
