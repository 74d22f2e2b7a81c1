// The machine's TCP. Its header and ours use the same names, so only these plain types pass between the two.
#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <string>

#include "platform/base/handles.h"

namespace Layer {

// Both in the network's byte order.
struct Endpoint {
    uint32_t address = 0;
    uint16_t port = 0;
    auto operator<=>(const Endpoint&) const = default;
};

// What this process has sent off towards a socket of its own, and that socket hasn't taken yet.
struct Underway {
    std::atomic<int64_t> count = 0; // bytes, or connections
    std::atomic<bool> closed = false;
};

// A failure leaves its reason in errno.
class TcpSocket : public KernelObject {
public:
    static std::shared_ptr<TcpSocket> Open();
    explicit TcpSocket(int file);
    ~TcpSocket() override;

    bool Bind(Endpoint place);
    bool Listen(int backlog);
    std::shared_ptr<TcpSocket> Accept();
    bool Connect(Endpoint server);
    bool Send(const char* bytes, size_t count);
    int Receive(char* buffer, size_t size);
    Endpoint Local() const;
    Endpoint Peer() const;

    std::atomic<bool> blocks = true;

private:
    bool AwaitInput();
    bool SendBacklog();
    size_t SendSome(const char* bytes, size_t count);

    const int file;
    std::shared_ptr<Underway> incoming, outgoing; // only where this process holds both ends
    std::mutex sending;
    std::string backlog; // taken from the caller, but not yet by the machine
};

std::optional<uint32_t> DottedAddress(const char* text);
std::optional<uint32_t> AddressOfHost(const char* name);
std::string MachineName();

}
