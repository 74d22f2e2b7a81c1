// The media control interface, with its device "waveaudio".
#include <cstdio>
#include <map>
#include <mmsystem.h>
#include <mutex>
#include <winbase.h>

#include "platform/media/playback.h"

using namespace Layer;

struct Devices {
    std::mutex lock;
    std::map<MCIDEVICEID, std::shared_ptr<Playback>> open;
    MCIDEVICEID lastId = 0;
};

static Devices& TheDevices()
{
    static Devices& devices = *new Devices;
    return devices;
}

static MCIERROR Open(DWORD_PTR flags, MCI_OPEN_PARMSA* wanted)
{
    if (!wanted || !(flags & MCI_OPEN_ELEMENT) || !wanted->lpstrElementName)
        return MCIERR_MISSING_PARAMETER;
    if (flags & MCI_OPEN_TYPE
        && (!wanted->lpstrDeviceType || lstrcmpiA(wanted->lpstrDeviceType, "waveaudio") != 0))
        return MCIERR_INVALID_DEVICE_NAME;
    std::unique_ptr<Playback> playback;
    if (const MCIERROR error = Playback::Open(wanted->lpstrElementName, Playback::wavesOnly, playback))
        return error;

    Devices& devices = TheDevices();
    std::lock_guard hold(devices.lock);
    wanted->wDeviceID = ++devices.lastId;
    devices.open[wanted->wDeviceID] = std::move(playback);
    return 0;
}

// A device that is taken out closes when the caller lets it go.
static std::shared_ptr<Playback> FindOrTakeOut(MCIDEVICEID id, bool takesOut)
{
    Devices& devices = TheDevices();
    std::lock_guard hold(devices.lock);
    const auto found = devices.open.find(id);
    if (found == devices.open.end())
        return nullptr;
    return takesOut ? std::move(devices.open.extract(found).mapped()) : found->second;
}

static MCIERROR Status(const Playback& playback, DWORD_PTR flags, MCI_STATUS_PARMS* status)
{
    if (!status || !(flags & MCI_STATUS_ITEM))
        return MCIERR_MISSING_PARAMETER;
    if (status->dwItem != MCI_STATUS_LENGTH && status->dwItem != MCI_STATUS_POSITION)
        return MCIERR_UNSUPPORTED_FUNCTION;
    status->dwReturn = (status->dwItem == MCI_STATUS_LENGTH ? playback.Length() : playback.Position()) / 1000;
    return 0;
}

MCIERROR mciSendCommandA(MCIDEVICEID id, UINT command, DWORD_PTR flags, DWORD_PTR parameters)
{
    if (command == MCI_OPEN)
        return Open(flags, reinterpret_cast<MCI_OPEN_PARMSA*>(parameters));
    const std::shared_ptr<Playback> playback = FindOrTakeOut(id, command == MCI_CLOSE);
    if (!playback)
        return MCIERR_INVALID_DEVICE_ID;
    switch (command) {
    case MCI_PLAY:
        playback->Play(flags & MCI_DGV_PLAY_REPEAT);
        return 0;
    case MCI_PAUSE:
        playback->Pause();
        return 0;
    case MCI_RESUME:
        playback->Resume();
        return 0;
    case MCI_STATUS:
        return Status(*playback, flags, reinterpret_cast<MCI_STATUS_PARMS*>(parameters));
    case MCI_CLOSE:
        return 0;
    }
    return MCIERR_UNSUPPORTED_FUNCTION;
}

BOOL mciGetErrorStringA(MCIERROR error, LPSTR buffer, UINT size)
{
    static constexpr std::pair<MCIERROR, const char*> texts[] = {
        { 0, "The command was carried out." },
        { MCIERR_INVALID_DEVICE_ID, "No device with this number is open." },
        { MCIERR_INVALID_DEVICE_NAME, "There is no device of this type." },
        { MCIERR_CANNOT_LOAD_DRIVER,
            "Film and packed sound need codecs.dll in the program folder, and the libavformat, libavcodec, "
            "libswscale and libswresample packages of the system that it was built on." },
        { MCIERR_MISSING_PARAMETER, "The command lacks a parameter." },
        { MCIERR_UNSUPPORTED_FUNCTION, "The device doesn't know this command." },
        { MCIERR_FILE_NOT_FOUND, "The file was not found." },
        { MCIERR_INVALID_FILE,
            "The file is damaged, or the device can't play its format. It plays AVI, MPEG, WMV, WAV, MP3 and "
            "WMA." },
    };
    for (auto [known, text] : texts) {
        if (known == error)
            return snprintf(buffer, size, "%s", text) < int(size);
    }
    return FALSE;
}
