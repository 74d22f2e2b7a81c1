// The base class of the windows of the graphics and the animation event, and how these events open them.
#pragma once

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/media/graphicslibrary.h"
#include "kest/lessons/events/media/imagerecord.h"

// Keeps a copy of what lay below it when it opened, over which the library draws the picture.
class ImageWindow : public DisplayWindow {
protected:
    ImageWindow(const Opening& opening, ImageRecord& record);

    virtual void Tick() = 0;
    virtual bool IsMasked() const { return false; }

    LessonRect& Rect() override { return common.rect; }
    SIZE ContentSize() override;
    void Opened() override;
    void Closing() override;
    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    void DrawFrame(int frame);

    const GraphicsLibrary& library = graphicsLibrary;
    YLPE_GraphicsEvImage* const image; // until the window closes
    bool keepsBackground = true;

private:
    void FitGraphics();

    ImageRecord& common;
};

// Null unless the event has a window.
YLPE_GraphicsEvImage* ImageOf(YLPE_Event& event);

// Both load the file first, and say what goes wrong.
bool StartImageEvent(YLPE_Event& event, const ImageRecord& record, DLGPROC procedure);
void EditImagePosition(YLPE_Event& event, const ImageRecord& record, DLGPROC procedure);
