// The few lines beside the HSI that describe a pointer's source. A value that fails is shown as dashes.
#pragma once

#include "kest/display/blocks/adf.h"
#include "kest/display/blocks/dme.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/tacan.h"
#include "kest/display/blocks/vhfnav.h"
#include "kest/display/draw/widget.h"

#include <array>

struct TextLine {
    std::array<char, 32> text {};
    bool isCourse = false; // lit up while the pilot turns the knob
};
using TextLines = std::array<TextLine, 4>;

class TextBlock : public Widget {
public:
    enum LineMode { onLocalizer, course, bearing }; // a bearing pointer has no direction on a localizer

    void Layout() override;
    void Draw() override; // in the text renderer's colours
    virtual TextLines Compose() const = 0;

    void SetRow(int row) const; // moves the global context and text renderer to row 0, 1 or 2
    void SetLineMode(LineMode mode) { lineMode = mode; }

protected:
    virtual float FrameWidth(float sampleWidth) const;

    LineMode lineMode = onLocalizer;

private:
    float originX = 0;
    std::array<float, 3> originY {};
    float fontSize = 0, lineHeight = 0;
};

class GPSTextBlock : public TextBlock {
public:
    explicit GPSTextBlock(const GPSNavClient& nav)
        : nav(nav)
    {
    }
    TextLines Compose() const override;

private:
    float FrameWidth(float sampleWidth) const override { return sampleWidth; }

    const GPSNavClient& nav;
};

class VHFTextBlock : public TextBlock {
public:
    VHFTextBlock(const VHFNavClient& nav, const DmeClient& pairedDme)
        : nav(nav)
        , dme(pairedDme)
    {
    }
    TextLines Compose() const override;
    const char* GetTypeText() const;

private:
    const VHFNavClient& nav;
    const DmeClient& dme;
};

class ADFTextBlock : public TextBlock {
public:
    explicit ADFTextBlock(const AdfClient& adf)
        : adf(adf)
    {
    }
    TextLines Compose() const override;

    bool showsFrequency = true;

private:
    const AdfClient& adf;
};

class DMETextBlock : public TextBlock {
public:
    explicit DMETextBlock(const DmeClient& dme)
        : dme(dme)
    {
    }
    TextLines Compose() const override;

private:
    const DmeClient& dme;
};

class TCNTextBlock : public TextBlock {
public:
    TCNTextBlock(const TacanClient& tacan, const float& selectedCourse)
        : tacan(tacan)
        , selectedCourse(selectedCourse)
    {
    }
    TextLines Compose() const override;

private:
    const TacanClient& tacan;
    const float& selectedCourse;
};

class NullTextBlock : public TextBlock {
public:
    void Draw() override { }
    TextLines Compose() const override { return {}; }
};
