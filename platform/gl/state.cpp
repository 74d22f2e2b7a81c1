// Matrices, switches and textures of the current context.
#include <GL/glu.h>

#include "platform/gl/glcontext.h"

using namespace Layer;

void glViewport(GLint x, GLint y, GLsizei width, GLsizei height)
{
    if (currentGl && width >= 0 && height >= 0)
        currentGl->viewport = { x, y, width, height };
}

void glMatrixMode(GLenum mode)
{
    if (currentGl)
        currentGl->matrix = mode == GL_PROJECTION ? &currentGl->projection : &currentGl->modelView;
}

void glLoadIdentity()
{
    if (currentGl)
        *currentGl->matrix = {};
}

static void Multiply(const Stretch& first)
{
    if (currentGl)
        *currentGl->matrix = currentGl->matrix->After(first);
}

void glOrtho(GLdouble left, GLdouble right, GLdouble bottom, GLdouble top, GLdouble, GLdouble)
{
    const double width = right - left, height = top - bottom;
    if (width != 0 && height != 0)
        Multiply({ float(2 / width), float(2 / height), float(-(right + left) / width),
            float(-(top + bottom) / height) });
}

void glScalef(GLfloat x, GLfloat y, GLfloat) { Multiply({ .scaleX = x, .scaleY = y }); }

void glTranslatef(GLfloat x, GLfloat y, GLfloat) { Multiply({ .shiftX = x, .shiftY = y }); }

static void Switch(GLenum capability, bool on)
{
    if (!currentGl)
        return;
    if (capability == GL_BLEND)
        currentGl->blends = on;
    else if (capability == GL_TEXTURE_2D)
        currentGl->isTextured = on;
    else if (capability == GL_LINE_SMOOTH)
        currentGl->smoothsLines = on;
}

void glEnable(GLenum capability) { Switch(capability, true); }

void glDisable(GLenum capability) { Switch(capability, false); }

void glBlendFunc(GLenum source, GLenum destination)
{
    if (!currentGl)
        return;
    currentGl->sourceFactor = source;
    currentGl->destinationFactor = destination;
}

void glTexEnvi(GLenum, GLenum name, GLint value)
{
    if (currentGl && name == GL_TEXTURE_ENV_MODE)
        currentGl->environment = value;
}

void glGenTextures(GLsizei count, GLuint* names)
{
    for (int i = 0; currentGl && i < count; i++) {
        names[i] = currentGl->textures.rbegin()->first + 1;
        currentGl->textures[names[i]];
    }
}

void glBindTexture(GLenum, GLuint name)
{
    if (currentGl)
        currentGl->bound = &currentGl->textures[name];
}

void glTexParameteri(GLenum, GLenum name, GLint value)
{
    if (!currentGl)
        return;
    Sampling& sampling = currentGl->bound->sampling;
    if (name == GL_TEXTURE_MIN_FILTER)
        sampling.minify = value;
    else if (name == GL_TEXTURE_MAG_FILTER)
        sampling.magnify = value;
    else if (name == GL_TEXTURE_WRAP_S)
        sampling.wrapS = value;
    else if (name == GL_TEXTURE_WRAP_T)
        sampling.wrapT = value;
}

static uint32_t TexelAt(const GLubyte* bytes, GLenum format)
{
    if (format == GL_LUMINANCE_ALPHA)
        return uint32_t(bytes[1]) << 24 | bytes[0] * 0x010101u;
    return uint32_t(format == GL_RGBA ? bytes[3] : 0xFF) << 24 | bytes[0] << 16 | bytes[1] << 8 | bytes[2];
}

static bool StoreTexels(
    int width, int height, GLenum format, GLenum type, const void* pixels, bool withMipmaps)
{
    constexpr int largestSide = 2048;
    const size_t texelBytes = format == GL_LUMINANCE_ALPHA ? 2
        : format == GL_RGB                                 ? 3
        : format == GL_RGBA                                ? 4
                                                           : 0;
    const bool fits = width > 0 && height > 0 && width <= largestSide && height <= largestSide;
    if (!currentGl || !pixels || !texelBytes || type != GL_UNSIGNED_BYTE || !fits)
        return false;

    const size_t rowBytes = (width * texelBytes + 3) / 4 * 4;
    auto texels = std::make_shared<TextureTexels>(TextureTexels { width, height, format != GL_RGB });
    texels->values.reserve(size_t(width) * height);
    for (int row = 0; row < height; row++) {
        const GLubyte* bytes = static_cast<const GLubyte*>(pixels) + row * rowBytes;
        for (int column = 0; column < width; column++)
            texels->values.push_back(TexelAt(bytes + column * texelBytes, format));
    }
    currentGl->bound->texels = std::move(texels);
    currentGl->bound->hasMipmaps = withMipmaps;
    return true;
}

void glTexImage2D(GLenum, GLint level, GLint, GLsizei width, GLsizei height, GLint, GLenum format,
    GLenum type, const void* pixels)
{
    if (level == 0)
        StoreTexels(width, height, format, type, pixels, false);
}

GLint gluBuild2DMipmaps(
    GLenum, GLint, GLsizei width, GLsizei height, GLenum format, GLenum type, const void* pixels)
{
    return StoreTexels(width, height, format, type, pixels, true) ? 0 : GLint(GLU_INVALID_VALUE);
}
