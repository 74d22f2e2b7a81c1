// Compressed sound and film, read by the module "codecs.dll". Times are microseconds from the file's start.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace Layer {

constexpr int outputRate = 44100; // frames a second
constexpr int highestRate = 384'000; // that a file may have
using SoundFrames = std::vector<std::array<int16_t, 2>>; // left and right

// For one thread at a time. Damaged parts are passed over.
class Decoder {
public:
    virtual ~Decoder() = default;

    virtual int64_t Length() const = 0; // of what the file really holds
    virtual bool HasSound() const = 0;
    virtual bool HasPictures() const = 0;

    virtual void SeekSound(int64_t time) = 0;
    virtual bool ReadSound(SoundFrames& piece) = 0; // the next one, at the output's rate; false at the end

    virtual bool TurnTo(int64_t time) = 0; // to the picture of that moment; true when it is another one
    virtual int64_t NextPictureTime() const = 0; // the constant `never` after the last
    // Stretched, with 0x00RRGGBB from the top left. Gives the pixels of a row, or 0 without a picture.
    virtual int DrawPicture(std::vector<uint32_t>& pixels, int width, int height) = 0;
};

// The module's one export; the caller owns what it gives. Null for a file that holds neither sound nor film.
using OpenDecoderFunction = Decoder*(const char* nativePath);

}
