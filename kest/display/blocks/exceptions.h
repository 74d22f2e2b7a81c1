// What the clients of the data blocks throw in place of a value that they can't give.
#pragma once

namespace Bel::Client {

struct Exception {
    virtual ~Exception() = default;
    // Where it was caught, as "in ADIBall::Draw"; some name another place. This build keeps no record of it.
    virtual void AddContext(const char*) const { }
};

struct Timeout : Exception { }; // the block is stale
struct Unsupported : Exception { }; // the source never gives the value

struct BadADC : Exception { };
struct BadAirspeedTrend : BadADC { };
struct BadAltitude : BadADC { };
struct BadAltitudeRate : BadADC { };
struct BadBaroCorrectedAlt : BadADC { };
struct BadIndicatedAirspeed : BadADC { };
struct BadTotalTemp : BadADC { };
struct BadTrueAirspeed : BadADC { };

struct BadAHRS : Exception { };
struct BadLateralAcceleration : BadAHRS { };
struct BadMagHeading : BadAHRS { };
struct BadPitch : BadAHRS { };
struct BadRoll : BadAHRS { };
struct BadTurnRate : BadAHRS { };

struct BadFlightDirector : Exception { };
struct BadDisplayFlightDirector : BadFlightDirector { };
struct BadFDAnnuciator : BadFlightDirector { };
struct BadPitchCommand : BadFlightDirector { };
struct BadRollCommand : BadFlightDirector { };

struct BadGPSNav : Exception { };
struct BadFmsAnn : BadGPSNav { };
struct BadNextWpt : BadGPSNav { };
struct BadWrd261Ann : BadGPSNav { };

struct BadGPSPosition : Exception { };
struct BadGPSGroundSpeed : BadGPSPosition { };
struct BadGPSGroundTrack : BadGPSPosition { };
struct BadGPSLat : BadGPSPosition { };
struct BadGPSLon : BadGPSPosition { };
struct BadGPSVariation : BadGPSPosition { };

struct BadHsi : Exception { };
struct BadBackCourse : BadHsi { };
struct BadDeviation : BadHsi { };
struct BadSource : BadHsi { };

struct BadVHFNav : Exception { };
struct BadNavAid : BadVHFNav { };
struct BadVHFFlags : BadVHFNav { };

struct BadAdfBrg : Exception { };
struct BadAdfFreq : Exception { };
struct BadAltimeter : Exception { };
struct BadCountdown : Exception { };
struct BadDmeDistance : Exception { };
struct BadDmeFreq : Exception { };
struct BadFltDrtPitch : Exception { }; // of the KFC autopilot, like the next three
struct BadFltDrtRoll : Exception { };
struct BadKfcPitchDis : Exception { };
struct BadKfcRollDis : Exception { };
struct BadRAData : Exception { };
struct BadTcBrg : Exception { };
struct BadTcDis : Exception { };
struct BadTcFreq : Exception { };
struct BadTcTTS : Exception { };

}
