#include "kest/VIWIN/dialogs.h"

#include <cstdlib>
#include <cstring>
#include <vector>

#include "kest/VIWIN/helpers.h"

// 0 where the templates' own size fits.
static WORD FittingPointSize()
{
    constexpr int usual = 20; // pixels, for which the templates have 8 points
    LOGFONTA font = {};
    GetObjectA(GetStockObject(SYSTEM_FONT), sizeof font, &font);
    return font.lfHeight == usual || font.lfHeight == 0 ? 0 : WORD(8 * usual / std::abs(font.lfHeight));
}

// A template begins with a fixed header, then menu, window class and title, each a text or a marked number.
// The point size comes next.
static void SetPointSize(std::vector<WORD>& words, WORD pointSize)
{
    constexpr size_t header = 9;
    constexpr WORD numberMark = 0xFFFF;
    size_t at = header;
    for (int part = 0; part < 3 && at < words.size(); part++) {
        if (words[at] == numberMark)
            at++;
        else
            while (at < words.size() && words[at])
                at++;
        at++;
    }
    if (at < words.size())
        words[at] = pointSize;
}

static std::vector<WORD> ReadTemplate(HINSTANCE instance, const char* name)
{
    const HRSRC resource = FindResourceA(instance, name, RT_DIALOG);
    const HGLOBAL loaded = resource ? LoadResource(instance, resource) : nullptr;
    const void* bytes = loaded ? LockResource(loaded) : nullptr;
    if (!bytes)
        return {};
    const DWORD size = SizeofResource(instance, resource);
    std::vector<WORD> words((size + 1) / 2);
    memcpy(words.data(), bytes, size);
    return words;
}

INT_PTR LoadDialogTemplate(HINSTANCE instance, const char* name, HWND parent, DLGPROC procedure, bool isModal)
{
    return LoadDialogTemplateParam(instance, name, parent, procedure, 0, isModal);
}

INT_PTR LoadDialogTemplateParam(
    HINSTANCE instance, const char* name, HWND parent, DLGPROC procedure, LPARAM parameter, bool isModal)
{
    std::vector<WORD> words = ReadTemplate(instance, name);
    if (words.empty()) {
        MessageBoxA(parent, "Not enough memory to load a resource", nullptr, MB_OK);
        return 0;
    }
    if (const WORD pointSize = FittingPointSize(); pointSize && words.front() & DS_SETFONT)
        SetPointSize(words, pointSize);
    const auto* dialog = reinterpret_cast<const DLGTEMPLATE*>(words.data());
    if (isModal)
        return DialogBoxIndirectParamA(instance, dialog, parent, procedure, parameter);
    return reinterpret_cast<INT_PTR>(
        CreateDialogIndirectParamA(instance, dialog, parent, procedure, parameter));
}

std::string simpleDialogText;
bool simpleDialogAnswer;

INT_PTR SimpleDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG) {
        CenterWindow(dialog);
        SetDlgItemTextA(dialog, 200, simpleDialogText.c_str());
        return TRUE;
    }
    if (message != WM_COMMAND)
        return FALSE;
    switch (wParam) {
    case IDOK:
    case IDCANCEL:
        simpleDialogAnswer = wParam == IDOK;
        return EndDialog(dialog, simpleDialogAnswer);
    case IDYES:
    case IDNO:
        return EndDialog(dialog, INT_PTR(wParam));
    }
    return FALSE;
}
