#include "kest/lessons/events/trainer/dim.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/mailbox.h"

#include <algorithm>

namespace {

class DimDialog : public EventDialogOf<YLPE_DimPanelsEvData> {
public:
    DimDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindCheck(allBox, record.isAll);
        BindNumber(valueField, record.percentage);
        BindSpin(valueSpin, valueField, { 0, 100 });
        BindButton(addButton, [this] { AddSelected(); });
        BindButton(addAllButton, [this] { AddAll(); });
        BindButton(deleteButton, [this] { DeleteSelected(); });
        BindButton(deleteAllButton, [this] { record.panels.clear(); });
        YLPE_DimPanelsFillAvailable();
    }

private:
    enum Id {
        availableList = 102,
        dimmedList,
        addButton,
        addAllButton,
        deleteButton,
        deleteAllButton,
        allBox,
        valueField = 120,
        valueSpin,
    };

    void YLPE_DimPanelsFillAvailable()
    {
        for (const auto& [name, alias, size] : available)
            Send(availableList, LB_ADDSTRING, 0, (alias.empty() ? name : name + " [" + alias + "]").c_str());
    }

    void Update() override
    {
        Send(dimmedList, LB_RESETCONTENT);
        for (const std::string& name : record.panels)
            Send(dimmedList, LB_ADDSTRING, 0, name.c_str());
        Enable({ availableList, dimmedList, addButton, addAllButton, deleteButton, deleteAllButton },
            !record.isAll);
    }

    bool IsSelected(int list, size_t line) const { return Send(list, LB_GETSEL, line) > 0; }

    void AddSelected()
    {
        for (size_t line = 0; line < available.size(); line++) {
            const std::string& name = available[line].name;
            auto isSame = [&](const std::string& dimmed) { return SameIgnoringCase(dimmed, name); };
            if (IsSelected(availableList, line) && std::ranges::none_of(record.panels, isSame))
                record.panels.push_back(name);
        }
    }

    void AddAll()
    {
        record.panels.clear();
        for (const PanelName& panel : available)
            record.panels.push_back(panel.name);
    }

    void DeleteSelected()
    {
        for (size_t line = record.panels.size(); line-- > 0;) {
            if (IsSelected(dimmedList, line))
                record.panels.erase(record.panels.begin() + line);
        }
    }

    const std::vector<PanelName> available = Mailbox()->panels;
};

constexpr DLGPROC YLPE_DimPanelsEvDlgProc = LessonDialog::Procedure<DimDialog>;

}

static void ListFields(LessonFields& fields, YLPE_DimPanelsEvData& dim)
{
    constexpr size_t mostPanels = 10'000;
    fields.About("the Dim Panels event structure");
    fields.Unused(4);
    const size_t count = fields.Count("NUMBEROF", dim.panels.size(), mostPanels);
    fields.Flag("IS_ALL", dim.isAll);
    fields.Int("PERCENTAGE", dim.percentage);
    fields.Items(
        "PANELS/PANEL", dim.panels, count, mostPanels, [&](std::string& name) { fields.Text("NAME", name); });
}

// A test dims nothing: only the player's step does.
static bool YLPE_DimPanelsEvStart(YLPE_Event&) { return true; }

static bool RequestDimming(YLPE_Event& event)
{
    const auto& dim = event.As<YLPE_DimPanelsEvData>();
    LessonInterface& requests = engine.player->Requests();
    requests.dimRequest = true;
    requests.dimAll = dim.isAll;
    requests.dimPercent = dim.percentage;
    requests.dimPanels = dim.panels;
    return true;
}

const EventKind dimPanelsKind = {
    .code = YLPE_EventKind::dimPanels,
    .name = "Dim Panels",
    .element = "EVENT.DIMPANELS",
    .record = recordOf<YLPE_DimPanelsEvData>,
    .dialog = { "LPE_InsertDimPanelsDlg", YLPE_DimPanelsEvDlgProc },
    .start = YLPE_DimPanelsEvStart,
    .isDone = RequestDimming,
};
