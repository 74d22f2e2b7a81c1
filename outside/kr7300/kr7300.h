// The multi-function display. It knows the aircraft only through its ports and keys, and has no thread: it
// works and draws when ModifyView comes, once a frame. Only the ports may be used from a second thread.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <windows.h>

class SnapFields;

namespace Mfd {
struct Unit;
}

class [[gnu::visibility("default")]] KR7300
{
public:
    KR7300();
    ~KR7300();

    void Init(
        const char* systemFolder, const char* dataFolder, const char* persistFolder); // needs none of them
    void Close();

    int PortOpen(const char* name); // -1 for an unknown name
    int PortStatus(int port); // 1 connected, 0 not yet, -1 broken
    void PortDisconnect(int port); // resets a broken one
    void PortClose(int port);
    // A message arrives whole, or is dropped when the queue has no room for it.
    void PortSend(int port, const void* bytes, int length);
    int PortReceive(int port, void* buffer, int size, bool wait); // never waits

    void PostMessageA(UINT message, WPARAM key, LPARAM);
    void ModifyView(HWND window); // the window to draw into from now on, or null
    void Reposition();

    // Defined by the host, which saves and restores the state below. Any bytes may come back.
    int Snap(SnapFields & fields);

private:
    friend class KR7300FarEnd;

    std::array<uint8_t, 589> state {}; // as large as snapshots keep it
    std::unique_ptr<Mfd::Unit> unit;
};
