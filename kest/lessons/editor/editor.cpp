#include "kest/lessons/editor/editor.h"

#include "kest/VIWIN/basewindow.h"
#include "kest/VIWIN/dialogs.h"
#include "kest/VIWIN/suddenquestion.h"
#include "kest/VIWIN/threadobject.h"
#include "kest/lessons/editor/dialogs.h"
#include "kest/lessons/editor/lessontree.h"
#include "kest/lessons/editor/overwriting.h"
#include "kest/lessons/editor/printing.h"
#include "kest/lessons/editor/recentfiles.h"
#include "kest/lessons/editor/snapshotcheck.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/events.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/engine/parameters.h"
#include "kest/lessons/engine/redirecting.h"
#include "kest/lessons/engine/windowtools.h"
#include "kest/lessons/files/forms.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/kindgroups.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/filetime.h"
#include "kest/main/core/unsaved.h"

#include <algorithm>
#include <array>
#include <endsession.h>

namespace {

constexpr UINT raiseMessage = WM_APP + 10;
const std::string authorsFolder = std::string(usersFolder) + "\\lessons";

ThreadObject thread;
std::atomic<HWND> editorWindow;
std::atomic<bool> hasUnsavedLesson;

// At the right, where it hides least of the cockpit, and inside a small screen too.
RECT FirstPlace()
{
    constexpr LONG width = 520, height = 600, top = 90, margin = 20, farthestRight = 1220;
    const LONG right = std::clamp<LONG>(GetSystemMetrics(SM_CXSCREEN) - margin, width, farthestRight);
    const LONG bottom = std::clamp<LONG>(GetSystemMetrics(SM_CYSCREEN) - margin, height / 2, top + height);
    return { right - width, top, right, bottom };
}

// Comes into being with the first thing to save.
std::string AuthorsFolder()
{
    CreateDirectoryA(FolderOf(authorsFolder).c_str(), nullptr);
    CreateDirectoryA(authorsFolder.c_str(), nullptr);
    return authorsFolder;
}

bool HasLessons(const std::string& folder)
{
    return std::ranges::any_of(std::array { "\\*.lpn", "\\*.xlp" }, [&](const char* pattern) {
        WIN32_FIND_DATAA found;
        const HANDLE search = FindFirstFileA((folder + pattern).c_str(), &found);
        return search != INVALID_HANDLE_VALUE && FindClose(search);
    });
}

int32_t HighestId(EventList& events)
{
    int32_t highest = 0;
    for (YLPE_Event& event : events)
        highest = std::max(
            { highest, event.id, event.kind->children ? HighestId(event.kind->children(event)) : 0 });
    return highest;
}

std::string WithPlainAmpersands(std::string text)
{
    for (size_t at = 0; (at = text.find('&', at)) != text.npos; at += 2)
        text.insert(at, 1, '&');
    return text;
}

// Returns the item that takes its place, or else the one before it.
template <typename Item> Item* Erase(std::vector<Item>& items, size_t index)
{
    items.erase(items.begin() + index);
    return items.empty() ? nullptr : &items[std::min(index, items.size() - 1)];
}

class LessonEditor final : public BaseWindow {
public:
    using BaseWindow::BaseWindow;

    void Run()
    {
        engine.lesson = &lesson;
        hasBoxOwner = true;
        RegisterClassStyled(0, LoadIconA(instance, "RTX_ICON"), LoadCursorA(nullptr, IDC_ARROW), nullptr,
            nullptr, "LPE_Editor", nullptr);
        if (!CreateEx(WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, FirstPlace(), nullptr, WS_EX_CONTROLPARENT))
            return;
        tree.Create(m_hWnd, instance);
        MakeMenu();
        editorWindow = m_hWnd;
        SendMessageA(m_hWnd, WM_SIZE, 0, 0);
        SendMessageA(m_hWnd, raiseMessage, 0, 0);
        if (Begin())
            HandleMessages();
        editorWindow = nullptr;
        DestroyWindow();
        UnregisterClass();
        Mailbox()->editedLesson.clear();
    }

private:
    // What the last run has left unsaved comes first: any change would write over it. False when the author
    // hasn't answered, or the trainer is ending; then it is offered again.
    bool Begin()
    {
        std::optional<SuddenQuestion> sudden; // after the first one: a double click must not answer two
        for (std::string file; !(file = FindUnsaved(WorkingCopyFile())).empty(); sudden.emplace("&Yes")) {
            simpleDialogText = "The lesson " + NameOf(file) + " was not saved. Open it?";
            const INT_PTR answer
                = YLPE_LoadDialog("LPE_SaveChangesDlg", m_hWnd, SimpleDialogProc, nullptr, true);
            if (answer == IDYES && OpenUnsaved(file))
                return true;
            if (answer == IDNO)
                ForgetUnsaved(WorkingCopyFile());
            else if (answer != IDYES)
                return false;
        }
        New();
        return true;
    }

