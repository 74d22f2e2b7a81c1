#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"

static void Read(NdbTextFile& line, NdbCompanyRoute& route)
{
    line.Text(route.name);
    route.origin = line.Reference().Airport();
    route.destination = line.Reference().Airport();
    route.costIndex = line.Integer();
    route.legs = line.MakeArray<NdbRouteLeg>(line.Integer());
    route.cruiseAltitude = line.OptionalNumber(noAltitude);
    for (NdbRouteLeg& leg : route.legs) {
        if (!line.NextLineBelow())
            return;
        leg.viaKind = line.Letter();
        line.Text(leg.via);
        leg.toKind = line.Letter();
        line.Text(leg.to);
        line.Text(leg.runway);
    }
}

static void Read(NdbBinaryFile& file, NdbCompanyRoute& route)
{
    constexpr size_t legSize = 24;
    file.Text(route.name, 11);
    route.origin = file.Reference(8).Airport();
    route.destination = file.Reference(8).Airport();
    route.costIndex = file.Int16();
    int legs = uint16_t(file.Int16());
    route.legs = file.MakeArray<NdbRouteLeg>(legs);
    for (NdbRouteLeg& leg : route.legs) {
        if (!file.Holds(legSize))
            return;
        leg.viaKind = file.Letter();
        file.Text(leg.via, 8);
        leg.toKind = file.Letter();
        file.Text(leg.to, 8);
        file.Text(leg.runway, 6);
    }
}

template <typename File> static NdbLoaded ReadRoutes(File& file)
{
    ndb.companyRoutes = file.template MakeArray<NdbCompanyRoute>(file.count);
    for (NdbCompanyRoute& route : ndb.companyRoutes) {
        if (!file.NextRecord())
            break;
        route.type = 'C';
        Read(file, route);
    }
    return file.Result();
}

static const NdbFileKind routes = {
    .type = 'C',
    .tag = "@RTE",
    .wrongTag = "Error: invalid Co. Route header file",
    .wrongForm = "Error: invalid Co. Route header file",
    .noMemory = { "ERROR: Not enough memory for Co. Route Data Base." },
    .endedEarly = { "Warning: reached end of file before all Co. Route's read" },
    .endedInGroup = { "Warning: reached end of file before all Co. Routes read" },
    .whenEndedEarly = ndbFailed,
    .strayLine = { "WARNING: encountered a fix record before a Co. Route header" },
    .missingLines = { "Warning: Could not find all the Co. Route records" },
    .beginsGroup = [](NdbTextFile& line) { return line.HasCountAt(8); },
    .readText = ReadRoutes<NdbTextFile>,
    .readBinary = ReadRoutes<NdbBinaryFile>,
    .recordSize = 47,
};

NdbLoaded NDBloadCompanyRoutes(const char* fileName)
{
    return NDBloadFile(fileName, routes, NdbAbsence::IsReported);
}
