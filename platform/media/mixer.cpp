#include "platform/media/mixer.h"

#include <SDL2/SDL_audio.h>
#include <SDL2/SDL_events.h>
#include <algorithm>
#include <deque>
#include <dlfcn.h>
#include <layersound.h>
#include <mutex>
#include <span>
#include <thread>
#include <utility>

#include "platform/base/clock.h"
#include "platform/desk/desk.h"

namespace Layer {

constexpr int64_t longestDelay = 5'000'000; // microseconds by which the output may lag behind the clock

struct Voice {
    VoiceId id;
    std::shared_ptr<const Sound> sound;
    int64_t endsAt; // never, for a loop
    int64_t heard = 0; // frames of the output
    std::deque<SoundFrames::value_type> fed; // decoded, not yet heard; such a voice's sound has only a name
};

struct Mixer {
    std::mutex lock;
    std::vector<Voice> voices;
    VoiceId lastId = 0;
    bool hasOutput = false; // or a thread is about to open it
};

// Never destroyed: the output's thread runs until the program has ended.
static Mixer& TheMixer()
{
    static Mixer& mixer = *new Mixer;
    return mixer;
}

// Adds the voice's next frame, interpolated between two of its sound's.
static void AddFrame(Voice& voice, int (&sum)[2])
{
    if (!voice.fed.empty()) {
        for (int side = 0; side < 2; side++)
            sum[side] += voice.fed.front()[side];
        voice.fed.pop_front();
        return;
    }
    const auto& frames = voice.sound->frames;
    int64_t place = voice.heard++ * voice.sound->rate;
    size_t index = size_t(place / outputRate);
    if (frames.empty() || (voice.endsAt != never && index >= frames.size()))
        return;
    const auto &before = frames[index % frames.size()], &after = frames[(index + 1) % frames.size()];
    for (int side = 0; side < 2; side++)
        sum[side] += int(before[side] + (after[side] - before[side]) * (place % outputRate) / outputRate);
}

static void Mix(void*, Uint8* buffer, int size)
{
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    for (auto& frame : std::span(reinterpret_cast<std::array<int16_t, 2>*>(buffer), size_t(size) / 4)) {
        int sum[2] = {};
        for (Voice& voice : mixer.voices)
            AddFrame(voice, sum);
        for (int side = 0; side < 2; side++)
            frame[side] = int16_t(std::clamp(sum[side], INT16_MIN, INT16_MAX));
    }
}

// A voice that has ended may still be heard.
static bool IsOver(const Voice& voice) { return voice.endsAt < ClockNow() - longestDelay; }

static bool LeavesOutput()
{
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    mixer.hasOutput = !std::ranges::all_of(mixer.voices, IsOver);
    return !mixer.hasOutput;
}

static void WriteNothing(const char*, int, const char*, int, const char*, ...) { }

// Without a sound card, the machine's library would write eight lines to the terminal for each sound.
static void QuietLibrary()
{
    void* library = dlopen("libasound.so.2", RTLD_NOW | RTLD_LOCAL);
    if (void* setWriter = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr)
        reinterpret_cast<int (*)(decltype(&WriteNothing))>(setWriter)(WriteNothing);
}

// Keeps the output open until it is lost or nothing has sounded for some seconds: then the machine's sound
// can sleep. The next sound opens it again.
static void HoldOutput()
{
    constexpr std::chrono::seconds pause { 5 };
    static std::mutex single; // the last output may still be closing
    std::lock_guard only(single);
    const SDL_AudioSpec wanted
        = { .freq = outputRate, .format = AUDIO_S16SYS, .channels = 2, .samples = 1024, .callback = Mix };
    bool isLeft = false;
    QuietLibrary();
    const bool isOpen = SDL_AudioInit(nullptr) == 0;
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE); // where SDL 3 is behind SDL 2, SDL_AudioInit turns them off
    if (isOpen) {
        const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        SDL_PauseAudioDevice(device, 0);
        while (SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING && !(isLeft = LeavesOutput()))
            std::this_thread::sleep_for(pause);
        SDL_AudioQuit();
    }
    if (std::lock_guard hold(TheMixer().lock); !isLeft)
        TheMixer().hasOutput = false;
}

// The output opens for somebody who can listen. That may take a while: the caller goes on meanwhile.
static VoiceId AddVoice(std::shared_ptr<const Sound> sound, int64_t endsAt, int64_t from)
{
    const bool isHeard = HasScreen() || getenv("SDL_AUDIODRIVER");
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    std::erase_if(mixer.voices, IsOver);
    mixer.voices.push_back({ ++mixer.lastId, std::move(sound), endsAt, from * outputRate / 1'000'000 });
    if (isHeard && !std::exchange(mixer.hasOutput, true))
        std::thread(HoldOutput).detach();
    return mixer.lastId;
}

VoiceId StartVoice(std::shared_ptr<const Sound> sound, bool loops, int64_t from)
{
    const int64_t endsAt = loops ? never : ClockNow() + sound->Duration() - from;
    return AddVoice(std::move(sound), endsAt, from);
}

VoiceId StartFedVoice(std::string name, int64_t endsAt)
{
    return AddVoice(std::make_shared<Sound>(Sound { std::move(name) }), endsAt, 0);
}

bool IsHungry(VoiceId id)
{
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    const auto voice = std::ranges::find(mixer.voices, id, &Voice::id);
    return voice != mixer.voices.end() && voice->fed.size() < outputRate;
}

void FeedVoice(VoiceId id, const SoundFrames& piece)
{
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    if (const auto voice = std::ranges::find(mixer.voices, id, &Voice::id); voice != mixer.voices.end())
        voice->fed.insert(voice->fed.end(), piece.begin(), piece.end());
}

void StopVoice(VoiceId id)
{
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    std::erase_if(mixer.voices, [&](const Voice& voice) { return voice.id == id; });
}

std::vector<std::string> SoundsPlaying()
{
    Mixer& mixer = TheMixer();
    std::lock_guard hold(mixer.lock);
    std::vector<std::string> names;
    for (const Voice& voice : mixer.voices) {
        if (voice.endsAt > ClockNow())
            names.push_back(voice.sound->name);
    }
    return names;
}

}
