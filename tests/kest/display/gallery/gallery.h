// A file in scenes/ adds its pictures to the gallery with one static Scenes object.
#pragma once

#include "tests/kest/display/gallery/instruments.h"

struct Scene {
    std::string name; // of the picture's file
    std::function<void(Instruments&)> arrange; // the picture is of the next frame
    Aircraft aircraft;
    // In the place of those two, for a scene that needs more of the display than its instruments.
    std::function<bool(int width, int height, const std::string& pngPath)> takeAlone;
};

struct Scenes {
    Scenes(std::initializer_list<Scene> scenes);
};
