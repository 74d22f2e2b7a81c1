#include "kest/lessons/editor/lessontree.h"

#include "kest/lessons/model/kind.h"

#include <algorithm>

std::string TreeText(const YLPE_Segment& segment)
{
    const std::string description = segment.description.empty() ? "" : "{" + segment.description + "}";
    return std::to_string(segment.number) + "  " + segment.name + description;
}

std::string TreeText(const YLPE_Event& event)
{
    return event.place.outline + "  "
        + (event.kind->line ? event.kind->line(event) : YLPE_EventIdLabel(event));
}

void LessonTree::Create(HWND parent, HINSTANCE instance)
{
    m_hWnd = CreateWindowExA(WS_EX_CLIENTEDGE, WC_TREEVIEWA, "",
        WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_SHOWSELALWAYS, 0, 0, 0,
        0, parent, nullptr, instance, nullptr);
}

void LessonTree::Show(YLPE_Lesson& lesson, TreeLine selected)
{
    const std::set<std::string> closed = ClosedSegments();
    const size_t top = entries.empty() ? 0 : GetItemParam(GetFirstVisible());

    SendMessageA(m_hWnd, WM_SETREDRAW, FALSE, 0);
    Clear();
    for (YLPE_Segment& segment : lesson.segments) {
        const HTREEITEM item = AddLine(TVI_ROOT, { &segment }, TreeText(segment));
        entries.back().segmentName = segment.name;
        AddEvents(item, segment, segment.events);
        Expand(item, closed.contains(segment.name) ? TVE_COLLAPSE : TVE_EXPAND);
    }
    SendMessageA(m_hWnd, WM_SETREDRAW, TRUE, 0);

    if (const auto found = std::ranges::find(entries, selected, &Entry::line); found != entries.end()) {
        SelectItem(found->item);
        SelectFirstVisible(entries[std::min(top, entries.size() - 1)].item);
        EnsureVisible(found->item);
    }
    ::InvalidateRect(m_hWnd, nullptr, TRUE);
}

void LessonTree::Clear()
{
    DeleteAll();
    entries.clear();
}

TreeLine LessonTree::Selected() const
{
    const HTREEITEM item = GetSelection();
    return item ? entries[GetItemParam(item)].line : TreeLine();
}

std::set<std::string> LessonTree::ClosedSegments() const
{
    std::set<std::string> names;
    for (HTREEITEM item = GetRoot(); item; item = GetNextSibling(item)) {
        if (GetChild(item) && !IsExpanded(item))
            names.insert(entries[GetItemParam(item)].segmentName);
    }
    return names;
}

HTREEITEM LessonTree::AddLine(HTREEITEM parent, TreeLine line, const std::string& text)
{
    entries.push_back({ line, InsertItemText(parent, text.c_str(), -1, -1, LPARAM(entries.size())) });
    return entries.back().item;
}

void LessonTree::AddEvents(HTREEITEM parent, YLPE_Segment& segment, EventList& events)
{
    for (YLPE_Event& event : events) {
        const EventKind& kind = *event.kind;
        const HTREEITEM item = AddLine(parent, { &segment, &event }, TreeText(event));
        if (kind.lineColor)
            entries.back().color = kind.lineColor(event);
        if (kind.children) {
            AddEvents(item, segment, kind.children(event));
            Expand(item, TVE_EXPAND);
        }
    }
}

LRESULT LessonTree::CustomDraw(NMTVCUSTOMDRAW& draw) const
{
    if (draw.nmcd.dwDrawStage == CDDS_PREPAINT)
        return CDRF_NOTIFYITEMDRAW;
    const size_t index = draw.nmcd.lItemlParam;
    if (index < entries.size() && !(draw.nmcd.uItemState & CDIS_SELECTED))
        draw.clrText = entries[index].color.value_or(draw.clrText);
    return CDRF_DODEFAULT;
}
