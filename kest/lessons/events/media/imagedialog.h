// What the dialogs of the graphics and the animation event have in common: the file with its preview, the
// place, and the transparent colour, which is picked from the preview.
#pragma once

#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/media/imagerecord.h"

class ImageDialog : public EventDialog {
public:
    using EventDialog::EventDialog;
    ~ImageDialog() override;

protected:
    enum Id {
        fileField = 102,
        browseButton,
        frameBox,
        waitBox,
        transparentBox = 120,
        colorButton,
        toleranceField,
        toleranceSpin,
        swatch = 1001,
        preview,
    };

    void BindImage(ImageRecord& record, FileFilter filter);
    static void ReadFileAndRect(HWND dialog, ImageRecord& record);
    void Update() override;

    int32_t previewFrame = 1; // counted from 1

private:
    RECT PreviewRect() const;
    void Paint(HDC dc) override;
    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void BeginPicking();
    void EndPicking(POINT released);

    ImageRecord* common = nullptr;
    std::pair<std::string, int32_t> previewed; // file and frame
    bool isPicking = false;
};
