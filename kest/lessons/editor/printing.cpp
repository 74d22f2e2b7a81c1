#include "kest/lessons/editor/printing.h"

#include "kest/VIWIN/helpers.h"
#include "kest/components/print.h"
#include "kest/lessons/editor/lessontree.h"
#include "kest/lessons/engine/windowtools.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/kind.h"
#include "kest/lessons/model/paths.h"

#include <algorithm>
#include <utility>
#include <winspool.h>

namespace {

struct ListedLine {
    int depth; // 0 for a segment
    std::string text;
};

void List(EventList& events, int depth, std::vector<ListedLine>& lines)
{
    for (YLPE_Event& event : events) {
        lines.push_back({ depth, TreeText(event) });
        if (event.kind->children)
            List(event.kind->children(event), depth + 1, lines);
    }
}

std::vector<ListedLine> LinesOf(YLPE_Lesson& lesson)
{
    std::vector<ListedLine> lines;
    for (YLPE_Segment& segment : lesson.segments) {
        lines.push_back({ 0, TreeText(segment) });
        List(segment.events, 1, lines);
    }
    return lines;
}

// One line of a page, as wide as the paper lets it be.
struct PrintedLine {
    int depth;
    bool isContinued; // goes on with the text of the line before
    std::string text;
};

class Listing {
public:
    Listing(HDC dc, std::string title)
        : dc(dc)
        , title(std::move(title))
        , normal(CreateSimpleFont(-Points(textSize), "Arial", FW_NORMAL, false))
        , bold(CreateSimpleFont(-Points(textSize), "Arial", FW_BOLD, false))
    {
        SetBkMode(dc, TRANSPARENT);
    }
    Listing(const Listing&) = delete;
    ~Listing()
    {
        SelectObject(dc, GetStockObject(SYSTEM_FONT));
        DeleteObject(normal);
        DeleteObject(bold);
    }

    bool Print(const std::vector<ListedLine>& listed, const char* file)
    {
        const std::vector<PrintedLine> lines = Broken(listed);
        const size_t linesOnPage = std::max(1, (Bottom() - FirstLine()) / lineHeight);
        const size_t pages = std::max<size_t>(1, (lines.size() + linesOnPage - 1) / linesOnPage);
        const DOCINFOA document = { sizeof document, title.c_str(), file };
        bool isSound = StartDocA(dc, &document) > 0;
        for (size_t page = 0; isSound && page < pages; page++) {
            const auto first = lines.begin() + page * linesOnPage;
            const size_t count = std::min(linesOnPage, lines.size() - page * linesOnPage);
            isSound = StartPage(dc) > 0;
            DrawHead(Printed("Page %zu of %zu", page + 1, pages));
            DrawLines({ first, first + count });
            isSound = isSound && EndPage(dc) > 0;
        }
        return isSound && EndDoc(dc) > 0;
    }

private:
    static constexpr int textSize = 10; // points, as all measures here
    static constexpr int margin = 42, indentation = 18, numberWidth = 90;

    int Points(int points) const { return MulDiv(points, GetDeviceCaps(dc, LOGPIXELSY), 72); }
    int Left(const PrintedLine& line) const
    {
        return Points(margin + indentation * (line.depth + line.isContinued));
    }
    int Right() const { return GetDeviceCaps(dc, HORZRES) - Points(margin); }
    int FirstLine() const { return Points(margin) + 2 * lineHeight; }
    int Bottom() const { return GetDeviceCaps(dc, VERTRES) - Points(margin); }

    // Breaks lines between words, where there are any.
    std::vector<PrintedLine> Broken(const std::vector<ListedLine>& listed) const
    {
        std::vector<PrintedLine> lines;
        for (const auto& [depth, text] : listed) {
            PrintedLine line = { depth, false, text };
            while (const size_t fitting = Fitting(line)) {
                PrintedLine rest = { depth, true, line.text.substr(fitting) };
                rest.text.erase(0, rest.text.find_first_not_of(' '));
                line.text.resize(fitting);
                lines.push_back(std::exchange(line, std::move(rest)));
            }
            lines.push_back(std::move(line));
        }
        return lines;
    }

    // How many characters of a line that is too long find room; 0 for a line that fits.
    size_t Fitting(const PrintedLine& line) const
    {
        SelectObject(dc, line.depth ? normal : bold);
        int fitting = 0;
        SIZE size;
        GetTextExtentExPointA(
            dc, line.text.c_str(), int(line.text.size()), Right() - Left(line), &fitting, nullptr, &size);
        if (size_t(fitting) >= line.text.size())
            return 0;
        const size_t blank = line.text.rfind(' ', fitting);
        const bool hasWords = blank != line.text.npos && line.text.find_first_not_of(' ') < blank;
        return hasWords ? blank : std::max(fitting, 1);
    }

    void DrawHead(const std::string& pageNumber) const
    {
        SelectObject(dc, bold);
        const RECT room
            = { Points(margin), Points(margin), Right() - Points(numberWidth), Points(margin) + lineHeight };
        ExtTextOutA(dc, room.left, room.top, ETO_CLIPPED, &room, title.c_str(), UINT(title.size()), nullptr);
        SelectObject(dc, normal);
        SetTextAlign(dc, TA_RIGHT);
        TextOutA(dc, Right(), Points(margin), pageNumber.c_str(), int(pageNumber.size()));
        SetTextAlign(dc, TA_LEFT);
        const int y = Points(margin) + lineHeight + lineHeight / 4;
        MoveToEx(dc, Points(margin), y, nullptr);
        LineTo(dc, Right(), y);
    }

    void DrawLines(std::span<const PrintedLine> lines) const
    {
        int y = FirstLine();
        for (const PrintedLine& line : lines) {
            SelectObject(dc, line.depth ? normal : bold);
            TextOutA(dc, Left(line), y, line.text.c_str(), int(line.text.size()));
            y += lineHeight;
        }
    }

    const HDC dc;
    const std::string title;
    const HFONT normal, bold;
    const int lineHeight = Points(textSize * 3 / 2);
};

// Deletes the device context afterwards. False also without one.
bool PrintOn(HDC dc, YLPE_Lesson& lesson, const char* file)
{
    const bool isPrinted = dc && Listing(dc, NameOf(lesson.fileName)).Print(LinesOf(lesson), file);
    DeleteDC(dc);
    return isPrinted;
}

}

void PrintLesson(YLPE_Lesson& lesson, const std::string& folder, HWND owner)
{
    if (PrintOn(GetDefaultPrinterDC(), lesson, nullptr)
        || YLPE_WarningBox("No printer takes the pages. Save them as a PDF?") != IDYES)
        return;
    std::string file = AbsoluteName(folder, lesson.fileName);
    file = file.substr(0, file.rfind('.')) + ".pdf";
    if (YLPE_BrowseFile(owner, browseToSave, FileFilter::printed, file)
        && !PrintOn(GetFilePrinterDC(), lesson, file.c_str()))
        YLPE_ErrorBox("Can't save the file " + file);
}
