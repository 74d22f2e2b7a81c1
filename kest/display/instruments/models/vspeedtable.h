// The characteristic airspeeds of the aircraft, in knots. One that the model does not have is 0.
#pragma once

class VSpeedTable {
public:
    enum Index : int { // modules of other aircraft know these numbers
        bestGlide = 8,
        slowestGlide = 9,
        flapsExtended = 11, // top of the white band
        triangle = 12,
        minimumControl = 15,
        maximumOperating = 17,
        neverExceed = 19,
        normalOperating = 20, // top of the green band
        stallClean = 23, // foot of the green band
        stallLanding = 25, // foot of the white band
        bestAngle = 27,
        bestAngleOneEngine = 28,
        bestRate = 29,
        bestRateOneEngine = 30,
        bestAngleGain = 31, // kt per foot of altitude
        bestRateLoss = 32,
        count
    };

    static void Fill(); // for the setup's make and model
    static double Get(int index);
};
