// Clickable areas of a panel.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"
#include "kest/main/windows/vare/items/pictures.h"

#include <string>
#include <vector>

class BitmapTable;
class PanelRecord;
struct VARE_OBJECT;

constexpr unsigned extendedKey = 0x80000000;

struct VARE_HOTSPOT {
    static constexpr int mostGroups = 20; // of three states each, in panel files too
    enum Look {
        released,
        pressed, // by the mouse
        held // by the program
    };
    int StateOf(Look look) const { return group * 3 + look; } // in the group in use

    std::string name, description, tooltip;
    Scaled<RECT> rect;
    char type = 0; // 'T' toggle, 'S' stays down, 0 push button
    int radioGroup = 0; // 0 none
    int repeatCount = 0; // pressed events per step while it is held down
    std::vector<int> keys; // codes; an extended key's has the bit extendedKey

    std::vector<Picture> states;
    int state = 0; // last drawn
    int group = 0; // in use
    Scaled<POINT> statePosition; // of bitmaps and sub-panels
    Scaled<SIZE> subPanelSize { { -1, -1 }, { -1, -1 } };
    bool isUnscaled = false; // its bitmaps keep their size on a scaled panel

    bool isLocked = false; // held by the program: the mouse doesn't reach it
    bool isDisabled = false; // refuses clicks, though not a lesson's presses, and looks as before
    bool isHidden = false; // its states show nothing
    bool isBlinking = false;
    int blinkGroups[2] = {}; // shown in turn
    int nextBlink = 0; // which of them comes next

    int style = 0; // of the highlight, see highlights.h
    int hoverMode = 0;
    int normalGroup = -1, hoverGroup = -1; // of the style otherGroup
    Scaled<Box> styleArea; // where hovering counts
    Scaled<POINT> stylePosition; // of the outline
    int lineWidth = 1;
    float reals[3] = { 0, 1, 1 }; // kept for the file
    BYTE color = 8; // yellow
    std::string text; // of the style ownText
    VARE_OBJECT* object = nullptr;

    bool isHighlighted = false, hasNoHighlight = false;
    int64_t hoverStart = 0; // process clock, ms
    double hoverHold = 0; // s

    // What a state shows; nothing beyond the last one.
    Picture StatePicture(int state) const;
};

void IBISfileLoadHotspot(PanelRecord& record, VARE_HOTSPOT& hotspot, VARE_PANEL& panel);
void IBISfileLoadHotspotKeys(VARE_HOTSPOT& hotspot, std::string_view keys);
void IBISfileSaveHotspots(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
void RescaleHotspot(VARE_HOTSPOT& hotspot, const VARE_PANEL& panel);

VARE_HOTSPOT* IBISfindHotspot(VARE_PANEL* root, Text panel, Text hotspot);
int IBISfindHotspotIndex(Text panel, Text hotspot); // -1 when there is none
bool IBISisHotspotEnabled(VARE_PANEL* root, Text panel, Text hotspot);
const char* IBISgetHotspotName(int panelNumber, int hotspot);
HWND IBISgetHotspotRectByName(Text panel, Text hotspot, RECT* rect);

bool IBISpressHotspot(VARE_PANEL* root, Text panel, Text hotspot);
bool IBISreleaseHotspot(VARE_PANEL* root, Text panel, Text hotspot);
bool IBISpressHotspotIndex(VARE_PANEL* root, Text panel, int hotspot);
bool IBISreleaseHotspotIndex(VARE_PANEL* root, Text panel, int hotspot);
// As pressing and releasing, but a disabled hotspot has no hover highlight either.
bool IBISdisableHotspotByName(VARE_PANEL* root, Text panel, Text hotspot);
bool IBISenableHotspotByName(VARE_PANEL* root, Text panel, Text hotspot);
bool IBISdisableHotspotIndex(VARE_PANEL* root, Text panel, int hotspot);
bool IBISenableHotspotIndex(VARE_PANEL* root, Text panel, int hotspot);
bool IBISenableHotspot(VARE_PANEL* root, Text panel, Text hotspot, bool enable); // for clicks
bool IBISenableHotspotHighlight(VARE_PANEL* root, Text panel, Text hotspot, bool enable);

bool IBISsetHotspotStateIndex(VARE_PANEL* root, Text panel, Text hotspot, int group);
bool IBISblinkHotspot(VARE_PANEL* root, Text panel, Text hotspot, int groupA, int groupB);
bool IBISstopBlinkHotspot(VARE_PANEL* root, Text panel, Text hotspot);
void IBISblinkStep(VARE_PANEL* panel, char mouseKind);

// What can be done to the hotspots of one name.
enum HotspotAction { hotspotHold, hotspotRelease, hotspotBlink, hotspotStopBlinking, hotspotShowFace };
// Without a panel, IBISshowHotspot and IBIShotspotAction reach the hotspots of that name in every panel.
int IBISshowHotspot(Text panel, Text hotspot, bool hide);
int IBIShotspotAction(Text panel, Text hotspot, int action, int a, int b);
int IBIShotspotActionInPanel(Text panel, Text hotspot, int action, int a, int b);

bool IBISsetHotspotRect(Text panel, Text hotspot, int left, int top, int right, int bottom);
bool IBISsetHotspotX(Text panel, Text hotspot, int x);
enum HotspotEdge { toLeft = 0x100, toTop = 0x200, toRight = 0x400, toBottom = 0x800 };
bool IBISalignHotspot(
    VARE_PANEL* root, Text panel, Text reference, Text hotspot, int flags, const POINT* offset);
bool IBISplaceHotspotOnSlider(VARE_PANEL* root, Text panel, Text hotspot, Text slider, const POINT* offset);
