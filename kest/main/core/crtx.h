// The real-time executive and the base class of the modules that it runs.
#pragma once

#include <atomic>

constexpr int framePeriod = 100; // ms; whoever counts frames takes them for tenths of a second

enum class RtxMode { Shutdown, Initialise, Step };

class CRtx {
public:
    // The executive itself: one for the process, made before the first module.
    CRtx();
    // A module, named "CLASS@instance". Rate type 1 runs in every frame, 2 to 5 in every 2nd, 4th, 8th or
    // 16th, and 6 to 10 likewise. The phase delays it by as many frames.
    explicit CRtx(const char* name, unsigned rateType = 1, unsigned phase = 0);
    CRtx(const CRtx&) = delete;
    CRtx& operator=(const CRtx&) = delete;
    virtual ~CRtx();

    // Right before Run: copies what the module needs out of the others' blocks, and reads its options while
    // the modules are being initialised.
    virtual void PreRun();
    // A module's work; false stops the pass for the modules behind it, except at shutdown. dt is in seconds.
    virtual bool Run(RtxMode mode, double dt);

    static bool Execute(RtxMode mode, double dt, bool flaggedOnly); // flaggedOnly: rate types 6 to 10
    static std::atomic<bool> initRunning;

    // Everything below may be called from any thread. Times are in ms.
    // The observer hears of each module right before it is initialised, on the executive's thread.
    using ProgressObserver = void (*)(double fraction, const char* name);
    static void SetProgressCallback(ProgressObserver observer); // null for none
    static bool GetInitProgress(double* fraction, char* name); // into char name[255]; true when finished

    static CRtx* FindModule(const char* name);
    static void EnableModule(const char* name, bool enabled);
    static bool IsModuleEnabled(const char* name);
    static const char* GetModuleName(int number); // from 1 on
    static int GetModuleCount();

    static double GetAverageFrameTime();
    static double GetLastFrameTime();
    static double GetMaxFrameTime();
    static int GetMaxFrameIndex();
    static double GetLastFramePeriod();
    static double GetAverageFramePeriod();

    static double GetModuleAverageTime(const char* name); // -1 when there is no such module
    static double GetModulePeakTime(const char* name);
    static int GetModulePeakIndex(const char* name);
    static int GetModuleCalls(const char* name);
    static void ResetModuleTiming(const char* name);
    static void ResetTiming();
};
