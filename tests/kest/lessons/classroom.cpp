#include "tests/kest/lessons/classroom.h"

#include "kest/blocks/ios.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/events.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/show/text.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/main/application.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/navdb/settings.h"

namespace fs = std::filesystem;

Classroom::Classroom()
{
    const fs::path program = PROGRAM_FOLDER, own = folder;
    fs::create_directories(own / "data");
    for (const auto& entry : fs::directory_iterator(program)) {
        if (entry.path().extension() == ".dll")
            fs::create_symlink(entry, own / entry.path().filename());
    }
    for (const auto& entry : fs::directory_iterator(program / "data")) {
        const fs::path name = entry.path().filename();
        if (name == "lessons")
            fs::copy(entry, lessons, fs::copy_options::recursive);
        else if (name == "navdb" || name == "panels" || name == "aircraft")
            fs::create_symlink(entry, own / "data" / name);
        else
            fs::copy(entry, own / "data" / name, fs::copy_options::recursive);
    }
    ReplaceWholeFile(folder + "/user.cfg",
        "[DIRECTORY]\nPATH_HELP=.\nPATH_DATA=.\\data\nPATH_NDB=.\\data\\navdb\nPATH_IBS=.\\data\\panels\n"
        "PATH_LFI=.\\data\\aircraft\nPATH_LPN=.\\lessons\nPATH_SNP=.\\snapshots\nPATH_TMP=.\\tmp\n");
    ReplaceWholeFile(folder + "/help.html", ""); // without it the help key is dead
    setenv("LAYER_DRIVES", (folder + "/drives").c_str(), true);
    ndbSettings = {}; // of an earlier test
    Layer::StopClock();
    Layer::AnswerBoxes(IDOK);
    Layer::TakeShownBoxes();
}

Classroom::~Classroom() { Stop(); }

void Classroom::Start(const std::string& options, const std::string& commandLine)
{
    if (std::exchange(isStarted, true))
        return;
    std::string usual = ReadWholeFile(PROGRAM_FOLDER "/data/options.dat").value();
    usual.replace(usual.find("COUNTER=30"), 10, "COUNTER=1"); // there is no flight display to wait for
    ReplaceWholeFile(
        folder + "/data/options.dat", options + "\n[KRD7300]\nDISABLE=1\n[KR7300]\nDISABLE=1\n" + usual);
    const WNDCLASSA hostClass = { .lpfnWndProc = DefWindowProcA, .lpszClassName = "Classroom" };
    RegisterClassA(&hostClass);
    host = CreateWindowExA(0, "Classroom", "", WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1280, 960,
        nullptr, nullptr, nullptr, nullptr);
    application.SetDirectory(folder.c_str());
    application.SetWindowSize(1280, 960);
    application.SetCommandLine(commandLine.c_str());
    application.SetHost(host);
    ASSERT_TRUE(application.Init(GetModuleHandleA(nullptr), SW_SHOW));
    SetFocus(application.published.mainWindow);
    while (SharedData.GIOS->isStarting) // lessons wait for it
        Frames(1);
    Frames(2);
}

void Classroom::Stop()
{
    if (!std::exchange(isStarted, false))
        return;
    if (editThread) {
        PostThreadMessageA(GetWindowThreadProcessId(editDialog, nullptr), WM_QUIT, 0, 0);
        EndEdit(IDCANCEL);
    }
    application.Close();
    DestroyWindow(host);
}

void Classroom::Frames(int count)
{
    for (int frame = 0; frame < count; frame++) {
        Layer::Advance(100);
        SendMessageA(application.published.mainWindow, WM_TIMER, 0, 0);
        Layer::WaitUntilIdle();
    }
}

std::string Classroom::Event(const std::string& kindElement, const std::string& attributes)
{
    return "<EVENT " + attributes + ">" + kindElement + "</EVENT>\n";
}

std::string Classroom::Segment(const std::string& name, const std::string& events)
{
    return "<SEGMENT NAME='" + name + "'>\n" + events + "</SEGMENT>\n";
}

