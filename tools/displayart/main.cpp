// displayart FOLDER [--png]: writes the flight display's two fonts and thirteen textures into the folder, or,
// with --png, a picture of each to look at.
#include <filesystem>
#include <fstream>
#include <iostream>

#include "kest/display/draw/fontfile.h"
#include "tools/displayart/files.h"
#include "tools/displayart/images/images.h"

struct Drawing {
    const TextureImage& image;
    void (*draw)(Canvas&);
    std::string_view file = image.name;
};

static const Drawing drawings[] = {
    { VerdanaImage, DrawFont, regularFontFile },
    { TahomaImage, DrawFont, boldFontFile },
    { AdiImage, DrawAdiImage },
    { TopHalfImage, DrawTopHalfImage },
    { WidgetsImage, DrawWidgetsImage },
    { CompassImage, DrawCompassImage },
    { RgbImage, DrawRgbImage },
    { BoxImage, DrawBoxImage },
    { ShellImage, DrawShellImage },
    { PpAndApAnnunImage, DrawPpAndApAnnunImage },
    { IttTorqueImage, DrawIttTorqueImage },
    { EngineImageImage, DrawEngineImage },
    { TurboGaugeTextureImage, DrawTurboGaugeImage },
    { PA28GaugeTextureImage, DrawPa28GaugeImage },
    { PiperTwinEngineImage, DrawTwinEngineImage },
};

static void Write(const std::filesystem::path& path, const std::string& bytes)
{
    std::ofstream file(path, std::ios::binary);
    file << bytes;
    file.close();
    if (!file)
        throw std::runtime_error("can't write " + path.string());
}

int main(int count, char** arguments)
try {
    const bool asPng = count == 3 && arguments[2] == std::string_view("--png");
    if (count != 2 && !asPng) {
        std::cerr << "usage: displayart FOLDER [--png]\n";
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    std::filesystem::create_directories(folder);
    for (const Drawing& drawing : drawings) {
        Canvas canvas(drawing.image);
        drawing.draw(canvas);
        if (asPng)
            canvas.SavePng((folder / drawing.image.name).string() + ".png");
        else
            Write(folder / drawing.file, drawing.image.glyphs ? FontFile(canvas) : TextureFile(canvas));
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << "displayart: " << error.what() << "\n";
    return 1;
}
