#include "outside/kr7300/kr7300.h"

#include "outside/kr7300/farend.h"
#include "outside/kr7300/unit.h"

#include <algorithm>
#include <cstring>

using Mfd::Ports;

// The settings live in the state's first bytes, where the host may have replaced them at any time.
template <typename Work> static void WithSettings(Mfd::Unit& unit, std::span<uint8_t> state, const Work& work)
{
    if (!unit.isRunning)
        return;
    memcpy(&unit.now.settings, state.data(), sizeof(Mfd::Settings));
    unit.CheckSettings();
    work();
    memcpy(state.data(), &unit.now.settings, sizeof(Mfd::Settings));
}

KR7300::KR7300()
    : unit(std::make_unique<Mfd::Unit>())
{
    memcpy(state.data(), &unit->now.settings, sizeof(Mfd::Settings));
}

KR7300::~KR7300() = default;

void KR7300::Init(const char*, const char*, const char*)
{
    const Mfd::Settings fresh; // nothing of the previous pilot's
    memcpy(state.data(), &fresh, sizeof fresh);
    unit->ports.SetRunning(unit->isRunning = true);
}

void KR7300::Close()
{
    unit->ports.SetRunning(unit->isRunning = false);
    unit->glass.Close();
}

int KR7300::PortOpen(const char* name) { return unit->ports.Open(name); }

int KR7300::PortStatus(int port) { return unit->ports.Status(port); }

void KR7300::PortDisconnect(int port) { unit->ports.Disconnect(port); }

void KR7300::PortClose(int port) { unit->ports.Close(port); }

void KR7300::PortSend(int port, const void* bytes, int length)
{
    unit->ports.Put(port, Ports::toDisplay, { static_cast<const char*>(bytes), size_t(std::max(length, 0)) });
}

int KR7300::PortReceive(int port, void* buffer, int size, bool)
{
    return int(
        unit->ports.Take(port, Ports::toHost, { static_cast<char*>(buffer), size_t(std::max(size, 0)) })
            .size());
}

void KR7300::PostMessageA(UINT message, WPARAM key, LPARAM)
{
    if (message == WM_KEYDOWN)
        WithSettings(*unit, state, [&] { unit->Press(key); });
}

void KR7300::ModifyView(HWND window)
{
    WithSettings(*unit, state, [&] {
        unit->ServePorts();
        unit->Draw(window);
    });
}

// Nothing to forget: the position is read anew in every frame, and route and weather stay true.
void KR7300::Reposition() { unit->repositions++; }

void KR7300FarEnd::Listen(std::function<void(std::string_view, std::string_view)> listener)
{
    unit.ports.listener = std::move(listener);
}

void KR7300FarEnd::Send(const char* port, std::string_view bytes)
{
    unit.ports.Put(Ports::Named(port), Ports::toHost, bytes);
}

void KR7300FarEnd::Feed(const char* port, std::string_view bytes)
{
    unit.ports.Put(Ports::Named(port), Ports::toDisplay, bytes);
}

void KR7300FarEnd::Break(const char* port) { unit.ports.SetCut(Ports::Named(port), true); }

void KR7300FarEnd::Restore(const char* port) { unit.ports.SetCut(Ports::Named(port), false); }

int KR7300FarEnd::Repositions() const { return unit.repositions; }

int KR7300FarEnd::Pictures() const { return unit.pictures; }
