#pragma once

#include "kest/display/draw/context.h"

struct ProgressBar {
    void Draw(int percent, GraphicsContext& context) const;

    int top, left, right, bottom; // y grows upwards
};
