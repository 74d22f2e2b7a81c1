// Object libraries and their tables in files. Each of these gives an XMLresult. What was read before a fault
// stays; a save that fails, or that wouldn't read back, leaves the old file.
#pragma once

#include "kest/vlx2/files/xml.h"
#include "kest/vlx2/objects/library.h"

// Loading clears the library first, and makes its pens and call lists in the current or the named view.
int VLXloadObjectLibrary(VLXObjectLibrary* library, const char* path);
int VLXloadObjectLibraryInView(VLXObjectLibrary* library, const char* view, const char* path);
int VLXsaveObjectLibrary(VLXObjectLibrary* library, const char* path); // numbers its tables anew

// A table in a file of its own. Loading appends.
int VLXloadColorTable(VLXObjectLibrary* library, const char* path);
int VLXloadVectorTable(VLXObjectLibrary* library, const char* path);
int VLXsaveColorTable(VLXObjectLibrary* library, const char* path);
int VLXsaveVectorTable(VLXObjectLibrary* library, const char* path);

// Single elements. Reading begins behind the start tag.
int VLXreadGroup(VLXGroup* group, const VLXObjectLibrary* library, XMLstream* stream);
int VLXreadObject(VLXCommandList* object, const VLXObjectLibrary* library, XMLstream* stream);
int VLXreadColorTable(VLXObjectLibrary* library, XMLstream* stream);
int VLXreadVectorTable(VLXObjectLibrary* library, XMLstream* stream);
int VLXreadFontTable(VLXObjectLibrary* library, XMLstream* stream);

int VLXwriteGroup(const VLXGroup* group, const VLXObjectLibrary* library, XMLstream* stream);
int VLXwriteObject(const VLXCommandList* object, const VLXObjectLibrary* library, XMLstream* stream);
int VLXwriteColorTable(const VLXObjectLibrary* library, XMLstream* stream);
int VLXwriteVectorTable(const VLXObjectLibrary* library, XMLstream* stream);
int VLXwriteFontTable(VLXObjectLibrary* library, XMLstream* stream); // numbers it, and omits an empty one
