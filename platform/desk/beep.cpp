#include <SDL2/SDL_audio.h>
#include <cmath>
#include <thread>
#include <vector>
#include <winuser.h>

#include "platform/desk/desk.h"

namespace Layer {

// A short soft tone that fades away. Where the machine has no sound nothing is heard.
static void PlayTone()
{
    constexpr int rate = 22050, length = rate / 5;
    constexpr double pitch = 880, loudness = 4000;
    const SDL_AudioSpec wanted = { .freq = rate, .format = AUDIO_S16SYS, .channels = 1, .samples = 1024 };
    static const SDL_AudioDeviceID device
        = SDL_AudioInit(nullptr) == 0 ? SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0) : 0;
    std::vector<int16_t> tone;
    for (int i = 0; i < length; i++)
        tone.push_back(int16_t(loudness * (length - i) / length * std::sin(2 * M_PI * pitch * i / rate)));
    SDL_ClearQueuedAudio(device);
    SDL_QueueAudio(device, tone.data(), uint32_t(tone.size() * sizeof tone[0]));
    SDL_PauseAudioDevice(device, 0);
}

}

// Opening the device may take a while: the caller goes on meanwhile.
BOOL MessageBeep(UINT)
{
    if (Layer::HasScreen())
        std::thread(Layer::PlayTone).detach();
    return TRUE;
}
