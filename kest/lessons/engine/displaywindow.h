// The window in which an event shows over the cockpit. It knows its event and its role from its creation on.
#pragma once

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/windowtools.h"

enum class WindowRole { lesson, test, position };

// The templates that most kinds share.
constexpr const char *framedWindow = "LPE_TestEventDlgFrame", *plainWindow = "LPE_TestEventDlg",
                     *positionWindow = "LPE_EditEventDlg";

// A kind derives its window from this and makes its procedure of it:
//     constexpr DLGPROC YLPE_TextEvWndProc = DisplayWindow::Procedure<TextWindow>;
// The object goes with its window. While a test or position window stands, the event's dialog is hidden and a
// click on the window closes it; the end of a test window is the end of the test.
class DisplayWindow {
public:
    struct Opening {
        YLPE_Event& event;
        WindowRole role;
        HWND window = nullptr;
    };

    explicit DisplayWindow(const Opening& opening);
    DisplayWindow(const DisplayWindow&) = delete;
    virtual ~DisplayWindow();

    template <typename Window>
    static INT_PTR Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        if (message != WM_INITDIALOG)
            return Dispatch(window, message, wParam, lParam);
        Opening& opening = *reinterpret_cast<Opening*>(lParam);
        opening.window = window;
        static_cast<DisplayWindow*>(new Window(opening))->Open();
        return FALSE; // the keyboard stays where it is
    }

    static DisplayWindow* Of(HWND window); // null for any other window, and on another thread
    const YLPE_Event& Event() const { return *event; }
    void PassTo(YLPE_Event& later); // its event has no window afterwards

protected:
    // The rectangle in the event's record, which position editing changes.
    virtual LessonRect& Rect() = 0;
    virtual SIZE ContentSize() { return { 100, 100 }; } // for a record that has no size
    virtual void Place();
    virtual void Paint(HDC /* dc */) { } // fills the window too, unless erasesBackground is set
    virtual void Opened() { } // it is placed, and not yet shown
    virtual void Passed() { } // `event` is now another one, which has taken the window over
    virtual void Closing() { } // the event still has this window
    // A kind's own messages; what it leaves unanswered takes the usual way.
    virtual std::optional<LRESULT> Handle(UINT /* message */, WPARAM, LPARAM) { return {}; }

    bool IsPlaced() const { return isOpen; }
    RECT ClientRect() const;
    int32_t TopInEditor(const LessonRect& rect) const; // rect.y; a caption's height for (0, 0) in the editor
    // Cuts out of the window what Paint draws in the key colour, or without one in that of the pixel (1, 1).
    void CutToShape(std::optional<COLORREF> key);

    YLPE_Event* event;
    const WindowRole role;
    const HWND window;

    // What a kind's constructor may change.
    UINT closingMessage = WM_LBUTTONUP; // closes it outside a lesson; 0 for none
    bool hidesDialog = true;
    bool writesPosition = true; // back into Rect, whenever a position window is moved or sized
    bool erasesBackground = false;

private:
    static INT_PTR Dispatch(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    static void RenewArrivals();
    void Open();
    void EndHandling();
    std::optional<LRESULT> FollowView(UINT message);
    std::optional<LRESULT> HandleAsUsual(UINT message, LPARAM lParam);
    void WritePositionBack();
    bool HasDragged(LPARAM clientPoint);
    void Destroyed();

    bool isOpen = false;
    bool wasOutOfView = false; // since its last paint
    int handling = 0; // how many messages, one nested in the other
    bool isGone = false;
};

// Open a window for the lesson or, outside one, for a test. It becomes state.window; null when that fails.
HWND OpenDisplayWindow(YLPE_Event& event, const char* name, DLGPROC procedure);
HWND OpenPositionWindow(YLPE_Event& event, const char* name, DLGPROC procedure);
// In a lesson, gives the event the window of an earlier one of its kind, where the two can share that.
bool TakeOverWindow(YLPE_Event& event, bool (*canShare)(const YLPE_Event& one, const YLPE_Event& other));
// A window of another class becomes state.window, and hides, rises and closes with the display windows.
void AdoptWindow(YLPE_Event& event, HWND window);
bool HasOpened(HWND window); // else says "Cannot create Test Event window"

void CloseEventWindow(YLPE_Event& event); // nothing when it has none
bool StopWindowTest(YLPE_Event& event); // a kind's stopTest: closes the window, or says that none is open

// All display windows of this thread.
void ShowDisplayWindows(bool show);
void RaiseDisplayWindows();
// Puts the toolbar over a picture that covers the cockpit, but beneath whatever lies over that picture. Only
// the window that waits for the student's answer, such as a menu, may hide the toolbar.
void LeaveToolbarFree(HWND asking);
void CloseDisplayWindows();
