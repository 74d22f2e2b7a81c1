// The library that brings a lesson's files from their web address and out of their cabinets.
#pragma once

#include "netfetch/netfetch.h"

// Null without netfetch.dll.
extern Netfetch::WebSetControllingUnknown* WebSetControllingUnknown;
extern Netfetch::WebURLDownloadToCacheFile* WebURLDownloadToCacheFile;
extern Netfetch::CabFileExtract* CabFileExtract;

// A lesson that begins gets its files as they are now.
void ForgetDownloads();
