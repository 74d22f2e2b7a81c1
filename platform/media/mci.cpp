// The media control interface, with its device "waveaudio".
#include <cstdio>
#include <map>
#include <mmsystem.h>
#include <mutex>
#include <openfile.h>
#include <winbase.h>

#include "platform/media/mixer.h"

using namespace Layer;

struct WaveDevice {
    std::shared_ptr<const Sound> sound;
    VoiceId voice = 0;
};

struct Devices {
    std::mutex lock;
    std::map<MCIDEVICEID, WaveDevice> open;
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
    std::optional<std::string> file = ReadWholeFile(wanted->lpstrElementName);
    if (!file)
        return MCIERR_FILE_NOT_FOUND;
    std::shared_ptr<const Sound> sound = DecodeWave(wanted->lpstrElementName, *file);
    if (!sound)
        return MCIERR_INVALID_FILE;

    Devices& devices = TheDevices();
    std::lock_guard hold(devices.lock);
    wanted->wDeviceID = ++devices.lastId;
    devices.open[wanted->wDeviceID] = { std::move(sound) };
    return 0;
}

MCIERROR mciSendCommandA(MCIDEVICEID id, UINT command, DWORD_PTR flags, DWORD_PTR parameters)
{
    if (command == MCI_OPEN)
        return Open(flags, reinterpret_cast<MCI_OPEN_PARMSA*>(parameters));
    Devices& devices = TheDevices();
    std::lock_guard hold(devices.lock);
    auto found = devices.open.find(id);
    if (found == devices.open.end())
        return MCIERR_INVALID_DEVICE_ID;

    WaveDevice& device = found->second;
    switch (command) {
    case MCI_PLAY: // from the beginning
        StopVoice(device.voice);
        device.voice = StartVoice(device.sound, flags & MCI_DGV_PLAY_REPEAT);
        return 0;
    case MCI_CLOSE:
        StopVoice(device.voice);
        devices.open.erase(found);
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
        { MCIERR_MISSING_PARAMETER, "The command lacks a parameter." },
        { MCIERR_UNSUPPORTED_FUNCTION, "The device doesn't know this command." },
        { MCIERR_FILE_NOT_FOUND, "The file was not found." },
        { MCIERR_INVALID_FILE, "The file is damaged, or the device can't play its format." },
    };
    for (auto [known, text] : texts) {
        if (known == error)
            return snprintf(buffer, size, "%s", text) < int(size);
    }
    return FALSE;
}
