// An open sound or film and how far it has played, which follows from the layer's clock alone. A thread of
// its own keeps compressed sound and the pictures in step with it. Times are microseconds.
#pragma once

#include <mmsystem.h>
#include <mutex>
#include <optional>

#include "platform/media/mixer.h"

namespace Layer {

class Playback {
public:
    enum Formats { wavesOnly, anyFormat };
    static MCIERROR Open(const std::string& path, Formats formats, std::unique_ptr<Playback>& opened);

    Playback(std::string name, std::shared_ptr<const Sound> wave, std::unique_ptr<Decoder> decoder);
    ~Playback();

    int64_t Length() const { return length; }
    int64_t Position() const;
    bool IsPlaying() const;

    void Play(bool loops = false); // from where it stands; at its end, from the beginning
    void Pause();
    void Resume(); // only what was paused
    void Seek(int64_t time); // and stops there

    // A film fills this much of the window from its corner on, and draws each new picture by itself.
    void ShowIn(HWND window, SIZE size);
    void Paint(HDC dc); // black without a picture

private:
    struct Course {
        int64_t from = 0, since = 0; // the position at that time of the clock
        enum { stopped, playing, paused } state = stopped;
        bool loops = false;
        VoiceId voice = 0;
    };

    int64_t PositionOf(const Course& course) const;
    Course CurrentCourse() const;
    void Steer(decltype(Course::state) state, int64_t from, bool loops);

    void Work();
    void FeedSound(const Course& course);
    void ShowPicture(int64_t time);

    const std::string name;
    const std::shared_ptr<const Sound> wave; // of an uncompressed wave file
    const std::unique_ptr<Decoder> decoder; // of any other file; used by the thread alone
    const int64_t length;

    HANDLE thread = nullptr, changed = nullptr;
    VoiceId fedVoice = 0;

    mutable std::mutex lock;
    Course course;
    bool isClosing = false;

    std::mutex pictureLock;
    HWND window = nullptr;
    SIZE size = {}, pictureSize = {};
    std::vector<uint32_t> pixels;
    int row = 0; // pixels; 0 without a picture
};

}
