// A modal dialog whose controls are bound to the fields of a record.
#pragma once

#include "kest/lessons/engine/windowtools.h"
#include "kest/lessons/model/fields.h"

#include <functional>

using CustomColors = std::array<COLORREF, 16>; // as many as ChooseColor reads and writes

constexpr size_t longestField = 249; // that most text fields take; lesson files hold up to longestName
constexpr int mostDigits = 9; // that a number's field takes
constexpr int widestListLine = 500; // pixels that a list box scrolls over

// A dialog derives from this, binds its controls in the constructor and makes its procedure of it:
//     constexpr DLGPROC YLPE_AttemptsDlgProc = LessonDialog::Procedure<AttemptsDialog, YLPE_Attempts>;
//     YLPE_LoadDialog("LPE_InsertAttemptsDlg", parent, YLPE_AttemptsDlgProc, &attempts, true)
// The constructor gets the window and the parameter. A bound field follows its control at once.
class LessonDialog {
public:
    explicit LessonDialog(HWND dialog);
    LessonDialog(const LessonDialog&) = delete;
    virtual ~LessonDialog() = default;

    template <typename Dialog, typename Parameter = YLPE_Event>
    static INT_PTR Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        if (message != WM_INITDIALOG)
            return Dispatch(window, message, wParam, lParam);
        static_cast<LessonDialog*>(new Dialog(window, *reinterpret_cast<Parameter*>(lParam)))->Open();
        return TRUE;
    }

    static constexpr Limits coordinates = { -16'000, 16'000 }; // ample for a cockpit; lesson files hold more

protected: // the ids are those in the .res files
    void BindText(int id, std::string& text, size_t longest); // an edit box, or a combo box with one
    void BindNumber(int id, int32_t& number, Limits limits = {}); // a number beyond them becomes the nearest
    void BindCheck(int id, bool& flag);
    void BindRadios(std::vector<int> ids, int32_t& choice); // the index of the one that is checked
    void BindChoice(int id, int32_t& choice, std::span<const char* const> texts); // a combo box
    // The swatch is a hidden control that marks its place. Dialogs of one class share their custom colours.
    void BindColor(int button, int swatch, COLORREF& color);
    void BindFont(int button, LOGFONTA& font, COLORREF& color);
    void BindFile(int id, int browseButton, std::string& name, FileFilter filter);
    // The same for a dialog that reads the field itself.
    void OfferFile(int id, int browseButton, std::string& name, FileFilter filter);
    void BindButton(int id, std::function<void()> action);
    void BindSpin(int spin, int edit, Limits limits);

    // Writes all bound fields into their controls, then calls Update. Also on opening and on refreshMessage.
    void Refresh();
    virtual void Update() { } // what else depends on the record; also after each change of a bound control
    virtual void Paint(HDC /* dc */) { }
    virtual bool Accept() { return true; } // at OK; false keeps the dialog open
    virtual bool MayClose() { return true; } // by OK or by Cancel
    // A control's notification, after the bindings have had it; not those that Refresh and Update cause.
    virtual void OnCommand(int /* id */, int /* code */) { }
    // What a dialog leaves unanswered takes the usual way.
    virtual std::optional<LRESULT> Handle(UINT /* message */, WPARAM, LPARAM) { return {}; }

    HWND Item(int id) const { return GetDlgItem(dialog, id); }
    template <typename Second = LPARAM>
    LRESULT Send(int id, UINT message, INT_PTR wParam = 0, Second lParam = 0) const
    {
        return SendDlgItemMessageA(dialog, id, message, WPARAM(wParam), LPARAM(lParam));
    }
    std::string Text(int id) const;
    void OfferText(int id, const std::string& text, size_t longest) const; // in a field that isn't bound
    int32_t Number(int id) const; // of its leading digits
    bool IsChecked(int id) const { return Send(id, BM_GETCHECK) != 0; }
    void SetText(int id, const std::string& text) const; // leaves a control alone that has it already
    void SetNumber(int id, int32_t number) const; // likewise
    void Check(int id, bool isChecked) const { Send(id, BM_SETCHECK, isChecked); }
    void Enable(std::initializer_list<int> ids, bool isEnabled) const;
    void FillList(int id, const std::vector<std::string>& lines) const; // a list box; the selection stays
    int Selection(int id) const { return int(Send(id, LB_GETCURSEL)); } // of a list box; -1 for none
    void Repaint() const { InvalidateRect(dialog, nullptr, TRUE); }
    bool ChooseColor(COLORREF& color) const;

    const HWND dialog;

private:
    struct Binding {
        int id;
        std::function<void()> show;
        std::function<bool(int code)> take; // true when the notification has changed the field
    };
    struct Swatch {
        int id;
        const COLORREF& color;
    };

    static INT_PTR Dispatch(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void Open();
    std::optional<LRESULT> HandleAsUsual(UINT message, WPARAM wParam);
    void Command(int id, int code);
    void Quietly(const std::function<void()>& write);

    std::vector<Binding> bindings;
    std::vector<Swatch> swatches;
    bool isWriting = false; // into the controls
    bool isAnswered = false;
};

bool IsThreadEnding(); // with the trainer; its dialogs close

// Checks a number that was typed; a decimal comma becomes a point. False after an error message.
bool TakeNumber(std::string& text);

std::string FieldText(HWND dialog, int id);
void YLPE_DrawColorSwatch(HWND dialog, HDC dc, int id, COLORREF color);
