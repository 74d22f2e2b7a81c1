#include "kest/lessons/events/media/audio.h"

#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"

#include <algorithm>
#include <utility>
#include <vfw.h>

static void ListFields(LessonFields& fields, YLPE_AudioEvData& audio)
{
    fields.About("the Audio event structure");
    fields.FileName("FILENAME", audio.fileName);
    fields.Flag("IS_WAIT", audio.isWait);
}

// The device "waveaudio" or a hidden MCI window; neither while there is no sound.
struct AudioHandle {
    MCIDEVICEID device = 0;
    HWND window = nullptr;
};

static thread_local AudioHandle currentAudio;

static MCIERROR Command(AudioHandle audio, UINT command, DWORD flags = 0)
{
    if (audio.window)
        return MCIERROR(SendMessageA(audio.window, command, 0, 0));
    MCI_GENERIC_PARMS parameters = { DWORD_PTR(sharedEngine.simulatorWindow) };
    return audio.device ? mciSendCommandA(audio.device, command, flags, DWORD_PTR(&parameters)) : 0;
}

static void YLPE_AudioEvPause(AudioHandle audio) { Command(audio, MCI_PAUSE, MCI_NOTIFY); }
static void YLPE_AudioEvResume(AudioHandle audio) { Command(audio, MCI_RESUME, MCI_NOTIFY); }
static void YLPE_AudioEvClose(AudioHandle audio) { Command(audio, MCI_CLOSE); } // a window stays, empty

static void YLPE_AudioEvRelease(AudioHandle* audio)
{
    if (audio->window)
        SendMessageA(audio->window, WM_CLOSE, 0, 0);
    else
        YLPE_AudioEvClose(*audio);
    *audio = {};
}

static DWORD_PTR Status(MCIDEVICEID device, DWORD item)
{
    MCI_STATUS_PARMS status = { .dwCallback = DWORD_PTR(sharedEngine.simulatorWindow), .dwItem = item };
    mciSendCommandA(device, MCI_STATUS, MCI_STATUS_ITEM | MCI_WAIT, DWORD_PTR(&status));
    return status.dwReturn;
}

static DWORD_PTR YLPE_AudioEvLength(MCIDEVICEID device) { return Status(device, MCI_STATUS_LENGTH); }
static DWORD_PTR YLPE_AudioEvPosition(MCIDEVICEID device) { return Status(device, MCI_STATUS_POSITION); }

static bool YLPE_AudioEvIsFinished()
{
    const auto [device, window] = currentAudio;
    if (window)
        return SendMessageA(window, MCIWNDM_GETPOSITION, 0, 0) >= SendMessageA(window, MCIWNDM_GETEND, 0, 0);
    return !device || YLPE_AudioEvLength(device) == YLPE_AudioEvPosition(device);
}

// The window itself says what it can't play.
static bool PlayInWindow(const std::string& file)
{
    if (currentAudio.window) {
        YLPE_AudioEvClose(currentAudio);
    } else {
        YLPE_AudioEvRelease(&currentAudio);
        currentAudio.window = MCIWndCreateA(
            sharedEngine.simulatorWindow, sharedEngine.instance, WS_CHILD | MCIWNDF_NOMENU, nullptr);
    }
    SendMessageA(currentAudio.window, MCIWNDM_OPEN, 0, LPARAM(file.c_str()));
    Command(currentAudio, MCI_PLAY);
    return true;
}

static bool PlayOnDevice(const std::string& file)
{
    YLPE_AudioEvRelease(&currentAudio);
    MCI_OPEN_PARMSA open = { .lpstrDeviceType = "waveaudio", .lpstrElementName = file.c_str() };
    if (mciSendCommandA(0, MCI_OPEN, MCI_OPEN_TYPE | MCI_OPEN_ELEMENT, DWORD_PTR(&open)) != 0)
        return false;
    currentAudio.device = open.wDeviceID;
    if (Command(currentAudio, MCI_PLAY, MCI_NOTIFY) != 0)
        YLPE_AudioEvRelease(&currentAudio);
    return currentAudio.device != 0;
}

