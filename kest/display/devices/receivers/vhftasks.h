// The tasks that turn the words of the two VHF navigation receivers into their blocks. A receiver knows no
// course: that comes from the HSI, and the deviation from a VOR is worked out here.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/hsi.h"
#include "kest/display/blocks/vhfnav.h"
#include "kest/display/devices/alphabetafilter.h"
#include "kest/display/devices/receivers/receiverinput.h"
#include "kest/display/host/task.h"

// Writes the receiver's block, and reads the course from the HSI's.
class VHFDataTask : public DeviceTask {
protected:
    explicit VHFDataTask(NavSourceIndex source)
        : source(source)
    {
    }

    bool OpenBlocks();
    void ReadCourse();
    void Publish() { block.Write(); }

    const NavSourceIndex source;
    BlockWriter<VHFNavData> block;
    float course = 0;
    bool courseValid = false;

private:
    HsiClient hsi;
    int32_t lastHsiSequence = 0;
    int hsiHold = -1; // cycles for which the HSI's block still counts
};

class VHFReceiverTask : public VHFDataTask {
public:
    bool Init() override;
    void Run() override;
    void Input() override;
    void Output() override;

protected:
    using VHFDataTask::VHFDataTask;

private:
    bool ConfigurePorts(int32_t device) { return input.Find(device); }
    bool OpenPorts() { return ports.OpenReceive({ input.portCode }, { input.channel }); }

    void DecodeWords();
    void DecodeFrequency(uint32_t word);
    void DecodeLocalizer(uint32_t word);
    void DecodeGlideslope(uint32_t word);
    void DecodeBearing(uint32_t word);

    void Finish();
    void ComputeVorDeviation();
    double FilterLocalizer(double deviation) { return Filter(localizerFilter, deviation); }
    double FilterGlideslope(double deviation) { return Filter(glideslopeFilter, deviation); }
    double Filter(AlphaBetaFilter& filter, double deviation);
    void LimitDeviations();
    void CheckRanges();

    BusPorts ports;
    ReceiverInput input;
    bool hasReceived = false;
    AlphaBetaFilter localizerFilter { 0.4 }, glideslopeFilter { 0.4 };
};

class VHF1Task : public VHFReceiverTask {
public:
    VHF1Task()
        : VHFReceiverTask(SourceVhf1)
    {
    }
};

class VHF2Task : public VHFReceiverTask {
public:
    VHF2Task()
        : VHFReceiverTask(SourceVhf2)
    {
    }
};

extern VHF1Task vhf1Task;
extern VHF2Task vhf2Task;
