#include "kest/links/common/gpsfeed.h"

#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/main/core/shareddata.h"

StatusDouble FromSmallMarkers(double raw)
{
    StatusDouble value;
    value.SetFromRaw(raw, noValue, notComputed, -777);
    return value;
}

StatusDouble FromLargeMarkers(double raw)
{
    StatusDouble value;
    value.SetFromRaw(raw, noData, notComputedData, -77777);
    return value;
}

void GpsFeed::Fill()
{
    statusWord = { statusNormal };
    statusWord.bits[29 - StatusBits::firstBit] = true;

    const EnvOutput& env = *SharedData.GSENV;
    latitude = FromSmallMarkers(env.latitude);
    longitude = FromSmallMarkers(env.longitude);
    magneticVariation = FromSmallMarkers(env.magneticVariation);
    groundSpeed = FromSmallMarkers(SharedData.GSAERO->groundSpeed);
    track = FromSmallMarkers(env.trueTrack);

    selectedCourse = { 0, statusNormal };
    selectedCourseFlag = true;
    selectedCourseMode = 0;
    lateralScale = { 5, statusNormal };
    rollSteering = { 0, statusNormal };

    const ControlHeadBlock& head = *SharedData.GSHWCONTROL;
    distanceToGo = FromLargeMarkers(head.distance);
    waypointBearing = FromLargeMarkers(head.bearing);
    desiredTrack = FromLargeMarkers(head.desiredTrack);
    crossTrack = FromLargeMarkers(head.crossTrack);
    crossTrack.value = -crossTrack.value; // where the aircraft is, not where the course lies
    flightPlan.Assign(head.flightPlan);
}

static uint32_t DateDigits(const StatusDate& date)
{
    const int year = (date.year % 100 + 100) % 100;
    return WordField(28, 29, date.day / 10) | WordField(24, 27, date.day % 10)
        | WordField(23, 23, date.month / 10) | WordField(19, 22, date.month % 10)
        | WordField(15, 18, year / 10) | WordField(11, 14, year % 10);
}

void GpsFeed::AddWords(int sdi, WordBatch& words) const
{
    words.AddBnr(0310, sdi, latitude, bnrPosition);
    words.AddBnr(0311, sdi, longitude, bnrPosition);
    words.AddBnr(0147, sdi, magneticVariation, bnrAngle);
    words.AddBnr(0312, sdi, groundSpeed, bnrEighths);
    words.AddBnr(0313, sdi, track, bnrAngle);
    words.AddBnr(0100, sdi, selectedCourse, bnrAngle,
        WordBit(11, selectedCourseFlag) | WordField(12, 13, selectedCourseMode));
    if (utc.status != statusNoData)
        words.Add(LinkWords::EncodeBcd(0125, utc.status, sdi, utc.value, 10));
    if (date.status != statusNoData)
        words.Add(LinkWords::EncodeBcd(0260, date.status, sdi, 0, 1) | DateDigits(date));
    words.AddBnr(0251, sdi, distanceToGo, bnrEighths);
    words.AddBnr(0115, sdi, waypointBearing, bnrAngle);
    words.AddBnr(0114, sdi, desiredTrack, bnrAngle);
    words.AddBnr(0116, sdi, crossTrack, { 1.0 / 2048, 18 });
    words.AddBnr(0121, sdi, rollSteering, bnrRollSteering);
    words.AddBnr(0326, sdi, lateralScale, { 1.0 / 256, 15 });
}
