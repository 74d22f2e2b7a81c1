// The exports of graphicsdll.dll, which draws for the graphics and the animation event.
#pragma once

#include "graphics/graphics.h"
#include "kest/components/dynamiclibrary.h"

#include <memory>

struct GraphicsLibrary : DynamicLibrary {
#define BOUND(name) IMPORTED(name, decltype(::name))
    BOUND(YLPE_GraphicsEvGdiplusInitClose);
    BOUND(YLPE_GraphicsEvLoadImageData);
    BOUND(YLPE_GraphicsEvUnloadImageData);
    BOUND(YLPE_GraphicsEvGetImageWidth);
    BOUND(YLPE_GraphicsEvGetImageHeight);
    BOUND(YLPE_GraphicsEvSetImageScale);
    BOUND(YLPE_GraphicsEvGetImageNumberOfDimensions);
    BOUND(YLPE_GraphicsEvGetImageNumberOfDimensionFrames);
    BOUND(YLPE_GraphicsEvGetImageActiveFrame);
    BOUND(YLPE_GraphicsEvSetImageActiveFrame);
    BOUND(YLPE_GraphicsEvDisplayImage);
    BOUND(YLPE_GraphicsEvCreateGraphics);
    BOUND(YLPE_GraphicsEvCreateBackgroundImage);
    BOUND(YLPE_GraphicsEvUpdateImage);
    BOUND(YLPE_GraphicsEvSetWindowRgn);
    BOUND(YLPE_GraphicsEvSetTimer);
    BOUND(YLPE_GraphicsEvKillTimer);
    BOUND(YLPE_GraphicsEvEffectsComplete);
    BOUND(YLPE_GraphicsEvAlphaBlend);
    BOUND(YLPE_GraphicsEvAddAlpha);
    BOUND(YLPE_GraphicsEvMoveInit);
    BOUND(YLPE_GraphicsEvMove);
#undef BOUND
};

// Loaded from the engine's start to its close, unless it or gdiplus.dll is missing.
extern GraphicsLibrary graphicsLibrary;
void OpenGraphicsLibrary();
void CloseGraphicsLibrary();

struct ImageUnloader {
    void operator()(YLPE_GraphicsEvImage* image) const
    {
        graphicsLibrary.YLPE_GraphicsEvUnloadImageData(image);
    }
};
using GraphicsImage = std::unique_ptr<YLPE_GraphicsEvImage, ImageUnloader>;

GraphicsImage LoadGraphicsImage(const std::string& path); // null without the library
