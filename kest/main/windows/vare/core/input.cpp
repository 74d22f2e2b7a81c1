#include "kest/main/windows/vare/core/input.h"

void SetInputDevices(int) { }
InputSlot& SlotOf(int)
{
    static InputSlot slot;
    return slot;
}
int InputDevices() { return {}; }
void ForgetHeldHotspots(const VARE_PANEL*) { }
bool IsHeldIn(const VARE_PANEL*, const RECT&) { return {}; }
bool IBISprocessMouse(char, char, short, short, VARE_PANEL*, HWND, int) { return {}; }
bool IBISinjectMouse(char, char, int, int) { return {}; }
void IBISsetSlotState(char) { }
bool IBISnotifyInputHook(char, HDC, int, int, int, int) { return {}; }
