// The control head's route as a text file: a line for each waypoint.
#include "kest/blocks/shwcontrol.h"
#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/shareddata.h"

#include <commdlg.h>
#include <openfile.h>

static std::string RouteAsText()
{
    std::string text;
    for (const FlightPlanNode* node = SharedData.GSHWCONTROL->flightPlan.Head(); node; node = node->Next()) {
        if (node->GetKind() != flightPlanWaypoint)
            continue;
        const FlightPlanWaypoint& waypoint = node->GetWaypoint();
        const char* ident = waypoint.identifier.empty() ? "PPOS" : waypoint.identifier.c_str();
        Print(text, "%s %f %f\n", ident, waypoint.latitude, waypoint.longitude);
    }
    return text;
}

struct ChosenFile {
    char path[255] = "", name[100] = "";
};

static bool AskForFile(HWND owner, const std::string& folder, ChosenFile& file)
{
    file = {};
    OPENFILENAMEA request { .lStructSize = sizeof request, .hwndOwner = owner };
    request.lpstrFilter = "FlightPlan Files (*.hfp)\0*.hfp\0";
    request.nFilterIndex = 1;
    request.lpstrFile = file.path;
    request.nMaxFile = sizeof file.path;
    request.lpstrFileTitle = file.name;
    request.nMaxFileTitle = sizeof file.name;
    request.lpstrInitialDir = folder.c_str();
    request.lpstrTitle = "Save Flight Plan: File Name must be 6-10 characters";
    request.Flags = OFN_HIDEREADONLY | OFN_PATHMUSTEXIST | OFN_EXPLORER | OFN_ENABLEHOOK;
    request.lCustData = DialogHooks::unrestrictedDialog;
    request.lpfnHook = DialogHooks::OpenFileDialogHookEntry;
    return GetSaveFileNameA(&request);
}

bool Toolbar::SaveFlightPlanDialog()
{
    constexpr const char* caption = "Save Flight Plan";
    if (!controls.saveFlightPlan.IsPressed()) // a lesson may press it, but only a person answers the dialog
        return false;
    for (ChosenFile file; AskForFile(inputs.mainWindow, config.PATH_SNP, file);) {
        const std::string_view name = file.name;
        const size_t length = std::min(name.find('.'), name.size());
        if (length < 6 || length > 10) {
            display.MessageBox(
                inputs.mainWindow, "File Name must be 6-10 characters.", caption, MB_ICONINFORMATION);
            continue;
        }
        const bool isNamed = LowerCase(file.name).ends_with(".hfp"); // the dialog lists no other files
        const std::string path = std::string(file.path) + (isNamed ? "" : ".hfp");
        const bool exists = GetFileAttributesA(path.c_str()) != INVALID_FILE_ATTRIBUTES;
        if (exists
            && display.MessageBox(inputs.mainWindow,
                   path + "\nThis file already exists.\n\nReplace existing file?", caption,
                   MB_YESNO | MB_ICONWARNING)
                != IDYES)
            continue;
        if (!ReplaceWholeFile(path, RouteAsText())) {
            display.MessageBox(inputs.mainWindow, "Unable to write " + path, caption, MB_ICONERROR);
            return false;
        }
        published.flightPlanPath = path;
        countdown.flightPlanSaved = pulseFrames;
        return true;
    }
    return false;
}
