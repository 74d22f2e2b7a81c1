// The geometry of tracks and turns. Angles in degrees, speeds in kt, distances in nm.
#pragma once

// Negative for a bank to the left; -1 without bank or without speed.
double TurnRadius(double bank, double speed);
