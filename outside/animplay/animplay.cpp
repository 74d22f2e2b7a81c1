// The movie player. It plays reels, the text files that stand in for movies here.
#include "outside/animplay/animplay.h"

#include "outside/reel/screen.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>

static_assert(Reel::longestValue < animplayValueSize);

class AnimplayPlayer : public ReelScreen {
public:
    explicit AnimplayPlayer(bool isTransparent)
        : ReelScreen(
            "Real Flash movies can't be played here. HELP, Movies and slides, says what can.", isTransparent)
    {
    }

    void Begin()
    {
        if (reel.frames.empty())
            return;
        Describe();
        Enter(0, Now());
        Schedule();
    }

    void SetLoop(bool isOn)
    {
        if (IsAtEnd())
            due = Now();
        loops = isOn;
        Schedule();
    }

    void GotoLabel(std::string_view label)
    {
        const auto found = std::ranges::find(reel.frames, label, &ReelFrame::label);
        if (label.empty() || found == reel.frames.end())
            return;
        Pause();
        hasSeenLast = false;
        Enter(found - reel.frames.begin(), Now());
    }

    void Pause()
    {
        if (!pausedAt)
            pausedAt = Now();
        Schedule();
    }

    void Continue()
    {
        if (pausedAt)
            pausedTime = GetTickCount() - *std::exchange(pausedAt, {});
        else if (std::exchange(isAtStop, false))
            due = Now();
        Advance();
    }

    // A looping movie has finished from the end of its first pass on.
    bool HasFinished() const { return reel.frames.empty() || isAtStop || hasSeenLast; }

private:
    static constexpr UINT_PTR frameTimer = 1;
    static constexpr int shortestFrame = 10, longestLag = 1000; // ms

    // The movie's own clock, which stands during a pause.
    DWORD Now() const { return pausedAt.value_or(GetTickCount() - pausedTime); }
    int UntilDue() const { return int(due - Now()); }
    bool IsAtEnd() const { return reel.frames.empty() || (current + 1 == reel.frames.size() && !loops); }
    bool IsRunning() const { return !pausedAt && !isAtStop && !IsAtEnd(); }

    static void AddToList(std::string& list, const std::string& name)
    {
        if (!name.empty() && list.size() + name.size() < Reel::longestValue)
            list += list.empty() ? name : ',' + name;
    }

    // The lessons' editor asks for these names.
    void Describe()
    {
        std::string labels, names;
        for (const ReelFrame& frame : reel.frames)
            AddToList(labels, frame.label);
        for (const auto& [name, value] : reel.variables)
            AddToList(names, name);
        SetVariable("lpe_Width", std::to_string(reel.width));
        SetVariable("lpe_Height", std::to_string(reel.height));
        SetVariable("lpe_Labels", labels);
        SetVariable("lpe_Variables", names);
    }

    void Enter(size_t index, DWORD time)
    {
        Reach(index);
        const ReelFrame& frame = reel.frames[index];
        due = time + std::max(frame.duration, shortestFrame);
        isAtStop = frame.stops;
        hasSeenLast |= index + 1 == reel.frames.size();
    }

    // Catches up with the frames that a late timer has missed, unless the thread was held up altogether.
    void Advance()
    {
        if (UntilDue() < -longestLag)
            due = Now();
        while (IsRunning() && UntilDue() <= 0)
            Enter((current + 1) % reel.frames.size(), due);
        Schedule();
    }

    void Schedule()
    {
        if (!window)
            return;
        if (IsRunning())
            SetTimer(window, frameTimer, std::max(UntilDue(), 1), nullptr);
        else
            KillTimer(window, frameTimer);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM, LPARAM) override
    {
        if (message == WM_NCHITTEST)
            return HTTRANSPARENT; // a reel has no buttons
        if (message == WM_TIMER)
            Advance();
        return {};
    }

    bool loops = false, isAtStop = false, hasSeenLast = false;
    DWORD due = 0; // the next frame
    std::optional<DWORD> pausedAt;
    DWORD pausedTime = 0;
};

EXPORTED int LibraryMain(HINSTANCE library, DWORD reason)
{
    return ReelScreen::Attach(library, reason, "Animplay");
}

AnimplayPlayer* AnimplayDisplay(
    HWND parent, const char* path, int isTransparent, int x, int y, int width, int height)
{
    auto player = std::make_unique<AnimplayPlayer>(isTransparent != 0);
    if (!player->Open(parent, path, x, y, width, height))
        return nullptr;
    player->Begin();
    return player.release();
}

void AnimplayClose(AnimplayPlayer* player) { delete player; }

void AnimplayResize(AnimplayPlayer* player, int x, int y, int width, int height)
{
    player->Move(x, y, width, height);
}

void AnimplaySetLoop(AnimplayPlayer* player, int loops) { player->SetLoop(loops != 0); }

void AnimplaySetScaleMode(AnimplayPlayer* player, int mode) { player->SetScaled(mode != animplayOwnSize); }

void AnimplayGotoLabel(AnimplayPlayer* player, const char* timeline, const char* label)
{
    if (strcmp(timeline, "/") == 0)
        player->GotoLabel(label);
}

void AnimplayPause(AnimplayPlayer* player) { player->Pause(); }

void AnimplayContinue(AnimplayPlayer* player) { player->Continue(); }

int AnimplayComplete(AnimplayPlayer* player) { return player->HasFinished(); }

void AnimplayGetVariable(AnimplayPlayer* player, const char* name, char* value)
{
    if (const std::string* found = player->Variable(name))
        strcpy(value, found->c_str());
}

void AnimplaySetVariable(AnimplayPlayer* player, const char* name, const char* value)
{
    player->SetVariable(name, value);
}
