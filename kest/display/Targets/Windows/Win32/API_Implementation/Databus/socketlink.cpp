#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/socketlink.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannel.h"
#include "kest/generic/include/text.h"

#include <cctype>
#include <cstring>
#include <utility>
#include <windows.h>

constexpr int mostCallers = 16; // that wait at the same time
constexpr uint32_t longestSilence = 3000; // milliseconds

static const hostent* Resolve(const char* address)
{
    char text[64];
    if (address)
        SetText(text, address);
    else if (gethostname(text, 50) != 0)
        return nullptr;
    if (!address || std::isalpha(uint8_t(text[0])))
        return gethostbyname(text);
    ULONG number = inet_addr(text);
    return gethostbyaddr(reinterpret_cast<const char*>(&number), sizeof number, AF_INET);
}

SocketLink::SocketLink(const char* address, bool connects, uint16_t port)
    : connects(connects)
{
    ok = Open(address, port);
    connected = ok && connects;
}

bool SocketLink::Open(const char* address, uint16_t port)
{
    WSADATA version;
    if (WSAStartup(MAKEWORD(2, 2), &version) != 0)
        return false;
    own = socket(AF_INET, SOCK_STREAM, IPPROTO_TCP);
    if (own == INVALID_SOCKET)
        return false;
    ULONG never = 1;
    ioctlsocket(own, FIONBIO, &never);

    const hostent* host = Resolve(address);
    if (!host)
        return false;
    place = { AF_INET, htons(port) };
    std::memcpy(&place.sin_addr, host->h_addr_list[0], sizeof place.sin_addr);

    auto* where = reinterpret_cast<sockaddr*>(&place);
    int size = sizeof place;
    if (connects)
        return connect(own, where, size) == 0;
    return bind(own, where, size) == 0 && listen(own, mostCallers) == 0
        && getsockname(own, where, &size) == 0;
}

static uint64_t Number(const sockaddr_in& place)
{
    return uint64_t { place.sin_addr.s_addr } << 16 | place.sin_port;
}

constexpr uint64_t anybody = UINT64_MAX;

void SocketLink::AcceptOnly(const sockaddr_in& caller) { awaited = Number(caller); }
bool SocketLink::AcceptFirst() { return awaited.exchange(anybody) != anybody; }

bool SocketLink::IsHeard() const { return connected && GetTickCount() - heardAt < longestSilence; }

// Strangers are sent away at once, so that they keep nobody else out.
void SocketLink::AwaitCaller()
{
    for (int i = 0; i < mostCallers; i++) {
        sockaddr_in place {};
        int size = sizeof place;
        SOCKET caller = accept(own, reinterpret_cast<sockaddr*>(&place), &size);
        if (caller == INVALID_SOCKET)
            return;
        if (waiting == INVALID_SOCKET && (awaited == anybody || Number(place) == awaited)) {
            std::swap(waiting, caller);
            calledAt = GetTickCount();
        }
        closesocket(caller);
    }
}

// Serves one caller at a time. A second one waits some seconds for the first to fall silent: a program that
// is started again calls before its old connection has ended.
bool SocketLink::Accept()
{
    if (!ok)
        return false;
    AwaitCaller();
    if (waiting == INVALID_SOCKET)
        return false;
    if (!IsHeard()) {
        closesocket(std::exchange(accepted, std::exchange(waiting, INVALID_SOCKET)));
        heardAt = GetTickCount();
        return connected = true;
    }
    if (GetTickCount() - calledAt >= longestSilence)
        closesocket(std::exchange(waiting, INVALID_SOCKET));
    return false;
}

// A frame for which the socket has no room is dropped.
int SocketLink::SendFrame(const void* frame, int length)
{
    const int sent = send(Connection(), static_cast<const char*>(frame), length, 0);
    return sent == SOCKET_ERROR && WSAGetLastError() == WSAEWOULDBLOCK ? length : sent;
}

// The serial queues are emptied also when nobody listens: a later caller hears nothing old.
int SocketLink::Send(const void* buffer, int length)
{
    int total = SendFrame(buffer, length);
    for (int channel = 0; channel < LinkFrame::serialChannels; channel++) {
        uint8_t frame[SerialQueue::frameSize];
        if (!SerialChannel::Get(channel).transmitQueue.TakeFrame(frame, length) || total < 0)
            continue;
        frame[1] = uint8_t(LinkFrame::firstSerial + channel);
        total += std::max(SendFrame(frame, length), 0);
    }
    if (total > 0)
        return total;
    connected = false;
    return -1;
}

int SocketLink::Receive(void* buffer, int size)
{
    int count = recv(Connection(), static_cast<char*>(buffer), size, 0);
    if (count > 0) {
        heardAt = GetTickCount();
        return count;
    }
    if (count == SOCKET_ERROR && WSAGetLastError() == WSAEWOULDBLOCK)
        return 0;
    connected = false;
    return -1;
}

void SocketLink::Close()
{
    if (own == INVALID_SOCKET)
        return;
    closesocket(std::exchange(accepted, INVALID_SOCKET));
    closesocket(std::exchange(waiting, INVALID_SOCKET));
    closesocket(std::exchange(own, INVALID_SOCKET));
    WSACleanup();
    ok = connected = false;
}
