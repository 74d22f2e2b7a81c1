#include "kest/main/core/snapfile.h"

#include "kest/components/warning.h"
#include "kest/main/core/csnapitem.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapcompression.h"
#include "kest/main/core/version.h"

#include <openfile.h>
#include <programtext.h>

void (*SnapGlobals)(SnapFields& fields) = [](SnapFields& fields) { fields.Unused(snapGlobalsSize); };

constexpr std::string_view header = "XXXX_VER001     ";
constexpr int32_t currentFormat = 2;
constexpr int32_t longestName = 255;

struct Information {
    std::string version, database, databaseFolder, kind;
    int32_t always = 1, format = 0;
};

static void SnapRecord(SnapFields& fields, Information& information)
{
    fields.Text(information.version, 16);
    fields.Text(information.database, 16);
    fields.Text(information.databaseFolder, 80);
    fields.Text(information.kind, 4);
    fields(information.always, information.format);
    fields.Unused(20);
}

constexpr size_t informationSize = 144; // as written above

enum Outcome { done, failedOnTheWay, noSnapshot };

// What reading a file came to. The texts are for the user.
struct Reading {
    Outcome outcome = done;
    std::string message, warning;
    std::string missingRecords;
    Information information;
};

static std::string PathOf(const char* name, const char* folder) { return std::string(folder) + "\\" + name; }

static bool IsNamed(const char* name, const char* folder) { return name && *name && folder; }

static void ShowFailure(const std::string& text)
{
    MessageBoxA(MainWindowHandle, text.c_str(), "ERROR", MB_ICONERROR);
}

static void AppendNumber(std::string& text, size_t number)
{
    int32_t value = int32_t(number);
    text.append(reinterpret_cast<const char*>(&value), sizeof value);
}

static std::string SaveState()
{
    Information information { programVersion, SimSettings.loadedDatabase, SimSettings.PATH_NDB, "NEW", 1,
        currentFormat };
    SnapFields start;
    start(information);
    std::string file = std::string(header) + start.Written();

    size_t position = file.size() + 2 * sizeof(int32_t);
    for (CSnapItem* item : CSnapItem::All())
        position += 3 * sizeof(int32_t) + item->ClassName().size() + item->InstanceName().size();

    std::string blocks;
    for (CSnapItem* item : CSnapItem::All()) {
        AppendNumber(file, item->ClassName().size());
        file += item->ClassName();
        AppendNumber(file, item->InstanceName().size());
        file += item->InstanceName();
        AppendNumber(file, position + blocks.size());
        SnapFields block;
        item->Snap(block);
        blocks += block.Written();
    }
    AppendNumber(file, 0);
    AppendNumber(file, position + blocks.size());

    SnapFields globals;
    SnapGlobals(globals);
    return file + blocks + globals.Written();
}

struct DirectoryEntry {
    std::string className, instanceName;
    int32_t offset = 0;
};

static bool ReadName(SnapFields& fields, std::string& name, int32_t length)
{
    if (length <= 0 || length > longestName)
        return false;
    name.resize(length);
    fields(name);
    return !fields.Failed();
}

static bool ReadDirectory(std::string_view file, std::vector<DirectoryEntry>& entries, int32_t& end)
{
    SnapFields fields(file.substr(header.size() + informationSize));
    for (;;) {
        DirectoryEntry entry;
        int32_t length = 0;
        fields(length);
        if (length == 0)
            break;
        if (!ReadName(fields, entry.className, length))
            return false;
        length = 0;
        fields(length);
        if (!ReadName(fields, entry.instanceName, length))
            return false;
        fields(entry.offset);
        entries.push_back(entry);
    }
    fields(end);
    return !fields.Failed() && end >= 0;
}

static CSnapItem* FindItem(const DirectoryEntry& entry)
{
    for (CSnapItem* item : CSnapItem::All()) {
        if (item->ClassName() == entry.className && item->InstanceName() == entry.instanceName)
            return item;
    }
    return nullptr;
}

static std::string DatabaseLine(const Information& information)
{
    return information.databaseFolder + "\\" + information.database;
}

// False when a block couldn't be read; the reading then says why.
static bool IsWhole(const SnapFields& fields, Reading& reading)
{
    reading.missingRecords += fields.missingRecords;
    if (!fields.Failed())
        return true;
    reading.outcome = failedOnTheWay;
    if (fields.missingRecords.empty()) {
        reading.message = "Snap File Read Error.  Expected " + std::to_string(fields.bytesExpected)
            + " bytes.  Read " + std::to_string(fields.bytesFound) + " bytes";
        reading.warning = "RESTORE ABORTED. Current Environment Preserved";
        return false;
    }
    reading.message = fields.missingRecords + "Not found in the database. Snap will abort.";
    reading.warning = "RESTORE ABORTED. Current Environment is Preserved";
    if (!reading.information.database.empty()) {
        reading.message += "\nSnapped on Version " + reading.information.version + "\nUsing Database "
            + DatabaseLine(reading.information) + "\nCurrent Database is " + SimSettings.loadedDatabase;
    }
    return false;
}

