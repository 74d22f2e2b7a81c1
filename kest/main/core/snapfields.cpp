#include "kest/main/core/snapfields.h"

#include "kest/generic/include/text.h"

#include <cstring>

constexpr char noRecord = '\xFF';

std::string (*SnapDescribeNavRecord)(const void* record, char hint)
    = [](const void*, char) { return std::string(); };
std::string (*SnapNameNavRecord)(std::string_view identity)
    = [](std::string_view) { return std::string("UNKNOWN> "); };
void* (*SnapFindNavRecord)(std::string_view identity, std::string* missing)
    = [](std::string_view, std::string*) -> void* { return nullptr; };

// The first field that isn't there ends the reading: later ones keep their values.
void SnapFields::Bytes(void* field, size_t width)
{
    if (!reading) {
        written.append(static_cast<const char*>(field), width);
        return;
    }
    if (failed)
        return;
    if (source.size() < width) {
        failed = true;
        bytesExpected = width;
        bytesFound = source.size();
        return;
    }
    memcpy(field, source.data(), width);
    source.remove_prefix(width);
}

void SnapFields::Text(std::string& text, size_t width)
{
    std::string field = text.substr(0, width - 1);
    field.resize(width);
    Bytes(field.data(), width);
    if (reading && !failed) {
        field.back() = 0;
        text = field.c_str();
    }
}

void SnapFields::Handle(HWND& window)
{
    auto value = static_cast<uint32_t>(reinterpret_cast<uintptr_t>(window));
    Bytes(&value, sizeof value);
    if (reading)
        window = reinterpret_cast<HWND>(uintptr_t(value));
}

void SnapFields::Unused(size_t width)
{
    std::string zeros(width, '\0');
    Bytes(zeros.data(), width);
}

void* SnapFields::NavRecord(void* record, char hint, NavRecordGone gone)
{
    std::string identity = !reading && record ? SnapDescribeNavRecord(record, hint) : "";
    identity.resize(snapNavRefSize);
    if (!reading) {
        bool known = identity[0] != 0;
        identity[0] = known ? identity[0] : noRecord;
        Bytes(identity.data(), known ? snapNavRefSize : 1);
        return record;
    }
    Bytes(identity.data(), 1);
    if (failed || identity[0] == noRecord)
        return nullptr;
    Bytes(identity.data() + 1, snapNavRefSize - 1);
    std::string missing;
    void* found = nullptr;
    if (!failed && identity[0] != hint)
        missing = SnapNameNavRecord(identity);
    else if (!failed)
        found = SnapFindNavRecord(identity, &missing);
    if (gone == NavRecordGone::isNull && identity[0] == hint) // another kind is never excused
        missing.clear();
    if (!missing.empty()) {
        missingRecords += missing + "\n";
        failed = failed || !checking;
    }
    return found;
}
