// A window whose picture comes whole, from OpenGL, keeps it: no painting reaches the place where it is seen,
// and it is back at once when the window is moved or uncovered.
#pragma once

#include "platform/user/window.h"

namespace Layer {

// Shows the picture and gives back the one kept before, if any.
std::shared_ptr<Surface> KeepPicture(HWND window, std::shared_ptr<Surface> picture);
bool IsClientSeen(HWND window); // whether any of it shows in its top-level window
bool IsInSight(HWND window); // whether the machine's desktop shows its top-level window
void SetInSight(HWND topLevel, bool isInSight);
bool IsPictureHeld(HWND topLevel);

// Under the windows' lock.
void ShowKeptPictures(Window& topLevel);
void SubtractKeptPictures(Region& region, Window& topLevel);
void ForgetKeptPicture(Window& window);

}
