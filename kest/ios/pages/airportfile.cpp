#include "kest/ios/pages/airportfile.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/within.h"
#include "kest/main/core/lastpress.h"

#include <openfile.h>
#include <windows.h>

constexpr const char* section = "DEFAULT_AIRPORT";

static std::string PathIn(const std::string& folder) { return folder + "\\airport.dat"; }

void MakeAirportFile(const std::string& folder)
{
    if (GetFileAttributesA(PathIn(folder).c_str()) == INVALID_FILE_ATTRIBUTES)
        WritePrivateProfileStringA(section, "IDENT", "", PathIn(folder).c_str());
}

DefaultAirport ReadAirportFile(const std::string& folder)
{
    auto read = [&](const char* key) {
        char text[32] = "";
        GetPrivateProfileStringA(section, key, "", text, sizeof text, PathIn(folder).c_str());
        return std::string(text);
    };
    return { read("IDENT").substr(0, 6), Within(LeadingNumber<double>(read("LAT")), -90, 90),
        Within(LeadingNumber<double>(read("LON")), -180, 180) };
}

std::string AirportNotSaved(const std::string& folder)
{
    return "The trainer can't keep this airport for its next start: " + PathIn(folder) + " can't be written.";
}

// The file is replaced with all three: half of one airport and half of another would be a third place.
bool WriteAirportFile(const std::string& folder, const DefaultAirport& airport)
{
    if (!MayKeep())
        return true;
    const std::string path = PathIn(folder), draft = path + ".new";
    DeleteFileA(draft.c_str());
    CopyFileA(path.c_str(), draft.c_str(), FALSE);
    auto write = [&](const char* key, const std::string& text) {
        return WritePrivateProfileStringA(
            section, key, airport.ident.empty() ? "" : text.c_str(), draft.c_str());
    };
    const bool isWritten = write("LAT", Printed("%f", airport.latitude))
        && write("LON", Printed("%f", airport.longitude)) && write("IDENT", airport.ident);
    const std::string content = isWritten ? ReadWholeFile(draft).value_or("") : "";
    DeleteFileA(draft.c_str());
    return !content.empty() && ReplaceWholeFile(path, content);
}
