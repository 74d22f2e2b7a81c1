// testclips FOLDER: three seconds in each format. They sound at 400, 800 and 1200 Hz, at half of the greatest
// loudness; the films are red, green and blue, with a white top left quarter.
#include "tools/lessonmedia/clipfile.h"

#include <cmath>

constexpr int seconds = 3, width = 80, height = 64;

static std::vector<uint8_t> Draw(int frame)
{
    std::vector<uint8_t> rgb;
    for (int at = 0; at < width * height * 3; at++) {
        const bool isWhite = at / 3 % width < width / 2 && at / 3 / width < height / 2;
        rgb.push_back(isWhite || at % 3 == frame / Clip::frameRate ? 255 : 0);
    }
    return rgb;
}

int main(int, char** arguments)
{
    const std::string folder = arguments[1];
    Clip sound;
    for (int at = 0; at < seconds * Clip::sampleRate; at++) {
        const int pitch = 400 * (1 + at / Clip::sampleRate);
        sound.sound.push_back(int16_t(16384 * std::sin(2 * M_PI * pitch * at / Clip::sampleRate)));
    }
    for (const char* name : { "/sound.mp2", "/sound.mp3", "/sound.wma" })
        WriteClip(folder + name, sound);
    WriteClip(folder + "/sound.wav", sound, "adpcm_ima_wav");
    for (const char* name : { "/film.mpg", "/film.wmv", "/film.avi" })
        WriteClip(folder + name, { sound.sound, width, height, seconds * Clip::frameRate, Draw });
}
