#include "kest/components/dynamiclibrary.h"
#include "notepane/notepane.h"
#include "notepane/texthost.h"
#include "tests/temporaryfolder.h"

#include <cstring>
#include <gtest/gtest.h>
#include <layertest.h>
#include <openfile.h>

constexpr COLORREF white = RGB(255, 255, 255), red = RGB(255, 0, 0), blue = RGB(0, 0, 255);

// A window of 200 x 100 with a control, which notes what the control asks of it.
class Notepane : public testing::Test {
protected:
    Notepane()
    {
        ReplaceWholeFile(current + "/riched20.dll", "not the one beside notepane");
        SetCurrentDirectoryA(current.c_str());
        library.Load(PROGRAM_FOLDER "/notepane.dll");
        const WNDCLASSA noting = { .lpfnWndProc = Procedure, .lpszClassName = "Noting" };
        RegisterClassA(&noting);
        window = CreateWindowExA(
            0, "Noting", "", WS_POPUP | WS_VISIBLE, 0, 0, 200, 100, nullptr, nullptr, nullptr, nullptr);
        EXPECT_EQ(Create(window, false), 1);
    }

    ~Notepane() override
    {
        Destroy();
        DestroyWindow(window);
    }

    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        if (message != WM_NEXTDLGCTL && message != WM_CLOSE)
            return DefWindowProcA(window, message, wParam, lParam);
        asked.push_back(message);
        return 0;
    }

    int Destroy() { return library.Find<decltype(DestroyControlWindow)>("DestroyControlWindow")(&control); }

    int Create(HWND in, bool isTransparent)
    {
        Destroy();
        return library.Find<decltype(CreateControlWindow)>("CreateControlWindow")(
            in, isTransparent, &control);
    }

    template <typename Second = LPARAM> LRESULT Send(UINT message, WPARAM wParam = 0, Second lParam = 0)
    {
        return library.Find<decltype(SendControlWindow)>("SendControlWindow")(
            control, window, message, wParam, LPARAM(lParam));
    }

    ITextHost& Host() { return *control->host; }

    // Over blue; gives the box around the text.
    RECT Paint()
    {
        const RECT all = { 0, 0, 200, 100 };
        const HDC dc = GetDC(window);
        const HBRUSH brush = CreateSolidBrush(blue);
        FillRect(dc, &all, brush);
        DeleteObject(brush);
        Send(WM_PAINT, WPARAM(dc));
        ground = GetPixel(dc, 1, 99);
        RECT ink {};
        for (LONG y = 0; y < all.bottom; y++) {
            for (LONG x = 0; x < all.right; x++) {
                const RECT pixel = { x, y, x + 1, y + 1 };
                if (GetPixel(dc, x, y) == RGB(0, 0, 0))
                    UnionRect(&ink, &ink, &pixel);
            }
        }
        ReleaseDC(window, dc);
        return ink;
    }

    static inline std::vector<UINT> asked;
    const TemporaryFolder current; // where the user has opened somebody's file
    DynamicLibrary library;
    HWND window;
    ControlWindow* control = nullptr;
    COLORREF ground = 0;
};

TEST_F(Notepane, PaintsOnItsColourOrOverWhatIsThere)
{
    Send(WM_SETTEXT, 0, "Text");
    EXPECT_GT(Paint().right, 10);
    EXPECT_EQ(ground, white);
    EXPECT_EQ(Send(EM_SETBKGNDCOLOR, 0, red), white);
    Paint();
    EXPECT_EQ(ground, red);
    EXPECT_EQ(Send(EM_SETBKGNDCOLOR, 1, blue), red);
    Paint();
    EXPECT_EQ(ground, white);

    Create(window, true);
    Send(WM_SETTEXT, 0, "Text");
    EXPECT_GT(Paint().right, 10);
    EXPECT_EQ(ground, blue);
}

