#include "kest/lessons/events/media/graphicslibrary.h"

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/model/paths.h"

GraphicsLibrary graphicsLibrary;

static DynamicLibrary decoders;

void OpenGraphicsLibrary()
{
    if (!decoders.Load(ProgramFile("gdiplus.dll").c_str())
        || !BindLibrary(graphicsLibrary, "graphicsdll.dll"))
        return;
    if (!graphicsLibrary.HasAllImports())
        return graphicsLibrary.Free();
    graphicsLibrary.YLPE_GraphicsEvGdiplusInitClose(1);
}

void CloseGraphicsLibrary()
{
    graphicsLibrary.YLPE_GraphicsEvGdiplusInitClose(0);
    graphicsLibrary.Free();
    decoders.Free();
}

GraphicsImage LoadGraphicsImage(const std::string& path)
{
    return GraphicsImage(graphicsLibrary.YLPE_GraphicsEvLoadImageData(path.c_str()));
}
