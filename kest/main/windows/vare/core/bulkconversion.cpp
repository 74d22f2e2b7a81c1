#include "kest/main/windows/vare/core/bulkconversion.h"

#include "kest/main/windows/vare/core/names.h"

constexpr std::string_view fileName = "bulkconv.dll";

// The command line may name the library with its path in quotes; otherwise it stands in the program folder.
static std::string LibraryPath(const std::string& applicationFolder)
{
    const char* commandLine = GetCommandLineA();
    std::string_view rest = commandLine ? commandLine : "";
    while (!rest.empty()) {
        size_t quote = std::min(rest.find('"'), rest.size());
        std::string_view piece = WithoutBlanks(rest.substr(0, quote));
        if (piece.size() >= fileName.size()
            && SameIgnoringCase(piece.substr(piece.size() - fileName.size()), fileName))
            return std::string(piece);
        rest.remove_prefix(std::min(quote + 1, rest.size()));
    }
    return applicationFolder + "\\" + std::string(fileName);
}

bool BulkConvLibrary::Load(const std::string& applicationFolder)
{
    return DynamicLibrary::Load(LibraryPath(applicationFolder).c_str());
}
