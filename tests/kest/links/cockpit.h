// The trainer's own cockpit and aircraft over its starter database, flown with mouse and keyboard. The test
// stands in for the instructor and the flight display.
#pragma once

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/shwpfd.h"
#include "kest/components/tables/lfitable.h"
#include "kest/links/control/controlhead.h"
#include "kest/links/panels/controlpanel.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/windows/vare/core/cibs.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/models/aero/csaero.h"
#include "kest/models/aero/csenv.h"
#include "kest/models/aero/cslfi.h"
#include "kest/navdb/loadall.h"
#include "tests/kest/modules.h"
#include "tests/platform/user/stage.h"
#include "tests/programfolder.h"

#include <cmath>
#include <utility>

class FlyingCockpit : public ModuleTest {
protected:
    FlyingCockpit()
        : optionsBefore(OptionsDat)
    {
        Layer::StopClock();
        Layer::TakeShownBoxes();
        EXPECT_EQ(OptionsDat.LoadPath(PROGRAM_FOLDER "/data/options.dat"), 0);
        OptionsDat.Set("DIRECTORY", "PATH_IBS", ListedFolder("/data/panels").c_str());
        LFIsetSearchPath(ListedFolder("/data/aircraft").c_str());
        EXPECT_TRUE(NDBloadAll(PROGRAM_FOLDER "/data/navdb"));

        app.mainWindow = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 1280, 960 });
        app.windowWidth = 1280;
        app.windowHeight = 960;

        SharedData.GAPP = &app;
        SharedData.GIOS = &instructor;
        SharedData.GSHWPFD = &display;
        SharedData.GIBS = &panels.published;
        SharedData.GSAERO = &aircraft.published;
        SharedData.GSENV = &environment.published;
        SharedData.GSHWCONTROL = &head.published;
        SharedData.GRTX = &CRtx::initRunning;
        display.autopilotDiscretes[noAltitudeCapture] = true;
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
        Frames(3);
    }

    ~FlyingCockpit() override
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        DestroyWindow(app.mainWindow);
        NDBfreeAll();
        LFIfreeSearchPath();
        OptionsDat = optionsBefore;
    }

    void Frames(int count)
    {
        for (int i = 0; i < count; i++) {
            Layer::Advance(100);
            Step(1);
        }
    }

    // The same without anybody at the panels.
    static void Fly(double seconds) { Step(int(std::lround(seconds * 10))); }

    // The middle of a hotspot or an edit, on the screen.
    POINT Place(const char* item)
    {
        RECT place {};
        if (HWND edit = IBISgetEditWindow("CONTROL", item))
            GetWindowRect(edit, &place);
        else
            IBISgetHotspotRectByName("CONTROL", item, &place);
        return { (place.left + place.right) / 2, (place.top + place.bottom) / 2 };
    }

    void Click(const char* item)
    {
        const POINT place = Place(item);
        Layer::Click(place.x, place.y);
        Frames(3);
    }

    void SelectWaypoint(int row)
    {
        HWND list = IBISfindList("CONTROL", "Waypoints")->window;
        RECT place;
        SendMessageA(list, LB_GETITEMRECT, WPARAM(row), reinterpret_cast<LPARAM>(&place));
        MapWindowPoints(list, nullptr, reinterpret_cast<POINT*>(&place), 2);
        Layer::Click(place.left + 20, (place.top + place.bottom) / 2);
        Frames(1);
    }

    void AddWaypoint(const char* identifier)
    {
        Click("NewWaypoint");
        Layer::TypeText(identifier);
        Click("AddWaypoint");
    }

    std::string Typed(const char* edit)
    {
        char text[50] = "";
        IBISgetEditText("CONTROL", edit, sizeof text, text);
        return text;
    }

    // "    KLVK,(A) ALTAM"
    std::string Waypoints()
    {
        HWND list = IBISfindList("CONTROL", "Waypoints")->window;
        std::string lines;
        for (int i = 0; i < SendMessageA(list, LB_GETCOUNT, 0, 0); i++)
            lines += (i ? "," : "") + ListItemText(list, i);
        return lines;
    }

    const FlightPlanRoute& Route() const { return head.published.flightPlan.Head()->GetRouteHeader(); }

    const FlightPlanWaypoint& Planned(int index) const
    {
        const FlightPlanNode* node = head.published.flightPlan.Head();
        for (int i = 0; i <= index; i++)
            node = node->Next();
        return node->GetWaypoint();
    }

    // The control head begins anew, with these lines as its only options.
    void StartWithOptions(const std::string& lines)
    {
        const COptionFile usual = std::exchange(OptionsDat, COptionFile("options.dat"));
        OptionsDat.Parse("[SHW_CONTROL]\n" + lines);
        CRtx::initRunning = true;
        head.PreRun();
        head.Run(RtxMode::Initialise, 0.1);
        CRtx::initRunning = false;
        OptionsDat = usual;
    }

    void CaptureAltitude()
    {
        display.headingError = 0;
        display.autopilotDiscretes[noAltitudeCapture] = false;
        Fly(0.1);
        display.autopilotDiscretes[noAltitudeCapture] = true;
    }

    // Level flight from the home field.
    void StartInTheAir(double heading = 0)
    {
        instructor.reposition = true;
        instructor.repositionAltitude = 4000;
        instructor.repositionSpeed = 120;
        instructor.repositionHeading = heading;
        Frames(1);
        instructor.reposition = false;
        Frames(1);
    }

    const EnvOutput& env = environment.published;
    const AeroOutput& aero = aircraft.published;

    COptionFile optionsBefore;
    AppInterface app;
    IOSInterface instructor;
    PfdLinkBlock display;
    CIO_CONTROL channel;
    CIBS panels { "CIBS@test" };
    CSLFI tables { "CSLFI@test" };
    CSAERO aircraft { "CSAERO@test" };
    CSENV environment { "CSENV@test" };
    CSHWCONTROL head { "CSHWCONTROL@test", channel };
    CPANEL_CONTROL panel { channel };
};
