// Draws the display device's primitives with OpenGL and owns the textures.
#pragma once

#include <GL/gl.h>
#include <array>
#include <atomic>
#include <span>
#include <string>

#include "kest/display/draw/color.h"
#include "kest/display/draw/geometry.h"
#include "kest/display/draw/images.h"

// Between frames no context is current on any thread.
class GlRenderer {
public:
    virtual ~GlRenderer(); // a host may load and unload the library for each lesson

    virtual void LoadImages();
    virtual void CreateContext(HWND newWindow);
    virtual void Reparent(HWND parent);
    virtual void BeginFrame();
    virtual void EndFrame();
    virtual void SetImageDirectory(const char* folder) { imageFolder = folder; }
    virtual void Clear();
    virtual void DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2, float u0,
        float v0, float u1, float v1, float u2, float v2, Color color, const TextureImage* image);
    virtual void DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2, Color color);
    virtual void DrawLine(float x0, float y0, float x1, float y1, Color color);
    virtual void SelectTexture(const TextureImage* image);
    virtual void LoadLuminanceAlphaImage(const TextureImage* image);
    virtual void LoadRgb565Image(const TextureImage* image);
    virtual void LoadPackedImage(const TextureImage* image);
    void LoadFont(int index);
    Extent GetPixelSize() const { return pixelSize; }

private:
    struct Texture {
        const TextureImage* image;
        GLuint name = 0;
    };

    void FitViewport(HWND to);
    void MakeCurrent();
    void Release();
    Texture* FindTexture(std::string_view imageName);
    std::string ReadImageFile(std::string_view name, size_t largest) const;
    void BindNewTexture(const TextureImage& image);
    void Upload(const TextureImage& image, GLenum format, std::span<const GLubyte> texels);

    std::string imageFolder;
    std::atomic<HWND> window = nullptr; // the host makes it anew when its panel was closed
    HWND currentWindow = nullptr; // the one that the context was last current on
    HDC dc = nullptr;
    Extent pixelSize = { 1, 1 };
    std::atomic<HGLRC> context = nullptr;
    std::array<Texture, 15> textures = { { { &WidgetsImage }, { &AdiImage }, { &TopHalfImage },
        { &ShellImage }, { &VerdanaImage }, { &TahomaImage }, { &RgbImage }, { &BoxImage }, { &CompassImage },
        { &EngineImageImage }, { &PA28GaugeTextureImage }, { &TurboGaugeTextureImage }, { &IttTorqueImage },
        { &PpAndApAnnunImage }, { &PiperTwinEngineImage } } };
};
