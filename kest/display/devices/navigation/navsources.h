// The nine sources that a pointer of the HSI can have.
#pragma once

#include "kest/display/devices/navigation/navclients.h"
#include "kest/display/devices/navigation/navsource.h"
#include "kest/display/devices/navigation/textblocks.h"

#include <array>

class GPSNav : public NavSource {
public:
    GPSNav(NavSourceIndex index, const GPSNavClient& nav, const GPSPositionClient& position);

    double GetBearing() const override { return nav.GetBearing(); }
    double GetCourse() const override { return nav.GetDesiredTrack(); }
    bool IsTo() const override { return position.GetNavFlags().toFrom == FlagTo; }
    bool IsFrom() const override { return position.GetNavFlags().toFrom == FlagFrom; }

    double GetHorizontalDev() const override { return nav.GetHorizontalDev(); }
    uint8_t GetHorizontalDevPercentValid() const override;
    double GetVerticalDev() const override { return nav.GetVerticalDev(); }
    uint8_t GetVerticalDevPercentValid() const override { return nav.GetVerticalDevPercentValid(); }
    NavDevKind GetDevSource() const override { return IsInstalled() ? DevGps : DevNoneOrVor; }
    uint8_t GetDevSourceStatus() const override { return IsInstalled() ? StatusValid : StatusNoData; }
    NavDevKind GetVertDevSource() const override { return GetDevSource(); }
    uint8_t GetVertDevSourceStatus() const override { return GetDevSourceStatus(); }

    bool IsInstalled() const override { return nav.IsInstalled(); }
    bool CanSetCrs() const override { return position.GetNavFlags().obs == 1; }
    bool CanSyncCrs() const override { return CanSetCrs(); }
    void SyncCrs() override { SetCrs(float(GetBearing())); }
    void RevertCrs() override;
    TextBlock& GetTextBlock() override { return textBlock; }

    bool HasDesiredTrack() const;
    int32_t GetCdiRequest() const; // none while the navigator is silent

private:
    const GPSNavClient& nav;
    const GPSPositionClient& position;
    GPSTextBlock textBlock;
};

class VHFNav : public NavSource {
public:
    VHFNav(NavSourceIndex index, const VHFNavClient& nav, const DmeClient& pairedDme);

    double GetBearing() const override { return nav.GetBearing(); }
    double GetCourse() const override { return nav.GetCourse(); }
    bool IsTo() const override { return nav.GetFlags().toFrom == FlagTo; }
    bool IsFrom() const override { return nav.GetFlags().toFrom == FlagFrom; }

    double GetHorizontalDev() const override { return nav.GetHorizontalDev(); }
    uint8_t GetHorizontalDevPercentValid() const override { return nav.GetHorizontalDevPercentValid(); }
    double GetVerticalDev() const override { return nav.GetVerticalDev(); }
    uint8_t GetVerticalDevPercentValid() const override { return nav.GetVerticalDevPercentValid(); }
    NavDevKind GetDevSource() const override;
    uint8_t GetDevSourceStatus() const override { return IsInstalled() ? StatusValid : StatusNoData; }
    NavDevKind GetVertDevSource() const override { return GetDevSource() == DevIls ? DevIls : DevNoneOrVor; }
    uint8_t GetVertDevSourceStatus() const override { return GetDevSourceStatus(); }

    bool IsInstalled() const override { return nav.IsInstalled(); }
    bool IsLocalizer() const override;
    bool CanSetCrs() const override { return true; }
    bool CanSyncCrs() const override { return !IsLocalizer(); }
    void SyncCrs() override { SetCrs(float(GetBearing())); }
    void RevertCrs() override;
    TextBlock& GetTextBlock() override { return textBlock; }

private:
    const VHFNavClient& nav;
    VHFTextBlock textBlock;
};

// A source that is always there, and has nothing to say but what its derived class adds.
class PlainNav : public NavSource {
public:
    double GetBearing() const override { return 0; }
    double GetCourse() const override { return 0; }
    bool IsTo() const override { return false; }
    bool IsFrom() const override { return false; }

