#include "kest/layout/editor/dragdrop.h"

#include <algorithm>

HRESULT LayoutDropSource::QueryContinueDrag(BOOL escapePressed, DWORD keys)
{
    if (escapePressed || keys & MK_RBUTTON)
        return DRAGDROP_S_CANCEL;
    return keys & MK_LBUTTON ? S_OK : DRAGDROP_S_DROP;
}

HRESULT LayoutFormatEnum::Make(const std::vector<FORMATETC>& formats, size_t position, IEnumFORMATETC** made)
{
    if (!made)
        return E_POINTER;
    auto* list = new LayoutFormatEnum;
    list->formats = formats;
    list->position = position;
    list->AddRef();
    *made = list;
    return S_OK;
}

HRESULT LayoutFormatEnum::Next(ULONG count, FORMATETC* wanted, ULONG* fetched)
{
    if (fetched)
        *fetched = 0;
    if (count == 0 || !wanted || (!fetched && count != 1))
        return S_FALSE;
    ULONG given = 0;
    while (given < count && position < formats.size())
        wanted[given++] = formats[position++];
    if (fetched)
        *fetched = given;
    return given == count ? S_OK : S_FALSE;
}

HRESULT LayoutFormatEnum::Skip(ULONG count)
{
    if (position + count >= formats.size())
        return S_FALSE;
    position += count;
    return S_OK;
}

HRESULT LayoutFormatEnum::Reset()
{
    position = 0;
    return S_OK;
}

LayoutDataObject::~LayoutDataObject()
{
    for (STGMEDIUM& medium : media)
        ReleaseStgMedium(&medium);
}

void LayoutDataObject::CopyMedium(STGMEDIUM* destination, const STGMEDIUM& source, const FORMATETC& format)
{
    *destination = source;
    if (source.tymed & (TYMED_HGLOBAL | TYMED_GDI | TYMED_MFPICT | TYMED_ENHMF))
        destination->hGlobal = OleDuplicateData(source.hGlobal, format.cfFormat, GMEM_FIXED);
    else if (source.tymed == TYMED_ISTREAM && source.pstm)
        source.pstm->AddRef();
    else if (source.tymed == TYMED_ISTORAGE && source.pstg)
        source.pstg->AddRef();
    if (source.pUnkForRelease)
        source.pUnkForRelease->AddRef();
}

HRESULT LayoutDataObject::SetData(FORMATETC* format, STGMEDIUM* medium, BOOL release)
{
    if (!format || !medium)
        return E_INVALIDARG;
    formats.push_back(*format);
    media.push_back(*medium);
    if (!release)
        CopyMedium(&media.back(), *medium, *format);
    return S_OK;
}

HRESULT LayoutDataObject::GetData(FORMATETC* format, STGMEDIUM* medium)
{
    if (!format || !medium)
        return E_INVALIDARG;
    medium->hGlobal = nullptr;
    for (size_t i = 0; i < formats.size(); i++) {
        const FORMATETC& stored = formats[i];
        if (format->tymed & stored.tymed && format->dwAspect == stored.dwAspect
            && format->cfFormat == stored.cfFormat) {
            CopyMedium(medium, media[i], stored);
            return S_OK;
        }
    }
    return DV_E_FORMATETC;
}

HRESULT LayoutDataObject::QueryGetData(FORMATETC* format)
{
    if (!format)
        return E_INVALIDARG;
    if (!(format->dwAspect & DVASPECT_CONTENT))
        return DV_E_DVASPECT;
    HRESULT answer = DV_E_TYMED;
    for (const FORMATETC& stored : formats) {
        if (format->tymed & stored.tymed && format->cfFormat == stored.cfFormat)
            return S_OK;
        answer = format->tymed & stored.tymed ? DV_E_CLIPFORMAT : DV_E_TYMED;
    }
    return answer;
}

HRESULT LayoutDataObject::EnumFormatEtc(DWORD direction, IEnumFORMATETC** made)
{
    if (!made)
        return E_POINTER;
    *made = nullptr;
    return direction == DATADIR_GET ? LayoutFormatEnum::Make(formats, 0, made) : E_NOTIMPL;
}

static std::vector<FORMATETC> FormatsOf(IDataObject* data)
{
    constexpr ULONG most = 20;
    IEnumFORMATETC* list = nullptr;
    if (!data || data->EnumFormatEtc(DATADIR_GET, &list) != S_OK)
        return {};
    std::vector<FORMATETC> formats(most);
    ULONG count = 0;
    list->Next(most, formats.data(), &count);
    list->Release();
    formats.resize(std::min(count, most));
    return formats;
}

LayoutDropTarget::LayoutDropTarget(Receiver receiver, CLIPFORMAT format)
    : receiver(std::move(receiver))
    , panelFormat(format)
{
}

HRESULT LayoutDropTarget::DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect)
{
    for (FORMATETC& format : FormatsOf(data)) {
        if (data->QueryGetData(&format) == S_OK) {
            isAccepting = true;
            return DragOver(keys, point, effect);
        }
    }
    *effect = DROPEFFECT_NONE;
    return S_OK;
}

HRESULT LayoutDropTarget::DragOver(DWORD keys, POINTL, DWORD* effect)
{
    if (!isAccepting)
        *effect = DROPEFFECT_NONE;
    else if (keys & MK_CONTROL)
        *effect = keys & MK_SHIFT ? DROPEFFECT_LINK : DROPEFFECT_COPY;
    else
        *effect = DROPEFFECT_MOVE;
    return S_OK;
}

HRESULT LayoutDropTarget::DragLeave()
{
    isAccepting = false;
    return S_OK;
}

HRESULT LayoutDropTarget::Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect)
{
    for (FORMATETC& format : FormatsOf(data)) {
        if (format.cfFormat == panelFormat)
            TakePanel(*data, format, point);
        else if (format.cfFormat == CF_TEXT || format.cfFormat == CF_BITMAP || format.cfFormat == CF_HDROP)
            return S_OK;
    }
    return DragOver(keys, point, effect);
}

void LayoutDropTarget::TakePanel(IDataObject& data, FORMATETC& format, POINTL point) const
{
    STGMEDIUM medium {};
    if (data.GetData(&format, &medium) != S_OK)
        return;
    PanelTransferRecord record;
    const bool isWhole = medium.tymed == TYMED_HGLOBAL && ReadTransferBlock(medium.hGlobal, &record);
    ReleaseStgMedium(&medium);
    record.x = point.x;
    record.y = point.y;
    if (isWhole)
        receiver(record);
}
