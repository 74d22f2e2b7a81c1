// The VHF navigation receiver: finds the stations on the tuned frequency and computes what they show.
#pragma once

#include "kest/blocks/snvvhf.h"
#include "kest/components/elements/integrators.h"
#include "kest/main/core/csnapmodule.h"
#include "kest/navdb/store.h"

class CSNVVHF : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    VhfBlock published;

private:
    // The tuned station, whatever kind of database record describes it.
    struct Station {
        enum Kind { none, vor, ils } kind = none;
        const NdbFacility* record = nullptr;
        const char *ident = "", *classText = "";
        float elevation = noValue; // ft
        float magneticCourse = notComputed, trueCourse = noValue; // of a localizer
        const NdbIls* glideSlope = nullptr;
        const NdbVhf* dme = nullptr;
        uint8_t faults = 0;
    };

    void Init();
    void Step();
    void Tune();
    void Search();
    void WatchCourse();
    NdbIls* FindLocalizer() const;
    NdbIls* SwitchedOn(NdbIls* found) const;
    void FindDmeBeside(const NdbIls& localizer);
    Station TunedStation() const;
    double DistanceTo(const NdbPlace& place) const; // nm
    void Receive(const Station& station, double height, double range);
    void ReceiveIls(const Station& station, double height);
    void ReceiveGlideSlope(const Station& station, double height);
    void ReceiveVor();
    void SwingOverStation(double height);
    void ReceiveDme(const NdbVhf& dme, double range);
    void ApplyFaults(uint8_t faults);
    void FixPosition();

    struct Inputs {
        double navFrequency = 0; // MHz
        float selectedCourse = 0;
        double altitudeFt = 0, heightAglFt = 0, latitude = 0, longitude = 0, magneticVariation = 0;
        bool databaseLoaded = false, snapshotRestored = false;
        char airportIdent[8] = "";
    } in;

    double dt = 0.1;
    float frequency = 0;
    bool ilsTuned = false;
    double searchTimer = 0, passageTimer = -1; // seconds
    double courseTimer = 0; // seconds that the selected course has rested
    float restingCourse = 0;
    TravelActuator identDelay;
    NdbHandle<NdbIls> ils;
    NdbHandle<NdbVhf> vor, dme;
};
