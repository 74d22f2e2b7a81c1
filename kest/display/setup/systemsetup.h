// The display's installation options, kept in "PfdSystemSetup.bin", and the versions of all its parts.
#pragma once

#include "kest/display/common/telegram.h"
#include "kest/display/setup/optioncodes.h"
#include "kest/display/setup/platformapi.h"

#include <atomic>
#include <cstdint>
#include <string_view>

// The setup file's very content: 41 little-endian words.
using OptionBlock = std::array<int32_t, 41>;

// What the other tasks know about the boards and the sensor units. Each task sets its functions in Init.
struct UnitContacts {
    enum class Processor { hxb912, dlnt912, bnrw912, bnrw386 };
    struct VersionAnswer {
        uint8_t unitClass = 0, sequence = 0;
        uint16_t version = 0;
    };

    IdentityText (*processorVersion)(Processor) = [](Processor) { return IdentityText { "----------" }; };
    VersionAnswer (*lastVersionAnswer)() = [] { return VersionAnswer {}; };
    void (*sendVersionRequest)(uint8_t& sequence, uint8_t unitClass) = [](uint8_t&, uint8_t) {};
    int (*setupPeriod)() = [] { return 50; }; // ms
};

// Read on every task's thread: the options are atomics, and texts are handed out as copies.
class SystemSetup {
public:
    SystemSetup();
    void SetPlatform(PlatformApi& api) { platform = &api; }
    UnitContacts contacts;

    bool Load();
    void RequestSave(bool requested) { saveRequested = requested; }
    bool IsSaveRequested() const { return saveRequested; }
    bool SaveStep(); // true when the save has ended
    bool AreLent() const { return areLent; } // to a lesson from the web: nothing is saved until it has ended
    OptionBlock GetOptionBlock() const;

    int32_t GetMake() const { return options[make]; }
    int32_t GetModel() const { return options[model]; }
    int32_t GetDualAdahrs() const { return options[dualAdahrs]; }
    int32_t GetInputDevice(int row, int input) const;
    int32_t GetNav1Unit() const { return options[nav1Unit]; }
    int32_t GetNav2Unit() const { return options[nav2Unit]; }
    int32_t GetNav1Type() const { return options[nav1Type]; }
    int32_t GetNav2Type() const { return options[nav2Type]; }
    int32_t GetAutopilotType() const { return options[autopilotType]; }
    int32_t GetBaroUnit() const { return options[baroUnit]; }
    int32_t GetTrimAnnunciation() const { return options[trimAnnunciation]; }
    int32_t GetCopilotPfd() const { return options[copilotPfd]; }
    int32_t GetEngineDau() const { return options[engineDau]; }
    int32_t GetFuelUnit() const { return options[fuelUnit]; }
    int32_t GetHorizonMarks() const { return options[horizonMarks]; }
    int32_t GetAdfType() const { return options[adfType]; }
    int32_t GetDeltaOption() const { return options[deltaOption]; }
    int32_t GetMagCalId() const { return options[magCalId]; }
    int32_t GetVSpeedsShown() const { return options[vSpeedsShown]; }
    int32_t GetApAnnunciation() const { return options[apAnnunciation]; }
    int32_t GetTapeScale() const { return options[tapeScale]; }
    int32_t GetTwinEngine() const { return options[twinEngine]; }
    float GetHeadingOffset() { return FloatAt(headingOffset); }
    float GetFdRollOffset() { return FloatAt(fdRollOffset); }
    float GetFdPitchOffset() { return FloatAt(fdPitchOffset); }
    float GetPitchOffset() { return FloatAt(pitchOffset); }

    // What follows from the options about the aircraft.
    bool IsH90() const { return GetModel() == Model::h90; } // its radios send some words in other formats
    bool HasKfc() const { return IsH90(); } // an autopilot on ARINC 429; the others use analogue signals
    bool HasMinimums() const { return IsH90(); } // the key of the VSI bug sets them
    bool HasVsiBug() const;
    bool IsCirrus() const; // by the make: Cirrus or Cirrus SRV
    bool IsCirrusModel() const; // false until a model is chosen
    bool HasSmallEngine() const; // a Cirrus model with the smaller of two engines
    bool HasTwoEngines() const { return GetTwinEngine() == optionOn; }
    bool HasEngineAirTemp() const; // the air's temperature comes with the engine's data

