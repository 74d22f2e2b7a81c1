// The texture images: 256 x 256 each, in a file of the image's name. GlRenderer has to list them too.
#pragma once

#include "kest/display/draw/glyphs.h"

struct TextureImage {
    enum Kind : int32_t { LuminanceAlpha = 2, Rgb = 3, Rgba = 4 };
    static constexpr int side = 256;

    Kind kind;
    std::string_view name;
    const GlyphTables* glyphs = nullptr; // only the two fonts have them
};

inline constexpr TextureImage VerdanaImage { TextureImage::LuminanceAlpha, "VerdanaImage", &glyphs::regular };
inline constexpr TextureImage TahomaImage { TextureImage::LuminanceAlpha, "TahomaImage", &glyphs::bold };
inline constexpr TextureImage CompassImage { TextureImage::Rgba, "CompassImage" };
inline constexpr TextureImage WidgetsImage { TextureImage::LuminanceAlpha, "WidgetsImage" };
inline constexpr TextureImage TopHalfImage { TextureImage::LuminanceAlpha, "TopHalfImage" };
inline constexpr TextureImage ShellImage { TextureImage::LuminanceAlpha, "ShellImage" };
inline constexpr TextureImage AdiImage { TextureImage::LuminanceAlpha, "AdiImage" };
inline constexpr TextureImage RgbImage { TextureImage::Rgb, "RgbImage" };
inline constexpr TextureImage BoxImage { TextureImage::Rgb, "BoxImage" };
inline constexpr TextureImage EngineImageImage { TextureImage::Rgba, "EngineImageImage" };
inline constexpr TextureImage TurboGaugeTextureImage { TextureImage::Rgba, "TurboGaugeTextureImage" };
inline constexpr TextureImage IttTorqueImage { TextureImage::Rgba, "IttTorqueImage" };
inline constexpr TextureImage PA28GaugeTextureImage { TextureImage::Rgba, "PA28GaugeTextureImage" };
inline constexpr TextureImage PpAndApAnnunImage { TextureImage::Rgba, "PpAndApAnnunImage" };
inline constexpr TextureImage PiperTwinEngineImage { TextureImage::Rgba, "PiperTwinEngineImage" };

// Null for a key that no image has.
const TextureImage* FindImage(int key);