TEST_F(Notepane, TextKeepsItsMarginsAndFollowsANewSize)
{
    const RECT wanted = { 30, 20, 190, 500 };
    Send(EM_SETRECT, 0, &wanted);
    Send(WM_SETTEXT, 0, "one two three");
    const RECT wide = Paint();
    EXPECT_NEAR(wide.left, 31, 1);
    EXPECT_NEAR(wide.top, 23, 3);

    Send(WM_SIZE, 0, MAKELPARAM(90, 100));
    RECT text {};
    Send(EM_GETRECT, 0, &text);
    EXPECT_EQ(std::tuple(text.left, text.top, text.right, text.bottom), std::tuple(30, 20, 80, 100));
    const RECT narrow = Paint();
    EXPECT_LE(narrow.right, 80);
    EXPECT_GT(narrow.bottom, wide.bottom + 10);
}

TEST_F(Notepane, TheLimitGrowsWithATextThatIsSet)
{
    auto limit = [&] {
        DWORD length = 0;
        Host().TxGetMaxLength(&length);
        return length;
    };
    EXPECT_EQ(limit(), 32767u);
    Send(EM_LIMITTEXT, 0);
    EXPECT_EQ(limit(), 65536u);
    Send(EM_EXLIMITTEXT, 0, 3);
    EXPECT_EQ(Send(WM_SETTEXT, 0, "seven !"), 1);
    EXPECT_EQ(limit(), 7u);
    EXPECT_EQ(Send(WM_GETTEXTLENGTH), 7);
}

TEST_F(Notepane, RefusesAFormatOfAnotherSize)
{
    Send(WM_SETTEXT, 0, "Text");
    Send(EM_SETSEL, 0, -1);
    for (const UINT size : { 92, 60 }) {
        CHARFORMATA format = { .cbSize = size, .dwMask = CFM_ITALIC, .dwEffects = CFE_ITALIC };
        Send(EM_SETCHARFORMAT, SCF_SELECTION, &format);
        format.cbSize = sizeof format;
        Send(EM_GETCHARFORMAT, SCF_SELECTION, &format);
        EXPECT_EQ(format.dwEffects & CFE_ITALIC, size == 60 ? CFE_ITALIC : 0) << size;
    }
}

TEST_F(Notepane, LeavesKeysToItsWindowOnceADialogHasAsked)
{
    auto press = [&] {
        for (const int key : { VK_TAB, VK_ESCAPE })
            Send(WM_KEYDOWN, key);
        Send(WM_CHAR, '\t');
        Layer::WaitUntilIdle();
    };
    Send(EM_SETREADONLY, FALSE);
    Send(WM_GETDLGCODE);
    press();
    EXPECT_EQ(asked, std::vector<UINT> {});
    EXPECT_EQ(Send(WM_GETTEXTLENGTH), 1);

    const MSG question {};
    EXPECT_TRUE(Send(WM_GETDLGCODE, VK_TAB, &question) & DLGC_WANTALLKEYS);
    press();
    EXPECT_EQ(asked, (std::vector<UINT> { WM_NEXTDLGCTL, WM_CLOSE }));
    EXPECT_EQ(Send(WM_GETTEXTLENGTH), 1);
}

TEST_F(Notepane, OptionsDecideWhetherItTakesTypingAndDrops)
{
    constexpr struct {
        WORD operation;
        DWORD given, result;
    } steps[] = {
        { ECOOP_SET, ECO_READONLY | ECO_SELECTIONBAR, ECO_READONLY },
        { ECOOP_OR, ECO_AUTOWORDSELECTION | ECO_SAVESEL, ECO_READONLY | ECO_AUTOWORDSELECTION | ECO_SAVESEL },
        { ECOOP_AND, ECO_SAVESEL | ECO_WANTRETURN, ECO_SAVESEL },
        { ECOOP_XOR, ECO_SAVESEL | ECO_READONLY, ECO_READONLY },
        { ECOOP_SET, 0, 0 },
    };
    for (const auto& [operation, given, result] : steps) {
        EXPECT_EQ(Send(EM_SETOPTIONS, operation, given), result);
        Send(WM_SETTEXT, 0, "");
        Send(WM_CHAR, 'x');
        EXPECT_EQ(Send(WM_GETTEXTLENGTH), result & ECO_READONLY ? 0 : 1) << result;
    }
    EXPECT_TRUE(IsWindowVisible(window)) << "its own styles stay";
    EXPECT_EQ(RevokeDragDrop(window), S_OK);
}

