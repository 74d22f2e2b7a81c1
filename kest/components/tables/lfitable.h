// Look-up tables in comma-separated files, several side by side in one sheet, each found by its name:
//
//   AC_PERF, 4D, w,     z, x,   y, | SENTvs, 3D, z, x, y,
//          ,   , 5000,  0, 650, 0.3,       ,   , 3, 0, 60,
//
// A blank z or w continues the curve or block of the row above; the table ends at the first blank row.
#pragma once

#include "kest/components/tables/lfi.h"

#include <string>

// The folders in which files are looked for, divided by ','. A ';' divides them too if no ',' follows it.
void LFIsetSearchPath(const char* folders);
void LFIfreeSearchPath();

class LFI_TABLE {
public:
    enum Kind { noKind, curve2D, family3D, blocks4D }; // as its file calls it; an array in memory has none

    // Reads the file at a full path, or else the first of that name on the search path that has the table.
    bool Load(const char* tableName, const char* fileName);
    // The table of an array in memory.
    bool LFIinit(std::span<const float> source);
    bool LFIinit4D(std::span<const float> source);
    void Free();

    const LFI* Table() const { return table.get(); }
    const LFI4D* Table4D() const { return table4D.get(); }

    // The look-ups of lfi.h on this table. One of the wrong kind counts as missing.
    float LFIgety(float x, float z, const LFI* other = nullptr) const;
    float LFIgetx(float y, float z, const LFI* other = nullptr) const;
    float LFIgetx2(float y, float z, int occurrence) const;
    float LFIgetz(float x, float y) const;
    float LFI4Dgety(float x, float z, float w) const { return ::LFI4Dgety(Table4D(), x, z, w); }
    float LFI4Dgetx(float y, float z, float w) const { return ::LFI4Dgetx(Table4D(), y, z, w); }
    float LFI4Dgetz(float x, float y, float w) const { return ::LFI4Dgetz(Table4D(), x, y, w); }
    void LFIblend(Table1D* work, float z) const { ::LFIblend(Table(), work, z); }
    void LFIcreateZY(Table1D* work, float x) const { ::LFIcreateZY(Table(), work, x, "LFI_TABLE"); }
    float LFIgetMaxX(float z) const { return ::LFIgetMaxX(Table(), z); }
    void LFIbracketZ(float z, float* upper, float* lower, float* fraction) const;

    Kind kind = noKind;
    std::string name; // of the table last looked for on the search path

private:
    std::unique_ptr<LFI> table;
    std::unique_ptr<LFI4D> table4D;
};
