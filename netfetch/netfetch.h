// What netfetch.dll exports: files from web addresses, and out of cabinets.
#pragma once

struct IUnknown;

namespace Netfetch {

constexpr int pathSize = 256; // of what CabFileExtract writes, with the closing zero; at most MAX_PATH

// Gives back the object, which is passed on with every download; the library holds no reference to it.
using WebSetControllingUnknown = IUnknown*(IUnknown* object);

// Both give 1, or 0 when they fail.
using WebURLDownloadToCacheFile = int(const char* address, char* fileName, int capacity);
// lastFile gets the path of the last file in the cabinet, or else the cabinet's own, whose buffer it may be.
using CabFileExtract = int(const char* cabinet, const char* folder, char* lastFile);

}
