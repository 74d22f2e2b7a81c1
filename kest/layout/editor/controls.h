// Short ways to the controls of the editor's window and dialogs.
#pragma once

#include "kest/main/windows/vare/files/config.h"

#include <string>

template <typename Detail = LPARAM>
LRESULT Send(HWND window, UINT message, LONG_PTR what = 0, Detail detail = 0)
{
    return SendMessageA(window, message, WPARAM(what), LPARAM(detail));
}

Box FrameOf(HWND window); // on the screen
Box FrameInParent(HWND window);
SIZE ClientSize(HWND window);
void MoveTo(HWND window, int x, int y);
void Resize(HWND window, int width, int height);

std::string ItemText(HWND dialog, int id);
int ItemNumber(HWND dialog, int id); // of its first nine characters
void EnableItems(HWND dialog, std::initializer_list<int> ids, bool enable);

void ListLayoutsInCombo(HWND combo, const VARE_CONFIG& config, int selected);

std::string SizeText(SIZE size); // "640 X 480"
std::string FileTitle(const std::string& path);
