// Runways: the one to take off from, the one to land on, and an approach to it.
#pragma once

#include "kest/ios/core/stationpart.h"

#include <set>

struct NdbAirport;
struct NdbRunway;

constexpr auto takeOffFile = "rrwy.snp"; // in the temporary folder

enum RunwayResult : int { runwayUndecided, runwayChosen, runwayCancelled };

class RunwayEntry : StationPart<UsesPublished, UsesControls, UsesKeys, UsesCommand, AsksDisplay, AsksPages,
                        AsksDialogs, AsksQuickSetup, AsksStation> {
public:
    using StationPart::StationPart;

    int RunwayListDialog(DialogMode mode); // gives the result
    void OpenLandingList(const std::string& airport);
    void UpdateApproachReposition();
    void ReturnToRunway(); // to the moment of the take-off
    bool OffersRunways() const; // in flight the key leads back to the take-off instead
    void FollowSave(const std::string& path);
    void FollowRestore(const std::string& path);

    // The list may be left out. False without runways; an unknown airport changes nothing.
    bool LoadRunways(Text panel, Text list, std::string_view airport);
    const NdbRunway* FindRunway(Text ident, const NdbAirport* airport = nullptr) const;

    RunwayResult result = runwayUndecided;
    bool approachFieldsFilled = false;
    bool hasTakeOff = false; // takeOffFile holds this flight's

private:
    struct Runway {
        std::string airport, ident;
        float latitude, longitude, heading, elevation, trueCourse;
    };

    void OpenList();
    void ShowList(const std::string& title, const std::string& airport, Text selected);
    void AskToReturnToRunway();
    DialogMode TakeListAnswer();
    void AcceptChoice();
    void CloseList();
    const Runway* Listed(Text ident) const;
    void PublishLandingRunway(const Runway& runway);
    void MoveTo(const Runway& runway);

    std::vector<Runway> runways; // of the airport loaded last
    std::string departureRunway;
    std::set<std::string> sameFlight; // the snapshots saved since the take-off, in small letters
};
