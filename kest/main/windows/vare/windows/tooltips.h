// The panel system's one tooltip window and its tools. Without the window everything here answers 0.
#pragma once

#include "kest/main/windows/vare/core/names.h"

#include <windows.h>

int IBIScreateTooltips(HWND owner); // once
int IBISdestroyTooltips();

// Makes or refreshes the tools of a panel and its hotspots. A text becomes the panel's description.
int IBISsetPanelTooltips(Text panel, const char* text = nullptr);

// A tool that exists takes the new rectangle and text.
int IBISaddTooltip(HWND window, UINT_PTR id, int left, int top, int right, int bottom, Text text);
int IBISmoveTooltip(HWND window, UINT_PTR id, int left, int top, int right, int bottom);
int IBIShasTooltip(HWND window, UINT_PTR id);

// For the whole window of a panel; one that exists keeps its text.
int IBISaddWindowTooltip(HWND panelWindow, Text text);
int IBIShasWindowTooltip(HWND window, HWND panelWindow); // null: the main window
