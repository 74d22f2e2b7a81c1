#include "kest/ios/core/buttons.h"

#include "kest/blocks/ios.h"
#include "kest/components/print.h"
#include "kest/components/warning.h"

using enum IOSButtonType;

IOSButton::IOSButton(
    std::string_view name, IOSButtonType type, int number, IOSControl* control, const IOSItem* item)
    : name(name)
    , number(number)
    , type(type)
    , control(control)
    , item(item)
{
    if (!control)
        return;
    control->SetType(type);
    control->SetName(this->name);
    shownEnabled = !control->IsEnabled(); // so that the first update applies both
    shownVisible = !control->IsVisible();
}

int IOSButton::Click(int pulseFrames)
{
    if (type == Command || type == Multi)
        pulse = pulseFrames;
    if (control) {
        control->Press();
        if (type == Toggle || type == Flash || type == Multi_Toggle)
            control->SetState(control->GetState() == 0);
    }
    return type == Toggle || type == Flash ? 0 : number;
}

void IOSButton::SetLessonLock(bool isLocked)
{
    if (lessonLock && !isLocked) {
        shownLock = false;
        if (control)
            shownEnabled = !control->IsEnabled(); // its own look comes back
        else
            Act(hotspotRelease);
    }
    lessonLock = isLocked;
}

void IOSButton::Act(HotspotAction action) const
{
    IBIShotspotAction("", name, action, control ? control->GetValue() : 0, control ? control->GetFlash() : 0);
}

void IOSButton::Update()
{
    if (FollowItem())
        return;
    if (type == Command || type == Multi)
        RunPulse();
    if (control) {
        if (type == Multi || type == Multi_Toggle)
            FollowFaces();
        if (type == Flash)
            FollowToggle();
        FollowVisibility();
    }
    if (!control || control->IsVisible())
        FollowEnabled();
    if (control)
        control->AgePress();
}

bool IOSButton::FollowItem()
{
    if (item && !item->visible && shownVisible) {
        IBISshowHotspot(control ? control->GetPanel() : "", name, true);
        shownVisible = false;
    } else if (item && !item->enable && shownEnabled) {
        shownEnabled = false;
    } else {
        return false;
    }
    Act(hotspotHold);
    return true;
}

void IOSButton::RunPulse()
{
    if (control)
        control->SetState(pulse != 0);
    pulse = std::max(pulse - 1, 0);
}

void IOSButton::FollowToggle()
{
    if (control->IsOn() == shownToggle)
        return;
    Act(control->IsOn() ? hotspotBlink : hotspotStopBlinking);
    shownToggle = control->IsOn();
    shownLock = false; // blinking has drawn it released
}

void IOSButton::FollowFaces()
{
    if (control->GetFlash() != shownFlash) {
        Act(control->GetFlash() ? hotspotBlink : hotspotStopBlinking);
        if (!control->GetFlash() && type == Multi_Toggle)
            Act(hotspotShowFace);
        shownFlash = control->GetFlash();
        shownLock = false;
    }
    if (control->GetValue() == shownValue)
        return;
    Act(hotspotShowFace);
    shownValue = control->GetValue();
    if (control->IsEnabled() && !lessonLock) {
        Act(hotspotRelease);
        return;
    }
    if (!lessonLock)
        Act(hotspotStopBlinking);
    Act(hotspotShowFace);
    Act(hotspotHold);
}

void IOSButton::FollowVisibility()
{
    if (control->IsVisible() == shownVisible)
        return;
    shownVisible = control->IsVisible();
    IBISshowHotspot(control->IsVisible() ? control->GetPanel() : "", name, !control->IsVisible());
    shownEnabled = !control->IsEnabled(); // showing has released it
    shownLock = false;
}

void IOSButton::FollowEnabled()
{
    if (lessonLock) {
        if (!shownLock)
            Act(hotspotHold);
        shownLock = true;
        return;
    }
    if (!control || control->IsEnabled() == shownEnabled)
        return;
    shownEnabled = control->IsEnabled();
    if (control->IsEnabled()) {
        shownValue = shownFlash = notShown;
        shownToggle = shownToggle && !control->IsOn(); // one that is on blinks again
        Act(hotspotRelease);
        return;
    }
    Act(hotspotStopBlinking);
    Act(hotspotShowFace);
    Act(hotspotHold);
}

void ButtonRegistry::Add(const char* operation, std::string_view name, IOSButtonType type, int number,
    IOSControl* control, const IOSItem* item)
{
    constexpr int mostButtons = 256;
    if (buttons.size() == mostButtons) {
        const std::string warning
            = Printed("IOS: %s(\"%s\"). Total number of buttons has reached maximum value of %d.\n",
                operation, std::string(name).c_str(), mostButtons);
        if (!hasWarned)
            MessageBoxA(MainWindowHandle, warning.c_str(), nullptr, MB_ICONWARNING);
        hasWarned = true;
        return;
    }
    if (Find(name))
        return;
    if (type == Flash && control && !control->GetFlash())
        control->SetFlash(1);
    buttons.emplace_back(name, type, number, control, item);
}

void ButtonRegistry::Button_Command(std::string_view name, IOSControl* control, const IOSItem* item)
{
    Add("Button_Command", name, Command, 0, control, item);
}

void ButtonRegistry::Button_Dialog(
    std::string_view name, int number, IOSControl* control, const IOSItem* item)
{
    Add("Button_Dialog", name, Dialog, number, control, item);
}

void ButtonRegistry::Button_Toggle(std::string_view name, IOSControl* control, const IOSItem* item)
{
    Add("Button_Toggle", name, Toggle, -1, control, item);
}

void ButtonRegistry::Button_Flash(std::string_view name, IOSControl* control, const IOSItem* item)
{
    Add("Button_Flash", name, Flash, -1, control, item);
}

void ButtonRegistry::Button_Multi(std::string_view name, IOSControl* control, int number, const IOSItem* item)
{
    Add("Button_Multi", name, Multi, number, control, item);
}

void ButtonRegistry::Button_Multi(std::string_view name, IOSControl* control, const IOSItem* item)
{
    Button_Multi(name, control, -1, item);
}

void ButtonRegistry::Button_Multi_Toggle(
    std::string_view name, IOSControl* control, int number, const IOSItem* item)
{
    Add("Button_Multi_Toggle", name, Multi_Toggle, number, control, item);
}

void ButtonRegistry::Button_Multi_Toggle(std::string_view name, IOSControl* control, const IOSItem* item)
{
    Button_Multi_Toggle(name, control, -1, item);
}

void ButtonRegistry::Button_Keyboard(
    std::string_view name, int number, IOSControl* control, const IOSItem* item)
{
    Add("Button_Keyboard", name, Keyboard, number, control, item);
}

void ButtonRegistry::Sort() { std::ranges::sort(buttons, ComesBefore, &IOSButton::name); }

void ButtonRegistry::Clear()
{
    buttons.clear();
    hasWarned = false;
}

void ButtonRegistry::UpdateButtons()
{
    for (IOSButton& button : buttons)
        button.Update();
}

IOSButton* ButtonRegistry::Find(std::string_view name) { return FindByName(buttons, name); }