    bool OpenUnsaved(const std::string& file)
    {
        if (!YLPE_LessonLoad(WorkingCopyFile(), lesson, loadAloud, file) || !MayEdit(lesson))
            return false;
        storedContent = IsNewer(file, WorkingCopyFile()) ? 0 : ContentOf(file);
        BeginLesson(true);
        return true;
    }

    void HandleMessages()
    {
        for (MSG message; GetMessageA(&message, nullptr, 0, 0) > 0;) {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
        if (!isChanged || GetSystemMetrics(SM_SHUTTINGDOWN))
            return;
        AskBeforeCockpit([&] { // the trainer is ending, and what stays unsaved is offered at the next start
            if (farewell == IDNO || (farewell == IDYES ? SaveIn(farewellFile) : SaveIfWanted()))
                ForgetUnsaved(WorkingCopyFile());
        });
    }

    // The cockpit is disabled so that it can't come in front of the question.
    template <typename Ask> void AskBeforeCockpit(Ask ask)
    {
        SendMessageA(m_hWnd, raiseMessage, 0, 0);
        ::EnableWindow(cockpit, FALSE);
        const SuddenQuestion sudden("&Yes"); // the question opens where the trainer's own one was
        ask();
        ::EnableWindow(cockpit, TRUE);
    }

    // The trainer wants to end, and the author may still stay. Until he answers, the cockpit stands still.
    bool MayTrainerEnd()
    {
        const bool hasDialog = !::IsWindowEnabled(m_hWnd);
        const bool hasBegun = !lesson.segments.empty(); // else it still offers what the last run has left
        if (!isChanged && !(hasDialog && hasBegun))
            return true;
        AskBeforeCockpit([&] { farewell = hasDialog ? AskToSaveLater() : SaveIfWanted() ? IDNO : IDCANCEL; });
        return farewell != IDCANCEL;
    }

    // What stands in an open dialog joins the lesson only when the dialog closes, and is saved then. On a
    // full disk not even the working copy can be written, and so the author has to stay.
    INT_PTR AskToSaveLater()
    {
        const INT_PTR answer = AskToSave();
        farewellFile = lesson.fileName;
        const bool isSafe
            = answer == IDNO || (answer == IDYES && HasName(farewellFile) && !WorkingCopy().empty());
        return isSafe ? answer : IDCANCEL;
    }

    void MakeMenu()
    {
        constexpr int insertMenu = 2; // its place in editor.res
        const HMENU menu = LoadMenuA(instance, "LPE_EDITORMENU");
        for (const KindGroup& group : KindGroups()) {
            const HMENU kinds = CreatePopupMenu();
            for (const EventKind* kind : group.kinds) {
                AppendMenuA(kinds, kind->isInsertable ? MF_STRING : MF_GRAYED, insertKind + int(kind->code),
                    kind->menuText ? kind->menuText : kind->name);
            }
            AppendMenuA(GetSubMenu(menu, insertMenu), MF_POPUP, UINT_PTR(kinds), group.menuText);
        }
        ::SetMenu(m_hWnd, menu);
        ShowRecentFiles();
    }

    void ShowRecentFiles()
    {
        constexpr UINT place = 7; // behind Print and its separator
        const HMENU menu = GetSubMenu(::GetMenu(m_hWnd), 0);
        while (GetMenuItemID(menu, place) != fileExit && DeleteMenu(menu, place, MF_BYPOSITION)) { }
        recentFiles = RecentFiles();
        for (size_t index = 0; index < recentFiles.size(); index++) {
            const std::string text
                = "&" + std::to_string(index + 1) + "  " + WithPlainAmpersands(ShortPath(recentFiles[index]));
            InsertMenuA(menu, fileExit, MF_BYCOMMAND, recentFile + index, text.c_str());
        }
        if (!recentFiles.empty())
            InsertMenuA(menu, fileExit, MF_BYCOMMAND | MF_SEPARATOR, 0, nullptr);
    }

    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_SIZE: {
            RECT client {};
            ::GetClientRect(window, &client);
            return ::MoveWindow(tree.m_hWnd, 0, 0, client.right, client.bottom, TRUE);
        }
        case WM_SETFOCUS:
            ::SetFocus(tree.m_hWnd);
            return 0;
        case raiseMessage:
            if (engine.eventDialog && !::IsWindowVisible(engine.eventDialog))
                CloseDisplayWindows(); // the dialog hides for one of them, and the editor is dead without it
            ::ShowWindow(window, ::IsIconic(window) ? SW_RESTORE : SW_SHOW);
            return ::SetForegroundWindow(engine.eventDialog ? engine.eventDialog : window);
        case WM_NOTIFY:
            return OnNotify(*reinterpret_cast<NMHDR*>(lParam));
        case WM_COMMAND:
            OnCommand(LOWORD(wParam));
            return 0;
        case WM_CLOSE:
            OnCommand(fileExit);
            return 0;
        case WM_QUERYENDSESSION:
            return MayTrainerEnd();
        case WM_ENDSESSION:
            farewell = 0;
            if (wParam)
                PostQuitMessage(0); // also ends a dialog that waits for an answer
            return 0;
        }
        return DefWindowProcA(window, message, wParam, lParam);
    }

