#include "kest/main/windows/vare/bitmaps/cache.h"

const VARE_BITMAP* IBISbmpAdd(const std::string&) { return {}; }
bool VARE_LoadBitmap(const std::string&, VARE_BITMAP*) { return {}; }
void IBISbitmapRelease(VARE_BITMAP*) { }
bool IBISbmpReadInfo(VARE_BITMAP*) { return {}; }
std::string IBISnormalizePath(std::string) { return {}; }
bool IBISloadBmdFile(const std::string&, const std::string&) { return {}; }
bool IsBitmapDataLoaded() { return {}; }
void IBISfreeBitmapCache() { }
