// Where the modules find each other's published blocks. PreRun copies what its module needs:
//     onGround = SharedData.GSENV->onGround;
#pragma once

#include <atomic>

struct AdcBlock;
struct AeroOutput;
struct AhrsBlock;
struct AppInterface;
struct CIBSInterface;
struct ControlHeadBlock;
struct EnvOutput;
struct IOSInterface;
struct LayoutEditorInterface;
struct LessonInterface;
struct MfdLinkBlock;
struct NdbInterface;
struct PfdLinkBlock;
struct PitotBlock;
struct ScreenSelectorInterface;
struct SlfiInterface;
struct SnapInterface;
struct VhfBlock;
struct XmRadioBlock;

// Each entry begins at an idle block that asks for nothing. The program points it at the module's own; a test
// does the same with the blocks that matter to it. Readers answer requests in the blocks that aren't const.
struct SharedDataTable {
    const std::atomic<bool>* GRTX; // the modules are being initialised: PreRun reads the options then
    AppInterface* GAPP;
    LessonInterface* GLPN;
    const CIBSInterface* GIBS;
    const ScreenSelectorInterface* GSCREENSELECTOR;
    const LayoutEditorInterface* GLAYOUT;
    const SnapInterface* GSNAP;
    IOSInterface* GIOS;
    const NdbInterface* GNDB;
    const SlfiInterface* GSLFI;
    const AeroOutput* GSAERO;
    const EnvOutput* GSENV;
    const PitotBlock* GSNVPITOT;
    const AdcBlock* GSNVADC;
    const AhrsBlock* GSNVAHRS;
    const VhfBlock* GSNVVHF;
    const XmRadioBlock* GSXMRADIO;
    const ControlHeadBlock* GSHWCONTROL;
    const PfdLinkBlock* GSHWPFD;
    MfdLinkBlock* GSHWMFD;
};

extern SharedDataTable SharedData;
