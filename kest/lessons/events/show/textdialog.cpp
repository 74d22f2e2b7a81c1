#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/show/text.h"

namespace {

class TextDialog : public EventDialogOf<YLPE_TextEvData> {
public:
    TextDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindText(textBox, record.text, 4998);
        BindRadios({ noneChoice, framedChoice, transparentChoice }, record.style);
        BindRadios({ leftChoice, centerChoice, rightChoice }, record.alignment);
        BindCheck(okBox, record.isOk);
        BindFont(fontButton, record.font, record.color);
        BindColor(textColorButton, textSwatch, record.color);
        BindColor(backgroundButton, backgroundSwatch, record.background);
        BindFile(fileField, browseButton, record.backgroundFile, FileFilter::bitmaps, longestName);
        BindRect(record.rect);
    }

private:
    enum Id {
        textBox = 102,
        okBox,
        framedChoice,
        transparentChoice,
        noneChoice = 128, // only the second has a control
        leftChoice = 120,
        centerChoice,
        rightChoice,
        fontButton = 130,
        textColorButton,
        backgroundButton,
        fileField,
        browseButton,
        textSwatch = 1001,
        backgroundSwatch,
    };

    void Update() override
    {
        Enable({ xField, yField, widthField, heightField, fontButton, textColorButton, backgroundButton,
                   textSwatch, backgroundSwatch, editButton, testButton, browseButton, fileField, leftChoice,
                   centerChoice, rightChoice },
            record.style != YLPE_TextEvData::none);
        Enable({ okBox }, record.style == YLPE_TextEvData::framed);
    }

    void EditPosition() override
    {
        YLPE_TextEvEditPosition(working);
        Refresh();
    }

    bool Validate() override
    {
        LastText() = { record.font, record.color, record.background, triedRect };
        return true;
    }
};

}

const DLGPROC YLPE_TextEvDlgProc = LessonDialog::Procedure<TextDialog>;
