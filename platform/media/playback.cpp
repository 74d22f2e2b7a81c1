#include "platform/media/playback.h"

#include <algorithm>
#include <dlfcn.h>
#include <openfile.h>
#include <sys/stat.h>
#include <utility>
#include <windows.h>

#include "platform/base/clock.h"

namespace Layer {

// The module lies beside the layer, and stays once it is loaded. Null without it, or without its libraries.
static OpenDecoderFunction* FindCodecs()
{
    Dl_info layer;
    dladdr(reinterpret_cast<void*>(FindCodecs), &layer);
    const std::string own = layer.dli_fname, path = own.substr(0, own.rfind('/') + 1) + "codecs.dll";
    void* module = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
    return module ? reinterpret_cast<OpenDecoderFunction*>(dlsym(module, "OpenDecoder")) : nullptr;
}

static bool BeginsAsWave(FILE* file)
{
    char head[12];
    return IsWave({ head, fread(head, 1, sizeof head, file) });
}

MCIERROR Playback::Open(const std::string& path, Formats formats, std::unique_ptr<Playback>& opened)
{
    const std::string native = NativePath(path);
    struct stat status;
    const bool isFile = stat(native.c_str(), &status) == 0 && S_ISREG(status.st_mode);
    const FilePointer file = isFile ? OpenFilePath(path, "rb") : nullptr;
    if (!file)
        return MCIERR_FILE_NOT_FOUND;
    const bool isWave = BeginsAsWave(file.get());
    if (!isWave && formats == wavesOnly)
        return MCIERR_INVALID_FILE;

    std::shared_ptr<const Sound> wave = isWave ? DecodeWave(path, ReadWholeFile(path).value_or("")) : nullptr;
    std::unique_ptr<Decoder> decoder;
    if (!wave) {
        OpenDecoderFunction* openDecoder = FindCodecs();
        if (!openDecoder)
            return MCIERR_CANNOT_LOAD_DRIVER;
        decoder.reset(openDecoder(native.c_str()));
        if (!decoder)
            return MCIERR_INVALID_FILE;
    }
    opened = std::make_unique<Playback>(path, std::move(wave), std::move(decoder));
    return 0;
}

Playback::Playback(std::string name, std::shared_ptr<const Sound> whole, std::unique_ptr<Decoder> packed)
    : name(std::move(name))
    , wave(std::move(whole))
    , decoder(std::move(packed))
    , length(wave ? wave->Duration() : decoder->Length())
{
    if (!decoder)
        return;
    changed = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    auto work = [](LPVOID self) { return static_cast<Playback*>(self)->Work(), DWORD(0); };
    thread = CreateThread(nullptr, 0, work, this, 0, nullptr);
}

Playback::~Playback()
{
    StopVoice(CurrentCourse().voice);
    if (!decoder)
        return;
    {
        std::lock_guard hold(lock);
        isClosing = true;
    }
    SetEvent(changed);
    WaitForSingleObject(thread, INFINITE);
    CloseHandle(thread);
    CloseHandle(changed);
}

Playback::Course Playback::CurrentCourse() const
{
    std::lock_guard hold(lock);
    return course;
}

int64_t Playback::PositionOf(const Course& now) const
{
    const int64_t position = now.from + (now.state == Course::playing ? ClockNow() - now.since : 0);
    return now.loops && length > 0 ? position % length : std::min(position, length);
}

int64_t Playback::Position() const { return PositionOf(CurrentCourse()); }

bool Playback::IsPlaying() const
{
    const Course now = CurrentCourse();
    return now.state == Course::playing && PositionOf(now) < length;
}

void Playback::Play(bool loops)
{
    const int64_t position = Position();
    Steer(Course::playing, position < length ? position : 0, loops);
}

void Playback::Pause()
{
    if (IsPlaying())
        Steer(Course::paused, Position(), CurrentCourse().loops);
}

void Playback::Resume()
{
    if (const Course now = CurrentCourse(); now.state == Course::paused)
        Steer(Course::playing, now.from, now.loops);
}

void Playback::Seek(int64_t time) { Steer(Course::stopped, std::clamp<int64_t>(time, 0, length), false); }

void Playback::Steer(decltype(Course::state) state, int64_t from, bool loops)
{
    {
        std::lock_guard hold(lock);
        StopVoice(course.voice);
        course = { from, ClockNow(), state, loops };
        if (state == Course::playing && wave)
            course.voice = StartVoice(wave, loops, from);
        else if (state == Course::playing && decoder->HasSound())
            course.voice = StartFedVoice(name, loops ? never : course.since + length - from);
    }
    if (decoder)
        SetEvent(changed);
}

void Playback::Work()
{
    constexpr int64_t feedingPeriod = 200'000;
    for (;;) {
        std::unique_lock hold(lock);
        if (isClosing)
            return;
        const Course now = course;
        hold.unlock();

        if (now.voice)
            FeedSound(now);
        int64_t wait = feedingPeriod;
        const int64_t time = PositionOf(now);
        if (decoder->HasPictures()) {
            ShowPicture(time);
            wait = std::clamp<int64_t>(decoder->NextPictureTime() - PositionOf(now), 0, wait);
        }
        const bool goesOn = now.state == Course::playing && time < length;
        WaitForSingleObject(changed, goesOn ? DWORD((wait + 999) / 1000) : INFINITE);
    }
}

void Playback::FeedSound(const Course& now)
{
    if (std::exchange(fedVoice, now.voice) != now.voice)
        decoder->SeekSound(now.from);
    SoundFrames piece;
    while (IsHungry(now.voice)) {
        if (!decoder->ReadSound(piece)) {
            if (now.loops)
                decoder->SeekSound(0);
            return;
        }
        FeedVoice(now.voice, piece);
    }
}

void Playback::ShowIn(HWND target, SIZE wanted)
{
    {
        std::lock_guard hold(pictureLock);
        window = target;
        size = wanted;
    }
    if (decoder)
        SetEvent(changed);
}

void Playback::ShowPicture(int64_t time)
{
    constexpr LONG largest = 2560; // a larger window stretches it further
    const bool hasTurned = decoder->TurnTo(time);
    std::unique_lock hold(pictureLock);
    const SIZE wanted = { std::min(size.cx, largest), std::min(size.cy, largest) };
    if (!hasTurned && wanted.cx == pictureSize.cx && wanted.cy == pictureSize.cy)
        return;
    pictureSize = wanted;
    row = wanted.cx > 0 && wanted.cy > 0 ? decoder->DrawPicture(pixels, wanted.cx, wanted.cy) : 0;
    const HWND target = window;
    hold.unlock();
    if (const HDC dc = target ? GetDC(target) : nullptr) {
        Paint(dc);
        ReleaseDC(target, dc);
    }
}

void Playback::Paint(HDC dc)
{
    std::lock_guard hold(pictureLock);
    if (row == 0) {
        PatBlt(dc, 0, 0, size.cx, size.cy, BLACKNESS);
        return;
    }
    const BITMAPINFO picture = { { sizeof(BITMAPINFOHEADER), row, -pictureSize.cy, 1, 32, BI_RGB } };
    SetStretchBltMode(dc, COLORONCOLOR);
    StretchDIBits(dc, 0, 0, size.cx, size.cy, 0, 0, pictureSize.cx, pictureSize.cy, pixels.data(), &picture,
        DIB_RGB_COLORS, SRCCOPY);
}

}
