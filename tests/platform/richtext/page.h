// A form with one window of formatted text. With PICTURES=folder the tests leave pictures of it there.
#pragma once

#include <cstring>
#include <richedit.h>

#include "tests/platform/controls/form.h"

class Page : public Form {
protected:
    ~Page() override
    {
        DestroyWindow(page);
        FreeLibrary(library);
    }

    void OpenPage(DWORD style = 0, Place place = { 0, 0, 400, 300 })
    {
        DestroyWindow(page);
        page = Add("RICHEDIT", "", ES_MULTILINE | style, place);
    }

    template <typename Record> LRESULT Pass(UINT message, WPARAM wParam, Record& record) const
    {
        return SendMessageA(page, message, wParam, reinterpret_cast<LPARAM>(&record));
    }

    // In small blocks, so that words are cut.
    void Load(std::string_view source, WPARAM kind = SF_RTF) const
    {
        EDITSTREAM stream = { reinterpret_cast<DWORD_PTR>(&source), 0,
            [](DWORD_PTR cookie, LPBYTE buffer, LONG, LONG* done) -> DWORD {
                auto& rest = *reinterpret_cast<std::string_view*>(cookie);
                *done = LONG(rest.copy(reinterpret_cast<char*>(buffer), 7));
                rest.remove_prefix(size_t(*done));
                return 0;
            } };
        Pass(EM_STREAMIN, kind, stream);
        WaitUntilIdle();
    }

    std::string Saved(WPARAM kind = SF_RTF) const
    {
        std::string saved;
        EDITSTREAM stream = { reinterpret_cast<DWORD_PTR>(&saved), 0,
            [](DWORD_PTR cookie, LPBYTE buffer, LONG size, LONG* done) -> DWORD {
                reinterpret_cast<std::string*>(cookie)->append(buffer, buffer + size);
                *done = size;
                return 0;
            } };
        Pass(EM_STREAMOUT, kind, stream);
        return saved;
    }

    // The text with '/' for a line end, and its selection in brackets or a bar where the caret stands.
    std::string Marked() const
    {
        std::string text = Saved(SF_TEXT);
        for (size_t at; (at = text.find("\r\n")) != text.npos;)
            text.replace(at, 2, "/");
        CHARRANGE range;
        Pass(EM_EXGETSEL, 0, range);
        if (range.cpMin == range.cpMax)
            return text.insert(size_t(range.cpMin), "|");
        return text.insert(size_t(range.cpMax), "]").insert(size_t(range.cpMin), "[");
    }

    CHARFORMATA FormatOf(int first, int end) const
    {
        CHARFORMATA format = { sizeof format };
        Send(page, EM_SETSEL, first, end);
        Pass(EM_GETCHARFORMAT, SCF_SELECTION, format);
        return format;
    }

    POINT PointOf(int position) const
    {
        const auto packed = ULONG_PTR(Send(page, EM_POSFROMCHAR, position));
        return { SHORT(LOWORD(packed)), SHORT(HIWORD(packed)) };
    }

    // The box around all pixels of a colour.
    static RECT BoxOf(COLORREF color)
    {
        RECT box = {};
        WaitUntilIdle();
        const HDC screen = GetDC(nullptr), dc = CreateCompatibleDC(screen);
        const HGDIOBJ previous = SelectObject(dc, CreateCompatibleBitmap(screen, 400, 300));
        BitBlt(dc, 0, 0, 400, 300, screen, 0, 0, SRCCOPY);
        for (int y = 0; y < 300; y++) {
            for (int x = 0; x < 400; x++) {
                if (const RECT pixel = { x, y, x + 1, y + 1 }; GetPixel(dc, x, y) == color)
                    UnionRect(&box, &box, &pixel);
            }
        }
        DeleteObject(SelectObject(dc, previous));
        DeleteDC(dc);
        ReleaseDC(nullptr, screen);
        return box;
    }

    static void Picture(const std::string& name)
    {
        WaitUntilIdle();
        if (const char* folder = getenv("PICTURES"))
            SavePicture(folder + ("/" + name) + ".png");
    }

    const HMODULE library = LoadLibraryA(PROGRAM_FOLDER "/riched32.dll");
    HWND page = nullptr;
};

constexpr std::string_view samplePage = R"({\rtf1\ansi\deff1{\fonttbl{\f0\froman\fprq2 Times New Roman;}
{\f1\fswiss{\*\panose 020b}Arial;}{\f2\fmodern Courier New;}}{\colortbl ;\red200\green0\blue0;\red0\green90\blue200;}
{\*\generator of ours;}{\stylesheet{\s1\b Heading;}}
\qc\cf2\b\fs36 Before take-off\plain\par
\pard Set the {\b\cf1 heading bug} to \ul 270\'b0\ulnone  and press {\f2 [ENT]}. {\i The annunciator shows ROLL}, then
 {\f0\fs32 HDG}, {\strike never} $MODE_NAME$ \{a\\b\} m{\up8\fs16 2}.\par
\li360\fi-360\bullet\tab A first line that hangs out, in a paragraph that is long enough to wrap.\par
\pard\tx2000\tx3500 Flaps\tab UP\tab checked\line Trim\tab take-off\tab set\par
\par
\pard\qr\cf1 right aligned\par})";
