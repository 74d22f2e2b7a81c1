// A picture as it was recorded: triangles, in runs of equal state.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Layer {

// Never changed once made, so a list that is drawn later still shows what was meant.
struct TextureTexels {
    int width, height;
    bool hasAlpha;
    std::vector<uint32_t> values; // 0xAARRGGBB, from t = 0 on
};

// Filters and wrap modes under OpenGL's own numbers, as the blend factors are.
struct Sampling {
    unsigned minify, magnify, wrapS, wrapT;

    bool operator==(const Sampling&) const = default;
};

struct ListVertex { // OpenGL reads it as it lies: painter.cpp names x, s and color, the others follow them
    float x, y; // -1 to 1 across the viewport
    float s, t; // without a texture, s is the distance from a smooth line's middle, in pixels
    float spreadS, spreadT; // how far apart the samples of a shrunk texture lie
    uint32_t color; // 0xAARRGGBB
};

enum class Shading { Plain, Textured, Shrunk }; // painter.cpp has the shaders in this order

struct Viewport {
    int x, y, width, height; // from the bottom left

    bool operator==(const Viewport&) const = default;
};

struct RunState {
    Viewport viewport;
    Shading shading;
    bool blends;
    unsigned sourceFactor, destinationFactor;
    Sampling sampling;

    bool operator==(const RunState&) const = default;
};

struct DrawRun {
    RunState state;
    std::shared_ptr<const TextureTexels> texture;
    int vertices;

    bool operator==(const DrawRun&) const = default;
};

struct DrawList {
    std::vector<ListVertex> vertices;
    std::vector<DrawRun> runs;

    void Clear();
    void Add(const RunState& state, const std::shared_ptr<const TextureTexels>& texture,
        std::initializer_list<ListVertex> corners);
    bool operator==(const DrawList& other) const;
};

}