TEST_F(Notepane, WithoutAWindowOrAControlNothingHappens)
{
    EXPECT_EQ(Create(nullptr, false), 1);
    EXPECT_EQ(Send(WM_SETTEXT, 0, "Text"), 0);
    EXPECT_EQ(Destroy(), 1);
    EXPECT_EQ(control, nullptr);
    EXPECT_EQ(Send(WM_GETDLGCODE), 0);
    EXPECT_EQ(Create(HWND(0x7FFF), false), 0);
}

// Offers one text, and lets go of it at once.
struct DroppedText : IDataObject, IDropSource {
    HRESULT QueryInterface(REFIID, void**) override { return E_NOINTERFACE; }
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }
    HRESULT QueryGetData(FORMATETC* format) override { return format->cfFormat == CF_TEXT ? S_OK : S_FALSE; }
    HRESULT GetData(FORMATETC*, STGMEDIUM* medium) override
    {
        *medium = { TYMED_HGLOBAL, { GlobalAlloc(GMEM_MOVEABLE, 4) } };
        memcpy(GlobalLock(medium->hGlobal), "Set ", 4); // without an end
        return S_OK;
    }
    HRESULT GetDataHere(FORMATETC*, STGMEDIUM*) override { return E_NOTIMPL; }
    HRESULT GetCanonicalFormatEtc(FORMATETC*, FORMATETC*) override { return E_NOTIMPL; }
    HRESULT SetData(FORMATETC*, STGMEDIUM*, BOOL) override { return E_NOTIMPL; }
    HRESULT EnumFormatEtc(DWORD, IEnumFORMATETC**) override { return E_NOTIMPL; }
    HRESULT DAdvise(FORMATETC*, DWORD, IAdviseSink*, DWORD*) override { return E_NOTIMPL; }
    HRESULT DUnadvise(DWORD) override { return E_NOTIMPL; }
    HRESULT EnumDAdvise(IEnumSTATDATA**) override { return E_NOTIMPL; }
    HRESULT QueryContinueDrag(BOOL, DWORD) override { return DRAGDROP_S_DROP; }
    HRESULT GiveFeedback(DWORD) override { return S_OK; }
};

TEST_F(Notepane, TakesADropSelectsWordsAndAsksForRoom)
{
    Send(EM_SETOPTIONS, ECOOP_SET, ECO_AUTOWORDSELECTION);
    Send(WM_SETTEXT, 0, "the heading bug");
    Layer::Click(1, 5);
    DroppedText dropped;
    DWORD effect = 0;
    EXPECT_EQ(DoDragDrop(&dropped, &dropped, DROPEFFECT_COPY | DROPEFFECT_MOVE, &effect), DRAGDROP_S_DROP);
    EXPECT_EQ(effect, DROPEFFECT_COPY);
    char text[30];
    Send(WM_GETTEXT, sizeof text, text);
    EXPECT_STREQ(text, "Set the heading bug");

    Send(WM_SETFOCUS);
    Send(WM_LBUTTONDOWN, 0, Send(EM_POSFROMCHAR, 5));
    Send(WM_MOUSEMOVE, 0, Send(EM_POSFROMCHAR, 10));
    Send(WM_LBUTTONUP);
    EXPECT_EQ(Send(EM_GETSEL), MAKELONG(4, 15));

    Send(EM_SETEVENTMASK, 0, ENM_REQUESTRESIZE);
    Send(WM_SETTEXT, 0, "one\ntwo");
    RECT client;
    Host().TxGetClientRect(&client);
    EXPECT_EQ(client.bottom, 2 * HIWORD(Send(EM_POSFROMCHAR, 4)));
}
