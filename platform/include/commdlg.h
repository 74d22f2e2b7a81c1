// The dialogs in which the user chooses a file, a colour or a font.
#pragma once

#include <wingdi.h>
#include <winuser.h>

#pragma GCC visibility push(default)

#define OFN_READONLY 1
#define OFN_OVERWRITEPROMPT 2
#define OFN_HIDEREADONLY 4
#define OFN_NOCHANGEDIR 8 // else the current folder becomes that of the chosen file
#define OFN_ENABLEHOOK 0x20
#define OFN_PATHMUSTEXIST 0x800
#define OFN_FILEMUSTEXIST 0x1000
#define OFN_EXPLORER 0x80000

// Its window is an unseen child of the dialog; WM_INITDIALOG brings the record.
using LPOFNHOOKPROC = UINT_PTR (*)(HWND, UINT, WPARAM, LPARAM);

struct OPENFILENAMEA {
    DWORD lStructSize;
    HWND hwndOwner;
    HINSTANCE hInstance;
    LPCSTR lpstrFilter; // "Pictures\0*.bmp;*.png\0All\0*.*\0": pairs of texts, then an empty one
    LPSTR lpstrCustomFilter;
    DWORD nMaxCustFilter, nFilterIndex; // counted from 1
    LPSTR lpstrFile;
    DWORD nMaxFile;
    LPSTR lpstrFileTitle;
    DWORD nMaxFileTitle;
    LPCSTR lpstrInitialDir, lpstrTitle;
    DWORD Flags;
    WORD nFileOffset, nFileExtension;
    LPCSTR lpstrDefExt;
    LPARAM lCustData;
    LPOFNHOOKPROC lpfnHook;
    LPCSTR lpTemplateName;
};

#define CDN_INITDONE UINT(-601)
#define CDN_FOLDERCHANGE UINT(-603)

struct OFNOTIFYA {
    NMHDR hdr;
    OPENFILENAMEA* lpOFN;
    LPSTR pszFile;
};

// To the dialog, with a buffer's size and the buffer. The size that the text needs with its closing zero.
#define CDM_GETSPEC (WM_USER + 100)
#define CDM_GETFILEPATH (WM_USER + 101)
#define CDM_GETFOLDERPATH (WM_USER + 102)

#define CDERR_STRUCTSIZE 1
#define FNERR_BUFFERTOOSMALL 0x3003

// Where message boxes answer themselves and no control socket is open, these are logged and cancelled.
BOOL GetOpenFileNameA(OPENFILENAMEA* request);
BOOL GetSaveFileNameA(OPENFILENAMEA* request);
DWORD CommDlgExtendedError(); // why the last one failed; 0 when it was cancelled
// 0, or the size that the buffer needs; below 0 when the path names no file.
short GetFileTitleA(LPCSTR path, LPSTR buffer, WORD size);

#define CC_RGBINIT 1
#define CC_FULLOPEN 2 // the dialog is always open in full

struct CHOOSECOLORA {
    DWORD lStructSize;
    HWND hwndOwner, hInstance;
    COLORREF rgbResult;
    COLORREF* lpCustColors; // 16; what the user adds stays there, also after Cancel
    DWORD Flags;
};

#define CF_SCREENFONTS 1
#define CF_INITTOLOGFONTSTRUCT 0x40
#define CF_EFFECTS 0x100 // underline, strike-out and colour
#define CF_FORCEFONTEXIST 0x10000 // only faces that exist are offered anyway

struct CHOOSEFONTA {
    DWORD lStructSize;
    HWND hwndOwner;
    HDC hDC;
    LOGFONTA* lpLogFont;
    INT iPointSize; // in tenths
    DWORD Flags;
    COLORREF rgbColors;
};

// Without a person they are cancelled, like the file dialogs.
BOOL ChooseColorA(CHOOSECOLORA* request);
BOOL ChooseFontA(CHOOSEFONTA* request);

#pragma GCC visibility pop
