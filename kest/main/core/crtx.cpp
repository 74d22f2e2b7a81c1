#include "kest/main/core/crtx.h"

#include "kest/generic/include/text.h"

#include <cassert>
#include <list>
#include <mmsystem.h>
#include <mutex>
#include <string>
#include <utility>
#include <windows.h>

struct Timing {
    int calls, longestCall;
    double total, average, last, longest; // ms

    void Add(double duration)
    {
        total += duration;
        average = total / calls;
        last = duration;
        if (duration > longest) {
            longest = duration;
            longestCall = calls;
        }
    }
};

struct RtxModRecord {
    CRtx* owner;
    std::string name;
    int dtMultiplier;
    uint16_t phaseMask;
    bool flagged;
    std::atomic<bool> enabled { true };
    bool initialised = false;
    Timing timing {};
};

struct RateType {
    uint16_t mask;
    int dtMultiplier;
    bool flagged;
};

static const RateType rateTypes[] = {
    { 0x0000, 0, false }, // never in a frame
    { 0xFFFF, 1, false }, // every frame
    { 0xAAAA, 2, false },
    { 0x8888, 4, false },
    { 0x8080, 8, false },
    { 0x8000, 16, false }, // every 16th frame
    { 0xFFFF, 1, true },
    { 0xAAAA, 2, true },
    { 0x8888, 4, true },
    { 0x8080, 8, true },
    { 0x8000, 16, true },
};

constexpr uint16_t firstPhase = 0x0800; // decides only in which frames slower modules run

// The list changes only while the library is loaded and unloaded. It lives as long as the executive does.
static std::list<RtxModRecord>& Modules()
{
    static std::list<RtxModRecord> modules;
    return modules;
}

static CRtx* executive;
std::atomic<bool> CRtx::initRunning;
static std::atomic<bool> initDone;
static std::atomic<CRtx::ProgressObserver> progressObserver;
static uint16_t phaseBit = firstPhase;

static std::mutex statisticsLock; // timings and progress are read by other threads
static double progress;
static std::string currentModule;
static Timing frames;
static DWORD frameStart, previousFrameStart;
static double totalPeriod;

CRtx::CRtx()
{
    assert(!executive);
    executive = this;
    initDone = false;
    Modules();
    timeBeginPeriod(1);
}

CRtx::CRtx(const char* name, unsigned rateType, unsigned phase)
{
    assert(executive);
    const RateType& rate = rateTypes[rateType < std::size(rateTypes) ? rateType : 0];
    Modules().emplace_back(this, name, rate.dtMultiplier, uint16_t(rate.mask >> phase), rate.flagged);
}

CRtx::~CRtx()
{
    if (this == executive) {
        timeEndPeriod(1);
        executive = nullptr;
        return;
    }
    Modules().remove_if([this](const RtxModRecord& module) { return module.owner == this; });
}

void CRtx::PreRun() { }

bool CRtx::Run(RtxMode, double) { return true; }

void CRtx::SetProgressCallback(ProgressObserver observer) { progressObserver = observer; }

static void ReportProgress(double fraction, const std::string& name)
{
    OutputDebugStringA((name + "\n").c_str());
    std::lock_guard lock(statisticsLock);
    progress = fraction;
    currentModule = name;
}

static bool InitialiseModules(double dt)
{
    double reached = 0;
    for (RtxModRecord& module : Modules()) {
        module.owner->PreRun();
        double fraction = ++reached / double(Modules().size());
        ReportProgress(fraction, module.name);
        if (CRtx::ProgressObserver observer = progressObserver)
            observer(fraction, module.name.c_str());
        module.initialised = module.owner->Run(RtxMode::Initialise, dt * module.dtMultiplier);
        if (!module.initialised)
            return false;
    }
    return true;
}

// Goes on after a module that fails: whatever has been started must end.
static bool ShutDownModules(double dt)
{
    bool complete = true;
    for (RtxModRecord& module : Modules()) {
        if (!std::exchange(module.initialised, false))
            continue;
        OutputDebugStringA((module.name + "\n").c_str());
        complete &= module.owner->Run(RtxMode::Shutdown, dt * module.dtMultiplier);
    }
    ReportProgress(0, "");
    initDone = false;
    return complete;
}

static bool RunTimed(RtxModRecord& module, double dt)
{
    {
        std::lock_guard lock(statisticsLock);
        module.timing.calls++;
    }
    DWORD start = timeGetTime();
    if (module.enabled) {
        module.owner->PreRun();
        if (!module.owner->Run(RtxMode::Step, dt * module.dtMultiplier))
            return false;
    }
    std::lock_guard lock(statisticsLock);
    module.timing.Add(timeGetTime() - start);
    return true;
}

