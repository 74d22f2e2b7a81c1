// Every module of the simulation, in the order in which they are initialised, run and shut down.
// Snapshots find their blocks by the names given here.
#include "kest/components/guidance/guidancelaws.h"
#include "kest/ios/core/cios.h"
#include "kest/layout/editor/clayout.h"
#include "kest/layout/selector/cscreenselector.h"
#include "kest/lessons/player/clpn.h"
#include "kest/links/control/controlhead.h"
#include "kest/links/mfd/cshwmfd.h"
#include "kest/links/panels/bezel.h"
#include "kest/links/panels/controlpanel.h"
#include "kest/links/pfd/cshwpfd.h"
#include "kest/main/application.h"
#include "kest/main/core/csnapmodule.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snapchannels.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/snapshot/csnap.h"
#include "kest/main/snapshot/panellayout.h"
#include "kest/main/windows/vare/core/cibs.h"
#include "kest/models/aero/csaero.h"
#include "kest/models/aero/csenv.h"
#include "kest/models/aero/cslfi.h"
#include "kest/models/aero/perf.h"
#include "kest/models/sensors/csnvadc.h"
#include "kest/models/sensors/csnvahrs.h"
#include "kest/models/sensors/csnvpitot.h"
#include "kest/models/sensors/csnvvhf.h"
#include "kest/models/weather/csxmradio.h"
#include "kest/navdb/cndb.h"

static CRtx executive;
CApplication application;

static CLPN cLPN("CLPN@cLPN");
static CIBS cIBS("CIBS@cIBS");
static CSCREENSELECTOR cSCREENSELECTOR("CSCREENSELECTOR@cSCREENSELECTOR");
static CLAYOUT cLAYOUT("CLAYOUT@cLAYOUT");
static CSNAP cSNAP("CSNAP@cSNAP");
static CIOS cIOS("CIOS@cIOS");
static CNDB cNDB("CNDB@cNDB");
static CSLFI cSLFI("CSLFI@cSLFI");
static CSAERO cSAERO("CSAERO@cSAERO");
static CSENV cSENV("CSENV@cSENV");
static CSNVPITOT cSNVPITOT1("CSNVPITOT@cSNVPITOT1");
static CSNVADC cSNVADC1("CSNVADC@cSNVADC1");
static CSNVAHRS cSNVAHRS1("CSNVAHRS@cSNVAHRS1");
static CSNVVHF cSNVVHF1("CSNVVHF@cSNVVHF1");
static CSXMRADIO cSXMRADIO("CSXMRADIO@cSXMRADIO");

static CSnapRecord<CIO_CONTROL> cioCONTROL("CIO_CONTROL@cioCONTROL");
static CSnapRecord<CIO_MFD> cioMFD("CIO_MFD@cioMFD");
static CSnapRecord<CIO_PFD> cioPFD("CIO_PFD@cioPFD");

static CSHWCONTROL cSHWCONTROL("CSHWCONTROL@cSHWCONTROL", cioCONTROL);
static CSHWPFD cSHWPFD("CSHWPFD@cSHWPFD", cioPFD);
static CSHWMFD cSHWMFD("CSHWMFD@cSHWMFD", cioMFD);
static CPANEL_CONTROL panelCONTROL(cioCONTROL);
static CPANEL_MFD panelMFD(cioMFD);
static CPANEL_PFD panelPFD(cioPFD);

// What lessons may watch. Their catalogue says, by these names, which of them an author may choose and set.
static const SimulationVariable lessonVariables[] = {
    Variable("cas", cSAERO.published.cas),
    Variable("tas", cSAERO.published.tas),
    Variable("groundSpeed", cSAERO.published.groundSpeed),
    Variable("verticalSpeed", cSAERO.published.verticalSpeed),
    Variable("magneticHeading", cSAERO.published.magneticHeading),
    Variable("pitch", cSAERO.published.pitch),
    Variable("bank", cSAERO.published.bank),
    Variable("altitude", cSENV.published.altitude),
    Variable("heightAboveGround", cSENV.published.heightAboveGround),
    Variable("latitude", cSENV.published.latitude),
    Variable("longitude", cSENV.published.longitude),
    Variable("onGround", cSENV.published.onGround),
    Variable("fuelWeight", cSENV.published.fuelWeight),
    Variable("windDirection", cSENV.published.windDirection),
    Variable("windSpeed", cSENV.published.windSpeed),
    Variable("receiverFrequency", cSNVVHF1.published.frequency),
    Variable("receiving", cSNVVHF1.published.receiving),
    { "ident", cSNVVHF1.published.ident, VariableType::Char, sizeof cSNVVHF1.published.ident },
    Variable("deviation", cSNVVHF1.published.deviation),
    Variable("gsDeviation", cSNVVHF1.published.gsDeviation),
    { "toFrom", &cSNVVHF1.published.toFrom, VariableType::Char },
    Variable("courseRest", cSNVVHF1.published.courseRestSeconds),
    Variable("dmeDistance", cSNVVHF1.published.dmeDistanceNm),
    Variable("lateralMode", cSHWCONTROL.published.lateralMode),
    Variable("verticalMode", cSHWCONTROL.published.verticalMode),
    Variable("navFrequency", cSHWCONTROL.published.navFrequency),
    Variable("speedTarget", cSHWCONTROL.published.speedTarget),
    Variable("flyNavSource", cioCONTROL.flyNavSource),
    Variable("surfaceWindDirection", cIOS.published.windDirection[0]),
    Variable("surfaceWindSpeed", cIOS.published.windSpeed[0]),
    Variable("upperWindAltitude", cIOS.published.windAltitude[1]),
    Variable("upperWindDirection", cIOS.published.windDirection[1]),
    Variable("upperWindSpeed", cIOS.published.windSpeed[1]),
};

// A forgotten entry is an error here.
#pragma GCC diagnostic error "-Wmissing-field-initializers"
static const bool isWired = [] {
    SharedData = {
        .GRTX = &CRtx::initRunning,
        .GAPP = &application.published,
        .GLPN = &cLPN.published,
        .GIBS = &cIBS.published,
        .GSCREENSELECTOR = &cSCREENSELECTOR.published,
        .GLAYOUT = &cLAYOUT.published,
        .GSNAP = &cSNAP.published,
        .GIOS = &cIOS.published,
        .GNDB = &cNDB.published,
        .GSLFI = &cSLFI.published,
        .GSAERO = &cSAERO.published,
        .GSENV = &cSENV.published,
        .GSNVPITOT = &cSNVPITOT1.published,
        .GSNVADC = &cSNVADC1.published,
        .GSNVAHRS = &cSNVAHRS1.published,
        .GSNVVHF = &cSNVVHF1.published,
        .GSXMRADIO = &cSXMRADIO.published,
        .GSHWCONTROL = &cSHWCONTROL.published,
        .GSHWPFD = &cSHWPFD.published,
        .GSHWMFD = &cSHWMFD.published,
    };
    cLPN.variables = lessonVariables;
    SnapGlobals = SnapPanelLayout;
    GuidanceEngineSetting = PerfEngineSetting;
    return true;
}();
