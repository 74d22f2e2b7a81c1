// The context through which everything on the display is drawn, on a surface of 800 x 600 units.
#pragma once

#include "kest/display/draw/clipping.h"
#include "kest/display/draw/color.h"
#include "kest/display/draw/geometry.h"

struct TextureImage;

// A root context draws on the display device. A child hands its transformed vertices to its parent, so colour
// and line width are always those of the root. Nothing is visible before ResetTransform.
class GraphicsContext {
public:
    GraphicsContext() = default;
    explicit GraphicsContext(GraphicsContext* parent) { Init(parent); }
    void Init(GraphicsContext* parent);
    static void InitFonts();
    static float GetScreenHeight() { return 600; }

    void ResetTransform(); // at a root: origin at the bottom left, y upwards. The saved matrices stay.
    void PushMatrix() { matrices.Push(); }
    void PopMatrix() { matrices.Pop(); }
    void Translate(float x, float y) { matrices.current.Translate(x, y); }
    void Scale(float sx, float sy) { matrices.current.Scale(sx, sy); }
    void Rotate(float degrees) { matrices.current.Rotate(degrees); }
    Vector3 TransformPoint(const Vector3& point) const { return matrices.current.Transform(point); }

    void SetColor(Color newColor) { color = newColor; }
    void SetLineWidth(int width) { lineWidth = width; }
    static void SetTexture(const TextureImage* image); // one for all contexts; null is ignored

    // In output coordinates: at a root the device's, with y downwards.
    void SetClipRect(float minY, float minX, float maxY, float maxX); // a reversed box turns clipping off
    void DisableClip() { clip.enabled = false; }
    void EnableClip();

    // A triangle begins a strip or a fan.
    void DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2);
    void StripVertex(float x, float y);
    void FanVertex(float x, float y);
    void FillRect(const Edges& area);

    // Texture coordinates are texels.
    void DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2, float u0, float v0,
        float u1, float v1, float u2, float v2);
    void TexturedStripVertex(float x, float y, float u, float v);
    void TexturedStripVertexUv(float x, float y, float u0, float v0, float u1, float v1, float u2, float v2);
    void DrawTexturedRect(const Rect& texture, const Rect& screen);

    void DrawLine(float x0, float y0, float x1, float y1);
    void LineTo(float x, float y);

private:
    friend class MatrixScope;
    friend class ClipScope;

    using Vertex = clipping::Vertex;

    void Place(Vertex& vertex, float x, float y) const;
    void FinishTriangle();
    void FinishTexturedTriangle();
    void EmitTriangle(const Vertex& a, const Vertex& b, const Vertex& c);
    void EmitTexturedTriangle(const Vertex& a, const Vertex& b, const Vertex& c);
    void EmitLine(const Vertex& from, const Vertex& to);

    GraphicsContext* parent = nullptr;
    MatrixStack matrices;
    std::array<Vertex, 3> last; // in output coordinates
    Color color = Color::Black;
    int lineWidth = 1;
    clipping::Box clip;
};

// Puts the context's matrix back at the end of a block, also when a getter throws in it.
class MatrixScope {
public:
    explicit MatrixScope(GraphicsContext& context)
        : context(context)
        , before(context.matrices.current)
    {
    }
    ~MatrixScope() { context.matrices.current = before; }
    MatrixScope(const MatrixScope&) = delete;

private:
    GraphicsContext& context;
    const Matrix3 before;
};

// The same for the clip box and for whether it is on.
class ClipScope {
public:
    explicit ClipScope(GraphicsContext& context)
        : context(context)
        , before(context.clip)
    {
    }
    ClipScope(GraphicsContext& context, float minY, float minX, float maxY, float maxX)
        : ClipScope(context)
    {
        context.SetClipRect(minY, minX, maxY, maxX);
    }
    ~ClipScope() { context.clip = before; }
    ClipScope(const ClipScope&) = delete;

private:
    GraphicsContext& context;
    const clipping::Box before;
};
