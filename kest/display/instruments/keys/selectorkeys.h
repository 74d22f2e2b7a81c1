// The keys of the left side: the sources of the three pointers, and the view. They share the left knob.
#pragma once

#include "kest/display/instruments/keys/bugkeys.h"

class NavSelection;

// Shows the source of one of the pointers.
class SourceKey : public LabelKey {
protected:
    void SetRect() override { rect = InstrumentKeyRect(bezelCode); }
    void DrawSource(const NavSelection& selection, bool isBearing);
    void OnBearingKey(NavSelection& selection, int code, bool pressed);
};

class NavKey : public SourceKey {
public:
    NavKey();
    void OnKey(int code, bool pressed, int steps) override;
    void Draw() override;

private:
    void OnKnob(int code, bool pressed, int steps);
    void MeasureLabel() override { SetCaption("Nav", 0, cells::navCaption); }
    void DrawValue() override;
};

class BearingKey : public SourceKey {
public:
    BearingKey() { bezelCode = '3'; }
    void OnKey(int code, bool pressed, int steps) override;

private:
    void MeasureLabel() override { SetCaption("Bearing", 3, cells::bearingCaption); }
    void DrawValue() override;
};

class AuxKey : public SourceKey {
public:
    AuxKey() { bezelCode = '2'; }
    void OnKey(int code, bool pressed, int steps) override;

private:
    void MeasureLabel() override { SetCaption("Aux", 0, cells::auxCaption); }
    void DrawValue() override;
};

// In the place of the map's key, for the make without a map.
class ViewKey : public LabelKey {
public:
    ViewKey() { bezelCode = '1'; }
    void OnKey(int code, bool pressed, int steps) override;

private:
    void SetRect() override { rect = InstrumentKeyRect(bezelCode); }
    void MeasureLabel() override { SetCaption("View", 1, cells::viewCaption); }
    void DrawValue() override;
};

class MapKey : public TwoLineKey {
public:
    MapKey() { bezelCode = '1'; }
    void OnKey(int code, bool pressed, int steps) override;

private:
    void SetRect() override { rect = { 5, 95, 20, 65 }; }
    void MeasureLabel() override { }
    void DrawLabel() override;
};

extern NavKey navKey;
extern BearingKey bearingKey;
extern AuxKey auxKey;
extern ViewKey viewKey;
extern MapKey mapKey;
