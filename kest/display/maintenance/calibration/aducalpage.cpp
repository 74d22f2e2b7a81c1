#include "kest/display/maintenance/calibration/aducalpage.h"

#include "kest/display/maintenance/pages/actionkey.h"

#include <algorithm>

AduAltitudeView aduAltitudeView;
AduPitotView aduPitotView;
AduCalPage aduCalPage;

static AduCalProcedure& procedure = aduCalProcedure;

static bool IsUnfinished() { return !procedure.IsComplete(); }
static bool IsPassThrough() { return procedure.IsComplete() && !procedure.IsPending(); }
static bool IsBetweenPasses() { return IsPassThrough() && !procedure.IsPitotPass(); }

constexpr Edges smaller { 10, 0, 5, 5 }; // the rows need the room
static ActionKey aduCalibrateKey(
    { 'D', "Calibrate", "", [] { procedure.Calibrate(); }, IsUnfinished, smaller });
static ActionKey aduRedoKey({ 'C', "Redo", "Previous", [] { procedure.StepBack(); }, IsUnfinished, smaller });
static ActionKey aduNextCalKey(
    { 'A', "Next Cal", "", [] { procedure.NextCal(); }, IsBetweenPasses, smaller });

void AduCalPage::AddKeys()
{
    AddKey(aduCalibrateKey);
    AddKey(aduNextCalKey);
    AddKey(aduRedoKey);
    procedure.ResetResults();
}

// The points that are through, and the next one.
static int RowCount() { return std::min(procedure.GetCompleted() + 1, procedure.GetPointCount()); }

static void MarkRow(StepList& list, int point, AduCalProcedure::Result result)
{
    bool isThrough = point < procedure.GetCompleted();
    if (!isThrough && procedure.IsIniting())
        list.Mark("Initing...");
    else if (!isThrough && procedure.IsPending())
        list.Mark("Standby...");
    else if (isThrough && result == AduCalProcedure::pointDone)
        list.Mark("Done");
    else if (isThrough && result == AduCalProcedure::ackFailed)
        list.Mark("Ack Failed", Color::Red);
    else if (isThrough && result == AduCalProcedure::initFailed)
        list.Mark("Init Failed", Color::Red);
}

static void ConcludeUnfinished(StepList& list)
{
    if (procedure.IsFinishing() && !procedure.IsPending())
        list.Conclude("Finishing... ", Color::Yellow);
    else if (procedure.IsFailed())
        list.Conclude("ADU Cal Failed: Return to PFD.", Color::Red);
}

void AduAltitudeView::Draw()
{
    constexpr int rowsOnPage = 15;
    StepList list(grid, "ADU Altitude Calibration");
    list.Scroll(procedure.GetIndex() - rowsOnPage);
    for (int point = 0; point < RowCount(); point++) {
        list.Add(
            PageLine("Change altitude to %03d FT, then press Calibrate.", procedure.GetAltitudePoint(point)));
        MarkRow(list, point, procedure.GetAltitudeResult(point));
    }
    if (!IsPassThrough())
        return ConcludeUnfinished(list);
    list.Conclude("ADU Altitude Cal Complete: Press Next Cal Button.");
    list.Remark(15, "Pressing 'Back To PFD' will cause you to lose your changes.");
}

void AduPitotView::Draw()
{
    StepList list(grid, "ADU Pitot Calibration");
    for (int point = 0; point < RowCount(); point++) {
        list.Add(PageLine(
            "Change pressure to %03.2f mB, then press Calibrate.", procedure.GetPitotPoint(point) / 100.0));
        MarkRow(list, point, procedure.GetPitotResult(point));
    }
    if (!IsPassThrough())
        return ConcludeUnfinished(list);
    list.Conclude("ADU Cal Complete: Return to PFD.");
}
