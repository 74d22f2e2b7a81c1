#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/ask/test.h"
#include "kest/lessons/events/flow/jump.h"

namespace {

class TestDialog : public EventDialogOf<YLPE_TestEvData> {
public:
    TestDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferText(questionBox, record.question, record.longestText);
        std::vector<int> radios = { noRadio };
        for (int index = 0; index < record.answerCount; index++) {
            std::optional<YLPE_Event>& jump = record.answers[index].jump;
            radios.push_back(firstRadio + index);
            OfferText(firstText + index, record.answers[index].text, record.longestText);
            BindButton(firstJumpButton + index, [this, &jump] { EditJump(jump); });
            BindButton(firstJumpBox + index, [this, &jump] { jump ? jump.reset() : EditJump(jump); });
        }
        BindRadios(radios, record.rightAnswer);
        BindRect(record.rect);
    }

private:
    enum Id {
        questionBox = 102,
        noRadio = 120, // no control has it; stands for rightAnswer 0
        firstRadio,
        firstText = 131,
        firstJumpBox = 141,
        firstJumpButton = 151,
    };

    // Only the texts: the right answer and the rectangle are bound to their controls.
    static void YLPE_TestEvReadDialog(HWND window, YLPE_TestEvData& test)
    {
        test.question = FieldText(window, questionBox).substr(0, test.longestText);
        for (int index = 0; index < test.answerCount; index++)
            test.answers[index].text = FieldText(window, firstText + index).substr(0, test.longestText);
    }

    void Complete() override { YLPE_TestEvReadDialog(dialog, record); }
    bool Validate() override { return HasRightAnswer(record); } // answers that aren't needed stay empty
    void EditJump(std::optional<YLPE_Event>& jump) { EditNestedJump(jump, working, dialog); }

    void Update() override
    {
        for (int index = 0; index < record.answerCount; index++)
            Check(firstJumpBox + index, record.answers[index].jump.has_value());
        SetText(testButton, "Test"); // never "Stop": only OK in the question's window ends it
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_COMMAND && LOWORD(wParam) == testButton && IsBusy())
            return 0;
        return EventDialog::Handle(message, wParam, lParam);
    }

    void EditPosition() override { OpenPositionWindow(working, "LPE_EDITTESTEVENTDLG", YLPE_TestEvWndProc); }
};

}

const DLGPROC YLPE_TestEvDlgProc = LessonDialog::Procedure<TestDialog>;
