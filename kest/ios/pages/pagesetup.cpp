// What the options take off the pages, and the labels that follow from them.
#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

// The texts beside the weights, in the order of their commands.
constexpr struct {
    const char *label, *unit, *limits;
    WeightInput IOSInputs::*input;
} weightTexts[] = {
    { "GW", "GW_UNIT", "GW_MINMAX", &IOSInputs::grossWeight },
    { "ZFW", "ZFW_UNIT", "ZFW_MINMAX", &IOSInputs::zeroFuelWeight },
    { "FW", "FW_UNIT", "FW_MINMAX", &IOSInputs::fuelWeight },
};

void SimControlPages::Start()
{
    currentTab = 0;
    currentPage = nullptr;
    shownLimits = {};
    if (InitialOf(items.keyboard) == 1 || config.VPT) {
        for (const PageField& field : PageFields())
            (field.IsWeight() ? bothWeightPages : weatherPage).Hold(field.hotspot);
    }
    SetUpTemperatures();
    SetUpWeights();
    SetUpPressures();
    SetUpClock();
    SetUpApproach();
}

void SimControlPages::SetUpTemperatures()
{
    if (config.ALTITUDETEMPDEVIATION == 1) {
        weatherPage.EnableField("TEMP_DEV", false);
        weatherPage.Hold("TBTEMP_DEVENTRY");
        return;
    }
    for (const char* name : { "OAT_ALTITUDE", "OAT_TEMPERATURE" }) {
        weatherPage.ShowField(name, false);
        weatherPage.Hide(name);
    }
    for (const char* text : { "OAT", "OAT_Altittude", "OAT_ALT_UNIT", "OAT_Temperature", "OAT_Temp_Unit" })
        weatherPage.SetText(text, "");
}

void SimControlPages::PutDeviationInPlaceOfOat()
{
    VARE_PANEL& page = *weatherPage.Find();
    VARE_HOTSPOT* entryKey = FindByName(page.hotspots, "TBTEMP_DEVENTRY");
    if (const VARE_HOTSPOT* place = FindByName(page.hotspots, "OAT_TEMPERATURE"); place && entryKey)
        entryKey->rect = place->rect;

    VARE_EDIT* field = weatherPage.Field("TEMP_DEV");
    if (const VARE_EDIT* place = weatherPage.Field("OAT_TEMPERATURE"); place && field) {
        field->box.design.x = place->box.design.x;
        field->box.design.y = place->box.design.y;
        RescaleEdit(*field, page);
    }

    for (auto [name, other] :
        { std::pair { "Deviation", "OAT_Temperature" }, { "Dev_Unit", "OAT_Temp_Unit" } }) {
        VARE_TEXT* text = FindByName(page.texts, name);
        if (const VARE_TEXT* place = FindByName(page.texts, other); place && text)
            text->position = place->position;
    }
    IBISredrawPanel(&page);
}

void SimControlPages::SetUpWeights()
{
    HoldWeightsNotOffered(bothWeightPages);
    for (int i = 0; i < 3; i++) {
        const PageField& field = *FieldOfCommand(commandGrossWeight + i);
        bothWeightPages.SetText(weightTexts[i].unit, UnitOf(field, config));
        if ((items.*field.item).visible)
            continue;
        for (const char* text : { weightTexts[i].label, weightTexts[i].unit, weightTexts[i].limits })
            bothWeightPages.SetText(text, "");
    }
}

void SimControlPages::HoldWeightsNotOffered(PanelItems page)
{
    for (const PageField& field : PageFields()) {
        const IOSItem& item = items.*field.item;
        if (!field.IsWeight() || IsOffered(item))
            continue;
        page.EnableField(field.name, false);
        page.ShowField(field.name, item.visible);
        page.Show(field.hotspot, item.visible);
        page.Hold(field.hotspot);
    }
}

void SimControlPages::UpdateWeightLimits()
{
    for (int i = 0; i < 3; i++) {
        const WeightInput& weight = inputs.*weightTexts[i].input;
        std::optional<WeightInput>& shown = shownLimits[i];
        const bool isShown = shown && shown->minimum == weight.minimum && shown->maximum == weight.maximum;
        if (isShown || !(items.*FieldOfCommand(commandGrossWeight + i)->item).visible)
            continue;
        shown = weight;
        bothWeightPages.SetText(weightTexts[i].limits, Printed("%.f - %.f", weight.minimum, weight.maximum));
    }
}

void SimControlPages::SetUpPressures()
{
    for (const PageField& field : PageFields()) {
        const IOSItem& item = items.*field.item;
        if (!field.IsPressure() || IsOffered(item))
            continue;
        weatherPage.EnableField(field.name, false);
        weatherPage.ShowField(field.name, item.visible);
        weatherPage.Hold(field.hotspot);
        if (!item.visible)
            weatherPage.SetText(field.name, "");
    }
}

void SimControlPages::SetUpClock()
{
    if (IsOffered(items.clock))
        return;
    weatherPage.Hold("CLOCK");
    weatherPage.EnableField("Clock", false);
    weatherPage.ShowField("Clock", items.clock.visible);
    if (!items.clock.visible)
        weatherPage.SetText("Clock", "");
}

void SimControlPages::SetUpApproach()
{
    auto setUp = [](const IOSItem& item, const char* field, const char* label) {
        positionPage.EnableField(field, item.enable);
        positionPage.ShowField(field, item.visible);
        if (!item.visible)
            positionPage.SetText(label, "");
    };
    setUp(items.approachAirport, "TBDESARPRT_EDIT", "TBDESAPRT");
    setUp(items.approachRunway, "TBAPRUNWAY_EDIT", "TBAPRUNWAY");

    const IOSItem& distance = items.approachDistance;
    positionPage.ShowField("TBDISTANCE_EDIT", distance.visible);
    if (!distance.visible) {
        positionPage.SetText("TBDISTANCE", "");
        return;
    }
    positionPage.SetField("TBDISTANCE_EDIT", distance.initial);
    positionPage.SetText(
        "TBDISTANCE", Printed("Distance from threshold (%.f - %.f NM)", distance.minimum, distance.maximum));
    published.approachDistance = InitialOf(distance);
}

void SimControlPages::PreparePage(VARE_PANEL& panel)
{
    const PanelItems page(&panel);
    if (!items.flightControl.visible) {
        page.Hold("FLIGHTCONTROLS_MANUAL");
        page.Hold("FLIGHTCONTROLS_AUTO");
    }
    ShowChoices(page);
    HoldWeightsNotOffered(page);
    if (items.systemResetButton.visible && !config.resetSystems.empty())
        page.SetText("SystemReset", "System reset select menu");
    if (items.doors.visible && !config.doors.empty()) {
        page.SetText("DoorClose", "Door select menu");
        controls.doorMenu.SetValue(doorFaceList);
    }
    services.ApplyExternalPowerItem(page.Name());
    if (config.VPT) {
        page.SetText("Frozen", ""); // here the flight goes on
        page.Show("TBSMCL", items.simControlClose.visible);
        page.SetUsable("TBSMCL", items.simControlClose.enable);
    }
}
