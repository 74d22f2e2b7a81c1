// Decoded bitmap files, each read once for the whole process.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include <windows.h>

// A device-independent bitmap: info header, colour table, and rows from the bottom up. Its file is read when
// it is first drawn, for most panels are never opened and most keys never pressed.
class VARE_DIB {
public:
    explicit VARE_DIB(std::vector<BYTE> dib)
        : bytes(std::move(dib))
    {
    }
    VARE_DIB(const std::string& path, const BITMAPINFOHEADER& info);

    // Empty when the file is gone or has another picture by now; TellLostBitmaps then tells the user.
    const std::vector<BYTE>& Bytes() const;
    bool IsLost() const { return unread.empty() && bytes.empty(); }

private:
    std::string name; // as it was asked for
    mutable std::string unread; // the full path, for the current folder may change until then
    mutable std::vector<BYTE> bytes;
    BITMAPINFOHEADER expected {};
};

// A loaded bitmap is complete: header, colours and all its rows are really there. Copies share the pixels.
struct VARE_BITMAP {
    std::string name; // the path it was asked for by
    std::shared_ptr<const VARE_DIB> dib;
    int width = 0, height = 0, bitCount = 0;
    int colorCount = 0; // 0 above 8 bits a pixel

    explicit operator bool() const { return dib && !dib->IsLost(); }
    bool CanBeDrawn() const { return dib && !dib->Bytes().empty(); } // asked before the two below
    const BITMAPINFO* Info() const { return reinterpret_cast<const BITMAPINFO*>(dib->Bytes().data()); }
    const BYTE* Pixels() const
    {
        return dib->Bytes().data() + sizeof(BITMAPINFOHEADER) + colorCount * sizeof(RGBQUAD);
    }
};

// The bitmap of a path, read when it is new. Null, after a message, when it can't be had. The pointer holds
// until the next call: copy the bitmap.
const VARE_BITMAP* IBISbmpAdd(const std::string& path);

// The same by number, in the order of loading; those of a bitmap-data file are in the order of their names.
// Unlike IBISbmpAdd, IBISbmpAddIndex also reads new files after a bitmap-data file; -1 when it can't.
int IBISbmpAddIndex(const std::string& path);
const VARE_BITMAP* CachedBitmap(int index);

// Reads one file, past the cache.
bool VARE_LoadBitmap(const std::string& path, VARE_BITMAP* bitmap);
void IBISbitmapRelease(VARE_BITMAP* bitmap);

// Says which pictures couldn't be read any more when they were first drawn, each once.
void TellLostBitmaps();

// From the bytes of a plain bitmap file.
bool IBISbmpFromMemory(std::string_view file, VARE_BITMAP* bitmap);

// Takes the pixels over and fills the measures from them.
void IBISbmpReadInfo(VARE_BITMAP* bitmap, std::vector<BYTE> dib);

// The one full path by which a bitmap-data file and a panel file name the same bitmap.
std::string IBISnormalizePath(const std::string& path);

// Fills the cache from a bitmap-data file. From then on bitmaps are only looked up, never read from disk.
bool IBISloadBmdFile(const std::string& folder, const std::string& file);
bool IsBitmapDataLoaded();

void IBISfreeBitmapCache();
