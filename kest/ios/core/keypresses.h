// The keys that were pressed in the cockpit's windows since the frame before. A press is there for one frame
// and for whoever takes it first, however short or long it was. What is typed into a message box, a standard
// dialog or one of the student's fields doesn't count.
#pragma once

#include <bitset>
#include <windows.h>

class KeyPresses {
public:
    ~KeyPresses() { Stop(); }
    void Start(HWND mainWindow); // on the thread of the windows
    void Stop();
    void NextFrame();

    bool Take(int key); // wherever the focus was
    bool TakeOnPanel(int key); // the same press, but only when no field or list had the focus

private:
    static LRESULT CALLBACK Listen(int code, WPARAM removal, LPARAM message);
    void Note(const MSG& message);

    struct Keys {
        std::bitset<256> anywhere, onPanel;
    };
    Keys coming, current;
    HWND mainWindow = nullptr;
    HWND studentsPanel = nullptr; // the student typed in its field; until a click, keys to it are his too
    HHOOK hook = nullptr;
};
