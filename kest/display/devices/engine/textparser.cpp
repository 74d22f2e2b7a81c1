#include "kest/display/devices/engine/textparser.h"

#include "kest/display/setup/systemsetup.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace {

constexpr std::string_view lineEnd = "\r\n";
constexpr size_t checksumSize = 4, longestName = 15, longestValue = 7;
constexpr int namesRead = 9, valuesRead = 9; // of one line, where the name VDC2 and AC's value don't count
constexpr int headerLifetime = 80; // data lines

struct Range {
    double lowest, highest;
};
constexpr Range nothing { std::numeric_limits<double>::max(), std::numeric_limits<double>::min() };

struct Limits {
    int32_t firstModel, lastModel;
    std::string_view aircraftCode;
    Range manifold, fuelFlow, oilPressure, bus2;
};

constexpr Limits modelLimits[] = {
    { Model::sr20Plus, Model::sr20Plus, "7", { 0, 36 }, { 0, 35 }, { 0, 120 }, { 0, 36 } },
    { Model::sr22Plus, Model::sr22Plus, "8", { 0, 36 }, { 0, 35 }, { 0, 120 }, { 0, 36 } },
    { Model::sr20, Model::sr20, "7", { 0, 36 }, { 0, 35 }, { 0, 120 }, { 0, 36 } },
    { Model::sr22, Model::sr22, "8", { 0, 36 }, { 0, 35 }, { 0, 120 }, { 0, 36 } },
    { Model::srv, Model::srvPlus, "7", { 0, 36 }, { 0, 35 }, { 0, 120 }, { 0, 36 } },
    { Model::saratogaHp, Model::piper6xt, "10", { 0, 45 }, { 0, 45 }, { 0, 150 }, {} },
    { Model::warrior, Model::warrior, "11", nothing, { 0, 45 }, { 0, 120 }, {} },
    { Model::archer, Model::archer, "12", nothing, { 0, 45 }, { 0, 120 }, {} },
    { Model::arrow, Model::arrow, "13", { 0, 45 }, { 0, 45 }, { 0, 150 }, {} },
    { Model::seneca, Model::seneca, "14", { 0, 45 }, { 0, 45 }, { 0, 150 }, {} },
    { Model::seminole, Model::seminole, "15", { 0, 45 }, { 0, 45 }, { 0, 120 }, {} },
    { Model::mirage, Model::mirage, "16", { 0, 45 }, { 0, 45 }, { 0, 150 }, {} },
    { Model::sai160, Model::sai160, "17", { 0, 45 }, { 0, 45 }, { 0, 120 }, {} },
};
constexpr Limits otherLimits { 0, 0, "XX", { 10.1, 42 }, { 0, 44 }, { 0, 150 }, {} };

const Limits& LimitsOf(int32_t model)
{
    for (const Limits& limits : modelLimits) {
        if (model >= limits.firstModel && model <= limits.lastModel)
            return limits;
    }
    return otherLimits;
}

// Of the digits that the text begins with.
double WholeNumber(std::string_view text)
{
    unsigned number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}

int EngineTextParser::GetAircraftCode(int32_t model)
{
    return int(WholeNumber(LimitsOf(model).aircraftCode));
}

void EngineTextParser::Run()
{
    if (assembly.inputLength == 0)
        return;
    assembly.MakeRoom();

    int next = 0;
    for (int lineFeed = 0; FindLineEnd(lineFeed); lineFeed = next) {
        assembly.Append(next, lineFeed + 1);
        next = lineFeed + 1;
        std::string_view line(reinterpret_cast<const char*>(assembly.bytes.data()), assembly.length);
        if (ChecksumMatches(line))
            HandleLine(line);
        assembly.length = 0;
    }
    assembly.Append(next, assembly.inputLength);
}

bool EngineTextParser::FindLineEnd(int& index)
{
    for (; index < assembly.inputLength; index++) {
        bool endsLine = afterCr && assembly.input[index] == '\n';
        afterCr = assembly.input[index] == '\r';
        if (endsLine)
            return true;
    }
    return false;
}

bool EngineTextParser::ChecksumMatches(std::string_view line)
{
    size_t field = FindChecksumField(line);
    if (field == line.npos || line.size() - field < checksumSize + lineEnd.size())
        return false;
    uint16_t sum = 0;
    for (uint8_t byte : line.substr(0, field))
        sum += byte;
    return sum == ParseHex4(line.substr(field));
}

size_t EngineTextParser::FindChecksumField(std::string_view line)
{
    size_t comma = line.rfind(',');
    return comma == line.npos || comma == 0 ? line.npos : comma + 1;
}

uint16_t EngineTextParser::ParseHex4(std::string_view text)
{
    int number = 0;
    for (char digit : text.substr(0, checksumSize))
        number = number * 16
            + (digit >= 'a'        ? digit - 'a' + 10
                    : digit >= 'A' ? digit - 'A' + 10
                                   : digit - '0');
    return uint16_t(number);
}

