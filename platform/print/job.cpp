#include "platform/print/job.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>
#include <langinfo.h>
#include <locale.h>
#include <openfile.h>
#include <unistd.h>
#include <utility>

#include "platform/base/codepage.h"
#include "platform/files/failure.h"
#include "platform/files/lookup.h"
#include "platform/files/spawn.h"

namespace Layer {

// A4, unless the user's country has another size (in millimetres).
static SIZE PaperInDots(bool isLandscape)
{
    SIZE paper = { 210, 297 };
    if (const locale_t user = newlocale(LC_PAPER_MASK, "", nullptr)) {
        auto length
            = [&](nl_item item) { return int(reinterpret_cast<intptr_t>(nl_langinfo_l(item, user))); };
        if (length(_NL_PAPER_WIDTH) > 0 && length(_NL_PAPER_HEIGHT) > 0)
            paper = { length(_NL_PAPER_WIDTH), length(_NL_PAPER_HEIGHT) };
        freelocale(user);
    }
    if (isLandscape)
        std::swap(paper.cx, paper.cy);
    auto dots = [](LONG millimetres) { return LONG(millimetres * dotsPerInch / 25.4); };
    return { dots(paper.cx), dots(paper.cy) };
}

// The driver stays once it is loaded: its libraries keep fonts.
std::shared_ptr<PrintJob> PrintJob::Open(const std::string& driver, bool isLandscape)
{
    const std::string path = NativePath(FindLibraryFile(driver + ".drv", nullptr));
    void* module
        = path.empty() ? nullptr : dlopen(std::filesystem::absolute(path).c_str(), RTLD_NOW | RTLD_LOCAL);
    auto* openPages = module ? reinterpret_cast<OpenPagesFunction*>(dlsym(module, "OpenPages")) : nullptr;
    return openPages ? std::make_shared<PrintJob>(openPages, PaperInDots(isLandscape)) : nullptr;
}

PrintJob::PrintJob(OpenPagesFunction* openPages, SIZE paper)
    : surface(MakeSurface(paper.cx, paper.cy, 32))
    , openPages(openPages)
{
    surface->drawn = [this](const RECT& part) {
        RECT& drawn = page.drawn;
        drawn = { std::min(drawn.left, part.left), std::min(drawn.top, part.top),
            std::max(drawn.right, part.right), std::max(drawn.bottom, part.bottom) };
    };
}

PrintJob::~PrintJob() { surface->drawn = nullptr; }

bool PrintJob::Begin(const char* name, const char* output)
{
    if (writer)
        return false;
    title = ToUtf8(name ? name : "");
    file = output ? std::optional<std::string>(output) : std::nullopt;
    writer.reset(openPages(surface->width, surface->height, title.c_str()));
    return true;
}

bool PrintJob::BeginPage()
{
    if (!writer || isInPage)
        return false;
    std::ranges::fill(surface->storage, uint8_t(255));
    page = { reinterpret_cast<const uint32_t*>(surface->bits), { INT_MAX, INT_MAX, INT_MIN, INT_MIN }, {} };
    return isInPage = true;
}

bool PrintJob::EndPage()
{
    if (!std::exchange(isInPage, false))
        return false;
    writer->Add(page);
    page.texts.clear();
    return true;
}

void PrintJob::Abort()
{
    writer.reset();
    isInPage = false;
}

static std::string PrintingProgram() { return FindTool("lp"); }

bool HasPrinter() { return !PrintingProgram().empty(); }

// "lp" copies the file before it ends, but waits long for a print server that doesn't answer.
static bool Print(const std::string& title, const std::string& document)
{
    constexpr int longest = 20; // seconds
    std::string path = std::filesystem::temp_directory_path() / "trainer-XXXXXX.pdf";
    const int opened = mkstemps(path.data(), 4); // the length of ".pdf"
    if (opened < 0)
        return Failed();
    FILE* file = fdopen(opened, "wb");
    bool isTaken = fwrite(document.data(), 1, document.size(), file) == document.size();
    isTaken = fclose(file) == 0 && isTaken
        && RunNative(PrintingProgram(), { "lp", "-t", title, "--", path }, longest) == 0;
    unlink(path.c_str());
    return isTaken || FailedWith(ERROR_ACCESS_DENIED);
}

bool PrintJob::End()
{
    if (!writer || isInPage)
        return false;
    const std::string document = writer->Finish();
    writer.reset();
    if (document.empty())
        return FailedWith(ERROR_NOT_ENOUGH_MEMORY);
    return file ? ReplaceWholeFile(*file, document) : Print(title, document);
}

}
