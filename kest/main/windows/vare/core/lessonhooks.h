// What the panels ask of the lessons, a floor above. Without lessons nothing is played, recorded or refused.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>
#include <windows.h>

constexpr char releaseReachedPanels = 3, pressedByKeyboard = 4; // commands, after those of MouseKind

struct LessonHooks {
    // A click during an interactive key sequence: false when it isn't the one that the sequence waits for.
    // The commands are mousePressed, mouseReleased and those above; pressedByKeyboard is never a wrong try.
    bool (*takesKeySequenceInput)(char command, int x, int y) = nullptr;
    void (*recordElement)(const char* panel, const char* hotspot, char kind, int count) = nullptr;
    // Before (phase 0) and after (1) a picture is copied to a rectangle.
    int (*onPictureCopy)(char phase, HDC dc, int left, int top, int right, int bottom) = nullptr;
    // Darkens pictures of more than 8 bits a pixel, once a lesson has asked for dimming.
    void (*DimDC)(HDC dc, int x, int y, int width, int height, int percent) = nullptr;

    bool isRunning = false, isFreePlay = false;
    bool isRecording = false, isRecordingDialogShown = false;
    bool isPlaying = false; // a key sequence
    bool awaitsStudent = false; // to go on with the key sequence
    bool endsPlaying = false; // with this frame, which still carries out the last release
    bool isCovered = false; // a layout has put panels over the lesson's windows; the player clears this

    std::vector<std::string> shownPanels;
    bool HasShown(std::string_view panel) const
    {
        return std::ranges::find(shownPanels, panel) != shownPanels.end();
    }
    bool ownsPanels = false; // a lesson has arranged them, and the instructor's snapshots leave them so

    // A panning command moves all virtual panels by this much a frame.
    bool isPanning = false;
    POINT panningSpeed {};
};
extern LessonHooks lessonHooks;

// Calls onPictureCopy; false when there is none.
bool IBISnotifyInputHook(char phase, HDC dc, int left, int top, int right, int bottom);
