// A file in scenes/ adds its pictures to the gallery with one static Scenes object.
#pragma once

#include "tests/kest/display/gallery/instruments.h"

struct Scene {
    std::string name; // of the picture's file
    std::function<void(Instruments&)> arrange; // the picture is of the next frame
    Aircraft aircraft;
};

struct Scenes {
    Scenes(std::initializer_list<Scene> scenes);
};
