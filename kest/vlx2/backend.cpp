#include "kest/vlx2/backend.h"

#include "kest/vlx2/views.h"

struct BackEnd {
    const char *file, *prefix;
    const char *missing, *empty; // what developers are told
    HMODULE library;
};

static BackEnd gdi { "vlxgdi.dll", "VGDI", "VLX: GDI DLL Failed to load",
    "VLX: GDI DLL loaded, but cannot access functions.", nullptr };
static BackEnd gl { "vlxgl.dll", "VGL", "VLX: GL (Mode 0) DLL Failed to load",
    "VLX: GL DLL loaded, but cannot access functions.", nullptr };
static VLXbackEndTable tables[vlxTableCount];
static int defaultMode = 1;
static std::string fontFolder = ".";
static bool showsMessages = true;

const VLXbackEndTable* VLXtableOf(int mode)
{
    int number = mode ? mode : defaultMode;
    return number >= 1 && number <= vlxTableCount ? &tables[number - 1] : nullptr;
}

int VLXdefaultMode() { return defaultMode; }

static void Load(BackEnd& backEnd, const char* folder)
{
    if (!backEnd.library)
        backEnd.library
            = LoadLibraryA(folder ? (std::string(folder) + "\\" + backEnd.file).c_str() : backEnd.file);
    if (!backEnd.library)
        VLXmessage(backEnd.missing);
}

template <typename Operation> static void Find(const BackEnd& backEnd, const char* name, Operation*& slot)
{
    const std::string exported = backEnd.prefix + std::string(name);
    slot = reinterpret_cast<Operation*>(GetProcAddress(backEnd.library, exported.c_str()));
}

static VLXbackEndTable Bind(const BackEnd& backEnd, HINSTANCE instance, int format)
{
    if (!backEnd.library)
        return {};
    VLXbackEndTable table;
#define VLX_FIND(Result, name, parameters) Find(backEnd, #name, table.name);
    VLX_OPERATIONS(VLX_FIND)
    if (!table.setPixelFormat) {
        VLXmessage(backEnd.empty);
        return {};
    }
    table.setPixelFormat(format);
    VLXcall(table.inst, instance);
    return table;
}

// The pixel format for OpenGL, 0 when it can't draw here.
static int TestGL(HINSTANCE instance, HWND window)
{
    if (!gl.library)
        return 0;
    decltype(VLXbackEndTable::oglTest) test;
    Find(gl, "oglTest", test);
    return VLXcall(test, instance, window);
}

int VLXinit(HINSTANCE instance, HWND window, int mode, const char* folder)
{
    bool prefersGL = mode == 0 || mode == 7;
    if (!prefersGL && mode != 1 && mode != 2) {
        MessageBoxA(nullptr, "No valid VLX mode was chosen!  The program will now terminate.",
            "UNRECOVERABLE ERROR", MB_OK);
        PostQuitMessage(1);
        return 0;
    }
    Load(gdi, folder);
    if (mode != 1)
        Load(gl, folder);
    int format = mode == 1 ? 0 : TestGL(instance, window);
    VLXbackEndTable withGDI = Bind(gdi, instance, 1);
    VLXbackEndTable withGL = format ? Bind(gl, instance, format) : withGDI;
    defaultMode = prefersGL ? 2 : 1;
    tables[0] = tables[2] = prefersGL ? withGL : withGDI;
    tables[1] = withGL;
    return tables[0].setPixelFormat ? 1 : 0;
}

int VLXshutdown()
{
    VLXfreeViews();
    int released = 0;
    for (BackEnd* backEnd : { &gl, &gdi }) {
        if (backEnd->library)
            released = FreeLibrary(backEnd->library);
        backEnd->library = nullptr;
    }
    for (VLXbackEndTable& table : tables)
        table = {};
    return released;
}

void VLXsetFontDirectory(const char* folder) { fontFolder = folder; }
const std::string& VLXfontDirectory() { return fontFolder; }

void VLXmessage(const std::string& text)
{
    if (showsMessages)
        OutputDebugStringA((text.ends_with('\n') ? text : text + "\n").c_str());
}

void VLXenableMessages(bool on) { showsMessages = on; }
