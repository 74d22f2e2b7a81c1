// The lines of an engine's data unit. A header names the columns, the lines after it carry their values, and
// each ends in the sum of its bytes and CR LF:
//
//     "AC","MAP","FF","RPM","OILP",0641
//     8,23.4,14.8,2500,52,03D4
#pragma once

#include "kest/display/blocks/adc.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/devices/engine/assembly.h"
#include "kest/display/devices/engine/percentpower.h"

#include <string_view>

class EngineTextParser {
public:
    explicit EngineTextParser(const Adc1Client& airData)
        : airData(airData)
    {
    }

    // What the model's data unit sends in the column "AC"; 0 for a model without such a unit.
    static int GetAircraftCode(int32_t model);

    void TakeInput(EngineByteFifo& fifo) { assembly.TakeInput(fifo); }
    void Run();

    EngineData engine;
    FuelData leftFuel, rightFuel;
    PercentPowerCalculator calculator;

private:
    enum Name { Map, Ff, Rpm, Oilp, Ac, Oat, Vdc1, Fql, Fqr, Vdc2, nameCount };
    static constexpr int absent = -1;

    bool FindLineEnd(int& index);
    static bool ChecksumMatches(std::string_view line);
    static size_t FindChecksumField(std::string_view line);
    static uint16_t ParseHex4(std::string_view text);

    void HandleLine(std::string_view line);
    static bool IsHeaderLine(std::string_view line) { return line.starts_with('"'); }
    void ParseHeader(std::string_view line);
    bool HasColumns(std::initializer_list<Name> names) const;
    void ParseData(std::string_view line);
    void ForgetValues();
    void ComputePercentPower();

    bool NextNameToken(std::string_view& token);
    bool NextValueToken(std::string_view& token);
    bool NextToken(char closing, size_t longest, std::string_view& token);
    static bool IsLineEnd(std::string_view text) { return text.empty() || text.starts_with("\r\n"); }
    static double ParseNumber(std::string_view text);

    const Adc1Client& airData;
    EngineAssembly assembly;
    bool afterCr = false;
    std::string_view rest; // of the line that is being read

    bool headerValid = false;
    std::array<int, nameCount> columns {};
    int linesSinceHeader = 0;
};
