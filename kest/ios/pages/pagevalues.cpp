// Fields that nobody is editing follow the simulation.
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

void SimControlPages::RefreshPageValues()
{
    VARE_PANEL* page = GetVisibleSimControlPage();
    const FlightStage stage = quickSetup.stage;
    if (stage != stageStartEngine && stage != stageLanding) {
        if (activeCommand == commandPosition)
            dialogs.RefreshPositionFields();
        else if (page)
            RefreshFields(*page);
    }
    if (page && (page == weightsPage.Find() || page == systemsPage.Find()))
        RefreshWeights(PanelItems(page));
}

void SimControlPages::RefreshFields(VARE_PANEL& panel)
{
    const PanelItems page(&panel);
    if (IBISisEditActive(panel.name, entry.field))
        return;
    for (const VARE_EDIT& edit : panel.edits) {
        const PageField* field = FieldNamed(edit.name);
        const bool isFollowed = field && !field->IsWeight() && field->command <= commandPressureHpa;
        if (!isFollowed || edit.isActive || valueEntry.IsTyped(edit.name))
            continue;
        const std::string text = valueEntry.PublishedText(*field);
        const std::string shown = page.FieldText(edit.name);
        if (text == shown || (!field->IsPressure() && LeadingNumber<int>(text) == LeadingNumber<int>(shown)))
            continue;
        if (countdown.weather > 0)
            return;
        page.SetField(edit.name, text);
    }
}

// The models limit the weights, and each depends on the others.
void SimControlPages::RefreshWeights(PanelItems page)
{
    const struct {
        double now;
        bool isPending;
    } weights[] = {
        { inputs.grossWeight.now, countdown.grossWeight > 0 },
        { inputs.zeroFuelWeight.now, countdown.zeroFuelWeight > 0 },
        { inputs.fuelWeight.now, countdown.fuelWeight > 0 },
    };
    for (int i = 0; i < 3; i++) {
        const PageField& field = *FieldOfCommand(commandGrossWeight + i);
        const std::string text = Rounded(weights[i].now);
        const bool isFollowed
            = (items.*field.item).visible && !weights[i].isPending && !valueEntry.IsTyped(field.name);
        if (!isFollowed || page.FieldText(field.name) == text)
            continue;
        bothWeightPages.SetField(field.name, text);
        if (IBISisEditActive(page.Name(), field.name))
            ValueEntry::FocusEditAll(page.Name(), field.name);
    }
}

void SimControlPages::FollowPagesNotInUse()
{
    for (int i = 0; i < mostPages; i++) {
        VARE_PANEL* panel = IBISgetVisiblePanel(PageName(i));
        const VARE_PANEL* inUse = PageInUse();
        if (!panel)
            continue;
        for (const VARE_EDIT& edit : panel->edits) // dim where nothing typed is kept
            EnableWindow(edit.window, panel == inUse && edit.isEnabled);
        if (panel == inUse)
            continue;
        if (inUse && lessonHooks.HasShown(tabStrip.Name())) // a lesson shows both pages: clicks reach both
            display.SetPanelModal(panel, IBISisModalPanel(inUse->name));
        const PanelItems page(panel);
        for (VARE_EDIT& edit : panel->edits) {
            if (std::exchange(edit.entered, 0)) // or the next click into the field would count as Enter
                page.Focus();
            const PageField* field = FieldNamed(edit.name);
            if (field)
                page.Hold(field->hotspot); // it lies under the field, and would open a keyboard
            if (field && !edit.isActive)
                page.SetField(edit.name, valueEntry.PublishedText(*field));
        }
    }
}

bool SimControlPages::ClosePageNotInUse(Text name)
{
    VARE_PANEL* panel = IBISgetVisiblePanel(name);
    if (!panel || panel == PageInUse() || !SameIgnoringCase(name.substr(0, 6), "TISIMC"))
        return false;
    display.HidePanelObject(panel);
    return true;
}
