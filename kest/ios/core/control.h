// The state of something that the instructor can click. The station works on controls; buttons tie them to
// the hotspots of the panels.
#pragma once

#include <cstdint>
#include <string>

class SnapFields;

enum class IOSButtonType {
    None,
    Command, // on in the frame of its click
    Dialog, // only gives its command
    Toggle,
    Flash, // a toggle that blinks while it is on
    Multi, // a command whose hotspots have several faces (pictures)
    Multi_Toggle, // a toggle with several faces
    Keyboard,
};

class IOSControl {
public:
    int GetState() const { return UsesToggle() ? toggle : state; }
    void SetState(int newState); // 1 switches a toggle on, and anything else off
    bool IsOn() const { return GetState() >= 1; }

    // IsPressed holds from the first button pass (UpdateButtons) after a click to the next: all see it once.
    void Press() { press = 2; }
    bool IsPressed() const { return press == 1; }
    bool IsJustClicked() const { return press == 2; } // from the click to the next button pass
    void AgePress() { press = press > 0 ? press - 1 : 0; } // called by the button pass
    void ForgetPress() { press = 0; }
    // As if a click had switched a toggle on or off.
    void Switch(bool on);

    // Shows the face at once, and the alternate one while the pointer is over it; -1 sets no new alternate.
    void ShowState(int face, int alternate);

    void SetType(IOSButtonType newType) { type = newType; }
    void SetName(const std::string& newName) { name = newName; }
    const std::string& GetName() const { return name; }
    const std::string& GetPanel() const { return panel; }
    void SetValue(int face) { value = face; }
    int GetValue() const { return value; }
    void SetFlash(int face) { flash = face; }
    int GetFlash() const { return flash; }
    void SetEnabled(bool isEnabled) { enabled = isEnabled; }
    bool IsEnabled() const { return enabled; }
    void SetVisible(bool isVisible); // at once, in every panel
    void ShowOnUpdate(bool isVisible) { visible = isVisible; } // by the next button pass
    bool IsVisible() const { return visible; }

private:
    friend void SnapRecord(SnapFields& fields, IOSControl& control); // restores toggle, state and value
    bool UsesToggle() const { return type == IOSButtonType::Toggle || type == IOSButtonType::Flash; }

    IOSButtonType type = IOSButtonType::None;
    std::string name; // of its hotspots
    int32_t value = 0; // the face that they show; the panel's file orders them, from 0
    int32_t state = 0;
    bool enabled = true, visible = true, toggle = false;
    int32_t flash = 0; // the face that they blink with; 0 for none
    std::string panel; // where they are shown; empty for everywhere
    int press = 0;
};
