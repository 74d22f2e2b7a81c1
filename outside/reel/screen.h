// The child window in which a reel shows, one frame at a time. It belongs to the thread that makes it.
#pragma once

#include "outside/reel/picture.h"
#include "outside/reel/reel.h"

#include <optional>

class ReelScreen {
public:
    // From the library's entry point.
    static int Attach(HINSTANCE library, DWORD reason, const char* className);

    ReelScreen(const ReelScreen&) = delete;
    virtual ~ReelScreen();

    // False when the file can't be opened. One that is no reel shows the notice.
    bool Open(HWND parent, const std::string& path, int x, int y, int width, int height);
    void Move(int x, int y, int width, int height);
    void SetScaled(bool fillsWindow); // else it has its own size; it stands in the middle either way

    const std::string* Variable(std::string_view name) const; // null for one that it doesn't have
    void SetVariable(std::string_view name, std::string_view value);

protected:
    // Behind a transparent one the parent erases its background.
    ReelScreen(const char* notice, bool isTransparent);

    virtual std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) = 0;
    void Reach(size_t index); // shows the frame and sets its variables

    Reel reel;
    size_t current = 0;
    HWND window = nullptr; // null again once it has gone with its parent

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
