// Runways: the one to take off from, the one to land on, and an approach to it.
#pragma once

#include "kest/ios/core/stationpart.h"

struct NdbAirport;
struct NdbRunway;

enum RunwayResult : int { runwayUndecided, runwayChosen, runwayCancelled };

class RunwayEntry : StationPart {
public:
    using StationPart::StationPart;

    int RunwayListDialog(int mode); // gives the result
    bool LandingRunwayDialog(int mode); // asks for the airport, then opens the list
    void FollowLandingRunwayList(); // while the pages are closed
    void UpdateApproachReposition();

    void LoadRunways(Text panel, Text list, std::string_view airport); // the list may be left out
    const NdbRunway* FindRunway(Text ident, const NdbAirport* airport = nullptr) const;

    RunwayResult result = runwayUndecided;
    bool approachFieldsFilled = false;

private:
    struct Runway {
        std::string airport, ident;
        float latitude, longitude, heading, elevation, trueCourse;
    };

    void OpenList();
    void AskToReturnToRunway();
    int TakeListAnswer();
    void AcceptChoice();
    void CloseList();
    const Runway* Listed(Text ident) const;
    void PublishLandingRunway(const Runway& runway);
    void MoveTo(const Runway& runway);

    void OpenAirportEntry();
    bool AcceptAirport(VARE_PANEL& dialog);

    std::vector<Runway> runways; // of the airport loaded last
    std::string departureRunway;
};
