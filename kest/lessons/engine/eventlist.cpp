#include "kest/lessons/engine/eventlist.h"

#include "kest/lessons/model/boxes.h"

void FillEventList(HWND list, const EventChoice& choice)
{
    SendMessageA(list, LB_RESETCONTENT, 0, 0);
    SendMessageA(list, LB_SETHORIZONTALEXTENT, widestListLine, 0);
    for (YLPE_Event* event : choice.events) {
        const LRESULT line = SendMessageA(list, LB_ADDSTRING, 0, LPARAM(choice.line(*event).c_str()));
        SendMessageA(list, LB_SETITEMDATA, line, LPARAM(event));
        if (event->id == choice.selectedId)
            SendMessageA(list, LB_SETCURSEL, line, 0);
    }
}

YLPE_Event* SelectedEvent(HWND list)
{
    const LRESULT line = SendMessageA(list, LB_GETCURSEL, 0, 0);
    return line < 0 ? nullptr : reinterpret_cast<YLPE_Event*>(SendMessageA(list, LB_GETITEMDATA, line, 0));
}

std::vector<YLPE_Event*> EventsOf(std::span<YLPE_Event> events)
{
    std::vector<YLPE_Event*> all;
    for (YLPE_Event& event : events)
        all.push_back(&event);
    return all;
}

std::span<YLPE_Event> EventsBehindHelp(YLPE_Segment& segment)
{
    return std::span(segment.events).subspan(HelpEvents(segment) ? 1 : 0);
}

EventChooser::EventChooser(HWND window, EventChoice& choice)
    : LessonDialog(window)
    , choice(choice)
{
    FillEventList(Item(listBox), choice);
}

bool EventChooser::Accept()
{
    choice.chosen = SelectedEvent(Item(listBox));
    if (choice.chosen || !choice.refusal)
        return true;
    YLPE_ErrorBox(choice.refusal);
    return false;
}

void EventChooser::OnCommand(int id, int code)
{
    if (id == listBox && code == LBN_DBLCLK)
        PostMessageA(dialog, WM_COMMAND, IDOK, 0);
}

YLPE_Event* ChooseEvent(const char* dialogName, DLGPROC procedure, HWND parent, EventChoice choice)
{
    YLPE_LoadDialog(dialogName, parent, procedure, &choice, true);
    return choice.chosen;
}
