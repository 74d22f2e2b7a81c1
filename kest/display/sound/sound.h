// The display's sounds: through the library "tonegen" where it can be loaded, else through the system.
#pragma once

#include <windef.h>

enum SoundMethod { SoundByWavePlayback = 0, SoundByWaveDevice = 1 }; // without the library

int LoadSoundLibrary(const char* folder, HWND window); // 1, also when there is none
int UnloadSoundLibrary();

int InitSound(const char* folder, int flag, int method);
// Names come without ".wav"; b and c are for the library. Anything but 0 is success.
int PlaySoundFile(const char* name, bool loop, int b, int c);
int StopSoundFile(const char* name);

// The real display's eight sound channels; a desktop has none to start or stop.
class SoundManager {
public:
    virtual ~SoundManager();
    void StopChannel(int) { }

private:
    bool channelsInUse[8] = {};
};

extern SoundManager soundManager;
