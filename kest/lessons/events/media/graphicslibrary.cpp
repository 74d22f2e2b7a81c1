#include "kest/lessons/events/media/graphicslibrary.h"

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/model/paths.h"

std::optional<GraphicsLibrary> graphicsLibrary;

static DynamicLibrary decoders, drawing;

void OpenGraphicsLibrary()
{
    if (!decoders.Load(ProgramFile("gdiplus.dll").c_str()) || !BindLibrary(drawing, "graphicsdll.dll"))
        return;
    if (graphicsLibrary.emplace(drawing).isWhole)
        graphicsLibrary->YLPE_GraphicsEvGdiplusInitClose(1);
    else
        graphicsLibrary.reset();
}

void CloseGraphicsLibrary()
{
    if (graphicsLibrary)
        graphicsLibrary->YLPE_GraphicsEvGdiplusInitClose(0);
    graphicsLibrary.reset();
    drawing.Free();
    decoders.Free();
}

GraphicsImage LoadGraphicsImage(const std::string& path)
{
    return GraphicsImage(
        graphicsLibrary ? graphicsLibrary->YLPE_GraphicsEvLoadImageData(path.c_str()) : nullptr);
}
