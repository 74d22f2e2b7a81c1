// The child window in which a reel shows, one frame at a time. It belongs to the thread that makes it.
#pragma once

#include "outside/reel/picture.h"
#include "outside/reel/reel.h"

#include <optional>

class ReelScreen {
public:
    // Called by the library's entry point: registers the window's class, and removes it.
    static int Attach(HINSTANCE library, DWORD reason, const char* className);

    ReelScreen(const ReelScreen&) = delete;
    virtual ~ReelScreen();

    // False when the file can't be opened. For a file that is no reel the window shows the notice.
    bool Open(HWND parent, const std::string& path, int x, int y, int width, int height);
    void Move(int x, int y, int width, int height);
    void SetScaled(bool fillsWindow); // else the reel has its own size; it is centred either way

    const std::string* Variable(std::string_view name) const; // null for an unknown one
    void SetVariable(std::string_view name, std::string_view value);

protected:
    // A transparent one shows its parent's background.
    ReelScreen(const char* notice, bool isTransparent);

    virtual std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) = 0;
    void Reach(size_t index); // shows the frame and sets its variables

    Reel reel;
    size_t current = 0;
    HWND window = nullptr; // null again once it was destroyed with its parent

private:
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    std::string Expanded(std::string_view text) const;
    void Repaint() const;
    void Paint();
    void DrawBackground(HDC dc, const RECT& client) const;
    static void DrawNotice(HDC dc, RECT client, const std::string& text);
    void DrawFrame(HDC dc, const RECT& client);
    void DrawLine(HDC dc, const ReelText& text, POINT corner, double scale) const;

    const char* const notice;
    const bool isTransparent;
    bool isScaled = true;
    std::string folder; // with its separator
    ReelPicture picture;
};
