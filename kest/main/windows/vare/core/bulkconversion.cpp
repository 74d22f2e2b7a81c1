#include "kest/main/windows/vare/core/bulkconversion.h"

#include "kest/components/dynamiclibrary.h"
#include "kest/main/windows/vare/core/names.h"

constexpr std::string_view library = "bulkconv.dll";

// The command line may name the library with its path in quotes; otherwise it stands in the program folder.
static std::string LibraryPath(const std::string& applicationFolder)
{
    const char* commandLine = GetCommandLineA();
    std::string_view rest = commandLine ? commandLine : "";
    while (!rest.empty()) {
        size_t quote = std::min(rest.find('"'), rest.size());
        std::string_view piece = WithoutBlanks(rest.substr(0, quote));
        if (piece.size() >= library.size()
            && SameIgnoringCase(piece.substr(piece.size() - library.size()), library))
            return std::string(piece);
        rest.remove_prefix(std::min(quote + 1, rest.size()));
    }
    return applicationFolder + "\\" + std::string(library);
}

bool RunBulkConversion(
    const std::string& applicationFolder, const std::string& configurations, const std::string& panelFile)
{
    DynamicLibrary converter;
    if (!converter.Load(LibraryPath(applicationFolder).c_str()))
        return false;
    auto convert
        = converter.Find<int(const char* configurations, int controlKey, const char* panelFile, int)>("Run");
    bool isControlDown = GetAsyncKeyState(VK_CONTROL) < 0;
    return convert && convert(configurations.c_str(), isControlDown, panelFile.c_str(), 0) == 1;
}
