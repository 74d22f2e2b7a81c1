#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/flow/bindings.h"
#include "kest/lessons/events/media/flash.h"

constexpr DLGPROC YLPE_FlashEvVarsDlgProc = BindingsDlgProc, YLPE_FlashControlEvVarsDlgProc = BindingsDlgProc;

static std::string MovieVariable(AnimplayPlayer* player, const char* name)
{
    char value[animplayValueSize] = "";
    animplay.GetVariable(player, name, value);
    return value;
}

static void YLPE_FlashEvFillLabels(AnimplayPlayer* player, HWND dialog, int combo)
{
    if (!player)
        return;
    SendDlgItemMessageA(dialog, combo, CB_RESETCONTENT, 0, 0);
    const std::string labels = MovieVariable(player, "lpe_Labels");
    for (size_t start = 0, end; start < labels.size(); start = end + 1) {
        end = std::min(labels.find(',', start), labels.size());
        if (end > start)
            SendDlgItemMessageA(
                dialog, combo, CB_ADDSTRING, 0, LPARAM(labels.substr(start, end - start).c_str()));
    }
}

namespace {

// The preview, the label and the variables.
class MovieDialog : public EventDialog {
public:
    using EventDialog::EventDialog;
    ~MovieDialog() override { YLPE_FlashEvCloseMovie(preview); }

protected:
    void BindCue(MovieCue& cue, DLGPROC variablesProcedure)
    {
        BindText(labelCombo, cue.label, longestName);
        BindButton(previewButton, [this, &cue] { PlayFromLabel(preview, cue.label); });
        BindButton(variablesButton, [this, &cue, variablesProcedure] {
            Bindings bindings = { cue.inputs, cue.outputs,
                { working.kind->code, MovieVariable(preview, "lpe_Variables") } };
            YLPE_LoadDialog("FlashInput/Outputparameters", dialog, variablesProcedure, &bindings, true);
        });
    }

    void ShowPreview(const YLPE_FlashEvData& movie)
    {
        YLPE_FlashEvCloseMovie(preview);
        preview = YLPE_FlashEvOpenMovie(movie, dialog, PreviewRect(dialog));
        YLPE_FlashEvFillLabels(preview, dialog, labelCombo);
    }

    void Paint(HDC) override
    {
        const LessonRect place = PreviewRect(dialog);
        animplay.Resize(preview, place.x, place.y, place.width, place.height);
    }

    AnimplayPlayer* preview = nullptr;

private:
    enum Id { labelCombo = 130, previewButton, variablesButton };
};

class FlashDialog : public MovieDialog {
public:
    FlashDialog(HWND window, YLPE_Event& event)
        : MovieDialog(window, event)
    {
        BindText(fileField, record.fileName, longestField);
        BindButton(browseButton, [this] { Browse(); });
        BindCheck(frameBox, record.isFrame);
        BindCheck(waitBox, record.isWait);
        BindCheck(transparentBox, record.isTransparent);
        BindCheck(loopBox, record.isLoop);
        BindCheck(scaleBox, record.bScaleToFit);
        BindRect(record.rect);
        BindCue(record, YLPE_FlashEvVarsDlgProc);
        ShowPreview(record);
    }

private:
    enum Id { fileField = 102, browseButton, frameBox, waitBox, transparentBox, loopBox, scaleBox };

    void Browse()
    {
        if (!YLPE_BrowseFile(dialog, browseToOpen, FileFilter::flash, record.fileName))
            return;
        ShowPreview(record);
        Refresh();
        Repaint();
    }

    void OnCommand(int id, int) override
    {
        if (id == loopBox)
            animplay.SetLoop(preview, record.isLoop);
    }

    static void YLPE_FlashEvReadDialog(HWND window, YLPE_FlashEvData& flash)
    {
        flash.fileName = FieldText(window, fileField);
        flash.rect = RectInFields(window);
    }

    void Complete() override { YLPE_FlashEvReadDialog(dialog, record); }
    void Update() override { Enable({ widthField, heightField }, record.bScaleToFit); }
    void EditPosition() override { YLPE_FlashEvEditPosition(working); }

    void Paint(HDC dc) override
    {
        MovieDialog::Paint(dc);
        if (record.rect.width == 0 && record.rect.height == 0)
            TakeMovieSize();
    }

    void TakeMovieSize()
    {
        auto side = [&](const char* name) {
            return std::clamp(LeadingNumber<int32_t>(MovieVariable(preview, name)), 0, coordinates.highest);
        };
        LessonRect rect = { record.rect.x, record.rect.y, side("lpe_Width"), side("lpe_Height") };
        if (!rect.HasSize())
            return;
        if (rect.x == 0 && rect.y == 0)
            rect.x = rect.y = GetSystemMetrics(SM_CYCAPTION);
        record.rect = rect;
        record.bScaleToFit = false;
        Refresh();
    }

    YLPE_FlashEvData& record = working.As<YLPE_FlashEvData>();
};

class FlashControlDialog : public MovieDialog {
public:
    FlashControlDialog(HWND window, YLPE_Event& event)
        : MovieDialog(window, event)
    {
        BindCue(working.As<YLPE_FlashControlEvData>(), YLPE_FlashControlEvVarsDlgProc);
        if (const YLPE_Event* load = ControlledEvent(working)) {
            ShowPreview(load->As<YLPE_FlashEvData>());
        } else {
            YLPE_ErrorBox("The Flash event has not been found");
            EndDialog(dialog, FALSE);
        }
    }
};

}

const DLGPROC YLPE_FlashEvDlgProc = LessonDialog::Procedure<FlashDialog>;
const DLGPROC YLPE_FlashControlEvDlgProc = LessonDialog::Procedure<FlashControlDialog>;
