// The bezels of the two display units: what the pilot presses goes into the display's channel, the keys show
// whether they are pressed and lit, and over the glass lies a window into which the display draws.
#pragma once

#include "kest/blocks/cio.h"
#include "kest/links/panels/regiondisplay.h"
#include "kest/main/core/crtx.h"
#include "kest/main/windows/vare/core/cibscont.h"

#include <span>

class BezelPanel : public CRtx, public CIBSReceiver, public PanelRegionDisplay {
public:
    bool Run(RtxMode mode, double dt) override;
    bool OnHotspot(const char* hotspot) override;
    bool OnRelease(const char* hotspot) override;
    int Update() override { return Refresh(); }
    bool UpdateFrame() override { return PlaceWindow(); }
    bool PlaceWindow(); // false while the panel isn't shown
    bool Refresh() override;

protected:
    BezelPanel(const char* panel, const char* otherPanel, BezelControls& controls, std::span<bool> keys);

    virtual bool IsBlank() const { return false; }

private:
    bool Press(const char* hotspot, bool down);
    void ShowLamps();
    void ShowLamp(const std::string& element, bool pressed);
    void ExchangePanels();
    void OfferExchange(bool isOffered); // to the mouse

    const std::string otherPanel;
    BezelControls& controls;
    const std::span<bool> keys;

    PanelPlacement placement;
    HWND window = nullptr;
    bool exchangeWanted = false;
};

class CPANEL_PFD : public BezelPanel {
public:
    explicit CPANEL_PFD(CIO_PFD& channel)
        : BezelPanel("PFD", "MFD", channel, channel.keys)
        , channel(channel)
    {
    }

private:
    bool IsBlank() const override { return channel.blank; }

    CIO_PFD& channel;
};

// Its knobs go back to 0 when they are released; the flight display's count on.
class CPANEL_MFD : public BezelPanel {
public:
    explicit CPANEL_MFD(CIO_MFD& channel)
        : BezelPanel("MFD", "PFD", channel, channel.keys)
        , channel(channel)
    {
    }

    bool OnRelease(const char* hotspot) override;

private:
    CIO_MFD& channel;
};
