// The library that brings a lesson's files from their web address and out of their cabinets.
#pragma once

#include "netfetch/netfetch.h"

#include <string>

// Null without netfetch.dll.
extern Netfetch::WebSetControllingUnknown* WebSetControllingUnknown;
extern Netfetch::WebURLDownloadToCacheFile* WebURLDownloadToCacheFile;
extern Netfetch::CabFileExtract* CabFileExtract;

// For a name that an author has typed without its folder: it lies beside the open lesson.
extern std::string (*WholeLessonName)(const std::string& name);

// A lesson that begins gets its files as they are now.
void ForgetDownloads();

// For the next lesson, after somebody has cancelled the last one's.
void AllowDownloads();
