// Look-up tables in comma-separated files, several side by side in one sheet, each found by its name:
//
//   AC_PERF, 4D, w,     z, x,   y, | SENTvs, 3D, z, x, y,
//          ,   , 5000,  0, 650, 0.3,       ,   , 3, 0, 60,
//
// A blank z or w continues the curve or block of the row above; the table ends at the first blank row.
#pragma once

#include "kest/components/tables/lfi.h"

#include <string>

// The folders in which files are looked for: divided by ',', and by ';' where no ',' follows.
void LFIsetSearchPath(const char* folders);
void LFIfreeSearchPath();

class LFI_TABLE {
public:
    // Looks in the named file, or in the first file of that name on the search path that knows the table.
    bool Load(const char* tableName, const char* fileName);
    // The table of an array in memory.
    bool LFIinit(std::span<const float> source);
    bool LFIinit4D(std::span<const float> source);
    void Free();

    const LFI* Table() const { return table.get(); }
    const LFI4D* Table4D() const { return table4D.get(); }

private:
    std::unique_ptr<LFI> table;
    std::unique_ptr<LFI4D> table4D;
};
