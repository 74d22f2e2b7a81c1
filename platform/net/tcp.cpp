#include "platform/net/tcp.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <map>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <strings.h>
#include <unistd.h>

#include "platform/sync/kernel.h"

namespace Layer {

constexpr int longestDelivery = 10'000; // milliseconds of real time, within one machine

// What is under way, by sender and receiver. A listener stands here as the receiver, with no sender.
struct Routes {
    std::mutex lock;
    std::map<std::pair<Endpoint, Endpoint>, std::shared_ptr<Underway>> underway;

    std::shared_ptr<Underway> Add(Endpoint from, Endpoint to)
    {
        return underway[{ from, to }] = std::make_shared<Underway>();
    }

    std::shared_ptr<Underway> Take(Endpoint from, Endpoint to)
    {
        auto found = underway.extract({ from, to });
        return found ? found.mapped() : nullptr;
    }

    Underway* Listener(Endpoint place)
    {
        auto found = underway.find({ {}, place });
        return found == underway.end() ? nullptr : found->second.get();
    }
};

static Routes& TheRoutes()
{
    static Routes& routes = *new Routes;
    return routes;
}

static sockaddr_in Native(Endpoint place) { return { AF_INET, place.port, { place.address }, {} }; }

static Endpoint Ask(int file, int (*question)(int, sockaddr*, socklen_t*))
{
    sockaddr_in place {};
    socklen_t size = sizeof place;
    question(file, reinterpret_cast<sockaddr*>(&place), &size);
    return { place.sin_addr.s_addr, place.sin_port };
}

static void SwitchOn(int file, int level, int option)
{
    int on = 1;
    setsockopt(file, level, option, &on, sizeof on);
}

static bool Await(int file, short event, int milliseconds)
{
    pollfd wanted { file, event, 0 };
    int result;
    while ((result = poll(&wanted, 1, milliseconds)) < 0 && errno == EINTR) { }
    return result > 0;
}

std::shared_ptr<TcpSocket> TcpSocket::Open()
{
    int file = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    return file < 0 ? nullptr : std::make_shared<TcpSocket>(file);
}

TcpSocket::TcpSocket(int file)
    : file(file)
{
    SwitchOn(file, IPPROTO_TCP, TCP_NODELAY);
}

TcpSocket::~TcpSocket()
{
    Routes& routes = TheRoutes();
    std::lock_guard hold(routes.lock);
    std::erase_if(routes.underway,
        [&](const auto& route) { return route.second == incoming || route.second == outgoing; });
    close(file);
    if (outgoing)
        outgoing->closed = true;
}

Endpoint TcpSocket::Local() const { return Ask(file, getsockname); }

Endpoint TcpSocket::Peer() const { return Ask(file, getpeername); }

bool TcpSocket::Bind(Endpoint place)
{
    SwitchOn(file, SOL_SOCKET, SO_REUSEADDR); // at once after a restart; never beside a listener
    sockaddr_in native = Native(place);
    return bind(file, reinterpret_cast<sockaddr*>(&native), sizeof native) == 0;
}

bool TcpSocket::Listen(int backlogLength)
{
    if (listen(file, backlogLength) != 0)
        return false;
    std::lock_guard hold(TheRoutes().lock);
    incoming = TheRoutes().Add({}, Local());
    return true;
}

bool TcpSocket::Connect(Endpoint server)
{
    sockaddr_in native = Native(server);
    auto tryOnce = [&] { return connect(file, reinterpret_cast<sockaddr*>(&native), sizeof native) == 0; };
    fcntl(file, F_SETFL, blocks ? 0 : O_NONBLOCK);
    // Within the machine it is done by now, unless the listener has no room.
    const bool isConnected = tryOnce() || (errno == EINPROGRESS && Await(file, POLLOUT, 0) && tryOnce());
    const int error = errno;
    fcntl(file, F_SETFL, 0);
    if (!isConnected)
        return errno = error, false;
    Routes& routes = TheRoutes();
    std::lock_guard hold(routes.lock);
    if (Underway* listener = routes.Listener(server)) {
        listener->count++;
        outgoing = routes.Add(Local(), server);
        incoming = routes.Add(server, Local());
    }
    return true;
}

// On the stopped clock no time passes while the machine delivers: what we have sent ourselves has arrived.
bool TcpSocket::AwaitInput()
{
    if (ClockIsStopped() && incoming && (incoming->count > 0 || incoming->closed))
        return Await(file, POLLIN, longestDelivery);
    if (!blocks)
        return Await(file, POLLIN, 0);
    OutsideWait waiting;
    return Await(file, POLLIN, -1);
}

std::shared_ptr<TcpSocket> TcpSocket::Accept()
{
    if (!AwaitInput())
        return errno = EAGAIN, nullptr;
    int accepted = accept4(file, nullptr, nullptr, SOCK_CLOEXEC);
    if (accepted < 0)
        return nullptr;
    auto socket = std::make_shared<TcpSocket>(accepted);
    socket->blocks = blocks.load();
    Routes& routes = TheRoutes();
    std::lock_guard hold(routes.lock);
    socket->incoming = routes.Take(socket->Peer(), Local());
    socket->outgoing = routes.Take(Local(), socket->Peer());
    if (incoming && incoming->count > 0)
        incoming->count--;
    return socket;
}

size_t TcpSocket::SendSome(const char* bytes, size_t count)
{
    errno = EAGAIN; // the reason when there is room for only some
    ssize_t sent = std::max<ssize_t>(send(file, bytes, count, MSG_NOSIGNAL | (blocks ? 0 : MSG_DONTWAIT)), 0);
    if (outgoing)
        outgoing->count += sent;
    return size_t(sent);
}

bool TcpSocket::SendBacklog()
{
    if (!backlog.empty())
        backlog.erase(0, SendSome(backlog.data(), backlog.size()));
    return backlog.empty();
}

// Callers count on all or nothing. What the machine has no room for goes out with one of the next calls.
bool TcpSocket::Send(const char* bytes, size_t count)
{
    std::lock_guard hold(sending);
    if (!SendBacklog())
        return false;
    size_t sent = SendSome(bytes, count);
    if (sent == 0)
        return count == 0;
    backlog.assign(bytes + sent, count - sent);
    return true;
}

int TcpSocket::Receive(char* buffer, size_t size)
{
    if (std::unique_lock hold { sending, std::try_to_lock })
        SendBacklog();
    if ((blocks || ClockIsStopped()) && !AwaitInput())
        return errno = EAGAIN, -1;
    ssize_t count = recv(file, buffer, size, MSG_DONTWAIT);
    if (count > 0 && incoming)
        incoming->count -= count;
    return int(count);
}

std::optional<uint32_t> DottedAddress(const char* text)
{
    in_addr address;
    return inet_aton(text, &address) ? std::optional(address.s_addr) : std::nullopt;
}

// With private names each process has an address of its own, and with it all the ports.
static uint32_t LocalHost()
{
    constexpr uint32_t firstPrivate = 0x7F400000; // 127.64.0.0
    return htonl(NamesArePrivate() ? firstPrivate + uint32_t(getpid()) : INADDR_LOOPBACK);
}

std::optional<uint32_t> AddressOfHost(const char* name)
{
    if (strcasecmp(name, "localhost") == 0)
        return LocalHost();
    if (std::optional<uint32_t> dotted = DottedAddress(name))
        return dotted;
    const addrinfo wanted { .ai_family = AF_INET, .ai_socktype = SOCK_STREAM };
    addrinfo* found = nullptr;
    if (getaddrinfo(name, nullptr, &wanted, &found) != 0)
        return std::nullopt;
    uint32_t address = reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr.s_addr;
    freeaddrinfo(found);
    return address;
}

std::string MachineName()
{
    char name[256] = {};
    gethostname(name, sizeof name - 1);
    return name;
}

}
