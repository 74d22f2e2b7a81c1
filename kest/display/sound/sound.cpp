#include "kest/display/sound/sound.h"

#include "kest/components/dynamiclibrary.h"
#include "kest/components/print.h"

#include <mmsystem.h>
#include <utility>
#include <windows.h>

static struct : DynamicLibrary {
    IMPORTED(InitDX, int(HWND window, const char* folder));
    IMPORTED(PlayDXSound, int(const char* file, BOOL loop, int b, int c));
    IMPORTED(StopDXSound, int(const char* file));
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

int LoadSoundLibrary(const char* folder, HWND window)
{
    soundWindow = window;
    if (!tonegen.IsLoaded())
        tonegen.Load(Printed("%s\\tonegen.dll", folder).c_str());
    return 1;
}

int UnloadSoundLibrary()
{
    tonegen.Free();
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
