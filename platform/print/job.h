// What a printer's device context draws on: one page at a time, as large as the paper.
#pragma once

#include <optional>

#include "platform/gdi/surface.h"
#include "platform/print/pages.h"

namespace Layer {

class PrintJob {
public:
    // The driver's name is without its ".drv". Null when there is no such driver.
    static std::shared_ptr<PrintJob> Open(const std::string& driver, bool isLandscape);

    // Texts stay texts; all else is drawn on the surface.
    void Write(PrintedText text) { page.texts.push_back(std::move(text)); }

    bool Begin(const char* title, const char* file); // null for the printer
    bool BeginPage();
    bool EndPage();
    bool End(); // waits until the pages are taken
    void Abort();

    const std::shared_ptr<Surface> surface;

    PrintJob(OpenPagesFunction* openPages, SIZE paper);
    ~PrintJob();

private:
    OpenPagesFunction* const openPages;
    std::unique_ptr<PageWriter> writer; // from Begin to End
    PrintedPage page;
    bool isInPage = false;
    std::string title; // UTF-8
    std::optional<std::string> file;
};

bool HasPrinter(); // the machine has the "lp" program; whether it knows a printer shows later

}
