// Raster operations on rows of pixel values.
//
// An operation code's third byte is a truth table over pattern, source and target. The pattern's bit picks
// one of its two halves, each a table over source and target, so sixteen row functions make all 256.
#pragma once

#include <cstdint>
#include <windef.h>

namespace Layer {

constexpr int copyTable = 0b1100; // of source and target: the source

// target = table(source, target)
void CombineRow(int table, uint32_t* target, const uint32_t* source, int count);
// The same with one source value for all.
void CombineValue(int table, uint32_t* target, uint32_t source, int count);
// Combines all three by an operation code's third byte.
void CombineRows(int operation, uint32_t* target, const uint32_t* source, const uint32_t* pattern, int count);

constexpr int OperationByte(DWORD code) { return code >> 16 & 0xFF; }
constexpr bool UsesPattern(int operation) { return operation >> 4 != (operation & 15); }
constexpr bool UsesSource(int operation) { return (operation >> 2 & 0x33) != (operation & 0x33); }

// Of an operation without a source: the table over pattern and target. R2_ codes are such tables + 1.
constexpr int PatternTable(int operation) { return (operation & 3) | (operation >> 2 & 12); }

}
