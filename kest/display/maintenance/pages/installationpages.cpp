#include "kest/display/maintenance/pages/installationpages.h"

#include "kest/display/draw/layout.h"
#include "kest/display/maintenance/pages/acmodelkey.h"
#include "kest/display/maintenance/pages/optionkeys.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

namespace {

// White labels that end at one column, with yellow values two columns further.
struct LabelledRows {
    void Add(const char* label, const char* value = "", bool highlighted = false)
    {
        labels.Write(labelsEnd * grid.column, y, label, Color::White, TextRenderer::Right);
        if (highlighted)
            values.Highlight((labelsEnd + 2) * grid.column, y, value);
        else
            values.Write((labelsEnd + 2) * grid.column, y, value, Color::Yellow);
        Skip();
    }
    void Add(const char* label, const IdentityText& value) { Add(label, value.data()); }
    void Skip() { y -= grid.row; }

    PageGrid grid;
    float y;
    float labelsEnd = -11;
    PageText labels = PageText::Regular(grid.fontSize), values = PageText::Regular(grid.fontSize);
};

LabelledRows RowsBelow(const char* title, const PageGrid& grid)
{
    PageText::Regular(grid.fontSize).Centre(0, 3 * grid.row, title);
    return { .grid = grid, .y = grid.row };
}

PageGrid SummaryGrid() { return PageGrid::For(0.065f * GetLayoutUnit(), 1.1f); }

void AddAircraft(LabelledRows& rows)
{
    rows.Add("Aircraft Make:", systemSetup.GetMakeName());
    rows.Add("Model:", SystemSetup::GetModelLongName(systemSetup.GetModel()));
}

void AddIdentity(LabelledRows& rows)
{
    rows.Add("PFD Serial Number:", systemSetup.GetSerialNumber());
    rows.Add("S/W Version ID:", systemSetup.GetSoftwareVersionId());
}

constexpr char notInstalled[] = "Not Installed";

struct Choice {
    int32_t option;
    const char* text;
};

const char* TextOf(int32_t option, std::initializer_list<Choice> choices, const char* other = notInstalled)
{
    const Choice* found = std::ranges::find(choices, option, &Choice::option);
    return found == choices.end() ? other : found->text;
}

void AddSensorSuite(LabelledRows& rows, std::initializer_list<Choice> adfNames)
{
    const SystemSetup& setup = systemSetup;
    auto navigator = [](int32_t unit, const char* withVhf, const char* alone) {
        return TextOf(unit,
            { { NavUnit::none, notInstalled }, { NavUnit::gpsWithVhf, withVhf },
                { NavUnit::gpsAlone, alone } },
            "");
    };
    rows.Add("Sensor Suite");
    rows.Add("GPS1:", navigator(setup.GetNav1Unit(), "GARMIN 430/530 on ARINC1", "GARMIN 420 on ARINC1"));
    rows.Add("GPS2:", navigator(setup.GetNav2Unit(), "GARMIN 430/530 on ARINC3", "GARMIN 420 on ARINC3"));
    rows.Add("VHF1:", TextOf(setup.GetNav1Type(), { { optionOn, "GARMIN 430/530 on ARINC2" } }));
    rows.Add("VHF2:", TextOf(setup.GetNav2Type(), { { optionOn, "GARMIN 430/530 on ARINC4" } }));
    rows.Add("Autopilot:",
        TextOf(setup.GetAutopilotType(),
            { { AutopilotType::stec55x, "STEC 55x" }, { AutopilotType::stec55sr, "STEC 55SR" },
                { AutopilotType::stec1500, "STEC 1500" } }));
    rows.Add("Engine DAU:",
        TextOf(setup.GetEngineDau(),
            { { EngineDau::turbine, "Installed" }, { EngineDau::piston, "Installed" } }));
    rows.Add("ADF:", TextOf(setup.GetAdfType(), adfNames));
    rows.Add("Copilot PFD:", TextOf(setup.GetCopilotPfd(), { { optionOn, "Installed" } }));
}

}

void SystemPage::Layout() { grid = SummaryGrid(); }

void SystemPage::AddKeys()
{
    AddKey(acModelKey);
    AddKey(pitchOffsetKey);
}

void SystemPage::DrawContents()
{
    float pitch = systemSetup.GetPitchOffset() + SetupTask::GetTypeCalibration(systemSetup.GetModel()).pitch;
    LabelledRows rows = RowsBelow("System", grid);
    AddIdentity(rows);
    AddAircraft(rows);
    rows.Add("Pitch Offset:", ShortText("%2.1f", pitch), setupTask.IsPitchOffsetHighlighted());
    AddSensorSuite(rows, { { AdfType::dfs43a, "DFS 43A" }, { AdfType::kr87, "KR 87" } });
}

void AvionicsPage::AddKeys()
{
    for (OptionKey* key : { &nav1Key, &nav2Key, &adfKey, &engineDauKey, &apTypeKey, &copilotPfdKey })
        AddKey(*key);
    if (systemSetup.GetModel() == Model::srv)
        nav2Key.SetVisible(false); // until the next start, whatever model is chosen meanwhile
}

void AvionicsPage::DrawContents()
{
    LabelledRows rows = RowsBelow("Avionics Page", SummaryGrid());
    AddAircraft(rows);
    rows.Skip();
    AddSensorSuite(rows, { { AdfType::dfs43a, "DFS-43A" }, { AdfType::kr87, "KR-87" } });
}

void DisplayUnitsPage::AddKeys()
{
    for (OptionKey* key : { &fuelUnitKey, &baroUnitKey, &trimAnnunciationKey, &arsKey, &horizonMarksKey,
             &apAnnunciationKey, &vSpeedsKey })
        AddKey(*key);
}

void DisplayUnitsPage::DrawContents() { DrawHeading("Display Format/Units Page"); }

void SystemInfoPage::DrawContents()
{
    PageGrid grid = PageGrid::For(16, 1.1f).InWholeUnits();
    float top = DrawHeading("System Information") - 2 * grid.row;

    LabelledRows rows { .grid = grid, .y = top, .labels = PageText::Bold(grid.fontSize) };
    rows.Add("HXB 8240:", systemSetup.GetHxbProcessorVersion());
    rows.Add("HXB ROM:", systemSetup.GetHxbRomVersion());
    rows.Add("ADU:", setupTask.GetAduVersionText());
    rows.Add("MPU:", setupTask.GetMpuVersionText());
    rows.Add("IRU:", setupTask.GetIruVersionText());
    rows.Add("Mag:", setupTask.GetMagVersionText());

    rows.y = top;
    rows.labelsEnd = 14;
    rows.Add("HXB 912:", systemSetup.GetHxb912Version());
    rows.Add("DLNT 912:", systemSetup.GetDlnt912Version());
    rows.Add("BNRW 912:", systemSetup.GetBnrw912Version());
    rows.Add("BNRW 386:", systemSetup.GetBnrw386Version());
    rows.Add("BNRW 386 Boot:", systemSetup.GetBnrw386Version());
    rows.Add("Textures:", systemSetup.GetTexturesVersion());

    rows.Skip();
    rows.labelsEnd = -3;
    AddIdentity(rows);
}