    LRESULT OnNotify(NMHDR& notification)
    {
        auto post = [&](int command) { return ::PostMessageA(m_hWnd, WM_COMMAND, command, 0); };
        switch (notification.code) {
        case NM_DBLCLK:
            return tree.ItemAtCursor() && post(editItem);
        case NM_RETURN:
            return post(editItem);
        case TVN_KEYDOWN:
            return OnKey(reinterpret_cast<NMTVKEYDOWN&>(notification).wVKey);
        case NM_CUSTOMDRAW:
            return tree.CustomDraw(reinterpret_cast<NMTVCUSTOMDRAW&>(notification));
        }
        return 0;
    }

    bool OnKey(WORD key)
    {
        const bool isSave = key == 'S' && GetKeyState(VK_CONTROL) < 0;
        return (isSave || key == VK_DELETE)
            && ::PostMessageA(m_hWnd, WM_COMMAND, isSave ? fileSave : deleteItem, 0);
    }

    void OnCommand(int command)
    {
        switch (command) {
        case fileNew:
            return SaveIfWanted() ? New() : void();
        case fileOpen:
            return SaveIfWanted() ? Open() : void();
        case fileSave:
        case fileSaveAs:
            Save(command == fileSaveAs);
            return;
        case fileExit:
            if (SaveIfWanted()) {
                isChanged = false;
                ForgetUnsaved(WorkingCopyFile());
                PostQuitMessage(0);
            }
            return;
        case filePrint:
            return PrintLesson(lesson, AuthorsFolder(), m_hWnd);
        case lessonPlay:
            return Play();
        case lessonStop:
            Mailbox()->stop = true;
            return;
        case lessonSnapshots:
            return CheckSnapshots(lesson, m_hWnd);
        }
        if (command >= recentFile && command < insertKind)
            return OpenRecent(command - recentFile);
        if (sharedEngine.isLessonPlaying)
            YLPE_ErrorBox("The lesson can't be edited while one is playing. Stop that first.");
        else if (MayEdit(lesson))
            Change(command);
    }

    // Files.

    void New()
    {
        const SIZE screen = lessonScreen;
        lesson = { .designWidth = screen.cx, .designHeight = screen.cy, .fileName = unnamedLesson };
        lesson.segments.push_back({ .name = "Segment1" });
        storedContent = 0;
        BeginLesson();
    }

