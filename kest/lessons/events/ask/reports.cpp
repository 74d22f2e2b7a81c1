#include "kest/lessons/events/ask/reports.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/ask/records.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/crtx.h"

#include <openfile.h>

using StudentReport = YLPE_StudentReportEvData;

static void ListFields(LessonFields& fields, StudentReport& report)
{
    fields.About("the Student Report event structure");
    fields.Int("TYPE", report.type, { StudentReport::testResults, StudentReport::timerResults });
    fields.Unused(259);
}

static void ListFields(LessonFields& fields, YLPE_ReportEvData& report)
{
    fields.About("the Report event structure");
    fields.Text("DESCRIPTION", report.line);
    fields.Flag("IS_AICC", report.isAicc);
    fields.Unused(255);
}

// The timer makes frames while the file dialog is open: a host may ask for the next lesson meanwhile.
static bool BrowseBetweenFrames(HWND owner, std::string& path)
{
    constexpr UINT_PTR frameTimer = 1; // any number: each timer of the window makes a frame
    const HWND simulator = sharedEngine.simulatorWindow;
    SetTimer(simulator, frameTimer, framePeriod, nullptr);
    const bool isChosen = YLPE_BrowseFile(owner, browseToSave, FileFilter::texts, path);
    KillTimer(simulator, frameTimer);
    return isChosen;
}

// Takes a copy of the text: the lesson may end while the file dialog is open.
static void SaveReport(HWND owner, std::string text)
{
    std::string path = usersFolder + std::string("\\");
    CreateDirectoryA(usersFolder, nullptr);
    if (BrowseBetweenFrames(owner, path) && !ReplaceWholeFile(path, text))
        YLPE_ErrorBox(Printed("Can't save the file %s", path.c_str()));
}

namespace {

struct ShownReport {
    std::string text;
    bool endsWithScore = false;
};

class ReportWindow : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

private:
    enum Id { textBox = 11102, saveCommand = 51716, continueCommand = 51720 };

    LessonRect& Rect() override { return onScreen; }
    const ShownReport& Report() { return event->state.Own<ShownReport>(); }

    void Place() override
    {
        RECT owner {};
        GetWindowRect(sharedEngine.simulatorWindow, &owner);
        const int width = owner.right - owner.left, height = owner.bottom - owner.top;
        onScreen
            = { owner.left + width * 2 / 10, owner.top + height * 2 / 10, width * 6 / 10, height * 6 / 10 };
        MoveWindow(window, onScreen.x, onScreen.y, onScreen.width, onScreen.height, FALSE);
    }

    void Opened() override
    {
        FitTextBox();
        SetDlgItemTextA(window, textBox, Report().text.c_str());
        if (Report().endsWithScore)
            ShowEnd();
    }

    void ShowEnd() const
    {
        const int length = GetWindowTextLengthA(GetDlgItem(window, textBox));
        SendDlgItemMessageA(window, textBox, EM_SETSEL, WPARAM(length), length);
        SendDlgItemMessageA(window, textBox, EM_SCROLLCARET, 0, 0);
    }

    void FitTextBox() const
    {
        const RECT client = ClientRect();
        MoveWindow(GetDlgItem(window, textBox), 0, 0, client.right, client.bottom, TRUE);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM) override
    {
        switch (message) {
        case WM_SIZE:
            FitTextBox();
            return 0;
        case WM_SETFOCUS: // the dialog's own way would select the whole text
            SetFocus(GetDlgItem(window, textBox));
            return 0;
        case WM_MOUSEACTIVATE:
            return MA_ACTIVATE;
        case WM_COMMAND:
            if (LOWORD(wParam) == saveCommand)
                SaveReport(window, Report().text);
            else if (LOWORD(wParam) == continueCommand)
                DestroyWindow(window);
            return 0;
        }
        return {};
    }

    LessonRect onScreen;
};

class StudentReportDialog : public EventDialogOf<StudentReport> {
public:
    StudentReportDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        constexpr int typeList = 102;
        static constexpr const char* types[] = { "Test results", "Timer results" };
        BindChoice(typeList, record.type, types);
    }
};

class CmiReportDialog : public EventDialogOf<YLPE_ReportEvData> {
public:
    CmiReportDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindRadios({ customChoice, aiccChoice }, format);
        Send(lineField, EM_LIMITTEXT, longestField);
        if (format == custom)
            ShowLine();
        BindButton(customChoice, [this] { ShowLine(); });
    }

private:
    enum Id { aiccChoice = 102, customChoice, lineField };
    enum Format { custom, aicc };

    void ShowLine()
    {
        SetText(lineField, record.line);
        hasShownLine = true;
    }
    void Update() override { Enable({ lineField }, format == custom); }

    void Complete() override
    {
        record.isAicc = format == aicc;
        if (hasShownLine)
            record.line = Text(lineField).substr(0, longestField);
    }

    int32_t format = record.isAicc ? aicc : custom;
    bool hasShownLine = false; // so the field has what is to be stored, whatever the format
};

}

constexpr DLGPROC YLPE_StudentReportWndProc = DisplayWindow::Procedure<ReportWindow>;
constexpr DLGPROC YLPE_StudentReportEvDlgProc = LessonDialog::Procedure<StudentReportDialog>;
constexpr DLGPROC YLPE_ReportEvDlgProc = LessonDialog::Procedure<CmiReportDialog>;

// Nothing shows without a recorded answer or time, or a score. Key sequences and hotspots give only a score.
bool YLPE_StudentReportEvStart(YLPE_Event& event)
{
    if (!engine.player)
        return false;
    if (event.state.window)
        return true; // the report stands, and is waited for
    const PlayedLesson& played = *engine.player->CurrentRun().played;
    const bool isOfTests = event.As<StudentReport>().type == StudentReport::testResults;
    const std::string& path = isOfTests ? played.testRecordFile : played.timerRecordFile;
    const bool isScored = isOfTests && played.maximumScore != 0;
    if (!isScored && !OpenFilePath(path, "r+b"))
        return false;
    if (isOfTests)
        RecordScores(played);

    if (const std::optional<std::string> text = ReadWholeFile(path)) {
        event.state.Own<ShownReport>() = { *text, isScored };
        OpenDisplayWindow(event, "LPE_TestEventStudentReportDlg", YLPE_StudentReportWndProc);
    }
    return true;
}

// The report is hidden while a pause, the help or free play shows the cockpit below it.
static void Hold(YLPE_Event& event, bool isHeld)
{
    ShowWindow(event.state.window, isHeld ? SW_HIDE : SW_SHOWNA);
}

const EventKind studentReportKind = {
    .code = YLPE_EventKind::studentReport,
    .name = "Student Report",
    .element = "EVENT.STUDENTREPORT",
    .record = recordOf<StudentReport>,
    .dialog = { "LPE_InsertStudentReportDlg", YLPE_StudentReportEvDlgProc },
    .start = YLPE_StudentReportEvStart,
    .isDone = [](YLPE_Event& event) { return !event.state.window; },
    .hold = Hold,
    .isRemovable = false,
};

const EventKind cmiReportKind = {
    .code = YLPE_EventKind::cmiReport,
    .name = "CMI Report Event",
    .element = "EVENT.REPORT",
    .record = recordOf<YLPE_ReportEvData>,
    .dialog = { "LPE_InsertReportDlg", YLPE_ReportEvDlgProc },
};
