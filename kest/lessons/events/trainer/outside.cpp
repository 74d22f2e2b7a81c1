#include "kest/lessons/events/trainer/outside.h"

#include "kest/VIWIN/helpers.h"
#include "kest/VIWIN/suddenquestion.h"
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/files/fetching.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/lmsbridge.h"

#include <set>
#include <shellapi.h>

static bool IsFromTheWeb() { return IsWebAddress(engine.lesson->fileName); }

// Line ends, or one endless word, could push the rest of a command off the screen.
static std::string Legible(const std::string& text)
{
    constexpr size_t longestWord = 60;
    std::string shown;
    for (const unsigned char sign : text) {
        if (shown.size() - (shown.find_last_of(" \n") + 1) >= longestWord)
            shown += '\n';
        shown += sign < ' ' ? Printed("<%02X>", sign) : std::string(1, sign);
    }
    return shown;
}

// The object is shown whole: a lesson could dress a part of its command up as a password.
static std::string WishOf(const char* deed, const std::string& object)
{
    return "The lesson " + Legible(WithoutSession(WithoutUser(engine.lesson->fileName))) + " wants to " + deed
        + '\n' + Legible(object) + "\n\n";
}

// A lesson that repeats itself, maybe in other words, would ask until it hears a Yes.
static std::set<std::string> refused; // questions, on the simulation thread
static std::set<std::string> told;

static bool IsRefused(const std::string& question)
{
    constexpr size_t mostRefusals = 3;
    return engine.player && (refused.size() >= mostRefusals || refused.contains(question));
}

void ForgetRefusals()
{
    refused.clear();
    told.clear();
}

static bool UserAllows(const char* deed, const std::string& object)
{
    const std::string question = WishOf(deed, object) + "This comes from a web address. Do you allow it?";
    if (IsRefused(question))
        return false;
    const SuddenQuestion sudden;
    if (MessageBoxA(BoxOwner(), question.c_str(), "Warning",
            MB_YESNO | MB_DEFBUTTON2 | MB_SYSTEMMODAL | MB_ICONWARNING)
        == IDYES)
        return true;
    if (engine.player) // the author's tests ask each time
        refused.insert(question);
    return false;
}

// The local file of a program or document, unless the user refuses it; empty when it can't be fetched.
// The question comes after the download, for a cabinet may hold something quite other than its name says.
static std::optional<std::string> AllowedFile(
    const char* deed, const std::string& name, const std::string& arguments = "")
{
    const bool isRemote = IsWebAddress(name);
    const std::string file = isRemote ? LocalLessonFile(name, WebPages::areWanted) : name;
    if (file.empty() || !(isRemote || IsFromTheWeb()))
        return file;
    std::string object = WithoutUser(name);
    if (NameOf(file) != NameOf(name))
        object = NameOf(file) + " from " + object;
    return UserAllows(deed, object + arguments) ? std::optional(file) : std::nullopt;
}

// Run executable.

static void ListFields(LessonFields& fields, YLPE_RunExeEvData& record)
{
    fields.About("the Run EXE event structure");
    fields.ProgramName("FILENAME", record.fileName);
    fields.Text("COMMANDLINE", record.commandLine);
    fields.Byte("TYPE", record.type);
}

// A downloaded file can't be executed, so the user is only told.
static std::optional<std::string> AllowedProgram(const YLPE_RunExeEvData& record)
{
    if (!IsWebAddress(record.fileName))
        return AllowedFile("run the program", record.fileName, ' ' + record.commandLine);
    if (const std::string file = LocalLessonFile(record.fileName); file.empty())
        return file;
    const std::string text = WishOf("run the program", WithoutUser(record.fileName))
        + "A program from a web address can't be started.";
    if (!engine.player || told.insert(text).second)
        YLPE_ErrorBox(text);
    return {};
}

static void RunProgram(const YLPE_RunExeEvData& record, const std::string& program)
{
    std::string command = '"' + program + "\" " + record.commandLine;
    STARTUPINFOA startup = { .cb = sizeof startup };
    PROCESS_INFORMATION process {};
    if (!CreateProcessA(program.c_str(), command.data(), nullptr, nullptr, FALSE, 0, nullptr, nullptr,
            &startup, &process)) {
        const DWORD error = GetLastError();
        DebugPrintf(
            "The lesson can't start \"%s\": error %u\n", WithoutPasswords(record.fileName).c_str(), error);
        return;
    }
    if (record.type == YLPE_RunExeEvData::waits)
        WaitForSingleObject(process.hProcess, INFINITE);
    CloseHandle(process.hThread);
    CloseHandle(process.hProcess);
}

static std::string DocumentOf(const std::string& name, const std::string& folder)
{
    if (name.find(":\\") != name.npos || name.find("\\\\") != name.npos || folder.empty())
        return name;
    return IsWebAddress(folder) ? AbsoluteName(folder, name) : folder + '\\' + name;
}

static void OpenDocument(const std::string& document, const std::string& file)
{
    constexpr INT_PTR lastError = 32;
    KeepDownload(file);
    const HINSTANCE result
        = ShellExecuteA(sharedEngine.simulatorWindow, nullptr, file.c_str(), nullptr, nullptr, SW_SHOWNORMAL);
    if (INT_PTR(result) <= lastError)
        DebugPrintf("The lesson can't open \"%s\"\n", WithoutPasswords(document).c_str());
}