std::string Classroom::Say(const std::string& text, bool waits, int y)
{
    return Event("<EVENT.TEXT IS_OK='" + std::to_string(waits) + "'><TEXTSTRUCT><DESCRIPTION>" + text
        + "</DESCRIPTION><LOCATION X='100' Y='" + std::to_string(y) + "'/></TEXTSTRUCT></EVENT.TEXT>");
}

std::string Classroom::Write(const std::string& name, const std::string& content)
{
    const std::string path = lessons + "/" + name;
    ReplaceWholeFile(path, content);
    return path;
}

std::string Classroom::WriteLesson(const std::string& name, const std::string& content)
{
    if (content.find("<SEGMENT") != content.npos)
        return Write(name, "<LESSON>\n" + content + "</LESSON>");
    const size_t events = std::min(content.find("<EVENT"), content.size());
    return WriteLesson(name, content.substr(0, events) + Segment("first", content.substr(events)));
}

YLPE_Lesson& Classroom::Load(const std::string& content)
{
    Start();
    EXPECT_TRUE(YLPE_LessonLoad(WriteLesson("edited.xlp", content), lesson))
        << testing::PrintToString(Boxes());
    return lesson;
}

void Classroom::Play(const std::string& content)
{
    WriteLesson("played.xlp", content);
    PlayFile("played.xlp");
}

void Classroom::PlayFile(const std::string& name)
{
    Start();
    {
        std::lock_guard lock(application.published.hostLock);
        application.published.lessonPath = name;
        application.published.runLessonRequest = true;
    }
    Frames(2);
}

std::string Classroom::Parameter(const std::string& name)
{
    return Played().lesson.parameters.at(YLPE_ParamFind(Played().lesson, name)).value;
}

std::vector<HWND> Classroom::Windows()
{
    std::vector<HWND> windows;
    for (HWND child = GetTopWindow(application.published.mainWindow); child;
         child = GetWindow(child, GW_HWNDNEXT)) {
        if (DisplayWindow::Of(child) && IsWindowVisible(child))
            windows.insert(windows.begin(), child);
    }
    return windows;
}

Classroom::Texts Classroom::Said()
{
    Texts texts;
    for (HWND window : Windows()) {
        if (const YLPE_Event& event = DisplayWindow::Of(window)->Event(); event.Is<YLPE_TextEvData>())
            texts.push_back(YLPE_ExpandParams(event.As<YLPE_TextEvData>().text));
    }
    return texts;
}

