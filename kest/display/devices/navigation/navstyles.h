// How the pointers of the HSI look. They are drawn upright, in the global context and its colour: their
// NavSelection has already rotated the context about the centre of the compass card.
#pragma once

#include "kest/display/devices/navigation/navsource.h"
#include "kest/display/draw/widget.h"

class NavStyle : public Widget {
public:
    void Draw() override { }
    virtual double GetAngle(const NavSource& source) const = 0; // throws as the source does
    virtual void DrawSource(const NavSource& source) const = 0;
    virtual void DrawScale() const { }
    virtual bool IsCourseStyle() const { return false; }
};

// The course arrow, with its deviation bar and its TO/FROM triangle.
class CDINavStyle : public NavStyle {
public:
    void Layout() override;
    double GetAngle(const NavSource& source) const override { return source.GetCourse(); }
    void DrawSource(const NavSource& source) const override;
    void DrawScale() const override;
    bool IsCourseStyle() const override { return true; }

private:
    static constexpr int dots = 2; // on either side

    void DrawArrow(const NavSource& source) const;
    void DrawToFrom(const NavSource& source) const;
    void DrawDeviationBar(const NavSource& source) const;

    // From the centre; widths are half widths.
    float armTip = 0, armBase = 0, headWidth = 0, lineWidth = 0, barLength = 0;
    float toFromOuter = 0, toFromInner = 0, toFromWidth = 0;
    float dotSpacing = 0, dotWidth = 0;
};

class BearingNavStyle : public NavStyle {
public:
    void Layout() override;
    double GetAngle(const NavSource& source) const override { return source.GetBearing(); }
    void DrawSource(const NavSource& source) const override;

private:
    float tip = 0, base = 0, shaftEnd = 0, headWidth = 0, shaftWidth = 0;
};

extern CDINavStyle cdiNavStyle;
extern BearingNavStyle bearingNavStyle;
