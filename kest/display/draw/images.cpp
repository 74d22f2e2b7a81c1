#include "kest/display/draw/images.h"

const TextureImage* FindImage(int key)
{
    static constexpr struct {
        int key; // modules of other aircraft ask by it
        const TextureImage* image;
    } table[] = {
        { 0, &VerdanaImage },
        { 1, &TahomaImage },
        { 3, &WidgetsImage },
        { 4, &TopHalfImage },
        { 5, &ShellImage },
        { 6, &AdiImage },
        { 7, &RgbImage },
        { 2, &CompassImage },
        { 8, &BoxImage },
        { 9, &EngineImageImage },
        { 12, &PA28GaugeTextureImage },
        { 10, &TurboGaugeTextureImage },
        { 11, &IttTorqueImage },
        { 14, &PpAndApAnnunImage },
        { 15, &PiperTwinEngineImage },
    };
    for (const auto& entry : table) {
        if (entry.key == key)
            return entry.image;
    }
    return nullptr;
}
