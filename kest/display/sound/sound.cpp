#include "kest/display/sound/sound.h"

#include "kest/components/print.h"

#include <mmsystem.h>
#include <utility>
#include <windows.h>

static struct {
    HMODULE handle = nullptr;
    int (*InitDX)(HWND window, const char* folder) = nullptr;
    int (*PlayDXSound)(const char* file, BOOL loop, int b, int c) = nullptr;
    int (*StopDXSound)(const char* file) = nullptr;
} tonegen;

static HWND soundWindow;
static std::string soundFolder;
static int soundMethod = SoundByWavePlayback;
static MCIDEVICEID waveDevice;

SoundManager soundManager;

SoundManager::~SoundManager()
{
    for (int channel = 0; channel < int(std::size(channelsInUse)); channel++) {
        if (channelsInUse[channel])
            StopChannel(channel);
    }
}

template <typename Function> static void Bind(Function*& function, const char* name)
{
    function = reinterpret_cast<Function*>(GetProcAddress(tonegen.handle, name));
}

int LoadSoundLibrary(const char* folder, HWND window)
{
    soundWindow = window;
    if (tonegen.handle)
        return 1;
    tonegen.handle = LoadLibraryA(Printed("%s\\tonegen.dll", folder).c_str());
    if (tonegen.handle) {
        Bind(tonegen.InitDX, "InitDX");
        Bind(tonegen.PlayDXSound, "PlayDXSound");
        Bind(tonegen.StopDXSound, "StopDXSound");
    }
    return 1;
}

int UnloadSoundLibrary()
{
    if (tonegen.handle)
        FreeLibrary(tonegen.handle);
    tonegen = {};
    return 1;
}

int InitSound(const char* folder, int, int method)
{
    if (tonegen.InitDX)
        return tonegen.InitDX(soundWindow, folder);
    soundFolder = folder;
    return soundMethod = method;
}

// The device gets the name as it is, without folder or extension.
static int PlayOnWaveDevice(const char* name)
{
    if (waveDevice)
        mciSendCommandA(std::exchange(waveDevice, 0), MCI_CLOSE, 0, 0);
    MCI_OPEN_PARMSA open { .lpstrDeviceType = "waveaudio", .lpstrElementName = name };
    if (mciSendCommandA(0, MCI_OPEN, MCI_OPEN_TYPE | MCI_OPEN_ELEMENT, DWORD_PTR(&open)) != 0)
        return 0;
    waveDevice = open.wDeviceID;
    mciSendCommandA(waveDevice, MCI_PLAY, 0, 0);
    return 1;
}

int PlaySoundFile(const char* name, bool loop, int b, int c)
{
    const std::string file = Printed("%s.wav", name);
    if (tonegen.PlayDXSound)
        return tonegen.PlayDXSound(file.c_str(), loop, b, c);
    if (soundMethod == SoundByWavePlayback) {
        DWORD flags = SND_FILENAME | SND_ASYNC | SND_NODEFAULT | (loop ? SND_LOOP : 0);
        return PlaySoundA((soundFolder + "\\" + file).c_str(), nullptr, flags);
    }
    return soundMethod == SoundByWaveDevice ? PlayOnWaveDevice(name) : 0;
}

int StopSoundFile(const char* name)
{
    if (tonegen.StopDXSound)
        return tonegen.StopDXSound(Printed("%s.wav", name).c_str());
    if (soundMethod == SoundByWavePlayback)
        return PlaySoundA(nullptr, nullptr, SND_SYNC);
    return soundMethod == SoundByWaveDevice;
}
