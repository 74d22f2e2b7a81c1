// The navigator's list: the visible layouts of the panel system's own configuration, by their number in it.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <span>

struct VARE_LAYOUT;

std::span<const VARE_LAYOUT> OwnLayouts();

int IBISlistFindData(HWND list, LPARAM data); // the first entry that carries it, or -1
void IBISdrawFittedLabel(HDC dc, Text text, const RECT& rect);

class LayoutList {
public:
    static constexpr int id = 100;

    static int ItemHeight();
    static int HeightWithin(int room); // of as many whole entries as there are, or as fit
    static void DrawItem(const DRAWITEMSTRUCT& item);

    void Create(HWND navigator, const Box& place);
    void Destroy();
    void Enable(bool enable) const;

    int Selected() const { return selected; }
    void Select(int layout);
    void SelectCurrent();
    int TakeChoice(); // what the user has selected; -1 for nothing
    void Apply(int layout);

private:
    HWND window = nullptr;
    int selected = -1;
};
