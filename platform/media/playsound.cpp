// The two simple ways to make a sound. Each has one voice for the whole program.
#include <atomic>
#include <cmath>
#include <mmsystem.h>
#include <openfile.h>
#include <windows.h>

#include "platform/media/mixer.h"

using namespace Layer;

// A short soft tone that fades away.
static std::shared_ptr<const Sound> MakeBeep()
{
    constexpr int rate = 22050, length = rate / 5;
    constexpr double pitch = 880, loudness = 4000;
    auto beep = std::make_shared<Sound>(Sound { "beep", rate });
    for (int i = 0; i < length; i++) {
        auto sample = int16_t(loudness * (length - i) / length * std::sin(2 * M_PI * pitch * i / rate));
        beep->frames.push_back({ sample, sample });
    }
    return beep;
}

BOOL MessageBeep(UINT)
{
    static std::atomic<VoiceId> voice;
    StopVoice(voice.exchange(StartVoice(MakeBeep(), false)));
    return TRUE;
}

BOOL PlaySoundA(LPCSTR path, HMODULE, DWORD flags)
{
    static std::atomic<VoiceId> voice;
    StopVoice(voice.exchange(0));
    if (!path)
        return TRUE;
    std::shared_ptr<const Sound> sound = DecodeWave(path, ReadWholeFile(path).value_or(""));
    if (!sound)
        return !(flags & SND_NODEFAULT) && MessageBeep(0);

    bool returnsAtOnce = flags & SND_ASYNC;
    StopVoice(voice.exchange(StartVoice(sound, returnsAtOnce && flags & SND_LOOP)));
    if (!returnsAtOnce)
        Sleep(DWORD((sound->Duration() + 999) / 1000));
    return TRUE;
}
