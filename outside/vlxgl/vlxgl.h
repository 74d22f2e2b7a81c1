// A back end of the vector display library with call lists. It has no OpenGL: the GDI back end draws for it.
#pragma once

#include "kest/generic/include/vlxoperations.h"

#include <functional>

#define VGL_EXPORT(Result, name, parameters) EXPORTED Result VGL##name parameters;
VLX_OPERATIONS(VGL_EXPORT)

extern VLXbackEndTable gdi;

// The scale of the front end's drawing units, without the view's own. VGLscaleTranslation tells it.
extern VLXpoint units;

// An affine transform: where the origin goes, and where a step along each axis leads from there.
struct Transform {
    VLXpoint origin, across { 1, 0 }, down { 0, 1 };

    VLXpoint Step(const VLXpoint& way) const { return across * way.x + down * way.y; }
    VLXpoint operator()(const VLXpoint& point) const { return origin + Step(point); }
    Transform After(const Transform& first) const
    {
        return { (*this)(first.origin), Step(first.across), Step(first.down) };
    }
    bool IsUpright() const { return across.y == 0 && down.x == 0; }
};

// A recorded call. Its transform leads from the pixels of the recording to those of the replay.
using Step = std::function<void(const Transform&)>;

bool IsRecording();
void Record(Step step);
void ForgetGlyphs();
