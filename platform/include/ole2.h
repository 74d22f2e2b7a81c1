// Dragging data from one window of the program onto another.
#pragma once

#include <objbase.h>
#include <winuser.h>

#pragma GCC visibility push(default)

#define DRAGDROP_S_DROP HRESULT(0x40100)
#define DRAGDROP_S_CANCEL HRESULT(0x40101)
#define DRAGDROP_S_USEDEFAULTCURSORS HRESULT(0x40102)
#define DRAGDROP_E_NOTREGISTERED HRESULT(0x80040100)
#define DRAGDROP_E_ALREADYREGISTERED HRESULT(0x80040101)
#define DRAGDROP_E_INVALIDHWND HRESULT(0x80040102)
#define DV_E_FORMATETC HRESULT(0x80040064)
#define DV_E_TYMED HRESULT(0x80040069)
#define DV_E_CLIPFORMAT HRESULT(0x8004006A)
#define DV_E_DVASPECT HRESULT(0x8004006B)

enum : DWORD { DROPEFFECT_NONE = 0, DROPEFFECT_COPY = 1, DROPEFFECT_MOVE = 2, DROPEFFECT_LINK = 4 };
enum : DWORD { DVASPECT_CONTENT = 1, DVASPECT_ICON = 4 };
enum : DWORD { DATADIR_GET = 1, DATADIR_SET = 2 };
enum : DWORD {
    TYMED_NULL = 0,
    TYMED_HGLOBAL = 1,
    TYMED_FILE = 2,
    TYMED_ISTREAM = 4,
    TYMED_ISTORAGE = 8,
    TYMED_GDI = 16,
    TYMED_MFPICT = 32,
    TYMED_ENHMF = 64,
};

constexpr GUID IID_IEnumFORMATETC { 0x120 }, IID_IDropSource { 0x121 }, IID_IDropTarget { 0x122 },
    IID_IDataObject { 0x123 };

using CLIPFORMAT = WORD;
using POINTL = POINT;
struct DVTARGETDEVICE;
struct IAdviseSink;
struct IEnumSTATDATA;
struct IStream : IUnknown { };
struct IStorage : IUnknown { };

struct FORMATETC {
    CLIPFORMAT cfFormat;
    DVTARGETDEVICE* ptd;
    DWORD dwAspect;
    LONG lindex;
    DWORD tymed;
};

struct STGMEDIUM {
    DWORD tymed;
    union {
        HGLOBAL hGlobal; // metafiles are blocks too
        HBITMAP hBitmap;
        LPWSTR lpszFileName;
        IStream* pstm;
        IStorage* pstg;
    };
    IUnknown* pUnkForRelease; // when there is one, a block or bitmap is left to it
};

struct IEnumFORMATETC : IUnknown {
    virtual HRESULT Next(ULONG count, FORMATETC* formats, ULONG* fetched) = 0;
    virtual HRESULT Skip(ULONG count) = 0;
    virtual HRESULT Reset() = 0;
    virtual HRESULT Clone(IEnumFORMATETC** copy) = 0;
};

struct IDataObject : IUnknown {
    virtual HRESULT GetData(FORMATETC* format, STGMEDIUM* medium) = 0;
    virtual HRESULT GetDataHere(FORMATETC* format, STGMEDIUM* medium) = 0;
    virtual HRESULT QueryGetData(FORMATETC* format) = 0;
    virtual HRESULT GetCanonicalFormatEtc(FORMATETC* format, FORMATETC* canonical) = 0;
    virtual HRESULT SetData(FORMATETC* format, STGMEDIUM* medium, BOOL release) = 0;
    virtual HRESULT EnumFormatEtc(DWORD direction, IEnumFORMATETC** formats) = 0;
    virtual HRESULT DAdvise(FORMATETC* format, DWORD flags, IAdviseSink* sink, DWORD* connection) = 0;
    virtual HRESULT DUnadvise(DWORD connection) = 0;
    virtual HRESULT EnumDAdvise(IEnumSTATDATA** connections) = 0;
};

// Keys are MK_ flags, points lie on the screen.
struct IDropSource : IUnknown {
    virtual HRESULT QueryContinueDrag(BOOL escapePressed, DWORD keys) = 0;
    virtual HRESULT GiveFeedback(DWORD effect) = 0;
};

struct IDropTarget : IUnknown {
    virtual HRESULT DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) = 0;
    virtual HRESULT DragOver(DWORD keys, POINTL point, DWORD* effect) = 0;
    virtual HRESULT DragLeave() = 0;
    virtual HRESULT Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) = 0;
};

HRESULT OleInitialize(LPVOID reserved);
void OleUninitialize();

// A target also serves the windows in its own. It is called on the thread that drags.
HRESULT RegisterDragDrop(HWND window, IDropTarget* target);
HRESULT RevokeDragDrop(HWND window);
HRESULT DoDragDrop(IDataObject* data, IDropSource* source, DWORD allowed, DWORD* effect);

HRESULT CoLockObjectExternal(IUnknown* object, BOOL lock, BOOL lastUnlockReleases);
HANDLE OleDuplicateData(HANDLE data, CLIPFORMAT format, UINT memoryFlags);
void ReleaseStgMedium(STGMEDIUM* medium);

#pragma GCC visibility pop
