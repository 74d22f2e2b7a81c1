#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"
#include "kest/navdb/lookups.h"

static void Read(NdbTextFile& line, NdbMarker& marker, const NdbAirport& airport)
{
    line.Text(marker.name);
    line.Position(marker.latitude, marker.longitude);
    marker.kind = line.Letter();
    if (strlen(marker.name) > 2)
        marker.runway = NDBairportRunway(airport, ("RW" + std::string(marker.name + 2)).c_str());
}

static NdbLoaded ReadMarkers(NdbTextFile& file)
{
    ndb.markerGroups.clear();
    while (int(ndb.markerGroups.size()) < file.count && file.NextRecord()) {
        NdbAirport* airport = file.Name().Airport();
        if (!airport) {
            file.PassLinesBelow();
            continue;
        }
        NdbMarkerGroup group { airport, file.MakeArray<NdbMarker>(file.Integer()) };
        for (NdbMarker& marker : group.markers) {
            if (!file.NextLineBelow())
                break;
            Read(file, marker, *airport);
        }
        ndb.markerGroups.push_back(std::move(group));
    }
    return file.Result();
}

static const NdbFileKind markers = {
    .type = 'M',
    .tag = "@MKR",
    .wrongTag = "Error: invalid Marker header file",
    .wrongForm = "Error: invalid Marker header file",
    .noMemory = { "ERROR: Not enough memory for markers Data Base." },
    .endedEarly = { "Warning: reached end of file before all Markers read" },
    .whenEndedEarly = ndbFailed,
    .strayLine = { "WARNING: encountered a fix record before a Co. Route header" },
    .missingLines = { "Warning: Could not find all the marker records" },
    .beginsGroup = [](NdbTextFile& line) { return line.Name().NamesAirport() && line.HasCountAt(0); },
    .readText = ReadMarkers,
};

NdbLoaded NDBloadMarkers(const char* fileName)
{
    return NDBloadFile(fileName, markers, NdbAbsence::IsSilent);
}
