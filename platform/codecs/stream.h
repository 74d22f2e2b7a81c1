// The sound or the pictures of a file. Each reads the file for itself, so neither waits for the other.
#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <memory>
#include <string>

namespace Layer {

template <typename Thing, void (*release)(Thing**)> struct Releaser {
    void operator()(Thing* thing) const { release(&thing); }
};
template <typename Thing, void (*release)(Thing**)>
using Owned = std::unique_ptr<Thing, Releaser<Thing, release>>;
using Frame = Owned<AVFrame, av_frame_free>;

// Times are microseconds from the file's start.
class Stream {
public:
    static std::unique_ptr<Stream> Open(const std::string& path, AVMediaType type); // null if there is none

    int64_t Length() const { return length; }
    void Seek(int64_t time); // to some place before that time
    Frame Read(); // with its time as pts; null at the end

private:
    using Packet = Owned<AVPacket, av_packet_free>;

    bool OpenFile();
    bool OpenCoder(AVMediaType type);
    void Measure();
    void MeasureRest();
    Packet ReadPacket();
    int64_t Microseconds(int64_t ticks) const;
    int64_t TimeOf(int64_t stamp, int64_t expected) const;

    std::string path;
    Owned<AVFormatContext, avformat_close_input> file;
    Owned<AVCodecContext, avcodec_free_context> coder;
    int index = -1;
    AVRational tick = {};
    int64_t start = 0, length = 0;
    int64_t frameTime = 0; // how long a picture without a duration stays
    int64_t readUntil = 0;
};

}
