#include "tools/bench/bench.h"

#include <richedit.h>
#include <string>
#include <windows.h>

static std::string PageOf(int paragraphs)
{
    std::string page = R"({\rtf1{\fonttbl{\f0 Arial;}{\f1 Courier New;}}{\colortbl;\red200\green0\blue0;})"
                       R"({\pard\qc\b\fs36 Before take-off\par})";
    for (int i = 0; i < paragraphs; i++) {
        page
            += R"(Set the {\b\cf1 heading bug} to {\ul 270\'b0} and press {\f1 ENT}. {\i The annunciator} )"
               R"(shows the mode that is armed in white, and in green once it has taken over the aircraft.\par )";
    }
    return page + "}";
}

static void StreamIn(HWND window, std::string_view rest)
{
    EDITSTREAM stream = { reinterpret_cast<DWORD_PTR>(&rest), 0,
        [](DWORD_PTR cookie, LPBYTE buffer, LONG size, LONG* done) -> DWORD {
            auto& rest = *reinterpret_cast<std::string_view*>(cookie);
            *done = LONG(rest.copy(reinterpret_cast<char*>(buffer), size_t(size)));
            rest.remove_prefix(size_t(*done));
            return 0;
        } };
    SendMessageA(window, EM_STREAMIN, SF_RTF, reinterpret_cast<LPARAM>(&stream));
}

static Bench::Area richText("Rich text", [] {
    const HMODULE library = LoadLibraryA(PROGRAM_FOLDER "/riched32.dll");
    const HWND window = CreateWindowExA(0, "RichEdit", "", WS_POPUP | WS_VISIBLE | ES_MULTILINE, 0, 0, 640,
        480, nullptr, nullptr, nullptr, nullptr);
    const std::string page = PageOf(12);
    Bench::Measure("a full page of 640 x 480: read, lay out, draw", [&] {
        StreamIn(window, page);
        UpdateWindow(window);
    });
    StreamIn(window, PageOf(200));
    Bench::Measure("a key in a text of 27,000 letters", [&] {
        SendMessageA(window, WM_CHAR, 'x', 0);
        UpdateWindow(window);
    });
    DestroyWindow(window);
    FreeLibrary(library);
});
