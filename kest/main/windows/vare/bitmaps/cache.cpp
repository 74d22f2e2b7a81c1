#include "kest/main/windows/vare/bitmaps/cache.h"

#include "kest/components/warning.h"
#include "kest/generic/include/bmpcodec.h"
#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/files/reading.h"

#include <cstring>
#include <map>
#include <openfile.h>
#include <utility>

static std::map<std::string, VARE_BITMAP> cache; // by path in small letters
static std::vector<const VARE_BITMAP*> byIndex;
static bool isDataLoaded = false;
static std::vector<std::string> lost; // pictures that nobody was told of yet

bool IsBitmapDataLoaded() { return isDataLoaded; }

void IBISfreeBitmapCache()
{
    byIndex.clear();
    cache.clear();
    isDataLoaded = false;
}

static std::string KeyOf(const std::string& path)
{
    return LowerCase(isDataLoaded ? IBISnormalizePath(path) : path);
}

static const VARE_BITMAP* Find(const std::string& path)
{
    auto found = cache.find(KeyOf(path));
    return found != cache.end() ? &found->second : nullptr;
}

static const VARE_BITMAP* ReadIntoCache(const std::string& path)
{
    VARE_BITMAP bitmap;
    if (!VARE_LoadBitmap(path, &bitmap))
        return nullptr;
    auto added = cache.emplace(KeyOf(path), std::move(bitmap)).first;
    return byIndex.emplace_back(&added->second);
}

const VARE_BITMAP* IBISbmpAdd(const std::string& path)
{
    if (const VARE_BITMAP* found = Find(path))
        return found;
    if (!isDataLoaded)
        return ReadIntoCache(path);
    ShowMessage("ERROR Message", "IBISbmpAdd(): Unable to add new bitmap. %s", path.c_str());
    return nullptr;
}

int IBISbmpAddIndex(const std::string& path)
{
    if (const VARE_BITMAP* found = Find(path))
        return int(std::ranges::find(byIndex, found) - byIndex.begin());
    return ReadIntoCache(path) ? int(byIndex.size()) - 1 : -1;
}

const VARE_BITMAP* CachedBitmap(int index)
{
    return index >= 0 && index < int(byIndex.size()) ? byIndex[index] : nullptr;
}

bool IBISbmpFromMemory(std::string_view file, VARE_BITMAP* bitmap)
{
    std::vector<BYTE> dib = DibFromFile(file);
    if (dib.empty())
        return false;
    IBISbmpReadInfo(bitmap, std::move(dib));
    return true;
}

VARE_DIB::VARE_DIB(const std::string& path, const BITMAPINFOHEADER& info)
    : name(path)
    , unread(IBISnormalizePath(path))
    , expected(info)
{
}

const std::vector<BYTE>& VARE_DIB::Bytes() const
{
    if (unread.empty())
        return bytes;
    bytes = DibFromFile(ReadWholeFile(std::exchange(unread, {})).value_or(""));
    if (bytes.empty() || memcmp(bytes.data(), &expected, sizeof expected) != 0) {
        bytes.clear();
        lost.push_back(name);
    }
    return bytes;
}

// Not while a window paints: whoever sees the box may close that window, and its panel with it.
void TellLostBitmaps()
{
    std::string text;
    for (const std::string& name : std::exchange(lost, {})) {
        if (!text.empty())
            text += "\n";
        text += "VARE_LoadBitmap(): Unable to open the file " + name + ". The file does not exist.";
    }
    if (!text.empty())
        ShowMessage("WARNING Message", "%s", text.c_str());
}

// Looks only at header and length. False also for an enciphered file, which has to be read whole.
static bool FindPlainBitmap(const std::string& path, VARE_BITMAP* bitmap)
{
    const FilePointer file = OpenFilePath(path, "rb");
    char head[sizeof(BITMAPFILEHEADER) + sizeof(BITMAPINFOHEADER)];
    if (file)
        setvbuf(file.get(), nullptr, _IONBF, 0); // of thousands of files only the head is read
    if (!file || fread(head, sizeof head, 1, file.get()) != 1 || fseek(file.get(), 0, SEEK_END) != 0)
        return false;
    const std::optional<BitmapParts> parts
        = FindBitmapParts({ head, sizeof head }, size_t(ftell(file.get())));
    if (!parts || !IsForPanels(*parts))
        return false;
    const BITMAPINFOHEADER& info = parts->info;
    *bitmap = { path, std::make_shared<const VARE_DIB>(path, info), info.biWidth, info.biHeight,
        info.biBitCount, int(info.biClrUsed) };
    return true;
}

