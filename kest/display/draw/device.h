// The one device on which every chain of contexts ends. Coordinates: 800 x 600, y downwards.
#pragma once

#include "kest/display/draw/color.h"
#include "kest/display/draw/geometry.h"

#include <windows.h>

#include <atomic>

class GlRenderer;
struct TextureImage;

class DisplayDeviceInterface {
public:
    virtual void AttachWindow(HWND window) = 0;
    virtual void SetTargetWindow(HWND window) = 0;
    virtual void BeginFrame() = 0;
    virtual void EndFrame() = 0;
    virtual void Clear() = 0;
    virtual void DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2, float u0,
        float v0, float u1, float v1, float u2, float v2, Color color, const TextureImage* image)
        = 0;
    virtual void DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2, Color color) = 0;
    virtual void DrawLine(float x0, float y0, float x1, float y1, Color color) = 0;

protected:
    ~DisplayDeviceInterface() = default;
};

class DisplayDevice final : public DisplayDeviceInterface {
public:
    static DisplayDevice& Instance();

    void SetImageDirectory(const char* folder); // before the first AttachWindow
    Extent GetPixelSize() const; // in units, during a frame

    // The first window makes the rendering context and loads the textures; a later one takes them over from
    // the next frame on.
    void AttachWindow(HWND window) override;
    void SetTargetWindow(HWND window) override; // the drawing window's new parent, from the next frame on

    void BeginFrame() override;
    void EndFrame() override;
    void Clear() override;
    void DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2, float u0, float v0,
        float u1, float v1, float u2, float v2, Color color, const TextureImage* image) override;
    void DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2, Color color) override;
    void DrawLine(float x0, float y0, float x1, float y1, Color color) override;

private:
    explicit DisplayDevice(GlRenderer& renderer)
        : renderer(renderer)
    {
    }

    GlRenderer& renderer;
    std::atomic<HWND> pendingTarget = nullptr;
};
