// The edited configuration and its file.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/filetime.h"

static bool IsFullPath(const std::string& path) { return path.find(':') != path.npos; }

static std::string WithExtension(const std::string& file)
{
    return file.find('.') == file.npos ? file + ".cfg" : file;
}

// The answer is 0 when the trainer ends while the question stands.
static bool GoesOn(int saveAnswer)
{
    return saveAnswer != IDCANCEL && saveAnswer != IDABORT && saveAnswer != 0;
}

bool CLAYOUT::NewConfig()
{
    if (!GoesOn(AskSaveChanges()))
        return false;
    DestroyWindow(panelPropsDialog);
    IBIScfgAlloc(workingCopy, config);
    backupFile.clear();
    config->designWidth = input.screenWidth;
    config->designHeight = input.screenHeight;
    config->layouts.push_back({ .name = "LAYOUT 1", .isScalable = false });
    SelectLayout(config, 0, config->layouts[0].name);
    ListLayouts();
    std::string file = workingCopy;
    if (WriteConfig(file, *config))
        config->fileName = file;
    BeginEditing(true);
    return true;
}

static bool IsReadOnly(const std::string& path)
{
    const DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES
        && (attributes & FILE_ATTRIBUTE_READONLY || !OpenFilePath(path, "ab"));
}

constexpr const char* notWritable
    = "\n\nYou may not write in this folder, so changes to the layouts can't be saved. In a copy of the "
      "program's folder that is your own they can.";

static bool MayWriteIn(const std::string& folder)
{
    char probe[MAX_PATH];
    return GetTempFileNameA(folder.c_str(), "cfg", 0, probe) && DeleteFileA(probe);
}

bool CLAYOUT::OpenConfigDialog()
{
    const int answer = AskSaveChanges();
    const auto path = GoesOn(answer) ? ChooseFile(false) : std::nullopt;
    if (!path && answer == IDNO)
        SetModified(true); // No has only dropped the mark; the changes are still there
    if (!path || !OpenConfig(*path))
        return false;
    backupFile.clear();
    if (IsReadOnly(*path) && !MayWriteIn(settings.panelFolder)) // said before the work, not after it
        Ask(window, settings.panelFolder + notWritable, MB_ICONWARNING);
    return true;
}

bool CLAYOUT::OpenConfig(std::string path)
{
    SetStatusText("Opening File");
    DestroyWindow(panelPropsDialog);
    DeleteFileA(settings.InPanelFolder(workingCopy).c_str());
    const size_t content = ContentOf(path);
    VARE_CONFIG loaded;
    if (IBISloadConfig(path, &loaded, true) != 0) {
        IBIScfgFree(config);
        ClearUndo();
        ListLayouts();
        UpdateTitle("");
        Ask(window, "Can not open " + path, MB_ICONERROR);
        return false;
    }
    GivePixels(loaded);
    *config = std::move(loaded);
    storedContent = content;
    if (FindDefaultLayout(config))
        RequestLayout(config->defaultLayout);
    BeginEditing(false);
    return true;
}

// When the panel system has loaded the file too, the frame lists the layouts and shows the default one.
void CLAYOUT::BeginEditing(bool untitled)
{
    ClearUndo();
    requests.hideAllCountdown = requestFrames;
    RequestLoad(config->fileName);
    fileLoaded = true;
    EnableDropTarget(true);
    SetUntitled(untitled);
    SetEditable(true);
    SetShowPanelCoords(false);
    SetModified(false);
}

bool CLAYOUT::HasOwnName() const
{
    return !IsUntitled() && !config->fileName.empty()
        && !SameIgnoringCase(FileTitle(config->fileName), workingCopy);
}

void CLAYOUT::SaveConfig()
{
    if (!HasOwnName())
        SaveConfigAs();
    else if (IsModified() && MayReplaceFile())
        WriteConfig(config->fileName, *config);
}

// Several machines may share the program's folder.
bool CLAYOUT::MayReplaceFile()
{
    const size_t content = ContentOf(config->fileName);
    return content == 0 || content == storedContent
        || Ask(window, config->fileName + "\n\nThis file has been changed since it was opened. Overwrite it?",
               MB_ICONWARNING | MB_YESNO)
        == IDYES;
}

