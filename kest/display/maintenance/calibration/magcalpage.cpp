#include "kest/display/maintenance/calibration/magcalpage.h"

#include "kest/display/maintenance/calibration/acknowledgement.h"
#include "kest/display/maintenance/pages/actionkey.h"
#include "kest/display/maintenance/setupports.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

#include <utility>

MagCalPage magCalPage;

constexpr uint8_t headingCommand = 49;

static bool HasHeadingsLeft() { return !magCalPage.IsDone(); }

static ActionKey calibrateHeadingKey(
    { 'A', "Calibrate", "Heading", [] { magCalPage.SendNextHeading(); }, HasHeadingsLeft });
static ActionKey redoPreviousKey({ 'B', "Redo", "Previous", [] { magCalPage.StepBack(); }, HasHeadingsLeft });

void MagCalPage::AddKeys()
{
    AddKey(calibrateHeadingKey);
    AddKey(redoPreviousKey);
    Layout();
}

void MagCalPage::Reset()
{
    failed.reset();
    sent = completed = 0;
    timer = 0;
    startPending = true;
}

// The unit takes longer over the first heading and the last.
void MagCalPage::SendNextHeading()
{
    enum Step : uint8_t { first = 1, between = 2, last = 3 };
    if (IsDone() || timer > 0)
        return;
    const struct {
        uint8_t sequence;
        Step step;
        int16_t heading, index;
    } command { ++sequence,
        sent == 0                      ? first
            : sent == headingCount - 1 ? last
                                       : between,
        int16_t(GetHeading(sent)), int16_t(sent) };
    setupPorts.SendTelegram(AttitudeProcessor, headingCommand, &command, sizeof command);
    sent++;
    timer = command.step == between ? 10 : 60;
}

void MagCalPage::StepBack()
{
    timer = 0;
    completed = sent = std::max(sent - 1, 0);
}

void MagCalPage::DrawContents()
{
    DrawHeadings();
    if (IsDone() && !IsPending() && !AnyFailed())
        StoreIdentifier();
    if (std::exchange(startPending, false)) {
        setupPorts.AnnounceCalibration();
        identifierStored = false;
    }
    if (timer > 0)
        AwaitAcknowledgement();
}

void MagCalPage::DrawHeadings()
{
    StepList list(grid, "Magnetometer Calibration");
    for (int i = 0; i <= completed && i < headingCount; i++) {
        list.Add(PageLine("Align to %03d° magnetic, then press Calibrate Heading.", GetHeading(i)));
        if (i < completed)
            list.Mark(IsFailed(i) ? "Failed" : "Done", IsFailed(i) ? Color::Red : Color::Yellow);
        else if (IsPending())
            list.Mark("Standby...");
    }
    if (IsDone() && !IsPending()) {
        list.Conclude(AnyFailed() ? "Mag Cal FAILED. Return to PFD." : "Mag Cal Complete: Return to PFD.");
        list.Remark(165, "Cycle Power.");
    }
}

// The identifier tells the reminder at start-up that this unit has been calibrated in this aircraft.
void MagCalPage::StoreIdentifier()
{
    auto identifier = TelegramDecoder::Instance().GetMagCalIdRecord().At<int32_t>(sizeof(TelegramHeader));
    if (identifier != 0 && !std::exchange(identifierStored, true))
        systemSetup.SetMagCalId(identifier);
}

void MagCalPage::AwaitAcknowledgement()
{
    auto answer = Acknowledgement::Last();
    if (answer.id == headingCommand && answer.sequence == sequence) {
        timer = 0;
        completed++;
    } else if ((timer -= setupTask.GetTick()) <= 0) {
        failed[completed++] = true;
    }
}
