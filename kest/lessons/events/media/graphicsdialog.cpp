#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/events/media/graphics.h"
#include "kest/lessons/events/media/imagedialog.h"

#include <algorithm>

namespace {

class GraphicsDialog : public ImageDialog {
public:
    GraphicsDialog(HWND window, YLPE_Event& event)
        : ImageDialog(window, event)
    {
        constexpr const char* showTexts[] = { "None", "Fade in" };
        constexpr const char* hideTexts[] = { "None", "Fade out" };
        BindImage(record, FileFilter::images);
        BindChoice(showList, record.showType, showTexts);
        BindChoice(hideList, fadesOut, hideTexts);
        OfferRate(showRateField, showRateSpin, record.showSpeed);
        OfferRate(hideRateField, hideRateSpin, record.hideSpeed);
        BindCheck(moveBox, record.isMove);
        BindNumber(targetXField, record.moveTarget.x, coordinates);
        BindNumber(targetYField, record.moveTarget.y, coordinates);
        BindNumber(timeField, record.moveTime, { .lowest = 0 });
    }

private:
    enum {
        showList = 130,
        showRateField,
        showRateSpin,
        hideList,
        hideRateField,
        hideRateSpin,
        moveBox = 140,
        targetXField,
        targetYField,
        timeField,
    };

    static constexpr Limits rates = { 1, 255 };

    void OfferRate(int field, int spin, int32_t rate)
    {
        OfferText(field, std::to_string(rate), mostDigits);
        BindSpin(spin, field, rates);
    }

    static void YLPE_GraphicsEvReadDialog(HWND dialog, YLPE_GraphicsEvData& graphics)
    {
        auto rateIn = [&](int field) {
            return std::clamp(LeadingNumber<int32_t>(FieldText(dialog, field)), rates.lowest, rates.highest);
        };
        ReadFileAndRect(dialog, graphics);
        graphics.showSpeed = rateIn(showRateField);
        graphics.hideSpeed = rateIn(hideRateField);
    }

    void Complete() override { YLPE_GraphicsEvReadDialog(dialog, record); }

    void OnCommand(int id, int code) override
    {
        if (id == hideList && code == CBN_SELCHANGE)
            record.hideType = fadesOut ? fadeOutEffect : noEffect;
    }

    // A moving picture has no effects and no frame. If a file gives it some, moving can still be turned off.
    void Update() override
    {
        ImageDialog::Update();
        const bool isPlain = record.showType == noEffect && record.hideType == noEffect && !record.isFrame;
        Enable({ moveBox }, isPlain || record.isMove);
        Enable({ targetXField, targetYField, timeField }, record.isMove);
        Enable({ frameBox, showList, showRateField, showRateSpin, hideList, hideRateField, hideRateSpin },
            !record.isMove);
    }

    void EditPosition() override { YLPE_GraphicsEvEditPosition(working); }

    YLPE_GraphicsEvData& record = working.As<YLPE_GraphicsEvData>();
    int32_t fadesOut = record.hideType == fadeOutEffect;
};

}

const DLGPROC YLPE_GraphicsEvDlgProc = LessonDialog::Procedure<GraphicsDialog>;
