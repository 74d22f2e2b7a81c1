// The pilot's navigation selections, and the deviations of the source that drives the course pointer.
#pragma once

#include "kest/display/blocks/adc.h"
#include "kest/display/blocks/ahrs.h"

enum NavSourceIndex : int32_t { // kept by snapshots and the flight recorder, sent to the other display
    SourceGps1,
    SourceGps2,
    SourceVhf1,
    SourceVhf2,
    SourceDmeLeft,
    SourceAdf,
    SourceDmeRight,
    SourceTacan,
    SourceNone,
};

enum NavDevKind : int32_t { // kept by the flight recorder
    DevNoneOrVor,
    DevGps,
    DevLocalizer,
    DevIls, // a localizer with a valid glideslope
    DevTacan,
};

// What two displays keep in step. Each piece travels as its bytes stand here, with a running number.
struct [[gnu::packed]] HsiStateData {
    uint16_t headingBug = 360;
    uint16_t headingBugSequence = 0;
    int32_t altitudeBug = 0; // feet
    uint16_t altitudeBugSequence = 0;
    float vsiBug = 0; // feet a minute
    uint16_t vsiBugSequence = 0;
    float course = 360;
    uint16_t courseSequence = 0;
    uint8_t cdiSource = SourceNone;
    uint8_t courseValid = 1;
    int32_t minimums = 0;
    uint16_t minimumsSequence = 0;
    float baroSetting = 0; // inches of mercury
    uint16_t baroSettingSequence = 0;
    uint8_t baroSettingStatus = StatusNoData;
    Ahrs1Data attitude;
    Adc1Data airData;
    uint32_t linkStatus = 0; // bits 0 to 4 the monitors' alarms, bit 5 link lost
    uint16_t linkStatusSequence = 0;
    uint32_t otherLinkStatus = 0;
    uint16_t otherLinkStatusSequence = 0;
    uint32_t spare = 0;
    uint32_t sequence = 0;
    uint8_t linkLost = 1;
    uint8_t otherDisplayDiscrete = 0;
};
static_assert(sizeof(HsiStateData) == 138);

struct [[gnu::packed]] HsiData {
    uint32_t sequence = 0;
    int32_t lateralKind = 0;
    double lateralDeviation = 0; // 1 is full scale
    uint8_t lateralKindStatus = StatusNoData;
    uint8_t lateralDeviationStatus = StatusNoData;
    int32_t verticalKind = 0;
    double verticalDeviation = 0;
    uint8_t verticalKindStatus = StatusNoData;
    uint8_t verticalDeviationStatus = StatusNoData;
    int32_t headingBug = 0; // 1 to 360
    float activeCourse = 0, activeBearing = 0;
    int32_t cdiSource = SourceNone, bearing1Source = SourceNone, bearing2Source = SourceNone;
    int32_t gps1Reserved = 0, gps2Reserved = 0;
    float gps1Course = 0, gps2Course = 0, vhf1Course = 0, vhf2Course = 0; // as selected
    uint8_t backCourse = 0;
    uint8_t headingBugStatus = StatusNoData;
    uint8_t activeCourseStatus = StatusNoData;
    uint8_t activeBearingStatus = StatusUnsupported;
    // These six are valid for a receiver that is installed, else unsupported.
    uint8_t gps1Installed = StatusNoData, gps2Installed = StatusNoData;
    uint8_t gps1CourseStatus = StatusNoData;
    uint8_t gps2CourseStatus = StatusNoData;
    uint8_t vhf1CourseStatus = StatusNoData;
    uint8_t vhf2CourseStatus = StatusNoData;

    uint8_t backCourseStatus = StatusNoData;
    HsiStateData companion;
};
static_assert(sizeof(HsiData) == 229);

class HsiClient : public TypedClient<HsiData> {
public:
    explicit HsiClient(const char* name = "PFD_HSI_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    uint32_t GetSequence() override { return NextSequence(); }
    // Counts in the client's copy only: the next Read brings the block's own number back.
    uint32_t NextSequence() { return record.sequence++; }

    const HsiData& GetData() const { return record; }
    int32_t GetActiveSource() const { return record.cdiSource; }
    int32_t GetHeadingBug() const
    {
        return Checked<Bel::Client::BadHsi>(record.headingBug, record.headingBugStatus);
    }
    bool GetBackCourse() const
    {
        return Checked<Bel::Client::BadBackCourse>(record.backCourse, record.backCourseStatus);
    }

    float GetGps1Course() const
    {
        return Checked<Bel::Client::BadHsi>(record.gps1Course, record.gps1CourseStatus);
    }
    float GetGps2Course() const
    {
        return Checked<Bel::Client::BadHsi>(record.gps2Course, record.gps2CourseStatus);
    }
    float GetVhf1Course() const
    {
        return Checked<Bel::Client::BadHsi>(record.vhf1Course, record.vhf1CourseStatus);
    }
    float GetVhf2Course() const
    {
        return Checked<Bel::Client::BadHsi>(record.vhf2Course, record.vhf2CourseStatus);
    }

    int32_t GetLateralDevSource() const
    {
        return Checked<Bel::Client::BadSource>(record.lateralKind, record.lateralKindStatus);
    }
    int32_t GetVerticalDevSource() const
    {
        return Checked<Bel::Client::BadSource>(record.verticalKind, record.verticalKindStatus);
    }
    double GetLateralDeviation() const
    {
        return Checked<Bel::Client::BadDeviation>(record.lateralDeviation, record.lateralDeviationStatus);
    }
    double GetVerticalDeviation() const
    {
        return Checked<Bel::Client::BadDeviation>(record.verticalDeviation, record.verticalDeviationStatus);
    }
};