bool VARE_LoadBitmap(const std::string& path, VARE_BITMAP* bitmap)
{
    if (FindPlainBitmap(path, bitmap))
        return true;
    std::optional<std::string> file = ReadWholeFile(path);
    if (!file) {
        if (const VARE_BITMAP* found = isDataLoaded ? Find(path) : nullptr) {
            *bitmap = *found;
            return true;
        }
        ShowMessage("WARNING Message",
            "VARE_LoadBitmap(): Unable to open the file %s. The file does not exist.\n\n%s", path.c_str(),
            CurrentPanelFile().c_str());
        return false;
    }
    if (!IBISdecipherBitmap(*file)) {
        ShowMessage(
            "ERROR Message", "VARE_LoadBitmap(): Unable to read the bitmap header\n\n%s", path.c_str());
        return false;
    }
    if (!IBISbmpFromMemory(*file, bitmap)) {
        ShowMessage("ERROR Message", "VARE_LoadBitmap(): Unable to fill memory for the bitmap data\n\n%s",
            path.c_str());
        return false;
    }
    bitmap->name = path;
    return true;
}

void IBISbitmapRelease(VARE_BITMAP* bitmap) { *bitmap = {}; }

void IBISbmpReadInfo(VARE_BITMAP* bitmap, std::vector<BYTE> dib)
{
    bitmap->dib = std::make_shared<const VARE_DIB>(std::move(dib));
    const BITMAPINFOHEADER& info = bitmap->Info()->bmiHeader;
    bitmap->width = info.biWidth;
    bitmap->height = info.biHeight;
    bitmap->bitCount = info.biBitCount;
    bitmap->colorCount = int(info.biClrUsed);
}

std::string IBISnormalizePath(const std::string& path)
{
    char full[MAX_PATH] = {};
    DWORD length = GetFullPathNameA(path.c_str(), sizeof full, full, nullptr);
    return length > 0 && length < sizeof full ? full : path;
}

// After an 18-byte header come the entries: 260 bytes of name, the length, 8 bytes of nothing, and the
// bitmap file.
bool IBISloadBmdFile(const std::string& folder, const std::string& name)
{
    std::string path = IBISnormalizePath(name.find(':') == name.npos ? folder + "\\" + name : name);
    std::optional<std::string> file = ReadWholeFile(path);
    if (!file || !file->starts_with(std::string_view("ABMD_001:\0", 10)))
        return false;
    std::string base = path.substr(0, std::min(path.rfind('\\'), path.size()));

    // Pictures that were read before stay, under the names that count from now on.
    for (const auto& [key, bitmap] : std::exchange(cache, {}))
        cache.emplace(LowerCase(IBISnormalizePath(bitmap.name)), bitmap);

    constexpr size_t header = 18, nameLength = 260, entryHeader = 272;
    uint32_t entries = NumberAt(*file, 10);
    size_t at = header;
    for (uint32_t i = 0; i < entries && at + entryHeader <= file->size(); i++) {
        std::string_view entry = std::string_view(*file).substr(at, nameLength);
        std::string entryName(entry.substr(0, entry.find('\0')));
        size_t length = NumberAt(*file, at + nameLength);
        at += entryHeader;
        if (length > file->size() - at)
            break; // the file was cut
        std::vector<BYTE> dib = DibFromFile(std::string_view(*file).substr(at, length));
        at += length;
        if (dib.empty())
            continue; // asking for it gives the message
        VARE_BITMAP bitmap { .name = IBISnormalizePath(base + "\\" + entryName) };
        IBISbmpReadInfo(&bitmap, std::move(dib));
        cache.insert_or_assign(LowerCase(bitmap.name), bitmap);
    }
    byIndex.clear();
    for (const auto& entry : cache)
        byIndex.push_back(&entry.second);
    isDataLoaded = true;
    return true;
}