    // Begins beside the open lesson, else where the author has saved one, else among the trainer's own.
    void Open()
    {
        std::string file
            = lesson.fileName == unnamedLesson && HasLessons(authorsFolder) ? authorsFolder + '\\' : "";
        if (YLPE_BrowseFile(m_hWnd, browseToOpen, FileFilter::lessons, file))
            Load(file);
    }

    void Load(const std::string& file)
    {
        const size_t content = ContentOf(file);
        if (!YLPE_LessonLoad(file, lesson))
            return;
        storedContent = content;
        BeginLesson();
        NoteRecentFile(file);
        ShowRecentFiles();
    }

    void OpenRecent(size_t index)
    {
        if (index >= recentFiles.size())
            return;
        const std::string file = recentFiles[index];
        if (!Exists(file)) {
            YLPE_ErrorBox("The file " + file + " is no longer there, and leaves the list.");
            ForgetRecentFile(file);
            ShowRecentFiles();
        } else if (SaveIfWanted()) {
            Load(file);
        }
    }

    void BeginLesson(bool wasUnsaved = false)
    {
        isChanged = wasUnsaved;
        lastId = 0;
        for (YLPE_Segment& segment : lesson.segments)
            lastId = std::max(lastId, HighestId(segment.events));
        tree.Clear();
        Show({ lesson.segments.data() });
        TellPlayer();
    }

    bool Save(bool asksForName)
    {
        std::string file = lesson.fileName;
        return (asksForName ? ChooseName(file) : HasName(file)) && SaveIn(file);
    }

    static bool HasName(std::string& file) { return file != unnamedLesson || ChooseName(file); }

    // Begins beside the author's lesson, but never among the trainer's own.
    static bool ChooseName(std::string& file)
    {
        if (file == unnamedLesson || IsSameFile(FolderOf(file), LessonFolder()))
            file = AuthorsFolder() + '\\' + NameOf(file);
        return YLPE_BrowseFile(BoxOwner(), browseToSave, FileFilter::lessons, file);
    }

    bool SaveIn(const std::string& file)
    {
        if (IsSameFile(file, lesson.fileName) && !MayReplace(file, storedContent))
            return false;
        if (lesson.fileName != unnamedLesson && !IsSameFile(file, lesson.fileName))
            KeepNames(lesson);
        if (!KeepNotes(file) || !YLPE_LessonSave(file, lesson))
            return false;
        lesson.fileName = file;
        storedContent = ContentOf(file);
        isChanged = false;
        ShowTitle();
        TellPlayer();
        NoteRecentFile(file);
        ShowRecentFiles();
        return true;
    }

    INT_PTR AskToSave()
    {
        simpleDialogText = "The lesson " + NameOf(lesson.fileName) + " has been changed. Save it?";
        return YLPE_LoadDialog("LPE_SaveChangesDlg", BoxOwner(), SimpleDialogProc, nullptr, true);
    }

    // False when the lesson has to stay.
    bool SaveIfWanted()
    {
        const INT_PTR answer = isChanged ? AskToSave() : IDNO;
        return answer == IDNO || (answer == IDYES && Save(false));
    }

    // A lesson of another size can't have been changed, nor be written.
    std::string WorkingCopy()
    {
        if (!lesson.IsAtDesignSize())
            return lesson.fileName;
        return YLPE_LessonSave(WorkingCopyFile(), lesson, lesson.fileName) ? WorkingCopyFile() : "";
    }

    // Jumps into this lesson play its working copy. An empty new lesson leaves that file alone: after a crash
    // it holds the author's last changes.
    void TellPlayer()
    {
        const bool isEmpty = lesson.fileName == unnamedLesson && !isChanged;
        if (!isChanged)
            ForgetUnsaved(WorkingCopyFile());
        const bool hasCopy = !isEmpty && WorkingCopy() == WorkingCopyFile();
        if (hasCopy && isChanged)
            NoteUnsaved(WorkingCopyFile(), lesson.fileName);
        Mailbox()->editedLesson = hasCopy ? lesson.fileName : unnamedLesson;
    }

