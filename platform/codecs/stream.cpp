#include "platform/codecs/stream.h"

#include <algorithm>

#include "platform/media/decoder.h"

namespace Layer {

// Another format could be a play list that opens other files, or addresses.
constexpr const char* formats = "wav,mp3,asf,avi,mpeg,mpegvideo";
constexpr int64_t mostPixels = 4096 * 2304;
constexpr int64_t longestGap = 60 * AV_TIME_BASE; // a time stamp that leaps further is damaged

std::unique_ptr<Stream> Stream::Open(const std::string& path, AVMediaType type)
{
    auto stream = std::make_unique<Stream>();
    stream->path = path;
    if (!stream->OpenFile() || !stream->OpenCoder(type))
        return nullptr;
    stream->Measure();
    stream->Seek(0);
    return stream->length > 0 ? std::move(stream) : nullptr;
}

bool Stream::OpenFile()
{
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    av_dict_set(&options, "format_whitelist", formats, 0);
    AVFormatContext* opened = nullptr;
    avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, &options);
    av_dict_free(&options);
    file.reset(opened);
    return file && avformat_find_stream_info(opened, nullptr) >= 0;
}

bool Stream::OpenCoder(AVMediaType type)
{
    const AVCodec* codec = nullptr;
    index = av_find_best_stream(file.get(), type, -1, -1, &codec, 0);
    if (index < 0 || file->streams[index]->disposition & AV_DISPOSITION_ATTACHED_PIC) // an album's cover
        return false;
    AVStream* stream = file->streams[index];
    if (stream->codecpar->sample_rate > highestRate)
        return false;
    tick = stream->time_base;
    start = file->start_time == AV_NOPTS_VALUE ? 0 : file->start_time;
    if (const AVRational rate = av_guess_frame_rate(file.get(), stream, nullptr);
        rate.num > 0 && rate.den > 0)
        frameTime = std::min(av_rescale(AV_TIME_BASE, rate.den, rate.num), longestGap);

    coder.reset(avcodec_alloc_context3(codec));
    if (!coder || avcodec_parameters_to_context(coder.get(), stream->codecpar) < 0)
        return false;
    coder->pkt_timebase = tick;
    coder->max_pixels = mostPixels;
    return avcodec_open2(coder.get(), codec, nullptr) == 0;
}

// A header's length is often a guess, and wrong in a file that was cut short: only the last time stamps
// count. Sound is read from the start: some formats count its time from where reading begins.
void Stream::Measure()
{
    constexpr int64_t longFilm = 60 * AV_TIME_BASE, lastPart = 10 * AV_TIME_BASE;
    const int64_t promised = file->duration;
    if (coder->codec_type == AVMEDIA_TYPE_VIDEO && promised != AV_NOPTS_VALUE && promised > longFilm) {
        const int64_t stamp = av_rescale_q(av_sat_add64(start, promised - lastPart), AV_TIME_BASE_Q, tick);
        if (av_seek_frame(file.get(), index, stamp, AVSEEK_FLAG_BACKWARD) >= 0)
            length = promised - lastPart;
    }
    const int64_t assumed = length;
    MeasureRest();
    if (assumed == 0 || length > assumed)
        return;
    length = 0; // the end isn't there
    OpenFile();
    MeasureRest();
}

void Stream::MeasureRest()
{
    while (const Packet packet = ReadPacket()) {
        const int64_t lasts = packet->duration > 0 ? Microseconds(packet->duration) : frameTime;
        const int64_t time = TimeOf(packet->pts == AV_NOPTS_VALUE ? packet->dts : packet->pts, length);
        length = std::max(length, time + std::clamp<int64_t>(lasts, 0, longestGap));
    }
}

int64_t Stream::Microseconds(int64_t ticks) const { return av_rescale_q(ticks, tick, AV_TIME_BASE_Q); }

int64_t Stream::TimeOf(int64_t stamp, int64_t expected) const
{
    const int64_t time = av_sat_sub64(Microseconds(stamp), start);
    const bool isPlausible = stamp != AV_NOPTS_VALUE && time > -longestGap && time < expected + longestGap;
    return isPlausible ? time : expected;
}

void Stream::Seek(int64_t time)
{
    constexpr int64_t lead = AV_TIME_BASE; // not every format stops at a key frame
    readUntil = time - lead;
    const int64_t stamp = av_rescale_q(av_sat_add64(start, readUntil), AV_TIME_BASE_Q, tick);
    const bool maySeek = readUntil > 0 && file && index < int(file->nb_streams);
    if (!maySeek || av_seek_frame(file.get(), index, stamp, AVSEEK_FLAG_BACKWARD) < 0) {
        readUntil = 0;
        OpenFile(); // the one way to the very beginning that all formats have
    }
    avcodec_flush_buffers(coder.get());
}

Stream::Packet Stream::ReadPacket()
{
    Packet packet(av_packet_alloc());
    while (file && packet && av_read_frame(file.get(), packet.get()) >= 0) {
        if (packet->stream_index == index)
            return packet;
        av_packet_unref(packet.get());
    }
    return nullptr;
}

Frame Stream::Read()
{
    Frame frame(av_frame_alloc());
    for (bool isAtEnd = false; avcodec_receive_frame(coder.get(), frame.get()) < 0;) {
        if (isAtEnd)
            return nullptr;
        const Packet packet = ReadPacket();
        isAtEnd = !packet;
        avcodec_send_packet(coder.get(), packet.get()); // null makes the decoder give what it has held back
    }
    frame->pts = TimeOf(frame->best_effort_timestamp, readUntil);
    const int64_t lasts = frame->sample_rate > 0
        ? av_rescale(frame->nb_samples, AV_TIME_BASE, frame->sample_rate)
        : frameTime;
    readUntil = frame->pts + lasts;
    return frame;
}

}
