#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/show/text.h"

#include <utility>

namespace {

class TextDialog : public EventDialogOf<YLPE_TextEvData> {
public:
    enum Id {
        textBox = 102,
        okBox,
        framedChoice, // has no control
        transparentChoice,
        leftChoice = 120,
        centerChoice,
        rightChoice,
        noneChoice = 128, // has no control
        fontButton = 130,
        textColorButton,
        backgroundButton,
        fileField,
        browseButton,
        textSwatch = 1001,
        backgroundSwatch,
    };

    TextDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferText(textBox, record.text, record.longestText - 1);
        OfferText(fileField, record.backgroundFile, longestName);
        Check(okBox, record.isOk);
        OfferRect(record.rect);
        BindRadios({ noneChoice, framedChoice, transparentChoice }, record.style);
        BindRadios({ leftChoice, centerChoice, rightChoice }, record.alignment);
        BindFont(fontButton, record.font, record.color);
        BindColor(textColorButton, textSwatch, record.color);
        BindColor(backgroundButton, backgroundSwatch, record.background);
        BindButton(browseButton, [this] {
            if (YLPE_BrowseFile(dialog, browseToOpen, FileFilter::bitmaps, record.backgroundFile))
                SetText(fileField, record.backgroundFile);
        });
        EnableStyleControls();
    }

private:
    void EnableStyleControls()
    {
        Enable({ xField, yField, widthField, heightField, fontButton, textColorButton, backgroundButton,
                   textSwatch, backgroundSwatch, editButton, testButton, okBox, browseButton, fileField,
                   leftChoice, centerChoice, rightChoice },
            record.style != YLPE_TextEvData::none);
    }

    // Opened on a transparent text, the dialog leaves "OK Button" enabled, so that its tick can be removed.
    void OnCommand(int id, int code) override
    {
        if (code != BN_CLICKED || (id != noneChoice && id != framedChoice && id != transparentChoice))
            return;
        if (id == transparentChoice && TakesBack()) {
            record.style = YLPE_TextEvData::framed;
            Check(transparentChoice, false);
        }
        wasTransparent = record.style == YLPE_TextEvData::transparent;
        EnableStyleControls();
        Enable({ okBox }, record.style == YLPE_TextEvData::framed);
    }

    // "Transparent" is its group's only radio button: a second click turns it off, a double click doesn't.
    bool TakesBack()
    {
        const DWORD now = GetTickCount();
        const bool isDoubleClick = now - std::exchange(lastChosen, now) < GetDoubleClickTime();
        return wasTransparent && !isDoubleClick;
    }

    void Complete() override { YLPE_TextEvReadDialog(dialog, record); }

    void EditPosition() override
    {
        YLPE_TextEvEditPosition(working);
        if (record.backgroundFile.empty())
            SetText(fileField, "");
    }

    bool Validate() override
    {
        LastText() = { record.font, record.color, record.background, triedRect };
        return true;
    }

    bool wasTransparent = record.style == YLPE_TextEvData::transparent;
    DWORD lastChosen = GetTickCount() - GetDoubleClickTime();
};

}

const DLGPROC YLPE_TextEvDlgProc = LessonDialog::Procedure<TextDialog>;

void YLPE_TextEvReadDialog(HWND dialog, YLPE_TextEvData& text)
{
    text.text = FieldText(dialog, TextDialog::textBox).substr(0, text.longestText - 1);
    text.rect = RectInFields(dialog);
    text.isOk = IsDlgButtonChecked(dialog, TextDialog::okBox);
    text.backgroundFile = FieldText(dialog, TextDialog::fileField);
}
