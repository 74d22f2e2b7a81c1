// lessonmedia FOLDER: the pictures, the sound and the film of the VOR lesson, which names them.
#include "tools/lessonmedia/clipfile.h"
#include "tools/lessonmedia/picturefiles.h"
#include "tools/lessonmedia/scenes.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

// Dots, dashes, and a blank between letters; at the pitch and the pace of a VOR.
static Clip Morse(std::string_view code)
{
    constexpr int dot = Clip::sampleRate / 8, ramp = Clip::sampleRate / 200;
    constexpr double pitch = 1020, loudness = 9000;
    Clip clip;
    clip.sound.resize(2 * dot);
    for (char sign : code) {
        const int length = sign == '-' ? 3 * dot : dot;
        for (int at = 0; at < length; at++) {
            const double level = sign == ' ' ? 0 : std::min({ at, length - at, ramp }) / double(ramp);
            clip.sound.push_back(
                int16_t(loudness * level * std::sin(2 * M_PI * pitch * at / Clip::sampleRate)));
        }
        clip.sound.resize(clip.sound.size() + dot);
    }
    return clip;
}

static void Make(const std::string& folder)
{
    WritePng(folder + "card.png", StationCard());
    WriteJpeg(folder + "card.jpg", StationCard());
    WritePng(folder + "aircraft.png", AircraftBadge());

    constexpr int needleFrames = 60;
    std::vector<Canvas> needle;
    for (int frame = 0; frame < needleFrames; frame++)
        needle.push_back(TurningNeedle(double(frame) / needleFrames));
    WriteGif(folder + "needle.gif", needle, 100);

    constexpr int passageFrames = 12;
    for (int frame = 0; frame < passageFrames; frame++)
        WritePng(
            folder + "passage" + std::to_string(frame + 1) + ".png", Passage(frame / (passageFrames - 1.0)));

    WritePng(folder + "slide1.png", TuningSlide());
    WritePng(folder + "slide2.png", CourseSlide());
    WritePng(folder + "slide3.png", FlyingSlide());

    const Clip oakland = Morse("--- .- -.-");
    WriteClip(folder + "ident.wav", oakland);
    WriteClip(folder + "ident.mp3", oakland);

    constexpr int filmFrames = 14 * Clip::frameRate;
    auto draw = [](int frame) { return Approach(frame / (filmFrames - 1.0)).Rgb(); };
    WriteClip(
        folder + "approach.avi", { .width = 640, .height = 480, .frameCount = filmFrames, .draw = draw });
}

int main(int count, char** arguments)
try {
    if (count != 2) {
        fputs("usage: lessonmedia FOLDER\n", stderr);
        return 2;
    }
    Make(arguments[1] + std::string("/"));
    return 0;
} catch (const std::exception& failure) {
    fprintf(stderr, "lessonmedia: %s\n", failure.what());
    return 1;
}
