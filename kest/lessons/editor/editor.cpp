#include "kest/lessons/editor/editor.h"

#include "kest/VIWIN/basewindow.h"
#include "kest/VIWIN/dialogs.h"
#include "kest/VIWIN/threadobject.h"
#include "kest/VIWIN/treeview.h"
#include "kest/components/print.h"
#include "kest/lessons/editor/dialogs.h"
#include "kest/lessons/engine/events.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/engine/parameters.h"
#include "kest/lessons/engine/windowtools.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"

#include <algorithm>

namespace {

constexpr UINT raiseMessage = WM_APP + 10;

enum Command {
    fileNew = 100,
    fileOpen,
    fileSave,
    fileSaveAs,
    fileExit,
    editItem = 110,
    deleteItem,
    moveUp,
    moveDown,
    insertSegment = 120,
    lessonParameters = 130,
    lessonProperties,
    lessonPlay,
    lessonStop,
    insertKind = 200, // plus its code
};

ThreadObject thread;
std::atomic<HWND> editorWindow;

class LessonEditor final : public BaseWindow {
public:
    using BaseWindow::BaseWindow;

    void Run()
    {
        engine.lesson = &lesson;
        RegisterClassStyled(0, LoadIconA(instance, "RTX_ICON"), LoadCursorA(nullptr, IDC_ARROW), nullptr,
            nullptr, "LPE_Editor", nullptr);
        const int right = std::min(1220, GetSystemMetrics(SM_CXSCREEN));
        if (!Create(WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, { right - 520, 90, right, 690 }, nullptr))
            return;
        tree.m_hWnd = CreateWindowExA(WS_EX_CLIENTEDGE, WC_TREEVIEWA, "",
            WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_SHOWSELALWAYS, 0, 0,
            0, 0, m_hWnd, nullptr, instance, nullptr);
        MakeMenu();
        New();
        editorWindow = m_hWnd;
        SendMessageA(m_hWnd, WM_SIZE, 0, 0);
        SendMessageA(m_hWnd, raiseMessage, 0, 0);
        for (MSG message; GetMessageA(&message, nullptr, 0, 0) > 0;) {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
        editorWindow = nullptr;
        SaveIfWanted(false); // after the trainer's end
        DestroyWindow();
        UnregisterClass();
        Mailbox()->editedLesson.clear();
    }

private:
    // A line of the tree.
    struct Node {
        YLPE_Segment* segment = nullptr;
        YLPE_Event* event = nullptr;
    };

    void MakeMenu()
    {
        constexpr int insertMenu = 2;
        const HMENU menu = LoadMenuA(instance, "LPE_EDITORMENU");
        for (const EventKind* kind : EventKinds()) {
            AppendMenuA(GetSubMenu(menu, insertMenu), kind->isInsertable ? MF_STRING : MF_GRAYED,
                insertKind + int(kind->code), kind->menuText ? kind->menuText : kind->name);
        }
        ::SetMenu(m_hWnd, menu);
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
        }
        return DefWindowProcA(window, message, wParam, lParam);
    }

    LRESULT OnNotify(NMHDR& notification)
    {
        if (notification.code == NM_DBLCLK)
            return ::PostMessageA(m_hWnd, WM_COMMAND, editItem, 0);
        if (notification.code != NM_CUSTOMDRAW)
            return 0;
        auto& draw = reinterpret_cast<NMTVCUSTOMDRAW&>(notification);
        if (draw.nmcd.dwDrawStage == CDDS_PREPAINT)
            return CDRF_NOTIFYITEMDRAW;
        if (const size_t line = draw.nmcd.lItemlParam;
            line < colors.size() && colors[line] && !(draw.nmcd.uItemState & CDIS_SELECTED))
            draw.clrText = *colors[line];
        return CDRF_DODEFAULT;
    }

    void OnCommand(int command)
    {
        switch (command) {
        case fileNew:
            return SaveIfWanted(true) ? New() : void();
        case fileOpen:
            return SaveIfWanted(true) ? Open() : void();
        case fileSave:
        case fileSaveAs:
            Save(command == fileSaveAs);
            return;
        case fileExit:
            if (SaveIfWanted(true)) {
                isChanged = false;
                PostQuitMessage(0);
            }
            return;
        case lessonPlay:
            return Play();
        case lessonStop:
            Mailbox()->stop = true;
            return;
        }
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
        isChanged = false;
        Show({ lesson.segments.data() });
    }

