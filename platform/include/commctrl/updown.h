// Two arrows that count the number in an edit, their buddy, up and down.
#pragma once

#include <commctrl/notify.h>

#define UPDOWN_CLASSA "msctls_updown32"
#define UDS_WRAP 1
#define UDS_SETBUDDYINT 2
#define UDS_ALIGNRIGHT 4 // it takes its place from the buddy's right end
#define UDS_AUTOBUDDY 0x10 // the control that was made before it
#define UDS_ARROWKEYS 0x20
#define UDS_NOTHOUSANDS 0x80
#define UDM_SETRANGE (WM_USER + 101) // the low word is the end that the upper arrow leads to
#define UDM_GETRANGE (WM_USER + 102)
#define UDM_SETPOS (WM_USER + 103)
#define UDM_GETPOS (WM_USER + 104) // the high word is set when the buddy holds no number of the range
#define UDM_SETBUDDY (WM_USER + 105)
#define UDM_GETBUDDY (WM_USER + 106)
#define UDM_SETRANGE32 (WM_USER + 111)
#define UDN_DELTAPOS UINT(-722) // TRUE forbids the step

struct NMUPDOWN {
    NMHDR hdr;
    int iPos, iDelta;
};
