// From the files of the image folder to OpenGL's textures. A file of a wrong size or checksum is skipped.
#include <GL/glu.h>
#include <openfile.h>
#include <windows.h>

#include "kest/display/draw/fontfile.h"
#include "kest/display/draw/glrenderer.h"
#include "kest/display/draw/tiledimage.h"

void GlRenderer::LoadImages()
{
    for (const TextureImage* image : { &RgbImage, &BoxImage })
        LoadRgb565Image(image);
    for (const TextureImage* image :
        { &VerdanaImage, &TahomaImage, &WidgetsImage, &TopHalfImage, &ShellImage, &AdiImage })
        LoadLuminanceAlphaImage(image);
    for (const TextureImage* image : { &CompassImage, &EngineImageImage, &PA28GaugeTextureImage,
             &TurboGaugeTextureImage, &IttTorqueImage, &PpAndApAnnunImage, &PiperTwinEngineImage })
        LoadPackedImage(image);
    LoadFont(0);
    LoadFont(1);
}

// Empty when it can't be read. Of too long a file, one byte too many is read: its size gives it away.
std::string GlRenderer::ReadImageFile(std::string_view name, size_t largest) const
{
    const FilePointer file = OpenFilePath(imageFolder + "\\" + std::string(name), "rb");
    if (!file)
        return {};
    std::string bytes;
    char piece[16384];
    while (
        const size_t count = fread(piece, 1, std::min(sizeof piece, largest + 1 - bytes.size()), file.get()))
        bytes.append(piece, count);
    return bytes;
}

void GlRenderer::BindNewTexture(const TextureImage& image)
{
    Texture* texture = FindTexture(image.name);
    if (!texture)
        return;
    glGenTextures(1, &texture->name);
    glBindTexture(GL_TEXTURE_2D, texture->name);
}

static void FinishTexture(GLenum environment)
{
    glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, environment);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP);
    glBindTexture(GL_TEXTURE_2D, 0);
}

// An image named after a font goes into OpenGL's texture 0, which stands in for whatever is missing.
void GlRenderer::Upload(const TextureImage& image, GLenum format, std::span<const GLubyte> texels)
{
    if (image.name != VerdanaImage.name && image.name != TahomaImage.name)
        BindNewTexture(image);
    glTexImage2D(
        GL_TEXTURE_2D, 0, format, image.side, image.side, 0, format, GL_UNSIGNED_BYTE, texels.data());
    FinishTexture(format == GL_RGB ? GL_REPLACE : GL_MODULATE);
}

// The bytes that each pixel word stands for, row after row.
template <typename Tiled, typename Convert>
static std::vector<GLubyte> TexelsOf(const Tiled& tiled, Convert convert)
{
    std::vector<GLubyte> texels(Tiled::side * Tiled::side * convert(0).size());
    GLubyte* texel = texels.data();
    for (int row = 0; row < Tiled::side; row++) {
        for (int column = 0; column < Tiled::side; column++) {
            for (const uint32_t component : convert(tiled.PixelAt(row, column)))
                *texel++ = GLubyte(component);
        }
    }
    return texels;
}

void GlRenderer::LoadLuminanceAlphaImage(const TextureImage* image)
{
    const std::string file = ReadImageFile(image->name, TiledImage32::fileSize);
    if (file.size() != TiledImage32::fileSize)
        return;
    auto luminanceAndAlpha = [](uint32_t p) { return std::array { p >> 8, p }; };
    Upload(*image, GL_LUMINANCE_ALPHA, TexelsOf(TiledImage32(file), luminanceAndAlpha));
}

void GlRenderer::LoadRgb565Image(const TextureImage* image)
{
    const std::string file = ReadImageFile(image->name, TiledImage16::fileSize);
    if (file.size() != TiledImage16::fileSize)
        return OutputDebugStringA("Unable to load texture\n");
    auto from565 = [](uint32_t p) { return std::array { p >> 11 << 3, (p >> 5 & 63) << 2, (p & 31) << 3 }; };
    Upload(*image, GL_RGB, TexelsOf(TiledImage16(file), from565));
}

void GlRenderer::LoadPackedImage(const TextureImage* image)
{
    const std::string file = ReadImageFile(image->name, TiledImage32::fileSize);
    auto from4444 = [](uint32_t p) {
        return std::array { p >> 4 & 0xF0, p & 0xF0, p << 4 & 0xF0, p >> 8 & 0xF0 };
    };
    auto from8888 = [](uint32_t p) { return std::array { p >> 16, p >> 8, p, p >> 24 }; };
    if (file.size() == TiledImage16::fileSize)
        Upload(*image, GL_RGBA, TexelsOf(TiledImage16(file), from4444));
    else if (file.size() == TiledImage32::fileSize)
        Upload(*image, GL_RGBA, TexelsOf(TiledImage32(file), from8888));
}

void GlRenderer::LoadFont(int index)
{
    constexpr size_t largestFile = 8 << 20;
    const std::string file = ReadImageFile(index == 1 ? boldFontFile : regularFontFile, largestFile);
    const std::optional<FontTexels> font = ReadFontFile(file);
    if (!font)
        return;

    const size_t rowBytes = (font->width + 1) / 2 * 4; // OpenGL's rows begin on multiples of four
    std::vector<GLubyte> texels(rowBytes * font->height);
    for (size_t i = 0; i < font->coverage.size(); i++) {
        GLubyte* texel = &texels[i / font->width * rowBytes + i % font->width * 2];
        texel[0] = texel[1] = font->coverage[i];
    }
    BindNewTexture(index == 1 ? TahomaImage : VerdanaImage);
    gluBuild2DMipmaps(GL_TEXTURE_2D, GL_LUMINANCE_ALPHA, font->width, font->height, GL_LUMINANCE_ALPHA,
        GL_UNSIGNED_BYTE, texels.data());
    FinishTexture(GL_MODULATE);
}
