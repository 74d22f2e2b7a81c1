#include "kest/main/core/snapchannels.h"

#include <algorithm>

void SnapRecord(SnapFields& fields, CIO_CONTROL& channel)
{
    fields(channel.clearAllPressed, channel.deletePressed, channel.flyNavSource, channel.repositionPressed,
        channel.setActivePressed);
    fields(channel.typedFrequency, channel.sliderSpeed);
    fields(channel.selectedIndex, channel.frequencySteps, channel.speedSteps);
    fields.Text(channel.newWaypoint, 12);
    double highest = channel.speedMaximum, lowest = channel.speedMinimum;
    fields(highest, lowest); // read, but not used: the numbers beside the slider are this station's
    fields.Text(channel.frequencyText, 8);
    fields.Text(channel.speedText, 5);
    for (std::string& line : channel.listLines)
        fields.Text(line, 12);
    channel.selectedIndex = std::clamp<int32_t>(channel.selectedIndex, -1, channel.listLines.size() - 1);
}

// The bezel's keys stand row by row from the top, each left one before its right one.
template <size_t Keys> static void SnapBezel(SnapFields& fields, BezelChannel<Keys>& channel)
{
    fields(channel.bright, channel.dim);
    for (size_t row = 0; row < Keys / 2; row++)
        fields(channel.keys[row], channel.keys[row + Keys / 2]);
    fields(channel.leftKnobPushed, channel.rightKnobPushed);
    fields.Handle(channel.displayWindow);
    fields(channel.leftKnob, channel.rightKnob);
}

void SnapRecord(SnapFields& fields, CIO_MFD& channel)
{
    SnapBezel(fields, channel);
    fields(channel.displayScale);
}

void SnapRecord(SnapFields& fields, CIO_PFD& channel)
{
    SnapBezel(fields, channel);
    fields(channel.blank, channel.displayScale);
}
