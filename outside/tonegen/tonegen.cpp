// Plays the wave files of one folder by name, any number at once. Each call answers 1 for success.
#include <map>
#include <mmsystem.h>
#include <mutex>
#include <string>
#include <windows.h>

static std::mutex lock;
static std::string folder = ".";
static std::map<std::string, MCIDEVICEID> devices; // by the file's name

static bool Stop(const std::string& name)
{
    auto device = devices.extract(name);
    return device && mciSendCommandA(device.mapped(), MCI_CLOSE, 0, 0) == 0;
}

EXPORTED int InitDX(HWND, const char* soundFolder)
{
    std::lock_guard hold(lock);
    folder = soundFolder ? soundFolder : ".";
    return 1;
}

// A file that is still playing begins again. The last two arguments are ignored.
EXPORTED int PlayDXSound(const char* name, BOOL loop, int, int)
{
    std::lock_guard hold(lock);
    Stop(name);
    const std::string path = folder + "\\" + name;
    MCI_OPEN_PARMSA open { .lpstrDeviceType = "waveaudio", .lpstrElementName = path.c_str() };
    if (mciSendCommandA(0, MCI_OPEN, MCI_OPEN_TYPE | MCI_OPEN_ELEMENT, DWORD_PTR(&open)) != 0)
        return 0;
    devices[name] = open.wDeviceID;
    return mciSendCommandA(open.wDeviceID, MCI_PLAY, loop ? MCI_DGV_PLAY_REPEAT : 0, 0) == 0;
}

EXPORTED int StopDXSound(const char* name)
{
    std::lock_guard hold(lock);
    return Stop(name);
}

EXPORTED int LibraryMain(HINSTANCE, DWORD reason)
{
    while (reason == DLL_PROCESS_DETACH && !devices.empty())
        Stop(std::string(devices.begin()->first));
    return TRUE;
}
