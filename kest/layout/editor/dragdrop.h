// The objects that carry a dragged panel from its thumbnail to the main window.
#pragma once

#include "kest/layout/editor/transfer.h"

#include <functional>
#include <ole2.h>
#include <vector>

// Counts references. An object begins with none, and is deleted with its last one.
template <typename Interface, GUID interfaceId> class CountedObject : public Interface {
public:
    virtual ~CountedObject() = default;

    HRESULT QueryInterface(REFIID wanted, void** object) override
    {
        *object = wanted == IID_IUnknown || wanted == interfaceId ? static_cast<Interface*>(this) : nullptr;
        if (!*object)
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }

    ULONG AddRef() override { return ++references; }

    ULONG Release() override
    {
        const ULONG left = references > 0 ? --references : 0;
        if (left == 0)
            delete this;
        return left;
    }

private:
    ULONG references = 0;
};

template <typename Object> struct Held {
    explicit Held(Object* object)
        : object(object)
    {
        object->AddRef();
    }
    ~Held() { object->Release(); }
    Held(const Held&) = delete;
    Object* operator->() const { return object; }

    Object* const object;
};

class LayoutDropSource : public CountedObject<IDropSource, IID_IDropSource> {
public:
    HRESULT QueryContinueDrag(BOOL escapePressed, DWORD keys) override;
    HRESULT GiveFeedback(DWORD) override { return DRAGDROP_S_USEDEFAULTCURSORS; }
};

class LayoutFormatEnum : public CountedObject<IEnumFORMATETC, IID_IEnumFORMATETC> {
public:
    static HRESULT Make(const std::vector<FORMATETC>& formats, size_t position, IEnumFORMATETC** made);

    HRESULT Next(ULONG count, FORMATETC* wanted, ULONG* fetched) override;
    HRESULT Skip(ULONG count) override;
    HRESULT Reset() override;
    HRESULT Clone(IEnumFORMATETC** copy) override { return Make(formats, position, copy); }

private:
    std::vector<FORMATETC> formats;
    size_t position = 0;
};

class LayoutDataObject : public CountedObject<IDataObject, IID_IDataObject> {
public:
    ~LayoutDataObject() override;

    HRESULT GetData(FORMATETC* format, STGMEDIUM* medium) override;
    HRESULT GetDataHere(FORMATETC*, STGMEDIUM*) override { return E_NOTIMPL; }
    HRESULT QueryGetData(FORMATETC* format) override;
    HRESULT GetCanonicalFormatEtc(FORMATETC*, FORMATETC*) override { return E_NOTIMPL; }
    HRESULT SetData(FORMATETC* format, STGMEDIUM* medium, BOOL release) override;
    HRESULT EnumFormatEtc(DWORD direction, IEnumFORMATETC** made) override;
    HRESULT DAdvise(FORMATETC*, DWORD, IAdviseSink*, DWORD*) override { return E_NOTIMPL; }
    HRESULT DUnadvise(DWORD) override { return E_NOTIMPL; }
    HRESULT EnumDAdvise(IEnumSTATDATA**) override { return E_NOTIMPL; }

private:
    static void CopyMedium(STGMEDIUM* destination, const STGMEDIUM& source, const FORMATETC& format);

    std::vector<FORMATETC> formats;
    std::vector<STGMEDIUM> media; // one for each format
};

class LayoutDropTarget : public CountedObject<IDropTarget, IID_IDropTarget> {
public:
    using Receiver = std::function<void(const PanelTransferRecord&)>; // its x and y are the point of the drop

    LayoutDropTarget(Receiver receiver, CLIPFORMAT format);

    HRESULT DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override;
    HRESULT DragOver(DWORD keys, POINTL point, DWORD* effect) override;
    HRESULT DragLeave() override;
    HRESULT Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override;

private:
    void TakePanel(IDataObject& data, FORMATETC& format, POINTL point) const;

    const Receiver receiver;
    const CLIPFORMAT panelFormat;
    bool isAccepting = false;
};
