// The simulation's end of the connection to the display.
#include "kest/components/print.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/socketlink.h"
#include "kest/display/host/log.h"
#include "kest/display/host/pfdhost.h"

#include <algorithm>
#include <cstring>
#include <utility>

constexpr size_t sendQueueSize = 10000;
constexpr int longestFrame = LinkFrame::ListSize(LinkFrame::recordLimit); // that the display sends

int PfdHost::OpenSocket()
{
    socketReady = connected = sendFailed = false;
    lastFailure = nullptr;
    WSADATA version;
    if (WSAStartup(MAKEWORD(2, 2), &version) != 0
        || (linkSocket = socket(AF_INET, SOCK_STREAM, IPPROTO_TCP)) == INVALID_SOCKET) {
        Log("WSAStartup Failed", WSAGetLastError());
        return 1;
    }
    sendQueue.clear();
    sendQueue.reserve(sendQueueSize);
    received.resize(2 * longestFrame);
    unread = {};
    socketReady = true;
    return 0;
}

// A socket's own address. It is bound before connecting, so that the server can be told whom to accept.
static sockaddr_in CallingPlace(SOCKET socket, const sockaddr_in& server)
{
    sockaddr_in place {};
    int size = sizeof place;
    if (getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size) != 0 || place.sin_port == 0) {
        place = server;
        place.sin_port = 0;
        bind(socket, reinterpret_cast<const sockaddr*>(&place), size);
        getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size);
    }
    return place;
}

static in_addr Localhost()
{
    static const in_addr address = [] {
        in_addr found { .s_addr = inet_addr("127.0.0.1") };
        if (const hostent* here = gethostbyname("localhost"))
            std::memcpy(&found, here->h_addr_list[0], sizeof found);
        return found;
    }();
    return address;
}

static std::string Written(const sockaddr_in& place)
{
    const auto* bytes = reinterpret_cast<const uint8_t*>(&place.sin_addr);
    return Printed("%d.%d.%d.%d:%d", bytes[0], bytes[1], bytes[2], bytes[3], ntohs(place.sin_port));
}

// Connects to the display's server in this program, whatever its port. A server on an address other than
// localhost serves an outside simulation: then this end calls an outside display at localhost's usual port.
int PfdHost::Connect()
{
    if (!socketReady)
        return 1;
    if (connected)
        return 0;
    SocketLink* server = dualPortController.GetLink();
    if (!server || !server->IsOk())
        return ConnectFailed("Cannot resolve Sim Server address");
    ULONG neverWait = 1;
    if (ioctlsocket(linkSocket, FIONBIO, &neverWait) != 0)
        return ConnectFailed("Setting Sim Server socket to non-blocking failed");

    sockaddr_in display = server->GetAddress();
    const ULONG heard = std::exchange(display.sin_addr, Localhost()).s_addr;
    if (heard == INADDR_ANY || heard == display.sin_addr.s_addr) {
        server->AcceptOnly(CallingPlace(linkSocket, display));
    } else {
        if (server->AcceptFirst())
            DisplayLog("waiting for a simulation at %s", Written(server->GetAddress()).c_str());
        display.sin_port = htons(linkPort);
    }
    if (connect(linkSocket, reinterpret_cast<const sockaddr*>(&display), sizeof display) != 0) {
        const int error = WSAGetLastError();
        const bool isUnderway = error == WSAEWOULDBLOCK || error == WSAEALREADY;
        return isUnderway ? 1 : ConnectFailed("Connect to Sim Server failed");
    }
    connected = true;
    return 0;
}

// Every tick tries again, but an error is logged only once.
int PfdHost::ConnectFailed(const char* text)
{
    if (std::exchange(lastFailure, text) != text)
        Log(text, WSAGetLastError());
    return 1;
}

int PfdHost::CloseSocket()
{
    connected = false;
    if (std::exchange(socketReady, false)) {
        closesocket(linkSocket);
        WSACleanup();
    }
    return 0;
}

// The number is a serial frame's length or a list's count. Returns the frame's length.
static int WriteFrame(uint8_t* frame, int type, int number, int headerSize, const void* data, int length)
{
    std::memset(frame, 0, headerSize);
    frame[0] = LinkFrame::opening;
    frame[1] = uint8_t(type);
    WriteBigEndian16(frame + 2, number);
    std::copy_n(static_cast<const uint8_t*>(data), length, frame + headerSize);
    frame[headerSize + length] = LinkFrame::closing;
    return headerSize + length + 1;
}

// A frame that doesn't fit is dropped.
void PfdHost::QueueFrame(int type, int number, int headerSize, const void* data, int length)
{
    size_t fill = sendQueue.size(), end = fill + headerSize + length + 1;
    if (!connected || length < 0 || end > sendQueueSize)
        return;
    sendQueue.resize(end);
    WriteFrame(&sendQueue[fill], type, number, headerSize, data, length);
}

int PfdHost::QueueSerialFrame(int channel, const void* data, int length)
{
    if (channel >= 0 && channel < LinkFrame::serialChannels)
        QueueFrame(LinkFrame::firstSerial + channel, LinkFrame::SerialSize(length),
            LinkFrame::serialHeaderSize, data, length);
    return 0;
}

int PfdHost::SendListFrame(int listType, int count, const void* data, int length, bool now)
{
    if (!now) {
        QueueFrame(listType, uint8_t(count), LinkFrame::listHeaderSize, data, length);
    } else if (connected && length >= 0 && length <= longestFrame - LinkFrame::ListSize(0)) {
        uint8_t frame[longestFrame];
        SendWhole(
            frame, WriteFrame(frame, listType, uint8_t(count), LinkFrame::listHeaderSize, data, length));
    }
    return 0;
}

bool PfdHost::Flush()
{
    if (!connected)
        return false;
    bool failed = !SendWhole(sendQueue.data(), int(sendQueue.size()));
    if (failed && !sendFailed)
        Log("SendSim failed", WSAGetLastError());
    sendFailed = failed;
    sendQueue.clear();
    return failed;
}

bool PfdHost::SendWhole(const uint8_t* bytes, int length)
{
    std::lock_guard lock(sendLock);
    return send(linkSocket, reinterpret_cast<const char*>(bytes), length, 0) != SOCKET_ERROR;
}

std::span<const uint8_t> PfdHost::ReceiveFrame()
{
    while (connected) {
        if (int length = LinkFrame::Find(unread, longestFrame)) {
            std::span<const uint8_t> frame = unread.first(length);
            unread = unread.subspan(length);
            return frame;
        }
        // The beginning of a frame is kept until its rest is there.
        size_t held = unread.size();
        if (held)
            std::memmove(received.data(), unread.data(), held);
        int count
            = recv(linkSocket, reinterpret_cast<char*>(&received[held]), int(received.size() - held), 0);
        unread = std::span(received).first(held + std::max(count, 0));
        if (count <= 0)
            break;
    }
    return {};
}
