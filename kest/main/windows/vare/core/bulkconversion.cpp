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
    return library.Load(LibraryPath(applicationFolder).c_str());
}

template <typename... Arguments>
static int Call(const DynamicLibrary& library, const char* name, Arguments... arguments)
{
    auto entry = library.Find<int(Arguments...)>(name);
    return entry ? entry(arguments...) : 0;
}

int BulkConvLibrary::Run(
    const char* configurations, int controlKey, const char* panelFile, int reserved) const
{
    return Call(library, "Run", configurations, controlKey, panelFile, reserved);
}

int BulkConvLibrary::RunAsThread(
    const char* configurations, int controlKey, const char* panelFile, int reserved) const
{
    return Call(library, "RunAsThread", configurations, controlKey, panelFile, reserved);
}

int BulkConvLibrary::Stop() const { return Call(library, "Stop"); }

int BulkConvLibrary::IsRunning() const { return Call(library, "IsRunning"); }
