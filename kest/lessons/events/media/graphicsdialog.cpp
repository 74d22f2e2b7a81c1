#include "kest/lessons/events/media/graphics.h"
#include "kest/lessons/events/media/imagedialog.h"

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
        BindRate(showRateField, showRateSpin, record.showSpeed);
        BindRate(hideRateField, hideRateSpin, record.hideSpeed);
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

    void BindRate(int field, int spin, int32_t& rate)
    {
        constexpr Limits rates = { 1, 255 };
        BindNumber(field, rate, rates);
        BindSpin(spin, field, rates);
    }

    void OnCommand(int id, int code) override
    {
        if (id == hideList && code == CBN_SELCHANGE)
            record.hideType = fadesOut ? fadeOutEffect : noEffect;
    }

    // A moving picture has no effects and no frame. One that a file has given both can still stop moving.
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
