// What a rendering context remembers. It draws nothing: it records.
#pragma once

#include <GL/gl.h>
#include <array>
#include <map>

#include "platform/gl/drawlist.h"

namespace Layer {

// A matrix that only scales and shifts; callers never rotate.
struct Stretch {
    float scaleX = 1, scaleY = 1, shiftX = 0, shiftY = 0;

    Stretch After(const Stretch& first) const
    {
        return { scaleX * first.scaleX, scaleY * first.scaleY, scaleX * first.shiftX + shiftX,
            scaleY * first.shiftY + shiftY };
    }
};

struct Texture {
    std::shared_ptr<const TextureTexels> texels;
    bool hasMipmaps = false;
    Sampling sampling = { GL_NEAREST_MIPMAP_LINEAR, GL_LINEAR, GL_REPEAT, GL_REPEAT };

    // A texture without the mipmaps that its filter needs counts as none.
    bool IsComplete() const
    {
        return texels && (hasMipmaps || sampling.minify == GL_LINEAR || sampling.minify == GL_NEAREST);
    }
};

struct GlContext {
    bool isCurrent = false, wasCurrent = false;

    Viewport viewport = {};
    Stretch projection, modelView;
    Stretch* matrix = &modelView;

    bool blends = false, isTextured = false, smoothsLines = false;
    GLenum sourceFactor = GL_ONE, destinationFactor = GL_ZERO, environment = GL_MODULATE;
    std::map<GLuint, Texture> textures;
    Texture* bound = &textures[0];

    // The primitive under way.
    size_t cornersNeeded = 0, cornersGiven = 0;
    std::array<ListVertex, 3> corners;
    ListVertex next = { .color = 0xFFFFFFFF };

    DrawList list;
};

extern thread_local GlContext* currentGl;

}
