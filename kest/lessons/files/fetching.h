// The library that brings a lesson's files from their web address and out of their cabinets.
#pragma once

#include "kest/components/dynamiclibrary.h"
#include "netfetch/netfetch.h"

#include <string>

// Loaded from the engine's start to its close.
struct NetfetchLibrary : DynamicLibrary {
    IMPORTED(WebSetControllingUnknown, Netfetch::WebSetControllingUnknown);
    IMPORTED(WebURLDownloadToCacheFile, Netfetch::WebURLDownloadToCacheFile);
    IMPORTED(CabFileExtract, Netfetch::CabFileExtract);
};
extern NetfetchLibrary netfetch;

// Completes a name that an author has typed without a folder: the file lies beside the open lesson.
extern std::string (*WholeLessonName)(const std::string& name);

// When a lesson begins: it fetches its files anew, and those of the last one leave the disk.
void ForgetDownloads();
// The next use of the file fetches it anew.
void ForgetDownload(const std::string& file);
// The file stays until the trainer ends, not only the lesson: another program has it open.
void KeepDownload(const std::string& file);

// Whoever cancels a download also cancels those that are asked for right behind it. This ends that.
void AllowDownloads();