bool CLAYOUT::SaveConfigAs()
{
    std::optional<std::string> path = ChooseFile(true);
    if (!path)
        return false;
    const bool wasWorkingCopy = !HasOwnName();
    if (!WriteConfig(*path, *config))
        return true;
    if (wasWorkingCopy && !SameIgnoringCase(*path, settings.InPanelFolder(workingCopy)))
        DeleteFileA(settings.InPanelFolder(workingCopy).c_str());
    config->fileName = *path;
    UpdateTitle(*path);
    return true;
}

// A bare name becomes the path in the panel folder.
bool CLAYOUT::WriteConfig(std::string& file, const VARE_CONFIG& written)
{
    if (file.empty())
        return false;
    if (!IsFullPath(file))
        file = settings.InPanelFolder(file);
    if (IsReadOnly(file)) {
        const std::string text = file + "\n\nThis file is read-only. You must save to a different filename.";
        if (Ask(window, text, MB_ICONWARNING | MB_OKCANCEL) == IDOK)
            SaveConfigAs();
        return false;
    }
    if (!file.ends_with(workingCopy))
        CopyFileA(file.c_str(), (file + ".bak").c_str(), FALSE);
    if (!IBISwriteConfig(file, &written)) {
        ShowSystemError();
        return false;
    }
    storedContent = ContentOf(file);
    published.savedFile = file;
    published.layoutName = written.currentName;
    requests.savedCountdown = requestFrames;
    SetUntitled(false);
    SetModified(false);
    return true;
}

// The button that was pressed; -1 when nothing is modified, IDABORT when Yes didn't lead to a written file.
int CLAYOUT::AskSaveChanges()
{
    if (!IsModified())
        return -1;
    const int answer = Ask(
        input.mainWindow, "Save changes to " + config->fileName + "?", MB_ICONINFORMATION | MB_YESNOCANCEL);
    if (answer == IDYES)
        SaveConfig();
    else if (answer == IDNO)
        SetModified(false);
    return answer == IDYES && IsModified() ? IDABORT : answer;
}

void CLAYOUT::UpdateTitle(const std::string& path)
{
    if (!window)
        return;
    const std::string file = WithExtension(FileTitle(path).substr(0, 100)) + (modified ? " *" : "");
    SetWindowTextA(window, path.empty() ? caption : (std::string(caption) + " - [" + file + "]").c_str());
}

// layout_cfg.bak for layout.cfg; empty for a file whose name has no dot.
static std::string BackupOf(std::string path)
{
    const size_t dot = path.find('.', path.size() - FileTitle(path).size());
    return dot == path.npos ? "" : path.replace(dot, 1, "_") + ".bak";
}

bool CLAYOUT::BackupConfig()
{
    const std::string backup = BackupOf(config->fileName);
    if (backup.empty())
        return true;
    if (!CopyFileA(config->fileName.c_str(), backup.c_str(), FALSE)) {
        ShowSystemError();
        return false;
    }
    backupFile = backup;
    return true;
}

bool CLAYOUT::OpenBackupConfig()
{
    const std::string backup = BackupOf(config->fileName);
    if (backup.empty()
        || Ask(window, "Are you sure?", MB_ICONINFORMATION | MB_YESNO, "Open - Backup file") != IDYES
        || !MayReplaceFile())
        return true;
    if (!CopyFileA(backup.c_str(), config->fileName.c_str(), FALSE)) {
        ShowSystemError();
        return false;
    }
    OpenConfig(config->fileName);
    return true;
}

bool CLAYOUT::SetNextRunConfig()
{
    if (config->fileName.empty())
        return false;
    const std::string file
        = WithExtension(IsFullPath(config->fileName) ? FileTitle(config->fileName) : config->fileName);
    if (file.find_first_of(";#=") != file.npos) { // where the option file would cut it
        Ask(window, file + "\n\nThe trainer can't start with a file whose name holds ';', '#' or '='.",
            MB_ICONWARNING);
        return false;
    }
    const std::string& options = OptionsDat.GetFilePath();
    if (GetFileAttributesA(options.c_str()) & FILE_ATTRIBUTE_READONLY) { // also when there is no such file
        const std::string question = options + "\n\nThis file is read-only. Do you want to change locally?";
        if (Ask(window, question, MB_ICONINFORMATION | MB_YESNO) != IDYES)
            return false;
        SetFileAttributesA(options.c_str(), FILE_ATTRIBUTE_NORMAL);
    }
    if (!WritePrivateProfileStringA("FILE", "FILE_IBISCFG", file.c_str(), options.c_str())) {
        ShowSystemError();
        return false;
    }
    return true;
}
