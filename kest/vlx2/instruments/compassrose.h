// Draws a compass rose, for modules of other aircraft: none here calls it. Ticks are five degrees apart.
#pragma once

struct VLXcompassRoseSpec {
    int style = 1; // 1 to 7, by the table of styles in compassrose.cpp
    double centreX = 0, centreY = 0, radius = 0;
    int arcWidth = 360; // the degrees that are shown, round the top
    int pen = 0;
    double longTick = 0, shortTick = 0;
    double textSize = 0;
};

void VLXcompassRose(const VLXcompassRoseSpec& rose, double heading);
void VLXsetCompassRoseLabels(bool on);