    void Open()
    {
        std::string file;
        if (!YLPE_BrowseFile(m_hWnd, browseToOpen, FileFilter::lessons, file)
            || !YLPE_LessonLoad(file, lesson))
            return;
        isChanged = false;
        Show({ lesson.segments.data() });
    }

    bool Save(bool asksForName)
    {
        std::string file = lesson.fileName;
        if (asksForName || file == unnamedLesson) {
            CreateDirectoryA("C:\\trainer", nullptr);
            CreateDirectoryA("C:\\trainer\\lessons", nullptr);
            file = "C:\\trainer\\lessons\\" + NameOf(file);
            if (!YLPE_BrowseFile(m_hWnd, browseToSave, FileFilter::lessons, file))
                return false;
        }
        if (!YLPE_LessonSave(file, lesson))
            return false;
        lesson.fileName = file;
        isChanged = false;
        Show(Selected());
        return true;
    }

    // False when the lesson has to stay. At the trainer's end it can't, so a failed save asks again.
    bool SaveIfWanted(bool mayCancel)
    {
        while (isChanged) {
            simpleDialogText = "The lesson " + NameOf(lesson.fileName) + " has been changed. Save it?";
            const INT_PTR answer
                = YLPE_LoadDialog("LPE_SaveChangesDlg", m_hWnd, SimpleDialogProc, nullptr, true);
            if (answer != IDYES)
                return answer == IDNO;
            if (!Save(false) && mayCancel)
                return false;
        }
        return true;
    }

    // A lesson of another size can't have been changed, nor be written.
    std::string WorkingCopy()
    {
        if (!lesson.IsAtDesignSize())
            return lesson.fileName;
        return YLPE_LessonSave(WorkingCopyFile(), lesson, lesson.fileName) ? WorkingCopyFile() : "";
    }

    void Play()
    {
        const Node node = Selected();
        if (const std::string file = WorkingCopy(); !file.empty()) {
            Mailbox()->play
                = PlayOrder { file, lesson.fileName, node.segment ? node.segment->number : 0, true };
        }
    }

    // The tree.

    Node Selected() const
    {
        const HTREEITEM item = tree.GetSelection();
        return item ? nodes[tree.GetItemParam(item)] : Node();
    }

    HTREEITEM AddLine(HTREEITEM parent, Node node, const std::string& text, Node selected)
    {
        const HTREEITEM item = tree.InsertItemText(parent, text.c_str(), -1, -1, LPARAM(nodes.size()));
        const EventKind* kind = node.event ? node.event->kind : nullptr;
        nodes.push_back(node);
        colors.push_back(kind && kind->lineColor ? kind->lineColor(*node.event) : std::optional<COLORREF>());
        if (!kind || kind->children) {
            for (YLPE_Event& event : kind ? kind->children(*node.event) : node.segment->events) {
                const std::string line
                    = event.kind->line ? event.kind->line(event) : YLPE_EventIdLabel(event);
                AddLine(item, { node.segment, &event }, event.place.outline + "  " + line, selected);
            }
            tree.Expand(item, TVE_EXPAND);
        }
        if (node.segment == selected.segment && node.event == selected.event)
            selectedItem = item;
        return item;
    }

    void Show(Node selected)
    {
        LinkLesson(lesson);
        SendMessageA(tree.m_hWnd, WM_SETREDRAW, FALSE, 0);
        tree.DeleteAll();
        nodes.clear();
        colors.clear();
        selectedItem = nullptr;
        for (YLPE_Segment& segment : lesson.segments) {
            const std::string description
                = segment.description.empty() ? "" : "{" + segment.description + "}";
            AddLine(TVI_ROOT, { &segment },
                Printed("%d  %s", segment.number, (segment.name + description).c_str()), selected);
        }
        SendMessageA(tree.m_hWnd, WM_SETREDRAW, TRUE, 0);
        tree.SelectItem(selectedItem);
        tree.EnsureVisible(selectedItem);
        ::InvalidateRect(tree.m_hWnd, nullptr, TRUE);
        SetWindowTextA(
            m_hWnd, ("Lesson Plan Editor - " + NameOf(lesson.fileName) + (isChanged ? " *" : "")).c_str());
        // Jumps into this lesson play its working copy.
        const std::string name = WorkingCopy() == WorkingCopyFile() ? lesson.fileName : unnamedLesson;
        Mailbox()->editedLesson = name;
    }

    // Changes. Each leaves the node at what is to be selected, and says whether it has changed anything.

