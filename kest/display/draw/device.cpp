#include "kest/display/draw/device.h"

#include "kest/display/draw/glrenderer.h"

DisplayDevice& DisplayDevice::Instance()
{
    static GlRenderer renderer;
    static DisplayDevice device(renderer);
    return device;
}

void DisplayDevice::SetImageDirectory(const char* folder) { renderer.SetImageDirectory(folder); }

Extent DisplayDevice::GetPixelSize() const { return renderer.GetPixelSize(); }

void DisplayDevice::AttachWindow(HWND window) { renderer.CreateContext(window); }

void DisplayDevice::SetTargetWindow(HWND window) { pendingTarget = window; }

void DisplayDevice::BeginFrame()
{
    if (const HWND target = pendingTarget.exchange(nullptr))
        renderer.Reparent(target);
    renderer.BeginFrame();
}

void DisplayDevice::EndFrame() { renderer.EndFrame(); }

void DisplayDevice::Clear() { renderer.Clear(); }

void DisplayDevice::DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2, float u0,
    float v0, float u1, float v1, float u2, float v2, Color color, const TextureImage* image)
{
    renderer.DrawTexturedTriangle(x0, y0, x1, y1, x2, y2, u0, v0, u1, v1, u2, v2, color, image);
}

void DisplayDevice::DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2, Color color)
{
    renderer.DrawTriangle(x0, y0, x1, y1, x2, y2, color);
}

void DisplayDevice::DrawLine(float x0, float y0, float x1, float y1, Color color)
{
    renderer.DrawLine(x0, y0, x1, y1, color);
}