    double GetHorizontalDev() const override { return 0; }
    uint8_t GetHorizontalDevPercentValid() const override { return StatusValid; }
    double GetVerticalDev() const override { return 0; }
    uint8_t GetVerticalDevPercentValid() const override { return StatusValid; }
    NavDevKind GetDevSource() const override { return DevNoneOrVor; }
    uint8_t GetDevSourceStatus() const override { return StatusValid; }
    NavDevKind GetVertDevSource() const override { return DevNoneOrVor; }
    uint8_t GetVertDevSourceStatus() const override { return StatusValid; }

    bool IsInstalled() const override { return true; }
    bool CanSetCrs() const override { return false; }
    bool CanSyncCrs() const override { return false; }
    void SyncCrs() override { }
    void RevertCrs() override { }

protected:
    explicit PlainNav(NavSourceIndex index)
        : NavSource(index, 0)
    {
    }
};

class ADFNav : public PlainNav {
public:
    explicit ADFNav(const AdfClient& adf);

    double GetBearing() const override { return adf.GetBearing(); }
    TextBlock& GetTextBlock() override { return textBlock; }
    void SetDisplayMode(bool showsFrequency) { textBlock.showsFrequency = showsFrequency; }

private:
    const AdfClient& adf;
    ADFTextBlock textBlock;
};

class DMENav : public PlainNav {
public:
    DMENav(NavSourceIndex index, const DmeClient& dme);

    TextBlock& GetTextBlock() override { return textBlock; }

private:
    DMETextBlock textBlock;
};

// The TACAN knows no course, so its deviation is worked out here.
class TCNNav : public PlainNav {
public:
    explicit TCNNav(const TacanClient& tacan);

    double GetBearing() const override { return tacan.GetBearing(); }
    double GetCourse() const override;
    bool IsTo() const override { return GetToFrom() == FlagTo; }
    bool IsFrom() const override { return GetToFrom() == FlagFrom; }

    double GetHorizontalDev() const override;
    uint8_t GetHorizontalDevPercentValid() const override
    {
        return HasBearing() ? StatusValid : StatusNoData;
    }
    NavDevKind GetDevSource() const override { return DevTacan; }
    uint8_t GetDevSourceStatus() const override { return GetHorizontalDevPercentValid(); }

    bool CanSetCrs() const override { return true; }
    bool CanSyncCrs() const override { return true; }
    void SyncCrs() override { SetCrs(float(GetBearing())); }
    TextBlock& GetTextBlock() override { return textBlock; }

private:
    bool HasBearing() const;
    ToFrom GetToFrom() const;

    const TacanClient& tacan;
    TCNTextBlock textBlock;
};

class NullNav : public PlainNav {
public:
    NullNav()
        : PlainNav(SourceNone)
    {
    }

    bool IsNone() const override { return true; }
    TextBlock& GetTextBlock() override { return textBlock; }

private:
    NullTextBlock textBlock;
};

struct NavSources {
    GPSNav gps1 { SourceGps1, navClients.gps1Nav, navClients.gps1Position };
    GPSNav gps2 { SourceGps2, navClients.gps2Nav, navClients.gps2Position };
    VHFNav vhf1 { SourceVhf1, navClients.vhf1, navClients.dmeLeft };
    VHFNav vhf2 { SourceVhf2, navClients.vhf2, navClients.dmeRight };
    DMENav dmeLeft { SourceDmeLeft, navClients.dmeLeft };
    ADFNav adf { navClients.adf };
    DMENav dmeRight { SourceDmeRight, navClients.dmeRight };
    TCNNav tacan { navClients.tacan };
    NullNav none;

    // By their indexes.
    const std::array<NavSource*, 9> all { &gps1, &gps2, &vhf1, &vhf2, &dmeLeft, &adf, &dmeRight, &tacan,
        &none };
};

extern NavSources navSources;
