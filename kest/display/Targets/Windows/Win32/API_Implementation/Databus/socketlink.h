// The display's end of the connection to the simulation. It never waits.
#pragma once

#include <atomic>
#include <winsock2.h>

class SocketLink {
public:
    // Listens, or connects as a client. A null address means this machine's name, port 0 any free one.
    SocketLink(const char* address, bool connects, uint16_t port);
    SocketLink(const SocketLink&) = delete;
    ~SocketLink() { Close(); }

    bool IsOk() const { return ok; }
    bool IsConnected() const { return connected; }
    const sockaddr_in& GetAddress() const { return place; }

    void AcceptOnly(const sockaddr_in& caller); // from any thread; before that nobody is accepted
    bool AcceptFirst(); // from now on, whoever calls first; true when it wasn't so before
    bool Accept(); // true when a new caller is served
    // False without a caller, or when he has sent nothing for some seconds: then another may take his place.
    bool IsHeard() const;
    // Sends what waits on the serial channels too. Returns the bytes of all frames, with those dropped for a
    // full socket, or -1 when the connection is lost.
    int Send(const void* buffer, int length);
    int Receive(void* buffer, int size); // 0 when nothing waits, -1 when the connection is lost
    void Close();

private:
    bool Open(const char* address, uint16_t port);
    void AwaitCaller();
    int SendFrame(const void* frame, int length);
    SOCKET Connection() const { return connects ? own : accepted; }

    const bool connects;
    SOCKET own = INVALID_SOCKET, accepted = INVALID_SOCKET;
    SOCKET waiting = INVALID_SOCKET; // a caller who may take the place of the one before
    uint32_t heardAt = 0, calledAt = 0; // milliseconds
    sockaddr_in place {};
    std::atomic<uint64_t> awaited = 0; // the caller's place as one number
    bool ok = false, connected = false;
};