void EngineTextParser::HandleLine(std::string_view line)
{
    if (linesSinceHeader > headerLifetime)
        headerValid = false;
    if (IsHeaderLine(line))
        ParseHeader(line);
    else if (headerValid)
        ParseData(line);
}

void EngineTextParser::ParseHeader(std::string_view line)
{
    static constexpr std::string_view names[nameCount]
        = { "MAP", "FF", "RPM", "OILP", "AC", "OAT", "VDC1", "FQL", "FQR", "VDC2" };
    columns.fill(absent);
    rest = line;
    std::string_view token;
    for (int column = 0, known = 0; known < namesRead && NextNameToken(token); column++) {
        auto name = std::ranges::find(names, token) - names;
        if (name == nameCount)
            continue;
        columns[name] = column;
        known += name != Vdc2;
    }

    headerValid = HasColumns({ Map, Ff, Rpm, Oilp, Ac });
    if (systemSetup.GetModel() == Model::mirage)
        headerValid &= HasColumns({ Oat, Vdc1, Fql, Fqr });
    else if (systemSetup.IsCirrus())
        headerValid &= HasColumns({ Vdc2 });
    linesSinceHeader = 0;
}

bool EngineTextParser::HasColumns(std::initializer_list<Name> names) const
{
    return std::ranges::none_of(names, [this](Name name) { return columns[name] == absent; });
}

void EngineTextParser::ParseData(std::string_view line)
{
    const Limits& limits = LimitsOf(systemSetup.GetModel());
    const struct {
        Name name;
        StatusValue9& field;
        Range range;
    } values[] = {
        { Map, engine.manifoldPressure, limits.manifold },
        { Rpm, engine.rpm, { 0, 3500 } },
        { Oilp, engine.oilPressure, limits.oilPressure },
        { Ff, engine.fuelFlow, limits.fuelFlow },
        { Vdc1, engine.busVoltage1, { 0, 36 } },
        { Vdc2, engine.busVoltage2, limits.bus2 },
        { Fql, leftFuel.quantity, { -4.5, 62 } },
        { Fqr, rightFuel.quantity, { -4.5, 62 } },
        { Oat, engine.airTemp, { -40, 60 } },
    };

    ForgetValues();
    rest = line;
    std::string_view token;
    for (int column = 0, stored = 0; stored < valuesRead && NextValueToken(token); column++) {
        if (column == columns[Ac] && token != limits.aircraftCode && !systemSetup.IsCirrus()) {
            ForgetValues(); // the unit is set up for another aircraft
            break;
        }
        for (const auto& [name, field, range] : values) {
            if (column != columns[name])
                continue;
            double number = ParseNumber(token);
            field = { number, RangeStatus(number, range.lowest, range.highest) };
            stored++;
        }
    }

    engine.sequence++;
    leftFuel.sequence++;
    rightFuel.sequence++;
    linesSinceHeader++;
    ComputePercentPower();
}

// The second bus and the right tank keep their statuses.
void EngineTextParser::ForgetValues()
{
    for (StatusValue9* field : { &engine.manifoldPressure, &engine.rpm, &engine.oilPressure, &engine.fuelFlow,
             &leftFuel.quantity, &engine.busVoltage1, &engine.airTemp })
        field->status = StatusFailed;
}

void EngineTextParser::ComputePercentPower()
{
    engine.percentPower = { 0, StatusNoData };
    for (const StatusValue9& input : { engine.fuelFlow, engine.manifoldPressure, engine.rpm }) {
        if (input.status != StatusValid)
            return;
    }
    try {
        StatusValue9 power
            = calculator.Compute(float(engine.fuelFlow.value), float(engine.manifoldPressure.value),
                float(engine.rpm.value), airData.GetAltitude(), airData.GetTotalTemp());
        engine.percentPower = { power.value, RangeStatus(power.value, 0, 200) };
    } catch (const Bel::Client::Exception&) {
    }
}

bool EngineTextParser::NextNameToken(std::string_view& token)
{
    std::string_view skipped;
    return NextToken('"', rest.size(), skipped) && NextToken('"', longestName, token);
}

bool EngineTextParser::NextValueToken(std::string_view& token) { return NextToken(',', longestValue, token); }

// Also steps over the character after the token, even if the token was cut short and that is no closing one.
bool EngineTextParser::NextToken(char closing, size_t longest, std::string_view& token)
{
    size_t length = 0;
    for (; length < longest; length++) {
        if (IsLineEnd(rest.substr(length)))
            return false;
        if (rest[length] == closing)
            break;
    }
    token = rest.substr(0, length);
    rest.remove_prefix(std::min(length + 1, rest.size()));
    return true;
}

double EngineTextParser::ParseNumber(std::string_view text)
{
    bool negative = text.starts_with('-');
    text.remove_prefix(negative);
    double number = WholeNumber(text);
    if (size_t point = text.find('.'); point != text.npos) {
        std::string_view fraction = text.substr(point + 1);
        number += WholeNumber(fraction) / std::pow(10, fraction.size());
    }
    return negative ? -number : number;
}
