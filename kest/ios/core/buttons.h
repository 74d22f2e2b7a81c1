// Buttons: each ties the hotspots of one name, on whatever panel, to a control and a command.
#pragma once

#include "kest/ios/core/control.h"
#include "kest/main/windows/vare/items/hotspots.h"

#include <string_view>
#include <vector>

struct IOSItem;

class IOSButton {
public:
    IOSButton(
        std::string_view name, IOSButtonType type, int number, IOSControl* control, const IOSItem* item);

    int Click(int pulseFrames); // the command to execute; 0 or -1 for none
    int GetDownCommand() const { return type == IOSButtonType::Dialog ? number : 0; }
    void Update(); // the hotspots follow the control

    void SetLessonLock(bool isLocked);

    std::string name;

private:
    static constexpr int notShown = -999;

    bool FollowItem(); // true when the option takes the button off its panels or holds it down
    void RunPulse();
    void FollowToggle();
    void FollowFaces();
    void FollowVisibility();
    void FollowEnabled();
    void Act(HotspotAction action) const;

    int number; // the command of a click
    IOSButtonType type;
    IOSControl* control; // may be null
    const IOSItem* item; // may be null
    int pulse = 0; // frames left
    bool lessonLock = false;

    bool shownEnabled = false, shownToggle = false, shownVisible = false, shownLock = false;
    int shownValue = 0, shownFlash = 0;
};

class ButtonRegistry {
public:
    // A second button of the same name is ignored.
    void Button_Command(std::string_view name, IOSControl* control, const IOSItem* item = nullptr);
    void Button_Dialog(
        std::string_view name, int number, IOSControl* control = nullptr, const IOSItem* item = nullptr);
    void Button_Toggle(std::string_view name, IOSControl* control, const IOSItem* item = nullptr);
    void Button_Flash(std::string_view name, IOSControl* control, const IOSItem* item = nullptr);
    void Button_Multi(std::string_view name, IOSControl* control, int number, const IOSItem* item = nullptr);
    void Button_Multi(std::string_view name, IOSControl* control, const IOSItem* item = nullptr);
    void Button_Multi_Toggle(
        std::string_view name, IOSControl* control, int number, const IOSItem* item = nullptr);
    void Button_Multi_Toggle(std::string_view name, IOSControl* control, const IOSItem* item = nullptr);
    void Button_Keyboard(
        std::string_view name, int number, IOSControl* control, const IOSItem* item = nullptr);

    void Sort();
    void Clear();
    void UpdateButtons();

    IOSButton* Find(std::string_view name);
    std::vector<IOSButton>& All() { return buttons; }

private:
    void Add(const char* operation, std::string_view name, IOSButtonType type, int number,
        IOSControl* control, const IOSItem* item);

    std::vector<IOSButton> buttons;
    bool hasWarned = false; // of too many buttons
};
