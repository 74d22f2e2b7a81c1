#include "kest/display/draw/glrenderer.h"

#include <algorithm>
#include <utility>
#include <windows.h>

static constexpr int surfaceWidth = 800, surfaceHeight = 600;

static void ChooseFormat(HDC dc)
{
    const PIXELFORMATDESCRIPTOR wanted = {
        .nSize = sizeof wanted,
        .nVersion = 1,
        .dwFlags = PFD_SUPPORT_OPENGL | PFD_DRAW_TO_WINDOW | PFD_DOUBLEBUFFER,
        .iPixelType = PFD_TYPE_RGBA,
        .cColorBits = 24,
        .cDepthBits = 32,
        .iLayerType = PFD_MAIN_PLANE,
    };
    SetPixelFormat(dc, ChoosePixelFormat(dc, &wanted), &wanted);
}

// The picture is as high as the window, so that each caption stands beside its key. A wide window's right
// stays empty: a stretched picture would show wrong angles.
void GlRenderer::FitViewport(HWND to)
{
    constexpr double aspect = 1.33;
    RECT client;
    if (!GetClientRect(to, &client) || client.right <= 0 || client.bottom <= 0)
        return;
    const int width = std::min<int>(client.right, client.bottom * aspect), height = client.bottom;
    glViewport(0, 0, width, height);
    pixelSize = { float(surfaceWidth) / width, float(surfaceHeight) / height };
}

GlRenderer::~GlRenderer() { wglDeleteContext(context); } // with its textures

void GlRenderer::CreateContext(HWND newWindow)
{
    window = newWindow;
    const HDC windowDc = GetDC(newWindow);
    ChooseFormat(windowDc);
    if (!context) {
        const HGLRC created = wglCreateContext(windowDc);
        wglMakeCurrent(windowDc, created);
        glMatrixMode(GL_PROJECTION);
        glLoadIdentity();
        glOrtho(0, surfaceWidth, 0, surfaceHeight, 0, 1);
        glScalef(1, -1, 1);
        glTranslatef(0, -surfaceHeight, 0);
        FitViewport(newWindow);
        glEnable(GL_LINE_SMOOTH);
        LoadImages();
        wglMakeCurrent(nullptr, nullptr);
        context = created;
    }
    ReleaseDC(newWindow, windowDc);
}

void GlRenderer::MakeCurrent()
{
    Release(); // a frame may have been begun and never ended
    const HWND before = std::exchange(currentWindow, window);
    dc = currentWindow ? GetDC(currentWindow) : nullptr;
    wglMakeCurrent(dc, context);
    if (currentWindow != before)
        FitViewport(currentWindow);
}

void GlRenderer::Release()
{
    wglMakeCurrent(nullptr, nullptr);
    if (dc)
        ReleaseDC(currentWindow, std::exchange(dc, nullptr));
}

void GlRenderer::Reparent(HWND parent)
{
    SetParent(window, parent);
    MakeCurrent();
    FitViewport(parent);
    Release();
    ShowWindow(window, SW_SHOWNA);
}

void GlRenderer::BeginFrame()
{
    MakeCurrent();
    Clear();
}

void GlRenderer::EndFrame()
{
    glFlush();
    SwapBuffers(dc);
    Release();
}

void GlRenderer::Clear()
{
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
}

static void BlendByAlpha()
{
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
}

void GlRenderer::DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2, Color color)
{
    glColor4f(color.GetRed(), color.GetGreen(), color.GetBlue(), color.GetAlpha());
    if (color.GetAlpha() >= 0.9f)
        glDisable(GL_BLEND);
    else
        BlendByAlpha();
    glDisable(GL_TEXTURE_2D);
    glBegin(GL_TRIANGLES);
    glVertex2f(x0, y0);
    glVertex2f(x1, y1);
    glVertex2f(x2, y2);
    glEnd();
}

void GlRenderer::DrawLine(float x0, float y0, float x1, float y1, Color color)
{
    glColor4f(color.GetRed(), color.GetGreen(), color.GetBlue(), color.GetAlpha());
    BlendByAlpha();
    glDisable(GL_TEXTURE_2D);
    glBegin(GL_LINES);
    glVertex2f(x0, y0);
    glVertex2f(x1, y1);
    glEnd();
}

void GlRenderer::DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2, float u0,
    float v0, float u1, float v1, float u2, float v2, Color color, const TextureImage* image)
{
    auto corner = [](float x, float y, float u, float v) {
        glTexCoord2f(u / TextureImage::side, v / TextureImage::side);
        glVertex2f(x, y);
    };
    SelectTexture(image);
    glColor3f(color.GetRed(), color.GetGreen(), color.GetBlue());
    glBegin(GL_TRIANGLES);
    corner(x0, y0, u0, v0);
    corner(x1, y1, u1, v1);
    corner(x2, y2, u2, v2);
    glEnd();
}

GlRenderer::Texture* GlRenderer::FindTexture(std::string_view imageName)
{
    for (Texture& texture : textures) {
        if (texture.image->name == imageName)
            return &texture;
    }
    return nullptr;
}

void GlRenderer::SelectTexture(const TextureImage* image)
{
    BlendByAlpha();
    glDisable(GL_DEPTH_TEST);
    if (!image || image->kind < TextureImage::LuminanceAlpha || image->kind > TextureImage::Rgba)
        return glDisable(GL_TEXTURE_2D);

    if (image->kind == TextureImage::LuminanceAlpha)
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // its luminance is already multiplied by alpha
    else if (image->kind == TextureImage::Rgb)
        glDisable(GL_BLEND);
    glTexEnvi(
        GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, image->kind == TextureImage::Rgb ? GL_REPLACE : GL_MODULATE);
    glEnable(GL_TEXTURE_2D);
    const Texture* texture = FindTexture(image->name);
    if (texture && texture->image->kind == image->kind)
        glBindTexture(GL_TEXTURE_2D, texture->name);
}