    void Play()
    {
        const YLPE_Segment* segment = tree.Selected().segment;
        const std::string file = WorkingCopy();
        if (file.empty())
            return;
        ::SetForegroundWindow(cockpit); // the editor comes back when the lesson has ended
        Mailbox mail;
        mail->play = PlayOrder { file, lesson.fileName, segment ? segment->number : 0, true };
        mail->stop = false;
    }

    void Show(TreeLine selected)
    {
        LinkLesson(lesson);
        tree.Show(lesson, selected);
        ShowTitle();
    }

    void ShowTitle()
    {
        hasUnsavedLesson = isChanged;
        SetWindowTextA(
            m_hWnd, ("Lesson Plan Editor - " + NameOf(lesson.fileName) + (isChanged ? " *" : "")).c_str());
    }

    // Changes. Each sets the line to what is to be selected, and returns whether it was confirmed.

    // The lesson's bytes as a file would hold them; empty when it can't be stored.
    std::string Stored()
    {
        std::string bytes;
        return WriteLpn(bytes, FolderOf(lesson.fileName), lesson).empty() ? bytes : "";
    }

    // Compares the lesson's bytes: a dialog may be confirmed untouched, and one that is cancelled leaves what
    // the dialogs opened from it have done to the lesson.
    void Change(int command)
    {
        farewell = 0;
        TreeLine line = tree.Selected();
        const std::string before = Stored();
        engine.renamedParameters.clear();
        const bool isConfirmed = Apply(command, line);
        for (const ParameterNames& names : engine.renamedParameters)
            RenameParameters(lesson, names);
        const bool hasChanged = before.empty() ? isConfirmed : Stored() != before;
        isChanged |= hasChanged;
        Show(line);
        if (hasChanged)
            TellPlayer();
    }

    bool Apply(int command, TreeLine& line)
    {
        if (command == lessonParameters)
            return YLPE_ParamListDlg(lesson, m_hWnd);
        if (command == lessonProperties)
            return EditProperties(lesson, m_hWnd);
        if (command == insertSegment)
            return InsertSegment(line);
        if (!line.segment) {
            YLPE_ErrorBox(lesson.segments.empty() ? "Insert a segment first" : "Select a line first");
            return false;
        }
        if (command == editItem)
            return line.event ? YLPE_EventEdit(*line.event, m_hWnd) : RenameSegment(*line.segment);
        if (command == deleteItem)
            return Delete(line);
        if (command == moveUp || command == moveDown)
            return Move(line, command == moveUp ? -1 : 1);
        const EventKind* kind
            = command > insertKind ? FindKind(YLPE_EventKind(command - insertKind)) : nullptr;
        return kind && InsertEvent(*kind, line);
    }

    // Jumps to the segment follow its new name.
    bool RenameSegment(YLPE_Segment& segment)
    {
        const std::string before = segment.name;
        const bool isFound = FindSegment(lesson, before) == &segment; // not an earlier one of the same name
        if (!EditSegment(segment, m_hWnd))
            return false;
        if (isFound && segment.name != before)
            RedirectJumps(lesson, before, segment.name);
        return true;
    }

    bool InsertSegment(TreeLine& line)
    {
        YLPE_Segment segment;
        for (size_t number = 1; segment.name.empty() || FindSegment(lesson, segment.name); number++)
            segment.name = "Segment" + std::to_string(number);
        if (!EditSegment(segment, m_hWnd))
            return false;
        line = { &*lesson.segments.insert(
            lesson.segments.begin() + (line.segment ? line.segment->number : 0), segment) };
        return true;
    }

    // Goes behind the selected event, or to the beginning of the selected help or segment, behind its help.
    bool InsertEvent(const EventKind& kind, TreeLine& line)
    {
        const bool isInside = line.event && line.event->kind->children && !kind.children;
        EventList& list = isInside ? line.event->kind->children(*line.event)
            : line.event           ? *line.event->place.list
                                   : line.segment->events;
        const size_t index = isInside ? 0
            : line.event              ? line.event->place.index + 1
                                      : HelpEvents(*line.segment) != nullptr;
        const bool wasInList = line.event && !isInside;

        YLPE_Event& event = *list.insert(list.begin() + index, YLPE_EventAlloc(kind.code));
        event.id = lastId + 1;
        LinkLesson(lesson);
        if ((!kind.mayInsert || kind.mayInsert(event, m_hWnd)) && YLPE_EventEdit(event, m_hWnd)) {
            lastId++;
            line.event = &event;
            return true;
        }
        list.erase(list.begin() + index);
        if (wasInList)
            line.event = &list[index - 1];
        return false;
    }

