#include "kest/display/instruments/hsi/airdatabox.h"

#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

#include <optional>

constexpr float width = 122, margin = 4;
constexpr float valuesRight = 81, lowestBaseline = 4, rowHeight = 16;

using Reading = std::optional<double>;

static Reading Between(double lowest, double value, double highest)
{
    return value >= lowest && value <= highest ? Reading(value) : std::nullopt;
}

// A Cirrus shows 2 kt more than its air data say. The wind is worked out without this correction.
static Reading TrueAirspeed()
{
    float correction = systemSetup.IsCirrusModel() ? 2 : 0;
    return Between(20 + correction, navClients.adc1.GetTrueAirspeed() + correction, 300);
}

static Reading GroundSpeed()
{
    return Between(0, FromEitherGps([](const GPSPositionClient& gps) { return gps.GetGroundSpeed(); }), 999);
}

static Reading AirTemperature()
{
    if (!systemSetup.HasEngineAirTemp())
        return Finite(navClients.adc1.GetTotalTemp());
    StatusValue9 temperature = navClients.engine.GetAirTempRecord();
    return temperature.status == StatusValid ? Reading(Finite(temperature.value)) : std::nullopt;
}

static ShortText TextOf(Reading (*read)())
{
    try {
        if (Reading value = read())
            return ShortText("%d", ToInt32(std::floor(*value + 0.5)));
    } catch (const Bel::Client::Exception&) {
    }
    return ShortText("---");
}

void AirDataBox::Layout()
{
    int32_t model = systemSetup.GetModel();
    compact = model == Model::sr20Plus || model == Model::sr22Plus || model == Model::srvPlus;
    frame.Reset();
    context.Translate(hsiArea.CentreX() - 115 - width, hsiArea.bottom + 8);

    const Cell& words = compact ? cells::shortAirDataLegend : cells::airDataLegend;
    legend = words.On({ margin, width - margin, margin, margin + words.Height() });
    frame.SetRect(0, 0, width, words.Height() + 2 * margin);
}

void AirDataBox::Draw()
{
    frame.Draw();
    context.SetColor(Color::Teal);
    legend.Draw(context);

    context.SetColor(Color::White);
    TextRenderer text = TextOn(context, 17.5f, TextRenderer::Right);
    constexpr Reading (*rows[])() = { TrueAirspeed, GroundSpeed, AirTemperature };
    int count = compact ? 2 : 3;
    for (int row = 0; row < count; row++)
        text.DrawTextAt(valuesRight, lowestBaseline + (count - 1 - row) * rowHeight, TextOf(rows[row]));
}