    void SetModel(int32_t code); // with the model's presets
    void SetInputDevice(int row, int input, int32_t code);
    void SetNav1Unit(int32_t value) { Store(nav1Unit, value); }
    void SetNav2Unit(int32_t value) { Store(nav2Unit, value); }
    void SetNav1Type(int32_t value) { Store(nav1Type, value); }
    void SetNav2Type(int32_t value) { Store(nav2Type, value); }
    void SetAutopilotType(int32_t value) { Store(autopilotType, value); }
    void SetBaroUnit(int32_t value) { Store(baroUnit, value); }
    void SetTrimAnnunciation(int32_t value) { Store(trimAnnunciation, value); }
    void SetCopilotPfd(int32_t value) { Store(copilotPfd, value); }
    void SetEngineDau(int32_t value) { Store(engineDau, value); }
    void SetFuelUnit(int32_t value) { Store(fuelUnit, value); }
    void SetHorizonMarks(int32_t value) { Store(horizonMarks, value); }
    void SetAdfType(int32_t value) { Store(adfType, value); }
    void SetDeltaOption(int32_t value) { Store(deltaOption, value); }
    void SetMagCalId(int32_t value) { Store(magCalId, value); }
    void SetVSpeedsShown(int32_t value) { Store(vSpeedsShown, value); }
    void SetApAnnunciation(int32_t value) { Store(apAnnunciation, value); }
    void SetTapeScale(int32_t value) { Store(tapeScale, value); }
    void SetTwinEngine(int32_t value) { Store(twinEngine, value); }
    void SetHeadingOffset(float degrees) { StoreFloat(headingOffset, degrees); }
    void SetFdRollOffset(float degrees) { StoreFloat(fdRollOffset, degrees); }
    void SetFdPitchOffset(float degrees) { StoreFloat(fdPitchOffset, degrees); }
    void SetPitchOffset(float degrees) { StoreFloat(pitchOffset, degrees); }

    void RecomputeDerived();
    void SetMakeFromString();
    void ApplyModelPresets();
    void ResetDevicePresets();

    static const char* GetModelLongName(int32_t code);
    static const char* GetModelShortName(int32_t code);
    static const char* GetModelBaseName(int32_t code);
    static std::string_view GetMakeOfModel(int32_t code); // the first make, for a model that none offers
    static constexpr int modelWord = 16; // its index in the options

    IdentityText GetSoftwareVersionId() const { return Copy(identity.softwareVersionId); }
    IdentityText GetHxb912Version() const { return Copy(identity.hxb912Version); }
    IdentityText GetHxbProcessorVersion() const { return Copy(identity.hxbProcessorVersion); }
    IdentityText GetHxbRomVersion() const { return Copy(identity.hxbRomVersion); }
    IdentityText GetDlnt912Version() const { return Copy(identity.dlnt912Version); }
    IdentityText GetBnrw912Version() const { return Copy(identity.bnrw912Version); }
    IdentityText GetBnrw386Version() const { return Copy(identity.bnrw386Version); }
    IdentityText GetSerialNumber() const { return Copy(identity.serialNumber); }
    IdentityText GetMakeName() const { return Copy(identity.makeName); }
    IdentityText GetTexturesVersion() const { return Copy(identity.texturesVersion); }
    uint32_t GetReservedWord() const { return 0; }

    // The sensor units are asked for their versions one after the other, in this order.
    IdentityText StepAduVersion() { return StepVersion(0); }
    IdentityText StepMpuVersion() { return StepVersion(1); }
    IdentityText StepIruVersion() { return StepVersion(2); }
    IdentityText StepMagVersion() { return StepVersion(3); }
    void PollUnitVersions();

private:
    enum Word { // in the setup file's order
        firstInputDevice = 4, // two rows of six; the words before are reserved
        model = modelWord,
        nav1Unit,
        nav2Unit,
        nav1Type,
        nav2Type,
        autopilotType,
        baroUnit,
        headingOffset,
        fdRollOffset,
        fdPitchOffset,
        trimAnnunciation,
        copilotPfd,
        engineDau,
        fuelUnit,
        make,
        dualAdahrs,
        horizonMarks,
        adfType,
        deltaOption,
        pitchOffset,
        magCalId,
        vSpeedsShown,
        apAnnunciation,
        tapeScale,
        twinEngine,
        wordCount
    };
    static_assert(wordCount * sizeof(int32_t) == sizeof(OptionBlock));

    struct Identity {
        IdentityText softwareVersionId, hxbProcessorVersion, hxbRomVersion;
        IdentityText hxb912Version, dlnt912Version, bnrw912Version, bnrw386Version;
        IdentityText serialNumber, makeName, texturesVersion;
    };

    struct SensorUnit {
        enum State { notStarted, askedOnce, askedTwice, finished };
        uint8_t unitClass;
        uint8_t sequence = 0;
        State state = notStarted;
        IdentityText version {};
    };

    void Store(int word, int32_t value);
    void StoreFloat(Word word, float value);
    float FloatAt(Word word);
    bool ReadOptions();
    void WriteOptions();
    void InstallMakesEquipment();
    void ConnectInputs();

    bool LoadIdentity();
    void RefreshProcessorVersions();
    IdentityText Copy(const IdentityText& field) const;
    IdentityText StepVersion(int place);

    PlatformApi* platform = &win32PlatformApi;
    std::array<std::atomic<int32_t>, wordCount> options {}, refused {}; // refused: what the disk didn't take
    std::atomic<bool> dirty = false, saveRequested = false, isRefused = false, areLent = false;
    bool saving = false;

    Identity identity {};
    std::array<SensorUnit, 4> sensorUnits { { { AirDataUnit }, { AttitudeProcessor }, { InertialUnit },
        { Magnetometer } } };
    int versionCountdown = 0;
};

extern SystemSetup systemSetup;
