#include "kest/vlx2/backend.h"

#include "kest/components/print.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/instruments/compassrose.h"
#include "kest/vlx2/text/stroketext.h"
#include "kest/vlx2/text/text.h"
#include "kest/vlx2/views.h"

#include <algorithm>
#include <cstring>

static HMODULE gdi, gl;
static HINSTANCE hostInstance;
static VLXbackEndTable tables[vlxTableCount];
static int defaultMode = 1;
static std::string fontFolder = ".", savedString;
static bool hasMessages = true, hasMessageOutput = true;

const VLXbackEndTable* VLXtableOf(int mode)
{
    int number = mode ? mode : defaultMode;
    return number >= 1 && number <= vlxTableCount ? &tables[number - 1] : nullptr;
}

int VLXdefaultMode() { return defaultMode; }

HMODULE VLXloadBackEnd(HMODULE* handle, const char* folder, const char* fileName)
{
    if (!*handle)
        *handle = LoadLibraryA(folder ? (std::string(folder) + "\\" + fileName).c_str() : fileName);
    return *handle;
}

static bool Bind(const VLXbackEndTable& exports, int format, VLXbackEndTable* table)
{
    if (!exports.setPixelFormat)
        return false;
    *table = exports;
    table->setPixelFormat(format);
    VLXcall(table->inst, hostInstance);
    return true;
}

void VLXbindGDI(int format, VLXbackEndTable* table)
{
    if (!gdi || !Bind(VLXexportsOf(gdi, "VGDI"), format, table))
        VLXmessage("VLX: GDI DLL loaded, but cannot access functions.");
}

void VLXbindGL(int format, VLXbackEndTable* table)
{
    if (!gl || !Bind(VLXexportsOf(gl, "VGL"), format, table))
        VLXmessage("VLX: GL DLL loaded, but cannot access functions.");
}

void VLXclearTable(VLXbackEndTable* table) { *table = {}; }

// The pixel format for OpenGL, 0 when it can't draw here.
static int StartGL(HWND window, const char* folder)
{
    if (VLXloadBackEnd(&gl, folder, "vlxgl.dll"))
        return VLXcall(VLXexportsOf(gl, "VGL").oglTest, hostInstance, window);
    VLXmessage("VLX: GL (Mode 0) DLL Failed to load");
    return 0;
}

int VLXinit(HINSTANCE instance, HWND window, int backEnds, const char* folder)
{
    const bool prefersGL = backEnds == vlxPreferGL || backEnds == vlxPreferGLtoo;
    if (!prefersGL && backEnds != vlxOnlyGDI && backEnds != vlxGDIandGL) {
        MessageBoxA(nullptr, "No valid VLX mode was chosen!  The program will now terminate.",
            "UNRECOVERABLE ERROR", MB_OK);
        PostQuitMessage(1);
        return 0;
    }
    hostInstance = instance;
    defaultMode = prefersGL ? 2 : 1;

    VLXbackEndTable withGDI {};
    if (VLXloadBackEnd(&gdi, folder, "vlxgdi.dll"))
        VLXbindGDI(1, &withGDI);
    else if (!prefersGL)
        VLXmessage("VLX: GDI DLL Failed to load");
    VLXbackEndTable withGL = withGDI; // what serves when OpenGL can't
    if (const int format = backEnds == vlxOnlyGDI ? 0 : StartGL(window, folder))
        VLXbindGL(format, &withGL);
    tables[0] = tables[2] = prefersGL ? withGL : withGDI;
    tables[1] = withGL;
    if (!tables[0].setPixelFormat)
        return 0;

    VLXresetDefaults();
    VLXbuildStandardFont();
    return 1;
}

int VLXinitDefault(HINSTANCE instance, HWND window, int backEnds)
{
    return VLXinit(instance, window, backEnds, nullptr);
}

int VLXshutdown()
{
    VLXreleaseFonts();
    VLXfreeViews();
    int released = 0;
    for (HMODULE* library : { &gl, &gdi }) {
        if (*library)
            released = FreeLibrary(*library);
        *library = nullptr;
    }
    for (VLXbackEndTable& table : tables)
        VLXclearTable(&table);
    return released;
}

void VLXresetDefaults()
{
    VLXresetStrokeText();
    VLXsetSavedString("");
    VLXsetStippleUnit(1);
    VLXsetCompassRoseLabels(true);
    VLXsetFontDirectory(".");
}

void VLXsetFontDirectory(const char* folder) { fontFolder = folder; }
const std::string& VLXfontDirectory() { return fontFolder; }

void VLXsetSavedString(const char* text) { savedString = text; }

void VLXfixPath(char* path) { std::replace(path, path + strlen(path), '/', '\\'); }

void VLXmessage(const std::string& text)
{
    constexpr size_t longest = 510;
    if (!hasMessages || !hasMessageOutput)
        return;
    const std::string line = text.substr(0, longest);
    OutputDebugStringA((line.ends_with('\n') ? line : line + "\n").c_str());
}

void VLXmessagef(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    VLXmessage(PrintedList(format, arguments));
    va_end(arguments);
}

void VLXenableMessages(bool on) { hasMessages = on; }
void VLXenableMessageOutput(bool on) { hasMessageOutput = on; }
