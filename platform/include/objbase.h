// Objects that count their users and are asked for their interfaces.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

#define S_OK HRESULT(0)
#define S_FALSE HRESULT(1)
#define E_NOTIMPL HRESULT(0x80004001)
#define E_NOINTERFACE HRESULT(0x80004002)
#define E_POINTER HRESULT(0x80004003)
#define E_FAIL HRESULT(0x80004005)
#define E_OUTOFMEMORY HRESULT(0x8007000E)
#define E_INVALIDARG HRESULT(0x80070057)
#define REGDB_E_CLASSNOTREG HRESULT(0x80040154)

constexpr bool SUCCEEDED(HRESULT result) { return result >= 0; }
constexpr bool FAILED(HRESULT result) { return result < 0; }

// Classes and interfaces never leave the process: a number tells them apart.
struct GUID {
    DWORD number;
    bool operator==(const GUID&) const = default;
};
using REFIID = const GUID&;
using REFCLSID = const GUID&;

constexpr GUID IID_IUnknown { 0 }, IID_IPersistFile { 1 };

struct IUnknown {
    virtual HRESULT QueryInterface(REFIID wanted, void** object) = 0;
    virtual ULONG AddRef() = 0;
    virtual ULONG Release() = 0;

protected:
    ~IUnknown() = default;
};

#define STGM_READ 0

struct IPersistFile : IUnknown {
    virtual HRESULT Load(LPCWSTR path, DWORD mode) = 0;
    virtual HRESULT Save(LPCWSTR path, BOOL remember) = 0;
};

#define CLSCTX_INPROC_SERVER 1

HRESULT CoInitialize(LPVOID reserved);
void CoUninitialize();
HRESULT CoCreateInstance(REFCLSID kind, IUnknown* outer, DWORD context, REFIID wanted, void** object);

#pragma GCC visibility pop
