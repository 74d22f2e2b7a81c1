// The library that brings a lesson's files from their web address and out of their cabinets.
#pragma once

#include "kest/components/dynamiclibrary.h"
#include "netfetch/netfetch.h"

#include <string>

// From the engine's start to its close.
struct NetfetchLibrary : DynamicLibrary {
    IMPORTED(WebSetControllingUnknown, Netfetch::WebSetControllingUnknown);
    IMPORTED(WebURLDownloadToCacheFile, Netfetch::WebURLDownloadToCacheFile);
    IMPORTED(CabFileExtract, Netfetch::CabFileExtract);
};
extern NetfetchLibrary netfetch;

// For a name that an author has typed without its folder: it lies beside the open lesson.
extern std::string (*WholeLessonName)(const std::string& name);

// A lesson that begins gets its files as they are now, and those of the last one leave the disk.
void ForgetDownloads();
// It is fetched anew when it is wanted again.
void ForgetDownload(const std::string& file);
// Another program has it open, and may need it after the lesson.
void KeepDownload(const std::string& file);

// For the next lesson, after somebody has cancelled the last one's.
void AllowDownloads();