static void ClickMiddle(const RECT& rect)
{
    Layer::Click((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
}

void Classroom::Click(HWND window, int item)
{
    RECT rect {};
    ASSERT_TRUE(GetWindowRect(item ? GetDlgItem(window, item) : window, &rect));
    ClickMiddle(rect);
    Frames(2);
}

void Classroom::MoveTo(POINT onScreen)
{
    Layer::MoveMouse(onScreen.x, onScreen.y);
    Layer::WaitUntilIdle();
}

void Classroom::Drag(POINT from, POINT to)
{
    MoveTo(from);
    Layer::PressButton(VK_LBUTTON, true);
    Layer::WaitUntilIdle();
    MoveTo(to);
    Layer::PressButton(VK_LBUTTON, false);
    Layer::WaitUntilIdle();
}

void Classroom::ClickOk()
{
    constexpr int okButton = 101;
    const std::vector<HWND> windows = Windows();
    const auto found = std::find_if(windows.rbegin(), windows.rend(),
        [](HWND window) { return IsWindowVisible(GetDlgItem(window, okButton)); });
    ASSERT_NE(found, windows.rend()) << "no window has an OK button";
    Click(*found, okButton);
}

void Classroom::Press(const char* panel, const char* hotspot)
{
    RECT rect {};
    ASSERT_TRUE(IBISgetHotspotRectByName(panel, hotspot, &rect)) << hotspot;
    ClickMiddle(rect);
    Frames(5);
}

Classroom::Texts Classroom::Boxes()
{
    Texts texts;
    for (const Layer::ShownBox& box : Layer::TakeShownBoxes())
        texts.push_back(box.text);
    return texts;
}

HWND Classroom::Edit(YLPE_Event& event)
{
    Start();
    Mailbox()->editedLesson = lesson.fileName.empty() ? "noname.lpn" : lesson.fileName;
    Frames();
    isConfirmed = false;
    editing = [&] {
        engine.lesson = &lesson;
        isConfirmed = YLPE_EventEdit(event, nullptr);
    };
    DWORD threadId = 0;
    auto run = [](LPVOID work) { return (*static_cast<std::function<void()>*>(work))(), DWORD(0); };
    editThread = CreateThread(nullptr, 0, run, &editing, 0, &threadId);
    Layer::WaitUntilIdle();
    editDialog = nullptr;
    auto take = [](HWND window, LPARAM found) {
        *reinterpret_cast<HWND*>(found) = window;
        return BOOL(!IsWindowVisible(window)); // such as the list of a combo box
    };
    EnumThreadWindows(threadId, take, LPARAM(&editDialog));
    return editDialog;
}

bool Classroom::EndEdit(int button)
{
    PostMessageA(editDialog, WM_COMMAND, button, 0);
    Layer::WaitUntilIdle();
    if (IsWindow(editDialog))
        return false;
    WaitForSingleObject(editThread, INFINITE);
    CloseHandle(std::exchange(editThread, nullptr));
    return isConfirmed;
}

HWND Classroom::Dialog(const char* caption) { return FindWindowA(nullptr, caption); }

void Classroom::Push(HWND dialog, int id)
{
    ASSERT_TRUE(GetDlgItem(dialog, id)) << id;
    PostMessageA(GetDlgItem(dialog, id), BM_CLICK, 0, 0);
    Layer::WaitUntilIdle();
}

static bool IsCombo(HWND control)
{
    char name[32] = "";
    GetClassNameA(control, name, sizeof name);
    return strcasecmp(name, "ComboBox") == 0;
}

static void Notify(HWND dialog, int id, int code)
{
    PostMessageA(dialog, WM_COMMAND, MAKEWPARAM(id, code), LPARAM(GetDlgItem(dialog, id)));
    Layer::WaitUntilIdle();
}

void Classroom::Fill(HWND dialog, int id, const std::string& text)
{
    ASSERT_TRUE(SetDlgItemTextA(dialog, id, text.c_str())) << id;
    if (IsCombo(GetDlgItem(dialog, id)))
        Notify(dialog, id, CBN_EDITCHANGE);
    Layer::WaitUntilIdle();
}

void Classroom::Choose(HWND dialog, int id, int line)
{
    SendDlgItemMessageA(dialog, id, IsCombo(GetDlgItem(dialog, id)) ? CB_SETCURSEL : LB_SETCURSEL, line, 0);
    Notify(dialog, id, LBN_SELCHANGE); // a combo box has the same number for it
}

std::string Classroom::TextOf(HWND dialog, int id)
{
    char text[8000] = "";
    GetDlgItemTextA(dialog, id, text, sizeof text);
    return text;
}

Classroom::Texts Classroom::LinesOf(HWND dialog, int id)
{
    Texts lines;
    char text[8000] = "";
    while (SendDlgItemMessageA(dialog, id, LB_GETTEXT, lines.size(), LPARAM(text)) != LB_ERR)
        lines.push_back(text);
    return lines;
}

// Two lessons are the same when both forms of their files are.
void Classroom::ExpectSavedWhole()
{
    auto saved = [&](YLPE_Lesson& which, const char* name) {
        EXPECT_TRUE(YLPE_LessonSave(lessons + name, which)) << testing::PrintToString(Boxes());
        return ReadWholeFile(lessons + name).value_or("");
    };
    const std::string binary = saved(lesson, "/saved.lpn"), xml = saved(lesson, "/saved.xlp");
    for (const char* name : { "/saved.lpn", "/saved.xlp" }) {
        YLPE_Lesson loaded;
        ASSERT_TRUE(YLPE_LessonLoad(lessons + name, loaded)) << testing::PrintToString(Boxes());
        EXPECT_EQ(saved(loaded, "/again.xlp"), xml) << name;
        EXPECT_TRUE(saved(loaded, "/again.lpn") == binary) << name;
    }
}

void Classroom::Picture(const std::string& name)
{
    if (const char* pictures = getenv("PICTURES"))
        Layer::SavePicture(std::string(pictures) + "/" + name + ".png");
}
