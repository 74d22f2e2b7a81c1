#include "kest/display/instruments/keys/entrybox.h"

#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/keys/bugkeys.h"
#include "kest/display/instruments/keys/selectorkeys.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"

BugEntryBox bugEntryBox;
NavMapEntryBox navMapEntryBox;

static GraphicsContext context;

void EntryBox::ResetContext()
{
    GraphicsContext::InitFonts();
    context.ResetTransform();
}

void EntryBox::Draw()
{
    float knobLeft = centreX - 15.2f, knobRight = centreX + 15.2f;
    context.SetColor(Color::White);
    cells::knob.Draw(context, { knobLeft, knobRight, 1.2f, 18.8f });
    turn->Draw(context, { knobLeft - 59, knobLeft, 1.5f, 18.5f });
    push->Draw(context, { knobRight, knobRight + 52, 1.5f, 18.5f });
}

void EntryBox::Show(const Cell& turning, const Cell& pushing)
{
    turn = &turning;
    push = &pushing;
    EntryBox::Draw();
}

static bool HasKnob(const SoftKey& key) { return key.IsActive() && key.IsVisible(); }

void BugEntryBox::Draw()
{
    if (HasKnob(hdgBugKey))
        Show(cells::turnHdg, cells::pushSyncBug);
    else if (HasKnob(altBugKey))
        Show(cells::turnAlt, cells::pushSyncBug);
    else if (HasKnob(vsiBugKey) && systemSetup.HasMinimums())
        Show(cells::turnDh, cells::pushTest);
    else if (HasKnob(vsiBugKey))
        Show(cells::turnVsi, cells::pushSyncBug);
    else if (HasKnob(baroSetKey))
        Show(cells::turnBaro, cells::pushStd);
}

void NavMapEntryBox::Draw()
{
    NavSource& source = cdiNavSelection.GetActiveSource();
    if (HasKnob(navKey) && source.CanSetCrs())
        Show(cells::turnCourse, source.CanSyncCrs() ? cells::pushSyncCourse : cells::noHint);
    else if (mapKey.IsActive())
        Show(hsiViewMode.IsMapOn() ? cells::turnRange : cells::noHint, cells::pushView);
}
