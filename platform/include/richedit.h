// Formatted text. "riched32.dll" registers the window class "RichEdit" for as long as it is loaded.
// It also knows the messages of a plain edit for selection, lines, limit and undo, but shows no passwords.
// A paragraph ends with a mark that counts as one position.
#pragma once

#include <winuser.h>

// Styles
#define ES_DISABLENOSCROLL 0x2000
#define ES_SUNKEN 0x4000
#define ES_SAVESEL 0x8000
#define ES_SELECTIONBAR 0x01000000

#define WM_SYSCOLORCHANGE 0x0015

#define EM_CANPASTE (WM_USER + 50)
#define EM_EXGETSEL (WM_USER + 52) // lParam: CHARRANGE
#define EM_EXLIMITTEXT (WM_USER + 53) // lParam: the length
#define EM_EXSETSEL (WM_USER + 55)
#define EM_GETCHARFORMAT (WM_USER + 58) // wParam: SCF_; lParam: CHARFORMATA
#define EM_GETEVENTMASK (WM_USER + 59)
#define EM_GETPARAFORMAT (WM_USER + 61) // lParam: PARAFORMAT2
#define EM_HIDESELECTION (WM_USER + 63) // wParam: hide; lParam: change the style instead
#define EM_REQUESTRESIZE (WM_USER + 65)
#define EM_SETBKGNDCOLOR (WM_USER + 67) // wParam: the system's colour, not that in lParam
#define EM_SETCHARFORMAT (WM_USER + 68)
#define EM_SETEVENTMASK (WM_USER + 69) // lParam: ENM_
#define EM_SETPARAFORMAT (WM_USER + 71)
#define EM_STREAMIN (WM_USER + 73) // wParam: SF_; lParam: EDITSTREAM
#define EM_STREAMOUT (WM_USER + 74)
#define EM_SETOPTIONS (WM_USER + 77) // these two are for a host of text services to answer
#define EM_GETOPTIONS (WM_USER + 78)

#define ECOOP_SET 1
#define ECOOP_OR 2
#define ECOOP_AND 3
#define ECOOP_XOR 4
#define ECO_AUTOWORDSELECTION 1
#define ECO_AUTOVSCROLL ES_AUTOVSCROLL
#define ECO_AUTOHSCROLL ES_AUTOHSCROLL
#define ECO_NOHIDESEL ES_NOHIDESEL
#define ECO_READONLY ES_READONLY
#define ECO_WANTRETURN ES_WANTRETURN
#define ECO_SAVESEL ES_SAVESEL
#define ECO_SELECTIONBAR ES_SELECTIONBAR

struct CHARRANGE {
    LONG cpMin, cpMax; // a cpMax of -1 is the end
};

// Notifications. Only those of the focus and EN_MAXTEXT come without being asked for in the event mask.
#define ENM_NONE 0
#define ENM_CHANGE 1
#define ENM_REQUESTRESIZE 0x40000
#define ENM_SELCHANGE 0x80000
#define EN_REQUESTRESIZE 0x701
#define EN_SELCHANGE 0x702

struct REQRESIZE {
    NMHDR nmhdr;
    RECT rc; // of the size that would show all of the text
};

struct SELCHANGE {
    NMHDR nmhdr;
    CHARRANGE chrg;
};

// Character formats. The mask says what is to be set, or what is the same in all of the selection.
#define SCF_DEFAULT 0
#define SCF_SELECTION 1
#define SCF_WORD 2 // with SCF_SELECTION: the word at the caret when nothing is selected
#define SCF_ALL 4
#define CFM_BOLD 1u
#define CFM_ITALIC 2u
#define CFM_UNDERLINE 4u
#define CFM_STRIKEOUT 8u
#define CFM_CHARSET 0x08000000u
#define CFM_OFFSET 0x10000000u
#define CFM_FACE 0x20000000u // with its pitch and family
#define CFM_COLOR 0x40000000u
#define CFM_SIZE 0x80000000u
#define CFE_BOLD CFM_BOLD
#define CFE_ITALIC CFM_ITALIC
#define CFE_UNDERLINE CFM_UNDERLINE
#define CFE_STRIKEOUT CFM_STRIKEOUT
#define CFE_AUTOBACKCOLOR 0x04000000u
#define CFE_AUTOCOLOR CFM_COLOR

template <typename Character> struct CHARFORMAT_OF {
    UINT cbSize;
    DWORD dwMask, dwEffects;
    LONG yHeight, yOffset; // twips; the offset raises the text
    COLORREF crTextColor;
    BYTE bCharSet, bPitchAndFamily;
    Character szFaceName[LF_FACESIZE];
};
using CHARFORMATA = CHARFORMAT_OF<char>;
using CHARFORMATW = CHARFORMAT_OF<WCHAR>;
static_assert(sizeof(CHARFORMATA) == 60 && sizeof(CHARFORMATW) == 92);

// Paragraph formats, in twips.
#define MAX_TAB_STOPS 32
#define PFM_STARTINDENT 1u
#define PFM_RIGHTINDENT 2u
#define PFM_OFFSET 4u
#define PFM_ALIGNMENT 8u
#define PFM_TABSTOPS 0x10u
#define PFA_LEFT 1
#define PFA_RIGHT 2
#define PFA_CENTER 3

struct PARAFORMAT2 {
    UINT cbSize;
    DWORD dwMask;
    WORD wNumbering, wEffects;
    LONG dxStartIndent, dxRightIndent; // the start is that of the first line
    LONG dxOffset; // of the other lines, from the first
    WORD wAlignment;
    SHORT cTabCount;
    LONG rgxTabs[MAX_TAB_STOPS];
};
static_assert(sizeof(PARAFORMAT2) == 156);

// Streams. RTF that comes in ends at a zero byte; what goes out ends with one.
#define SF_TEXT 1
#define SF_RTF 2
#define SFF_SELECTION 0x8000

// Fills or takes up to `size` bytes and says how many in `done`. The stream ends when that is 0, or when the
// result is not.
using EDITSTREAMCALLBACK = DWORD (*)(DWORD_PTR cookie, LPBYTE buffer, LONG size, LONG* done);

struct EDITSTREAM {
    DWORD_PTR dwCookie;
    DWORD dwError; // the callback's result
    EDITSTREAMCALLBACK pfnCallback;
};
