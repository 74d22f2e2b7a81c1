// The jump: an event of its own, or part of an answer, a menu's item, an attempt or a monitor.
#pragma once

#include "kest/lessons/model/jump.h"
#include "kest/lessons/model/kind.h"

#include <optional>

extern const EventKind jumpKind;

// Edits the jump in the owner's record, or makes one, which stays only when its dialog is confirmed.
bool EditNestedJump(std::optional<YLPE_Event>& jump, const YLPE_Event& owner, HWND parent);
std::string NestedJumpText(const std::optional<YLPE_Event>& jump); // "file,segment" or "Not set"
void TakeNestedJump(const std::optional<YLPE_Event>& jump); // nothing without one, or outside a lesson

INT_PTR YLPE_JumpEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
void YLPE_JumpEvReadDialog(HWND dialog, YLPE_JumpEvData& jump);

// In all four an empty file means the editor's lesson. The event picker selects the id that it is given.
bool YLPE_JumpPickSegment(HWND owner, const std::string& file, std::string& name, std::string& description);
bool YLPE_JumpPickEvent(
    HWND owner, const std::string& file, const std::string& segment, int32_t& id, std::string& description);
std::string YLPE_JumpSegmentDescription(const std::string& file, const std::string& segment);
std::optional<std::string> YLPE_JumpEventDescription(
    const std::string& file, const std::string& segment, int32_t id);
