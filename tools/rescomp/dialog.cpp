#include "dialog.h"

#include "platform/base/codepage.h"

#include <algorithm>
#include <commctrl.h>
#include <windows.h>

struct Kind {
    const char* word;
    WORD windowClass; // its number in a dialog template
    DWORD style;
    const char* className = nullptr; // of a class without a number
};

static constexpr Kind kinds[] = {
    { "button", 0x80, WS_TABSTOP | BS_PUSHBUTTON },
    { "check", 0x80, WS_TABSTOP | BS_AUTOCHECKBOX },
    { "radio", 0x80, BS_AUTORADIOBUTTON },
    { "group", 0x80, BS_GROUPBOX },
    { "edit", 0x81, WS_TABSTOP | WS_BORDER | ES_AUTOHSCROLL },
    { "label", 0x82, WS_GROUP | SS_LEFT },
    { "picture", 0x82, SS_BITMAP },
    { "list", 0x83, WS_TABSTOP | WS_BORDER | WS_VSCROLL | LBS_NOTIFY },
    { "scrollbar", 0x84, 0 },
    { "combo", 0x85, WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST },
    { "tabs", 0, WS_TABSTOP, WC_TABCONTROLA },
    { "updown", 0, UDS_SETBUDDYINT | UDS_ALIGNRIGHT | UDS_ARROWKEYS | UDS_NOTHOUSANDS, UPDOWN_CLASSA },
};

struct Style {
    const char* name;
    DWORD bits;
};

#define STYLE(name)                                                                                          \
    {                                                                                                        \
#name, name                                                                                          \
    }

static constexpr Style styles[] = { STYLE(WS_POPUP), STYLE(WS_CHILD), STYLE(WS_CAPTION), STYLE(WS_SYSMENU),
    STYLE(WS_THICKFRAME), STYLE(WS_DLGFRAME), STYLE(WS_BORDER), STYLE(WS_VISIBLE), STYLE(WS_DISABLED),
    STYLE(WS_TABSTOP), STYLE(WS_GROUP), STYLE(WS_HSCROLL), STYLE(WS_VSCROLL), STYLE(WS_CLIPCHILDREN),
    STYLE(WS_CLIPSIBLINGS), STYLE(WS_MINIMIZEBOX), STYLE(WS_MAXIMIZEBOX), STYLE(DS_MODALFRAME),
    STYLE(DS_CENTER), STYLE(DS_CONTROL), STYLE(DS_ABSALIGN), STYLE(BS_DEFPUSHBUTTON), STYLE(BS_OWNERDRAW),
    STYLE(BS_BITMAP), STYLE(BS_PUSHLIKE), STYLE(SS_CENTER), STYLE(SS_RIGHT), STYLE(SS_ICON),
    STYLE(SS_OWNERDRAW), STYLE(SS_NOPREFIX), STYLE(SS_NOTIFY), STYLE(SS_CENTERIMAGE), STYLE(SS_SUNKEN),
    STYLE(ES_CENTER), STYLE(ES_RIGHT), STYLE(ES_MULTILINE), STYLE(ES_UPPERCASE), STYLE(ES_LOWERCASE),
    STYLE(ES_PASSWORD), STYLE(ES_AUTOVSCROLL), STYLE(ES_AUTOHSCROLL), STYLE(ES_NOHIDESEL), STYLE(ES_READONLY),
    STYLE(ES_WANTRETURN), STYLE(ES_NUMBER), STYLE(LBS_SORT), STYLE(LBS_NOTIFY), STYLE(LBS_MULTIPLESEL),
    STYLE(LBS_OWNERDRAWFIXED), STYLE(LBS_HASSTRINGS), STYLE(LBS_USETABSTOPS), STYLE(LBS_NOINTEGRALHEIGHT),
    STYLE(LBS_EXTENDEDSEL), STYLE(CBS_SIMPLE), STYLE(CBS_DROPDOWN), STYLE(CBS_DROPDOWNLIST),
    STYLE(CBS_AUTOHSCROLL), STYLE(CBS_SORT), STYLE(CBS_OWNERDRAWFIXED), STYLE(CBS_HASSTRINGS),
    STYLE(UDS_AUTOBUDDY), STYLE(UDS_WRAP), STYLE(UDS_SETBUDDYINT), STYLE(UDS_ALIGNRIGHT) };

// Styles by name or number, each added, or taken away behind a '-'.
static DWORD WithStyles(const Line& line, size_t firstWord, DWORD style)
{
    for (size_t at = firstWord; at < line.words.size(); at++) {
        std::string name = line.words[at];
        bool takesAway = name.starts_with('-');
        name.erase(0, takesAway);
        auto known = std::ranges::find(styles, name, &Style::name);
        char* end = name.data();
        DWORD bits = known != std::end(styles) ? known->bits : DWORD(strtoul(name.c_str(), &end, 0));
        if (known == std::end(styles) && (name.empty() || *end))
            throw ScriptError(line, "'" + name + "' is no style");
        style = takesAway ? style & ~bits : style | bits;
    }
    return style;
}

class Template {
public:
    template <typename Record> void Add(const Record& record)
    {
        bytes.append(reinterpret_cast<const char*>(&record), sizeof record);
    }

    void AddText(const std::string& text)
    {
        for (char character : text)
            Add(Layer::ToUnicode(character));
        Add(WORD(0));
    }

    void Align() { bytes.resize((bytes.size() + 3) / 4 * 4); }

    std::string bytes;
};

static void AddControl(Template& dialog, const Line& line)
{
    const Kind* kind = std::ranges::find(kinds, line.words[0], &Kind::word);
    bool isKnown = kind != std::end(kinds);
    DWORD style = WithStyles(line, 7, WS_CHILD | WS_VISIBLE | (isKnown ? kind->style : 0));
    dialog.Align();
    dialog.Add(DLGITEMTEMPLATE { style, 0, SHORT(NumberIn(line, 2)), SHORT(NumberIn(line, 3)),
        SHORT(NumberIn(line, 4)), SHORT(NumberIn(line, 5)), WORD(NumberIn(line, 1)) });
    if (isKnown && kind->windowClass)
        dialog.Add(MAKELONG(0xFFFF, kind->windowClass));
    else
        dialog.AddText(isKnown ? kind->className : line.words[0]);
    dialog.AddText(WordIn(line, 6));
    dialog.Add(WORD(0)); // no creation data
}

std::string CompileDialog(std::span<const Line> lines)
{
    const Line& first = lines[0];
    DWORD usual = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | DS_SETFONT;
    const bool hasMenu = lines.size() > 1 && lines[1].words[0] == "menu";
    const std::span<const Line> controls = lines.subspan(hasMenu ? 2 : 1);
    Template dialog;
    dialog.Add(DLGTEMPLATE { WithStyles(first, 5, usual), 0, WORD(controls.size()), 0, 0,
        SHORT(NumberIn(first, 2)), SHORT(NumberIn(first, 3)) });
    dialog.AddText(hasMenu ? WordIn(lines[1], 1) : "");
    dialog.Add(WORD(0)); // the usual window class
    dialog.AddText(WordIn(first, 4));
    dialog.Add(WORD(8)); // points
    dialog.AddText("MS Sans Serif");
    for (const Line& line : controls)
        AddControl(dialog, line);
    return dialog.bytes;
}
