// Fuel tanks and hydraulic systems: rows of numbers, which take turns on one panel.
#pragma once

#include "kest/ios/core/stationpart.h"

#include <span>

enum QuantityMode : int {
    quantityPrepare,
    quantityOpen,
    quantityApply,
    quantityCancel,
    quantityFrame,
    quantityCheckNumber,
    quantityCheckRanges,
};

constexpr PanelItems quantityPanel("TIKBD02");

class QuantityPages : StationPart<UsesPublished, UsesControls, UsesCountdowns, UsesEntry, UsesKeys, UsesHost,
                          UsesCommand, AsksDisplay, AsksPages, AsksValueEntry, AsksDialogs, AsksKeyboard> {
public:
    using StationPart::StationPart;

    void Start(); // with the options' first values

    // False when a value is refused.
    bool FuelTankPage(QuantityMode mode) { return Run(fuel, mode); }
    bool HydraulicPage(QuantityMode mode) { return Run(hydraulics, mode); }

private:
    struct Page {
        const IOSCommand command;
        const char *const title, *const defaultLabel;
        const std::vector<IOSItem>& rows;
        const std::span<double> values; // as published
        int& changed; // frames for which the block still reports a change

        std::string acceptedText;
    };

    bool Run(Page& page, QuantityMode mode);
    void Prepare(Page& page);
    void TakeInitialValues(Page& page);
    void Open(Page& page);
    bool Apply(Page& page);
    void Close();
    void Follow(Page& page);
    void FollowActiveRow(Page& page, size_t row);
    bool CheckNumber(Page& page);
    bool CheckRanges(Page& page);

    std::string Label(const Page& page, size_t row) const;

    // Where the two differ.
    bool IsFuel(const Page& page) const { return &page == &fuel; }
    std::string Unit(const Page& page, size_t row) const;
    std::string Shown(const Page& page, size_t row) const;
    double Stored(const Page& page, size_t row, double shown) const;

    Page fuel { commandFuelTanks, "Fuel", "Fuel Tank ", config.fuelTanks, published.fuelTanks,
        countdown.fuel };
    Page hydraulics { commandHydraulics, "Hydraulic Systems", "Hydraulic ", config.hydraulics,
        published.hydraulics, countdown.hydraulics };
};
