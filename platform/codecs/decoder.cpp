#include "platform/media/decoder.h"

extern "C" {
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <utility>

#include "platform/base/clock.h"
#include "platform/codecs/stream.h"

namespace Layer {

class FileDecoder : public Decoder {
public:
    explicit FileDecoder(const char* path)
        : sound(Stream::Open(path, AVMEDIA_TYPE_AUDIO))
        , pictures(Stream::Open(path, AVMEDIA_TYPE_VIDEO))
    {
    }
    ~FileDecoder() override { sws_freeContext(scaler); }

    int64_t Length() const override
    {
        return std::max(sound ? sound->Length() : 0, pictures ? pictures->Length() : 0);
    }
    bool HasSound() const override { return sound != nullptr; }
    bool HasPictures() const override { return pictures != nullptr; }

    void SeekSound(int64_t time) override
    {
        sound->Seek(time);
        swr_close(resampler.get());
        soundFrom = time;
    }

    bool ReadSound(SoundFrames& piece) override
    {
        const Frame frame = sound->Read();
        if (!frame)
            return false;
        Resample(*frame, piece);
        if (soundFrom != never)
            Align(piece, frame->pts);
        return true;
    }

    bool TurnTo(int64_t time) override
    {
        constexpr int64_t farAhead = 2 * AV_TIME_BASE;
        if (time < turnedTo || (next && time - next->pts > farAhead)) {
            if (turnedTo != never || time > farAhead)
                pictures->Seek(time);
            shown.reset();
            next = pictures->Read();
        }
        turnedTo = time;
        bool hasTurned = false;
        for (; next && (!shown || next->pts <= time); hasTurned = true)
            shown = std::exchange(next, pictures->Read());
        return hasTurned;
    }

    int64_t NextPictureTime() const override { return next ? next->pts : never; }

    int DrawPicture(std::vector<uint32_t>& pixels, int width, int height) override
    {
        if (!shown)
            return 0;
        scaler = sws_getCachedContext(scaler, shown->width, shown->height, AVPixelFormat(shown->format),
            width, height, AV_PIX_FMT_BGR0, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!scaler)
            return 0;
        KeepColors();
        const int row = FFALIGN(width, 16); // the scaler writes whole blocks
        pixels.resize(size_t(row) * (height + 1));
        uint8_t* const planes[4] = { reinterpret_cast<uint8_t*>(pixels.data()) };
        const int strides[4] = { row * 4 };
        sws_scale(scaler, shown->data, shown->linesize, 0, shown->height, planes, strides);
        return row;
    }

private:
    // High definition has its own colour matrix (BT.709), also where the file doesn't say so.
    void KeepColors()
    {
        constexpr int high = 720;
        const bool isHigh = shown->colorspace == AVCOL_SPC_BT709
            || (shown->colorspace == AVCOL_SPC_UNSPECIFIED && shown->height >= high);
        int *from, *to, fromFull, toFull, brightness, contrast, saturation;
        if (sws_getColorspaceDetails(
                scaler, &from, &fromFull, &to, &toFull, &brightness, &contrast, &saturation)
            >= 0)
            sws_setColorspaceDetails(scaler, sws_getCoefficients(isHigh ? SWS_CS_ITU709 : SWS_CS_ITU601),
                fromFull, to, toFull, brightness, contrast, saturation);
    }

    void Resample(AVFrame& from, SoundFrames& piece)
    {
        constexpr int lowestRate = 1000; // below it a few bytes would become hours
        piece.clear();
        if (from.sample_rate < lowestRate || from.sample_rate > highestRate)
            return;
        if (from.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
            av_channel_layout_default(&from.ch_layout, from.ch_layout.nb_channels);
        const Frame to(av_frame_alloc());
        const bool isMono
            = from.ch_layout.nb_channels == 1; // mixed to two, it would lose a third of its strength
        av_channel_layout_default(&to->ch_layout, isMono ? 1 : 2);
        to->sample_rate = outputRate;
        to->format = AV_SAMPLE_FMT_S16;
        if (swr_convert_frame(resampler.get(), to.get(), &from) < 0) {
            swr_close(resampler.get()); // the format has changed: the next frame sets it anew
            return;
        }
        const auto* samples = reinterpret_cast<const int16_t*>(to->data[0]);
        for (int frame = 0; frame < to->nb_samples; frame++, samples += isMono ? 1 : 2)
            piece.push_back({ samples[0], samples[isMono ? 0 : 1] });
    }

    // Makes the sound begin exactly where it was asked for, in step with the pictures.
    void Align(SoundFrames& piece, int64_t time)
    {
        const int64_t late = av_rescale(time - soundFrom, outputRate, AV_TIME_BASE);
        if (late > 0)
            piece.insert(piece.begin(), size_t(late), {});
        else
            piece.erase(piece.begin(), piece.begin() + std::min<int64_t>(-late, std::ssize(piece)));
        if (!piece.empty())
            soundFrom = never;
    }

    const std::unique_ptr<Stream> sound, pictures;

    const Owned<SwrContext, swr_free> resampler { swr_alloc() };
    int64_t soundFrom = never; // the time asked for, until the sound has got there

    SwsContext* scaler = nullptr;
    Frame shown, next;
    int64_t turnedTo = never;
};

}

extern "C" __attribute__((visibility("default"))) Layer::Decoder* OpenDecoder(const char* nativePath)
{
    [[maybe_unused]] static const bool isQuiet = (av_log_set_level(AV_LOG_QUIET), true);
    auto decoder = std::make_unique<Layer::FileDecoder>(nativePath);
    return decoder->Length() > 0 ? decoder.release() : nullptr;
}