// Blocks without a participant are passed over, participants without a block keep their state. False when the
// file ends before its blocks do.
static bool ReadBlocks(std::string_view file, bool check, Reading& reading)
{
    std::vector<DirectoryEntry> entries;
    int32_t end = 0;
    if (!ReadDirectory(file, entries, end))
        return false;
    const bool isCut = size_t(end) >= file.size();
    for (const DirectoryEntry& entry : entries) {
        CSnapItem* item = FindItem(entry);
        if (!item)
            continue;
        if (entry.offset < 0 || size_t(entry.offset) >= file.size())
            return false;
        SnapFields block(file.substr(entry.offset, end - entry.offset), check);
        item->Snap(block);
        if (!IsWhole(block, reading))
            return !isCut;
    }
    if (isCut)
        return false;
    SnapFields globals(file.substr(end), check);
    SnapGlobals(globals);
    size_t unread = file.size() - end - snapGlobalsSize;
    if (IsWhole(globals, reading) && unread > 0) {
        reading.outcome = check ? noSnapshot : failedOnTheWay;
        reading.message
            = "Snap File Error.  " + std::to_string(std::min<size_t>(unread, 99)) + " bytes remain unread";
    }
    return true;
}

static Reading ReadState(const std::string& stored, const std::string& path, bool check)
{
    Reading invalid { noSnapshot, "Invalid Snap File> " + path };
    std::optional<std::string> unpacked;
    if (SnapIsCompressed(stored) && !(unpacked = SnapDecompress(stored)))
        return invalid;
    std::string_view file = unpacked ? *unpacked : stored;
    std::string_view found = file.substr(0, header.size());
    size_t version = found.find("VER");
    if (found.size() < header.size() || version == found.npos)
        return invalid;
    if (found.substr(0, version) != header.substr(0, version)) {
        invalid.message += "  Header Data> " + std::string(found);
        return invalid;
    }
    Reading reading;
    SnapFields fields(file.substr(header.size()));
    fields(reading.information);
    if (fields.Failed() || reading.information.format != currentFormat || reading.information.kind != "NEW") {
        invalid.message += "\nHeader Data> Obsolete snapshot format.";
        return invalid;
    }
    if (!ReadBlocks(file, check, reading)) {
        reading.outcome = noSnapshot;
        reading.message = reading.message.empty() ? invalid.message : reading.message;
    }
    return reading;
}

static Reading ReadSnapshot(const char* name, const char* folder, bool check)
{
    std::string path = PathOf(name, folder);
    if (std::optional<std::string> stored = ReadWholeFile(path))
        return ReadState(*stored, path, check);
    return { noSnapshot, "Unable to open Snap File> [" + path + "]" };
}

int SnapWriteFile(const char* name, const char* folder, bool compressed)
{
    if (!IsNamed(name, folder))
        return 1;
    std::string path = PathOf(name, folder);
    std::string file = SaveState();
    if (ReplaceWholeFile(path, compressed ? SnapCompress(file) : file))
        return 0;
    ShowFailure("Unable to create Snap File " + ProgramText(NativePath(path))); // as the desktop names it
    return 1;
}

static void ShowWhy(const Reading& reading)
{
    ShowFailure(reading.message);
    if (!reading.warning.empty())
        MessageBoxA(MainWindowHandle, reading.warning.c_str(), "WARNING!", MB_OK);
}

int SnapReadFile(const char* name, const char* folder)
{
    if (!IsNamed(name, folder))
        return failedOnTheWay;
    const Reading reading = ReadSnapshot(name, folder, false);
    if (reading.outcome != done)
        ShowWhy(reading);
    return reading.outcome;
}

int SnapRestoreFile(const char* name, const char* folder)
{
    if (!IsNamed(name, folder))
        return 1;
    std::string before = SaveState();
    Reading reading = ReadSnapshot(name, folder, false);
    if (reading.outcome == done)
        return 0;
    ReadState(before, "", false);
    ShowWhy(reading);
    return 1;
}

constexpr int mostMissingRecords = 9;

static std::string ReportOf(const Reading& reading, const std::string& path)
{
    std::string report;
    if (!reading.missingRecords.empty()) {
        report = path + "\n";
        if (!reading.information.database.empty()) {
            report += "Snapped on Version " + reading.information.version + " Using Database "
                + DatabaseLine(reading.information) + "\n";
        }
        size_t start = 0;
        for (int i = 0; i < mostMissingRecords && start < reading.missingRecords.size(); i++) {
            size_t end = reading.missingRecords.find('\n', start);
            report += reading.missingRecords.substr(start, end - start) + " Not found\n";
            start = end + 1;
        }
    }
    if (reading.outcome == noSnapshot)
        report += path + " not found";
    return report;
}

int SnapCheckFile(const char* name, const char* folder)
{
    if (!IsNamed(name, folder))
        return 1;
    std::string before = SaveState();
    Reading reading = ReadSnapshot(name, folder, true);
    ReadState(before, "", false);

    // Missing records replace the report that is there; a file that can't be read adds a line to it.
    const std::string path = PathOf(name, folder), reportPath = PathOf("snap.err", folder);
    const std::string report = ReportOf(reading, path);
    const bool isNew = !reading.missingRecords.empty();
    if (!report.empty()
        && !ReplaceWholeFile(reportPath, isNew ? report : ReadWholeFile(reportPath).value_or("") + report))
        ShowFailure("Unable to Create Error Report File" + (isNew ? "> " + path : ""));
    return reading.outcome == done && reading.missingRecords.empty() ? 0 : 1;
}