    void Change(int command)
    {
        Node node = Selected();
        const std::vector<YLPE_LessonParam> parameters = lesson.parameters; // an event's dialog may edit them
        isChanged |= Apply(command, node) || parameters != lesson.parameters;
        Show(node);
    }

    bool Apply(int command, Node& node)
    {
        if (command == lessonParameters)
            return YLPE_ParamListDlg(lesson, m_hWnd);
        if (command == lessonProperties)
            return EditProperties(lesson, m_hWnd);
        if (command == insertSegment)
            return InsertSegment(node);
        if (!node.segment)
            return false;
        if (command == editItem)
            return node.event ? YLPE_EventEdit(*node.event, m_hWnd) : EditSegment(*node.segment, m_hWnd);
        if (command == deleteItem)
            return Delete(node);
        if (command == moveUp || command == moveDown)
            return Move(node, command == moveUp ? -1 : 1);
        const EventKind* kind
            = command > insertKind ? FindKind(YLPE_EventKind(command - insertKind)) : nullptr;
        return kind && InsertEvent(*kind, node);
    }

    bool InsertSegment(Node& node)
    {
        YLPE_Segment segment;
        for (size_t number = 1; segment.name.empty() || FindSegment(lesson, segment.name); number++)
            segment.name = "Segment" + std::to_string(number);
        if (!EditSegment(segment, m_hWnd))
            return false;
        node = { &*lesson.segments.insert(
            lesson.segments.begin() + (node.segment ? node.segment->number : 0), segment) };
        return true;
    }

    // Behind a selected event; at the head of a selected help; at the head of a segment, but behind its help.
    bool InsertEvent(const EventKind& kind, Node& node)
    {
        const bool isInside = node.event && node.event->kind->children && !kind.children;
        EventList& list = isInside ? node.event->kind->children(*node.event)
            : node.event           ? *node.event->place.list
                                   : node.segment->events;
        const size_t index = isInside ? 0
            : node.event              ? node.event->place.index + 1
                                      : HelpEvents(*node.segment) != nullptr;
        const bool wasInList = node.event && !isInside;

        YLPE_Event& event = *list.insert(list.begin() + index, YLPE_EventAlloc(kind.code));
        LinkLesson(lesson);
        if ((!kind.mayInsert || kind.mayInsert(event, m_hWnd)) && YLPE_EventEdit(event, m_hWnd)) {
            node.event = &event;
            return true;
        }
        list.erase(list.begin() + index);
        if (wasInList)
            node.event = &list[index - 1];
        return false;
    }

    bool Delete(Node& node)
    {
        const std::string what = node.event ? "the event " + YLPE_EventIdLabel(*node.event)
                                            : "the segment " + node.segment->name + " with all its events";
        if (YLPE_WarningBox("Delete " + what + "?") != IDYES)
            return false;
        if (!node.event) {
            lesson.segments.erase(lesson.segments.begin() + node.segment->number - 1);
            node = { lesson.segments.data() };
            return true;
        }
        EventList& list = *node.event->place.list;
        const size_t index = node.event->place.index;
        list.erase(list.begin() + index);
        node.event = list.empty() ? nullptr : &list[std::min(index, list.size() - 1)];
        return true;
    }

    bool Move(Node& node, int step)
    {
        if (!node.event) {
            const size_t other = node.segment->number - 1 + step;
            if (other >= lesson.segments.size())
                return false;
            std::swap(*node.segment, lesson.segments[other]);
            node.segment = &lesson.segments[other];
            return true;
        }
        EventList& list = *node.event->place.list;
        const size_t other = node.event->place.index + step;
        if (other >= list.size() || list[other].kind->children
            || node.event->kind->children) // a help stays first
            return false;
        std::swap(*node.event, list[other]);
        node.event = &list[other];
        return true;
    }

    YLPE_Lesson lesson;
    bool isChanged = false;
    ITreeView tree;
    std::vector<Node> nodes; // by the items' parameters
    std::vector<std::optional<COLORREF>> colors;
    HTREEITEM selectedItem = nullptr;
};

}

void OpenLessonEditor()
{
    if (thread.IsActive()) {
        if (const HWND window = editorWindow)
            PostMessageA(window, raiseMessage, 0, 0);
        return;
    }
    thread.CloseHandles();
    thread.Begin([](void*) { return LessonEditor(sharedEngine.instance).Run(), 0u; }, nullptr);
}

// The quit ends the open dialogs too. The editor may be sending to a window of this thread meanwhile.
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
