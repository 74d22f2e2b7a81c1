#include "tools/lessonmedia/clipfile.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <optional>
#include <stdexcept>

static void Check(int result, const char* what)
{
    if (result < 0)
        throw std::runtime_error(std::string("cannot ") + what);
}

template <typename Thing> static std::shared_ptr<Thing> Owned(Thing* thing, void (*release)(Thing**))
{
    return { thing, [=](Thing* owned) { release(&owned); } };
}

namespace {

// The sound or the pictures of a file.
class Track {
public:
    Track(AVFormatContext& file, const AVCodec* codec, const std::function<void(AVCodecContext&)>& describe)
        : coder(Owned(avcodec_alloc_context3(codec), avcodec_free_context))
        , file(file)
        , stream(avformat_new_stream(&file, nullptr))
    {
        Check(codec ? 0 : -1, "find the format's coder");
        describe(*coder);
        coder->flags |= AV_CODEC_FLAG_BITEXACT; // the same bytes in every build
        if (file.oformat->flags & AVFMT_GLOBALHEADER)
            coder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        Check(avcodec_open2(coder.get(), codec, nullptr), "open a coder");
        avcodec_parameters_from_context(stream->codecpar, coder.get());
        stream->time_base = coder->time_base;
    }

    // A null frame ends the track.
    void Write(const AVFrame* frame)
    {
        Check(avcodec_send_frame(coder.get(), frame), "code a frame");
        const auto packet = Owned(av_packet_alloc(), av_packet_free);
        while (avcodec_receive_packet(coder.get(), packet.get()) == 0) {
            av_packet_rescale_ts(packet.get(), coder->time_base, stream->time_base);
            packet->stream_index = stream->index;
            Check(av_interleaved_write_frame(&file, packet.get()), "write a frame");
        }
    }

    const std::shared_ptr<AVCodecContext> coder;

private:
    AVFormatContext& file;
    AVStream* const stream;
};

}

static void WritePictures(Track& track, const Clip& clip)
{
    const std::shared_ptr<SwsContext> converter(
        sws_getContext(clip.width, clip.height, AV_PIX_FMT_RGB24, clip.width, clip.height, AV_PIX_FMT_YUV420P,
            SWS_BILINEAR, nullptr, nullptr, nullptr),
        sws_freeContext);
    for (int index = 0; index < clip.frameCount; index++) {
        const auto frame = Owned(av_frame_alloc(), av_frame_free);
        frame->format = AV_PIX_FMT_YUV420P;
        frame->width = clip.width;
        frame->height = clip.height;
        frame->pts = index;
        frame->quality = track.coder->global_quality;
        Check(av_frame_get_buffer(frame.get(), 0), "make a frame");
        std::vector<uint8_t> rgb = clip.draw(index);
        rgb.resize(rgb.size() + AV_INPUT_BUFFER_PADDING_SIZE);
        const uint8_t* const planes[4] = { rgb.data() };
        const int strides[4] = { clip.width * 3 };
        sws_scale(converter.get(), planes, strides, 0, clip.height, frame->data, frame->linesize);
        track.Write(frame.get());
    }
    track.Write(nullptr);
}

static void WriteSound(Track& track, const Clip& clip)
{
    AVCodecContext& coder = *track.coder;
    SwrContext* made = nullptr;
    swr_alloc_set_opts2(&made, &coder.ch_layout, coder.sample_fmt, Clip::sampleRate, &coder.ch_layout,
        AV_SAMPLE_FMT_S16, Clip::sampleRate, 0, nullptr);
    const auto converter = Owned(made, swr_free);
    Check(swr_init(made), "convert the sound");
    const int size = coder.frame_size ? coder.frame_size : Clip::sampleRate / 100;
    std::vector<int16_t> sound = clip.sound;
    sound.resize((sound.size() + size - 1) / size * size);
    for (size_t at = 0; at < sound.size(); at += size) {
        const auto frame = Owned(av_frame_alloc(), av_frame_free);
        frame->format = coder.sample_fmt;
        frame->ch_layout = coder.ch_layout;
        frame->nb_samples = size;
        frame->pts = int64_t(at);
        Check(av_frame_get_buffer(frame.get(), 0), "make a frame");
        const auto* samples = reinterpret_cast<const uint8_t*>(&sound[at]);
        swr_convert(made, frame->data, size, &samples, size);
        track.Write(frame.get());
    }
    track.Write(nullptr);
}

// The codec's preferred format.
static AVSampleFormat SampleFormatOf(const AVCodec& codec)
{
#if LIBAVCODEC_VERSION_MAJOR < 62 // of Debian 12 and 13
    return codec.sample_fmts[0];
#else
    const void* formats = nullptr;
    avcodec_get_supported_config(nullptr, &codec, AV_CODEC_CONFIG_SAMPLE_FORMAT, 0, &formats, nullptr);
    return formats ? *static_cast<const AVSampleFormat*>(formats) : AV_SAMPLE_FMT_S16;
#endif
}

void WriteClip(const std::string& path, const Clip& clip, const char* soundCoder)
{
    av_log_set_level(AV_LOG_ERROR);
    AVFormatContext* file = nullptr;
    Check(avformat_alloc_output_context2(&file, nullptr, nullptr, path.c_str()), "tell the format");
    const std::shared_ptr<AVFormatContext> owner(file, avformat_free_context);
    file->flags |= AVFMT_FLAG_BITEXACT;
    file->max_interleave_delta = 0; // one track is written after the other

    std::optional<Track> pictures, sound;
    if (clip.frameCount > 0) {
        pictures.emplace(*file, avcodec_find_encoder(file->oformat->video_codec), [&](AVCodecContext& coder) {
            coder.width = clip.width;
            coder.height = clip.height;
            coder.pix_fmt = AV_PIX_FMT_YUV420P;
            coder.time_base = { 1, Clip::frameRate };
            coder.gop_size = Clip::frameRate;
            coder.flags |= AV_CODEC_FLAG_QSCALE;
            coder.global_quality = 2 * FF_QP2LAMBDA; // lettering stays sharp
        });
    }
    if (!clip.sound.empty()) {
        const AVCodec* codec = soundCoder ? avcodec_find_encoder_by_name(soundCoder)
                                          : avcodec_find_encoder(file->oformat->audio_codec);
        sound.emplace(*file, codec, [&](AVCodecContext& coder) {
            av_channel_layout_default(&coder.ch_layout, 1);
            coder.sample_fmt = SampleFormatOf(*codec);
            coder.sample_rate = Clip::sampleRate;
            coder.time_base = { 1, Clip::sampleRate };
            coder.bit_rate = 64'000;
        });
    }

    Check(avio_open(&file->pb, ("file:" + path).c_str(), AVIO_FLAG_WRITE), "create the file");
    Check(avformat_write_header(file, nullptr), "begin the file");
    if (pictures)
        WritePictures(*pictures, clip);
    if (sound)
        WriteSound(*sound, clip);
    Check(av_write_trailer(file), "end the file");
    Check(avio_closep(&file->pb), "close the file");
}
