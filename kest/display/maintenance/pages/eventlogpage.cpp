#include "kest/display/maintenance/pages/eventlogpage.h"

#include "kest/display/maintenance/pages/downloadkeys.h"
#include "kest/display/maintenance/pages/progressbar.h"
#include "kest/display/maintenance/setuptask.h"

EventLogPage eventLogPage;

constexpr float fontSize = 16;
constexpr float codeColumn = -20, dateColumn = -15, secondsColumn = 5, secondsEnd = 18;

void EventLogPage::AddKeys()
{
    SoftKey* const own[] = { &cancelKey, &fullKey, &twoHourKey, &downloadMethodKey, &clearEventsKey };
    for (SoftKey* key : own)
        AddKey(*key);
}

void EventLogPage::OnKey(int code, bool pressed, int steps)
{
    OnKnob(code, pressed, steps);
    MaintenancePage::OnKey(code, pressed, steps);
}

// Steps that would take the cursor off the page scroll the list.
void EventLogPage::OnKnob(int code, bool pressed, int steps)
{
    if (code == BezelCode::rightPush && pressed)
        ResetView();
    if (!BezelCode::IsRightTurn(code))
        return;
    int wanted = cursor - steps;
    cursor = std::clamp(wanted, 0, rowCount - 1);
    scrollOffset = std::max(scrollOffset + wanted - cursor, 0);
}

void EventLogPage::ResetView()
{
    log.reset();
    openDelay.Reset();
    scrollOffset = shownCount = visibleCount = 0;
}

void EventLogPage::OpenWhenDue()
{
    if (!openDelay.Update(true))
        return;
    log = eventsLog.Open("r");
    scrollOffset = 0;
    cachedOffset = rowCount; // differs from scrollOffset, so the next drawing reads the log
}

void EventLogPage::RefreshCache()
{
    if (cachedOffset == scrollOffset)
        return;
    int totalCount = visibleCount = log->CountRecords();
    scrollOffset = std::min(scrollOffset, totalCount - rowCount);
    log->Seek(scrollOffset + rowCount, RecordFile::fromEnd);

    shownCount = 0;
    for (int i = 0; i < rowCount; i++) {
        if (log->Read(&rows[shownCount], 1) != 1)
            continue;
        if (rows[shownCount++].code == EventRecord::logCleared) {
            shownCount = 0;
            visibleCount = totalCount - int(log->GetSize());
        }
    }
    cachedOffset = scrollOffset = std::min(scrollOffset, visibleCount - rowCount);
}

static void DrawDownloadStatus(const PageGrid& grid, float y)
{
    constexpr ProgressBar progressBar { .top = -100, .left = -250, .right = 250, .bottom = -114 };
    const DownloadDataClient& download
        = downloadMethodKey.UsesArincPath() ? setupTask.arincDownloadClient : setupTask.serialDownloadClient;
    PageText text = PageText::Regular(fontSize);
    float x = codeColumn * grid.column;

    if (download.GetState() == DownloadState::neverStarted) {
        text.Write(x, y, "Press Download-2hr or Download-Full to start");
        text.Write(x, y - grid.row, "download once ready");
    } else if (download.GetState() == DownloadState::idle) {
        text.Write(x, y, "Download Completed.");
    } else {
        int seconds = download.GetSecondsRemaining();
        text.Write(x, y,
            PageLine("Download Started. Expected: %d h %02d m %02d s", seconds / 3600, seconds % 3600 / 60,
                seconds % 60));
        GraphicsContext barContext;
        barContext.ResetTransform();
        barContext.Translate(400, 280);
        progressBar.Draw(download.GetPercent(), barContext);
    }
}

void EventLogPage::DrawContents()
{
    if (log)
        RefreshCache();
    else
        OpenWhenDue();

    PageGrid grid = PageGrid::For(fontSize, 1.1f).InWholeUnits();
    float top = DrawHeading("Event Log Page");
    PageText::Bold(fontSize).Centre(0, top - 2 * grid.row, "Use the Right Knob to control the scroll bar");
    PageText headings = PageText::Regular(fontSize);
    headings.Write(codeColumn * grid.column, top - 4 * grid.row, "Code", Color::Yellow);
    headings.Write(dateColumn * grid.column, top - 4 * grid.row, "UTC", Color::Yellow);
    headings.Write(secondsColumn * grid.column, top - 4 * grid.row, "System Time(sec)", Color::Yellow);

    DrawList();
    DrawRows(grid, top - 6 * grid.row);
    DrawDownloadStatus(grid, top - 21 * grid.row);
}

static ShortText DateAndTime(const EventRecord& event)
{
    constexpr const char* months[]
        = { "Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec" };
    if (event.date.month < 1 || event.date.month > 12)
        return ShortText("Not Available");
    return ShortText("%02d %3s %02d %02d:%02d:%02d", event.date.day, months[event.date.month - 1],
        event.date.year % 100, event.time.hour, event.time.minute, event.time.second);
}

void EventLogPage::DrawRows(const PageGrid& grid, float top)
{
    PageText text = PageText::Regular(fontSize);
    for (int i = 0; i < shownCount; i++) {
        float y = top - i * grid.row;
        text.Write(codeColumn * grid.column, y, ShortText("%d", rows[i].code), Color::Yellow);
        text.Write(dateColumn * grid.column, y, DateAndTime(rows[i]), Color::Yellow);
        text.Write(secondsEnd * grid.column, y, ShortText("%10.2f", rows[i].milliseconds / 1000.0),
            Color::Yellow, TextRenderer::Right);
    }
}

static void DrawThumb(GraphicsContext& context, const Edges& track, float share)
{
    float middle = track.bottom + share * track.Height();
    const Edges thumb
        = { track.left, track.right, std::max(middle - 5, track.bottom), std::min(middle + 5, track.top) };
    context.SetColor(Color::DarkGray);
    context.FillRect(thumb);
    context.SetColor(Color::Black);
    DrawPath(
        context, { { thumb.left, thumb.bottom }, { thumb.right, thumb.bottom }, { thumb.right, thumb.top } });
    context.SetColor(Color::White);
    DrawPath(
        context, { { thumb.left, thumb.bottom }, { thumb.left, thumb.top }, { thumb.right, thumb.top } });
}

void EventLogPage::DrawList()
{
    constexpr Edges list { -250, 230, -38, 110 }, track { 230, 240, -38, 110 };
    float line = PageGrid::For(fontSize, 1).row;
    GraphicsContext context;
    context.ResetTransform();
    context.Translate(400, 267.05f + 6 * line);

    context.SetColor(Color::DarkGray);
    context.FillRect(list);
    context.SetColor(Color::White);
    DrawOutline(context, list);
    context.SetColor(Color::Black);
    DrawPath(context,
        { { list.left + 1, list.bottom }, { list.left + 1, list.top - 1 }, { list.right, list.top - 1 } });

    float y = list.bottom + (line + 1) * (cursor + 0.3f);
    context.SetColor(Color::Navy);
    context.FillRect({ list.left + 2, list.right, y, y + line });

    context.SetColor(Color::Gray);
    context.FillRect(track);
    context.SetColor(Color::White);
    DrawOutline(context, track);
    if (visibleCount > rowCount)
        DrawThumb(context, track, float(scrollOffset) / visibleCount);
}