// Makes the file the current audio, and plays it.
static bool YLPE_AudioEvOpen(const std::string& path)
{
    const std::string file = LocalLessonFile(MediaFile(path));
    if (!OpenFilePath(file, "rb")) {
        YLPE_ErrorBox("Audio Event: File " + path + " cannot be found");
        return false;
    }
    constexpr const char* packed[] = { ".mpg", ".mp1", ".mp2", ".mp3", ".wma" };
    const bool isPacked
        = std::ranges::any_of(packed, [&](const char* one) { return HasExtension(path, one); });
    return isPacked ? PlayInWindow(file) : PlayOnDevice(file);
}

static bool YLPE_AudioEvStart(YLPE_Event& event)
{
    const std::string& file = event.As<YLPE_AudioEvData>().fileName;
    if (!file.empty() && YLPE_AudioEvOpen(file))
        return true;
    YLPE_ErrorBox(file.empty()
            ? "No audio file was defined"
            : "MCI driver can't play the audio\n" + file + "\nThe trainer plays WAV, MP3 and WMA.");
    return false;
}

// Also true for a sound that the player has waited for already, or that a later one has replaced.
static bool HasEnded(YLPE_Event& event, const YLPE_Event& waiting)
{
    const std::span<YLPE_Event> earlier = EarlierEvents(waiting);
    const auto latest
        = std::find_if(earlier.rbegin(), earlier.rend(), std::mem_fn(&YLPE_Event::Is<YLPE_AudioEvData>));
    const bool isReplaced = latest != earlier.rend() && &*latest != &event;
    return event.As<YLPE_AudioEvData>().isWait || isReplaced || YLPE_AudioEvIsFinished();
}

namespace {

class AudioDialog : public EventDialogOf<YLPE_AudioEvData> {
public:
    AudioDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferFile(fileField, browseButton, record.fileName, FileFilter::audio);
        BindCheck(waitBox, record.isWait);
        ReleaseCapture();
    }
    ~AudioDialog() override { UnhookWindowsHookEx(keyHook); }

private:
    enum { fileField = 102, browseButton, waitBox };
    static constexpr UINT timer = 100, period = 100;

    static void YLPE_AudioEvReadDialog(HWND dialog, YLPE_AudioEvData& audio)
    {
        audio.fileName = FieldText(dialog, fileField);
    }

    void Complete() override { YLPE_AudioEvReadDialog(dialog, record); }

    // Keys go to the control that has the focus, so the dialog has to listen in.
    static LRESULT HearKey(int code, WPARAM key, LPARAM flags)
    {
        constexpr LPARAM released = LPARAM(1) << 31;
        if (code == HC_ACTION && key == VK_ESCAPE && flags & released)
            PostMessageA(engine.eventDialog, WM_KEYUP, key, flags);
        return CallNextHookEx(nullptr, code, key, flags);
    }

    void OnCommand(int id, int) override
    {
        if (id != testButton)
            return;
        if (IsBusy())
            SetTimer(dialog, timer, period, nullptr);
        else
            KillTimer(dialog, timer);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const bool isEscape = message == WM_KEYUP && wParam == VK_ESCAPE;
        if (IsBusy() && (isEscape || (message == WM_TIMER && YLPE_AudioEvIsFinished())))
            return SendMessageA(dialog, WM_COMMAND, testButton, 0);
        return EventDialog::Handle(message, wParam, lParam);
    }

    const HHOOK keyHook = SetWindowsHookExA(WH_KEYBOARD, HearKey, nullptr, GetCurrentThreadId());
};

}

constexpr DLGPROC YLPE_AudioEvDlgProc = LessonDialog::Procedure<AudioDialog>;

const EventKind audioKind = {
    .code = YLPE_EventKind::audio,
    .name = "Audio",
    .element = "EVENT.AUDIO",
    .record = recordOf<YLPE_AudioEvData>,
    .dialog = { "LPE_InsertAudioDlg", YLPE_AudioEvDlgProc },
    .start = YLPE_AudioEvStart,
    .stopTest = [](YLPE_Event&) { return YLPE_AudioEvRelease(&currentAudio), true; },
    .isDone
    = [](YLPE_Event& event) { return !event.As<YLPE_AudioEvData>().isWait || YLPE_AudioEvIsFinished(); },
    .remove = [](YLPE_Event&) { YLPE_AudioEvClose(currentAudio); }, // whichever event's it is
    .hasAppeared = HasEnded,
    .freeze = [](bool isFrozen) { (isFrozen ? YLPE_AudioEvPause : YLPE_AudioEvResume)(currentAudio); },
    .lessonEnded = [] { YLPE_AudioEvRelease(&currentAudio); },
};
