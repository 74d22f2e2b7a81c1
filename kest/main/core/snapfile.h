// Snapshot files: the state of every participant, and which panels were shown.
#pragma once

#include "kest/main/core/snapfields.h"

// All show their own messages. A restore that fails puts back what was there before.
int SnapWriteFile(const char* name, const char* folder, bool compressed = false); // 0 written, 1 not
int SnapRestoreFile(const char* name, const char* folder); // 0 restored, 1 not

// Like a restore, but a failure isn't undone: 0 read, 1 failed with the state partly changed, 2 no snapshot.
int SnapReadFile(const char* name, const char* folder);

// Keeps the state: 0 when the file could be restored, otherwise 1, and "snap.err" beside it may say why.
int SnapCheckFile(const char* name, const char* folder);

// What belongs to no participant: the panels shown, in exactly so many bytes. The program sets the function.
constexpr size_t snapGlobalsSize = 20060;
extern void (*SnapGlobals)(SnapFields& fields);