    bool Delete(TreeLine& line)
    {
        const std::string what = line.event ? "the event " + YLPE_EventIdLabel(*line.event)
                                            : "the segment " + line.segment->name + " with all its events";
        if (YLPE_WarningBox("Delete " + what + "?") != IDYES)
            return false;
        if (line.event)
            line.event = Erase(*line.event->place.list, line.event->place.index);
        else
            line.segment = Erase(lesson.segments, line.segment->number - 1);
        return true;
    }

    bool Move(TreeLine& line, int step)
    {
        if (!line.event) {
            const size_t other = line.segment->number - 1 + step;
            if (other >= lesson.segments.size())
                return false;
            std::swap(*line.segment, lesson.segments[other]);
            line.segment = &lesson.segments[other];
            return true;
        }
        EventList& list = *line.event->place.list;
        const size_t other = line.event->place.index + step;
        if (line.event->kind->children)
            return false;
        if (other >= list.size() || list[other].kind->children) // a help stays first
            return &list == &line.segment->events && MoveToNextSegment(line, step);
        std::swap(*line.event, list[other]);
        line.event = &list[other];
        return true;
    }

    bool MoveToNextSegment(TreeLine& line, int step)
    {
        const size_t other = line.segment->number - 1 + step;
        if (other >= lesson.segments.size())
            return false;
        YLPE_Segment& next = lesson.segments[other];
        const size_t index = step < 0 ? next.events.size() : HelpEvents(next) != nullptr;
        const EventList::iterator moved = line.segment->events.begin() + line.event->place.index;
        RedirectJumps(lesson, line.segment->name, next.name, moved->id);
        line.event = &*next.events.insert(next.events.begin() + index, std::move(*moved));
        line.segment->events.erase(moved);
        line.segment = &next;
        return true;
    }

    const HWND cockpit = CockpitWindow(); // its window outlasts the panels
    YLPE_Lesson lesson;
    bool isChanged = false;
    size_t storedContent = 0; // checksum of its file when it was last loaded or saved
    INT_PTR farewell = 0; // the answer to MayTrainerEnd's question
    std::string farewellFile; // into which a Yes saves the lesson
    int32_t lastId = 0; // a deleted event's id isn't given again: others may still name it
    LessonTree tree;
    std::vector<std::string> recentFiles; // as the menu shows them
};

}

bool HasUnsavedLesson()
{
    const HWND window = editorWindow;
    return window && (hasUnsavedLesson || !IsWindowEnabled(window)); // a dialog of its own is open
}

bool MayLessonEditorClose()
{
    const HWND window = editorWindow;
    return !window || SendMessageA(window, WM_QUERYENDSESSION, 0, 0);
}

void KeepLessonEditor()
{
    if (const HWND window = editorWindow)
        PostMessageA(window, WM_ENDSESSION, FALSE, 0);
}

void RaiseLessonEditor()
{
    if (const HWND window = editorWindow)
        PostMessageA(window, raiseMessage, 0, 0);
}

void OpenLessonEditor()
{
    if (thread.IsActive())
        return RaiseLessonEditor();
    thread.CloseHandles();
    thread.Begin([](void*) { return LessonEditor(sharedEngine.instance).Run(), 0u; }, nullptr);
}

// WM_QUIT ends open dialogs too. PeekMessage answers what the editor sends to this thread meanwhile.
void CloseLessonEditor()
{
    bool isAsked = false;
    while (thread.IsActive()) {
        if (!isAsked && editorWindow)
            isAsked = PostThreadMessageA(thread.id, WM_QUIT, 0, 0);
        MsgWaitForMultipleObjects(1, &thread.handle, FALSE, isAsked ? INFINITE : 10, QS_SENDMESSAGE);
        MSG message;
        PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE);
    }
    thread.CloseHandles();
}
