#include "outside/kr7300/decoders/navigation.h"

#include <cmath>
#include <cstring>

namespace Mfd {

constexpr double positionStep = 180.0 / (1 << 20), angleStep = 180.0 / 4096;
constexpr int checksumLabel = 0113;

void Navigator::Take(std::string_view bytes)
{
    for (Word word; bytes.size() >= sizeof word; bytes.remove_prefix(sizeof word)) {
        memcpy(&word, bytes.data(), sizeof word);
        if (!word.HasOddParity())
            continue;
        TakeValue(word);
        TakePlanWord(word);
    }
}

void Navigator::TakeValue(Word word)
{
    static constexpr struct {
        int label;
        Reading Navigator::*reading;
        int firstBit;
        double resolution;
    } values[] = {
        { 0310, &Navigator::latitude, 9, positionStep },
        { 0311, &Navigator::longitude, 9, positionStep },
        { 0147, &Navigator::variation, 17, angleStep },
        { 0312, &Navigator::groundSpeed, 14, 0.125 },
        { 0313, &Navigator::track, 17, angleStep },
        { 0251, &Navigator::distance, 14, 0.125 },
        { 0115, &Navigator::bearing, 17, angleStep },
        { 0114, &Navigator::desiredTrack, 17, angleStep },
        { 0116, &Navigator::crossTrack, 11, 1.0 / 2048 },
    };
    const int label = word.Label();
    for (const auto& value : values) {
        if (value.label == label)
            (this->*value.reading).Set(word.Number(value.firstBit, value.resolution));
    }
}

// A route is a header, then for each waypoint a leading word, its values, and a checksum, which sum to 0.
void Navigator::TakePlanWord(Word word)
{
    auto letters = [&](size_t first) {
        for (int i = 0; i < 3; i++)
            waypoint.name[first + i] = char(word.Field(9 + 7 * i, 15 + 7 * i));
    };
    switch (word.Label()) {
    case 0074: // the header
        if (!planHeard.IsWithin(patience))
            route.count = 0;
        announced = word.Field(9, 15);
        arriving.count = 0;
        break;
    case 0075: // the active leg
        arriving.active = word.Field(13, 16) * 10 + word.Field(21, 24);
        if (announced == route.count) // most likely the same plan: no need to wait for all of it
            route.active = arriving.active;
        break;
    case 0303: // a waypoint's leading word
        waypoint = {};
        checksum = 0;
        if (word.Field(17, 23) != arriving.count)
            announced = 0;
        break;
    case 0304:
        letters(0);
        break;
    case 0305:
        letters(3);
        break;
    case 0301:
        letters(6);
        break;
    case 0302:
        letters(9);
        break;
    case 0306:
        waypoint.position.latitude = word.Number(9, positionStep).value_or(0);
        break;
    case 0307:
        waypoint.position.longitude = word.Number(9, positionStep).value_or(0);
        break;
    case 0300: // the station's type
    case 0330: // an arc's course, radius and angle
    case 0331:
    case 0332:
    case checksumLabel:
        break;
    default:
        return;
    }
    planHeard.Note();
    checksum += word.Field(9, 29);
    if (word.Label() == checksumLabel)
        EndWaypoint();
}

void Navigator::EndWaypoint()
{
    if (checksum % (1 << 21) != 0 || std::abs(waypoint.position.latitude) > 90)
        announced = 0;
    if (arriving.count >= announced)
        return;
    arriving.waypoints[arriving.count++] = waypoint;
    if (arriving.count == announced)
        route = arriving;
}

std::optional<Position> Navigator::Place() const
{
    const Value north = latitude.Get(), east = longitude.Get();
    if (!north || !east || std::abs(*north) > 90.001) // the lowest two bits carry the receiver's number too
        return {};
    return Position { *north, *east };
}

std::span<const Waypoint> Navigator::Route() const
{
    return { route.waypoints.data(), planHeard.IsWithin(patience) ? route.count : 0 };
}

}
