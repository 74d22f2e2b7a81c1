#include "kest/lessons/editor/recentfiles.h"

#include "kest/lessons/model/paths.h"

#include <winreg.h>

namespace {

class RecentFilesKey {
public:
    RecentFilesKey()
    {
        RegCreateKeyExA(HKEY_CURRENT_USER, "SOFTWARE\\Torvane\\Lesson Plan Editor\\Recent Files", 0, nullptr,
            0, 0, nullptr, &key, nullptr);
    }
    RecentFilesKey(const RecentFilesKey&) = delete;
    ~RecentFilesKey() { RegCloseKey(key); }

    std::string Read(size_t index) const
    {
        char file[4 * MAX_PATH] = "";
        DWORD size = sizeof file;
        const LONG result = RegQueryValueExA(
            key, NameAt(index).c_str(), nullptr, nullptr, reinterpret_cast<BYTE*>(file), &size);
        return result == ERROR_SUCCESS ? file : "";
    }

    void Write(size_t index, const std::string& file) const
    {
        if (file.empty())
            RegDeleteValueA(key, NameAt(index).c_str());
        else if (file != Read(index))
            RegSetValueExA(key, NameAt(index).c_str(), 0, REG_SZ, reinterpret_cast<const BYTE*>(file.c_str()),
                DWORD(file.size() + 1));
    }

private:
    static std::string NameAt(size_t index) { return "File" + std::to_string(index + 1); }

    HKEY key = nullptr;
};

}

std::vector<std::string> RecentFiles()
{
    const RecentFilesKey key;
    std::vector<std::string> files;
    for (size_t index = 0; index < mostRecentFiles; index++) {
        if (const std::string file = key.Read(index); !file.empty())
            files.push_back(file);
    }
    return files;
}

static void Change(const std::string& file, bool isNewest)
{
    std::vector<std::string> files = RecentFiles();
    std::erase_if(files, [&](const std::string& other) { return IsSameFile(file, other); });
    if (isNewest)
        files.insert(files.begin(), file);
    files.resize(mostRecentFiles);
    const RecentFilesKey key;
    for (size_t index = 0; index < mostRecentFiles; index++)
        key.Write(index, files[index]);
}

void NoteRecentFile(const std::string& file) { Change(file, true); }
void ForgetRecentFile(const std::string& file) { Change(file, false); }

std::string ShortPath(const std::string& path)
{
    constexpr size_t widest = 60, root = 3; // "C:\"
    if (path.size() <= widest)
        return path;
    const size_t name = path.size() - NameOf(path).size() - 1;
    const size_t tail = path.find('\\', path.size() - widest + 2 * root);
    const std::string text = path.substr(0, root) + "..." + path.substr(std::min(tail, name));
    return text.size() <= widest ? text : text.substr(0, widest - 3) + "...";
}