// When a module fails, the rest of the frame is lost; the next one starts from the first module.
static bool RunDueModules(double dt, bool flaggedOnly)
{
    for (RtxModRecord& module : Modules()) {
        bool due = (module.phaseMask & phaseBit) && (module.flagged || !flaggedOnly);
        if (due && !RunTimed(module, dt))
            return false;
    }
    phaseBit = phaseBit > 1 ? phaseBit >> 1 : 0x8000;
    return true;
}

static void StartFrame()
{
    std::lock_guard lock(statisticsLock);
    DWORD now = timeGetTime();
    previousFrameStart = frameStart ? frameStart : now;
    frameStart = now;
    totalPeriod += frameStart - previousFrameStart;
    frames.calls++;
}

static bool StepModules(double dt, bool flaggedOnly)
{
    StartFrame();
    if (!RunDueModules(dt, flaggedOnly))
        return false;
    std::lock_guard lock(statisticsLock);
    frames.Add(timeGetTime() - frameStart);
    return true;
}

bool CRtx::Execute(RtxMode mode, double dt, bool flaggedOnly)
{
    if (mode == RtxMode::Step)
        return StepModules(dt, flaggedOnly);
    if (mode == RtxMode::Shutdown)
        return ShutDownModules(dt);
    initDone = false;
    initRunning = true;
    bool complete = InitialiseModules(dt);
    initRunning = false;
    initDone = true;
    return complete;
}

bool CRtx::GetInitProgress(double* fraction, char* name)
{
    std::lock_guard lock(statisticsLock);
    *fraction = progress;
    name[currentModule.copy(name, 254)] = 0;
    return initDone;
}

static RtxModRecord* FindRecord(const char* name)
{
    for (RtxModRecord& module : Modules()) {
        if (name && SameIgnoringCase(module.name, name))
            return &module;
    }
    return nullptr;
}

CRtx* CRtx::FindModule(const char* name)
{
    RtxModRecord* module = FindRecord(name);
    return module ? module->owner : nullptr;
}

void CRtx::EnableModule(const char* name, bool enabled)
{
    if (RtxModRecord* module = FindRecord(name))
        module->enabled = enabled;
}

bool CRtx::IsModuleEnabled(const char* name)
{
    RtxModRecord* module = FindRecord(name);
    return module && module->enabled;
}

const char* CRtx::GetModuleName(int number)
{
    for (const RtxModRecord& module : Modules()) {
        if (--number == 0)
            return module.name.c_str();
    }
    return nullptr;
}

int CRtx::GetModuleCount() { return int(Modules().size()); }

template <typename T> static T FromFrames(T Timing::*value)
{
    std::lock_guard lock(statisticsLock);
    return frames.*value;
}

double CRtx::GetAverageFrameTime() { return FromFrames(&Timing::average); }

double CRtx::GetLastFrameTime() { return FromFrames(&Timing::last); }

double CRtx::GetMaxFrameTime() { return FromFrames(&Timing::longest); }

int CRtx::GetMaxFrameIndex() { return FromFrames(&Timing::longestCall); }

double CRtx::GetLastFramePeriod()
{
    std::lock_guard lock(statisticsLock);
    return frameStart - previousFrameStart;
}

double CRtx::GetAverageFramePeriod()
{
    std::lock_guard lock(statisticsLock);
    return frames.calls ? totalPeriod / frames.calls : 0;
}

template <typename T> static T FromModule(const char* name, T Timing::*value)
{
    RtxModRecord* module = FindRecord(name);
    if (!module)
        return -1;
    std::lock_guard lock(statisticsLock);
    return module->timing.*value;
}

double CRtx::GetModuleAverageTime(const char* name) { return FromModule(name, &Timing::average); }

double CRtx::GetModulePeakTime(const char* name) { return FromModule(name, &Timing::longest); }

int CRtx::GetModulePeakIndex(const char* name) { return FromModule(name, &Timing::longestCall); }

int CRtx::GetModuleCalls(const char* name) { return FromModule(name, &Timing::calls); }

void CRtx::ResetModuleTiming(const char* name)
{
    RtxModRecord* module = FindRecord(name);
    std::lock_guard lock(statisticsLock);
    if (module)
        module->timing = {};
}

void CRtx::ResetTiming()
{
    std::lock_guard lock(statisticsLock);
    frames = {};
    totalPeriod = 0;
    for (RtxModRecord& module : Modules())
        module.timing = {};
}