// The editor's test ends nothing: the author's lesson would go with it.
static void EndWhatIsWanted(int32_t type)
{
    if (!engine.player)
        return;
    if (type == YLPE_RunExeEvData::endsLesson)
        engine.player->EndLessonInNextFrame();
    if (type == YLPE_RunExeEvData::endsTrainer)
        PostQuitMessage(0);
}

// Any question comes before the quit message, which would take it off the screen.
bool YLPE_RunExeEvStart(YLPE_Event& event)
{
    const auto& record = event.As<YLPE_RunExeEvData>();
    if (record.type > YLPE_RunExeEvData::endsTrainer)
        return true;
    const std::string folder = FolderOf(engine.lesson->fileName);
    const bool hasProgram = record.type == YLPE_RunExeEvData::waits
        || !(record.fileName.empty() || SameIgnoringCase(record.fileName, folder));
    if (hasProgram) {
        const auto program = AllowedProgram(record);
        EndWhatIsWanted(record.type);
        if (program)
            RunProgram(record, *program);
        return true;
    }
    const std::string document = DocumentOf(record.commandLine, folder);
    const auto file = record.commandLine.empty() ? std::nullopt : AllowedFile("open the document", document);
    EndWhatIsWanted(record.type);
    if (file)
        OpenDocument(document, *file);
    return true;
}

namespace {

class RunExeDialog : public EventDialogOf<YLPE_RunExeEvData> {
public:
    enum Id { fileField = 102, browseButton, commandField, waitChoice, goOnChoice, endChoice, quitChoice };

    RunExeDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferText(fileField, record.fileName, longestName);
        OfferText(commandField, record.commandLine, longestField);
        BindRadios({ waitChoice, goOnChoice, endChoice, quitChoice }, record.type);
        BindButton(browseButton, [this] {
            if (YLPE_BrowseFile(dialog, browseToOpen, FileFilter::executables, record.fileName))
                SetText(fileField, record.fileName);
        });
    }

private:
    void Complete() override { YLPE_RunExeEvReadDialog(dialog, record); }
};

constexpr DLGPROC YLPE_RunExeEvDlgProc = LessonDialog::Procedure<RunExeDialog>;

}

void YLPE_RunExeEvReadDialog(HWND dialog, YLPE_RunExeEvData& record)
{
    record.fileName = FieldText(dialog, RunExeDialog::fileField);
    record.commandLine = FieldText(dialog, RunExeDialog::commandField);
}

const EventKind runExecutableKind = {
    .code = YLPE_EventKind::runExecutable,
    .name = "Run Executable",
    .element = "EVENT.RUNEXE",
    .record = recordOf<YLPE_RunExeEvData>,
    .dialog = { "LPE_InsertExeDlg", YLPE_RunExeEvDlgProc },
    .start = YLPE_RunExeEvStart,
};

// Windows message.

static void ListFields(LessonFields& fields, YLPE_WinMsgEvData& record)
{
    fields.About("the Windows Message event structure");
    fields.Int("MESSAGE", record.message);
    fields.Int("WPARAM", record.wParam);
    fields.Text("LPARAM", record.lParam);
    fields.Text("CAPTION", record.caption);
}

bool YLPE_WinMsgEvStart(YLPE_Event& event)
{
    const auto& record = event.As<YLPE_WinMsgEvData>();
    if (UINT(record.message) == lmsMessage) // the host would take the text for a call's record
        return true;
    if (IsFromTheWeb()
        && !UserAllows("send all windows the message",
            Printed("%d (%d, \"%s\")", record.message, record.wParam, record.lParam.c_str())))
        return true;
    char text[longestName + 1] = ""; // a copy, for a receiver may write into it
    SetText(text, record.lParam);
    SendMessageA(HWND_BROADCAST, UINT(record.message), WPARAM(record.wParam), LPARAM(text));
    return true;
}

namespace {

class MessageDialog : public EventDialogOf<YLPE_WinMsgEvData> {
public:
    enum Id { messageField = 102, wParamField, lParamField };

    MessageDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        SetText(messageField, std::to_string(record.message));
        SetText(wParamField, std::to_string(record.wParam));
        OfferText(lParamField, record.lParam, longestField);
    }

private:
    void Complete() override { YLPE_WinMsgEvReadDialog(dialog, record); }
};

constexpr DLGPROC YLPE_WinMsgEvDlgProc = LessonDialog::Procedure<MessageDialog>;

}

void YLPE_WinMsgEvReadDialog(HWND dialog, YLPE_WinMsgEvData& record)
{
    record.message = LeadingNumber<int32_t>(FieldText(dialog, MessageDialog::messageField));
    record.wParam = LeadingNumber<int32_t>(FieldText(dialog, MessageDialog::wParamField));
    record.lParam = FieldText(dialog, MessageDialog::lParamField);
}

const EventKind windowsMessageKind = {
    .code = YLPE_EventKind::windowsMessage,
    .name = "Windows Message",
    .element = "EVENT.WINMESSAGE",
    .record = recordOf<YLPE_WinMsgEvData>,
    .dialog = { "LPE_InsertMsgDlg", YLPE_WinMsgEvDlgProc },
    .start = YLPE_WinMsgEvStart,
    .isRemovable = false,
};
