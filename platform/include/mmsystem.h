// Multimedia timers, and sound.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

using MMRESULT = UINT;

#define TIMERR_NOERROR 0
#define TIMERR_NOCANDO 97
#define TIME_ONESHOT 0
#define TIME_PERIODIC 1
#define TIME_CALLBACK_FUNCTION 0
#define TIME_CALLBACK_EVENT_SET 0x10
#define TIME_CALLBACK_EVENT_PULSE 0x20

using LPTIMECALLBACK = void (*)(UINT id, UINT message, DWORD_PTR user, DWORD_PTR, DWORD_PTR);

MMRESULT timeBeginPeriod(UINT period);
MMRESULT timeEndPeriod(UINT period);
DWORD timeGetTime();
// With one of the event flags, callback is the event's handle.
MMRESULT timeSetEvent(UINT delay, UINT resolution, LPTIMECALLBACK callback, DWORD_PTR user, UINT flags);
MMRESULT timeKillEvent(UINT id);

#define SND_SYNC 0
#define SND_ASYNC 1
#define SND_NODEFAULT 2
#define SND_LOOP 8
#define SND_FILENAME 0x20000

// Plays a wave file in the place of the one before; without a path it only ends that one.
BOOL PlaySoundA(LPCSTR path, HMODULE, DWORD flags);

using MCIERROR = DWORD;
using MCIDEVICEID = UINT;

#define MCI_OPEN 0x803
#define MCI_CLOSE 0x804
#define MCI_PLAY 0x806
#define MCI_SEEK 0x807
#define MCI_PAUSE 0x809
#define MCI_STATUS 0x814
#define MCI_RESUME 0x855
#define MCI_MODE_STOP 525
#define MCI_MODE_PLAY 526
#define MCI_NOTIFY 1 // no notification is sent: ask for the position
#define MCI_WAIT 2
#define MCI_STATUS_ITEM 0x100
#define MCI_STATUS_LENGTH 1 // both in milliseconds
#define MCI_STATUS_POSITION 2
#define MCI_OPEN_ELEMENT 0x200
#define MCI_OPEN_TYPE 0x2000
#define MCI_DGV_PLAY_REPEAT 0x10000
#define MCIERR_INVALID_DEVICE_ID 257
#define MCIERR_INVALID_DEVICE_NAME 263
#define MCIERR_CANNOT_LOAD_DRIVER 266
#define MCIERR_MISSING_PARAMETER 273
#define MCIERR_UNSUPPORTED_FUNCTION 274
#define MCIERR_FILE_NOT_FOUND 275
#define MCIERR_INVALID_FILE 296

struct MCI_OPEN_PARMSA {
    DWORD_PTR dwCallback;
    MCIDEVICEID wDeviceID;
    LPCSTR lpstrDeviceType, lpstrElementName, lpstrAlias;
};

struct MCI_GENERIC_PARMS {
    DWORD_PTR dwCallback;
};

struct MCI_STATUS_PARMS {
    DWORD_PTR dwCallback, dwReturn;
    DWORD dwItem, dwTrack;
};

MCIERROR mciSendCommandA(MCIDEVICEID device, UINT command, DWORD_PTR flags, DWORD_PTR parameters);
BOOL mciGetErrorStringA(MCIERROR error, LPSTR buffer, UINT size);

#pragma GCC visibility pop
