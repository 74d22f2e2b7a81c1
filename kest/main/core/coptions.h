// Option files: sections of "key = value" lines, kept in memory.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// Section names and keys are matched in any letter case. A result is 0 for success, as callers expect it;
// the calls that name no default leave the value as it is when the key is missing.
class COptions {
public:
    virtual ~COptions() = default;
    virtual const std::string* Find(const char* section, const char* key) const = 0;

    int Get(const char* section, const char* key, char* buffer, int length) const;
    int GetString(const char* section, const char* key, char* buffer, int length) const;
    int GetString(const char* section, const char* key, std::string* text) const;
    int GetInt(const char* section, const char* key, int* value) const; // an empty text leaves it as it is
    int GetChar(const char* section, const char* key, char* value) const;
    int GetDouble(const char* section, const char* key, double* value) const;
    int GetFloat(const char* section, const char* key, float* value) const;

    int GetStringDef(
        const char* section, const char* key, char* buffer, int length, const char* missing) const;
    int GetIntDef(const char* section, const char* key, int* value, int missing) const;
    int GetCharDef(const char* section, const char* key, char* value, char missing) const;
    int GetDoubleDef(const char* section, const char* key, double* value, double missing) const;
    int GetFloatDef(const char* section, const char* key, float* value, float missing) const;
};

struct OptionEntry {
    std::string key, value;
};

struct OptionSection {
    std::string name;
    std::vector<OptionEntry> entries;
    std::vector<std::string> emptyKeys {}; // with nothing behind their '='
};

class COptionFile : public COptions {
public:
    explicit COptionFile(std::string name)
        : fileName(std::move(name))
    {
    }

    // Adds the file's sections behind those already there; look-ups take the first match.
    int Load(const std::string& folder);
    int LoadPath(const std::string& path);
    void Parse(std::string_view stored);
    const std::string& GetFilePath() const { return filePath; }

    const std::string* Find(const char* section, const char* key) const override;
    // Whether the key is there with nothing behind its '='. For Find such a key is missing.
    bool IsLeftEmpty(const char* section, const char* key) const;
    int Set(const char* section, const char* key, const char* value); // stays in memory

private:
    void ParseLine(std::string_view line);

    std::string fileName, filePath;
    std::vector<OptionSection> sections;
};

// Read at start, before the modules initialise.
extern COptionFile UserCfg; // folders and files
extern COptionFile OptionsDat; // aircraft defaults and module options

struct DoubleOption {
    const char *section, *key;
    double& value; // stays as it is when the key is missing
};
void ReadDoubles(const COptions& options, std::initializer_list<DoubleOption> wanted);

// A folder or file option; a value that begins with '.' lies below the folder given.
int GetOptionPath(const COptions& options, const std::string& folder, const char* section, const char* key,
    std::string* path);
// The same for a list of folders separated by ','. Without the key, the list given is completed.
int GetOptionPathList(const COptions& options, const std::string& folder, const char* section,
    const char* key, std::string* list);
// Finds the first folder of the key's list that holds the file. A '.' in front puts the whole list below the
// base. Without a list, tries the option file's folder and those above it, up to the base, which isn't tried.
int FindOptionFile(const COptionFile& options, const std::string& base, const char* section, const char* key,
    const char* file, std::string* folder);
