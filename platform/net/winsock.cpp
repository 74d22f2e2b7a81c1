// The socket calls, with their error codes.
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <winsock2.h>

#include "platform/net/tcp.h"

using namespace Layer;

static int Fail(int error)
{
    SetLastError(DWORD(error));
    return SOCKET_ERROR;
}

static int FailByErrno()
{
    static constexpr std::pair<int, int> errors[] = {
        { EAGAIN, WSAEWOULDBLOCK },
        { EINPROGRESS, WSAEWOULDBLOCK },
        { EALREADY, WSAEALREADY },
        { EACCES, WSAEACCES },
        { EINVAL, WSAEINVAL },
        { EMFILE, WSAEMFILE },
        { EADDRINUSE, WSAEADDRINUSE },
        { EADDRNOTAVAIL, WSAEADDRNOTAVAIL },
        { ECONNRESET, WSAECONNRESET },
        { EPIPE, WSAECONNRESET },
        { EISCONN, WSAEISCONN },
        { ENOTCONN, WSAENOTCONN },
        { ETIMEDOUT, WSAETIMEDOUT },
        { ECONNREFUSED, WSAECONNREFUSED },
    };
    for (auto [machines, ours] : errors) {
        if (errno == machines)
            return Fail(ours);
    }
    return Fail(WSAENETDOWN);
}

static int Result(bool succeeded) { return succeeded ? 0 : FailByErrno(); }

static std::shared_ptr<TcpSocket> Find(SOCKET socket)
{
    return FindObject<TcpSocket>(reinterpret_cast<HANDLE>(socket));
}

static SOCKET HandOut(std::shared_ptr<TcpSocket> socket)
{
    return socket ? reinterpret_cast<SOCKET>(NewHandle(std::move(socket))) : SOCKET(FailByErrno());
}

static int WithPlace(SOCKET socket, const sockaddr* address, int size, bool (TcpSocket::*act)(Endpoint))
{
    auto found = Find(socket);
    if (!found)
        return Fail(WSAENOTSOCK);
    sockaddr_in place;
    if (!address || size < int(sizeof place))
        return Fail(WSAEFAULT);
    std::memcpy(&place, address, sizeof place);
    if (place.sin_family != AF_INET)
        return Fail(WSAEAFNOSUPPORT);
    return Result((*found.*act)({ place.sin_addr.s_addr, place.sin_port }));
}

static bool GivePlace(Endpoint endpoint, sockaddr* address, int* size)
{
    const sockaddr_in place { AF_INET, endpoint.port, { endpoint.address }, {} };
    if (!address || !size || *size < int(sizeof place))
        return false;
    std::memcpy(address, &place, sizeof place);
    *size = sizeof place;
    return true;
}

static hostent* Answer(const char* name, uint32_t address)
{
    static thread_local struct {
        hostent host;
        char name[64];
        uint32_t address;
        char* addresses[2];
    } answer;
    snprintf(answer.name, sizeof answer.name, "%s", name);
    answer.address = address;
    answer.addresses[0] = reinterpret_cast<char*>(&answer.address);
    answer.host = { answer.name, &answer.addresses[1], AF_INET, sizeof address, answer.addresses };
    return &answer.host;
}

inline namespace Winsock {

int WSAStartup(WORD version, WSADATA* data)
{
    if (!data)
        return WSAEFAULT;
    *data = { version, MAKEWORD(2, 2) };
    return 0;
}

int WSACleanup() { return 0; }

int WSAGetLastError() { return int(GetLastError()); }

SOCKET socket(int family, int type, int protocol)
{
    if (family != AF_INET || type != SOCK_STREAM || (protocol && protocol != IPPROTO_TCP))
        return SOCKET(Fail(WSAEAFNOSUPPORT));
    return HandOut(TcpSocket::Open());
}

int closesocket(SOCKET socket)
{
    return Find(socket) && CloseHandle(reinterpret_cast<HANDLE>(socket)) ? 0 : Fail(WSAENOTSOCK);
}

int ioctlsocket(SOCKET socket, LONG command, ULONG* argument)
{
    auto found = Find(socket);
    if (!found)
        return Fail(WSAENOTSOCK);
    if (command != FIONBIO || !argument)
        return Fail(WSAEINVAL);
    found->blocks = *argument == 0;
    return 0;
}

int bind(SOCKET socket, const sockaddr* address, int size)
{
    return WithPlace(socket, address, size, &TcpSocket::Bind);
}

int connect(SOCKET socket, const sockaddr* address, int size)
{
    return WithPlace(socket, address, size, &TcpSocket::Connect);
}

int listen(SOCKET socket, int backlog)
{
    auto found = Find(socket);
    return found ? Result(found->Listen(backlog)) : Fail(WSAENOTSOCK);
}

SOCKET accept(SOCKET socket, sockaddr* address, int* size)
{
    auto found = Find(socket);
    if (!found)
        return SOCKET(Fail(WSAENOTSOCK));
    std::shared_ptr<TcpSocket> accepted = found->Accept();
    if (accepted && address)
        GivePlace(accepted->Peer(), address, size);
    return HandOut(std::move(accepted));
}

int getsockname(SOCKET socket, sockaddr* address, int* size)
{
    auto found = Find(socket);
    if (!found)
        return Fail(WSAENOTSOCK);
    return GivePlace(found->Local(), address, size) ? 0 : Fail(WSAEFAULT);
}

int send(SOCKET socket, const char* bytes, int count, int)
{
    auto found = Find(socket);
    if (!found || count < 0)
        return Fail(found ? WSAEFAULT : WSAENOTSOCK);
    return found->Send(bytes, size_t(count)) ? count : FailByErrno();
}

int recv(SOCKET socket, char* buffer, int size, int)
{
    auto found = Find(socket);
    if (!found || size < 0)
        return Fail(found ? WSAEFAULT : WSAENOTSOCK);
    int count = found->Receive(buffer, size_t(size));
    return count >= 0 ? count : FailByErrno();
}

int gethostname(char* name, int size)
{
    std::string own = MachineName();
    if (!name || size <= int(own.size()))
        return Fail(WSAEFAULT);
    std::strcpy(name, own.c_str());
    return 0;
}

hostent* gethostbyname(const char* name)
{
    std::optional<uint32_t> address = name ? AddressOfHost(name) : std::nullopt;
    if (!address)
        Fail(WSAHOST_NOT_FOUND);
    return address ? Answer(name, *address) : nullptr;
}

// No name server is asked: the dotted address is the name.
hostent* gethostbyaddr(const char* address, int size, int family)
{
    uint32_t number = INADDR_NONE;
    if (address && size == sizeof number && family == AF_INET)
        std::memcpy(&number, address, sizeof number);
    if (number == INADDR_NONE) {
        Fail(WSAHOST_NOT_FOUND);
        return nullptr;
    }
    const auto* parts = reinterpret_cast<const uint8_t*>(address);
    char name[16];
    snprintf(name, sizeof name, "%d.%d.%d.%d", parts[0], parts[1], parts[2], parts[3]);
    return Answer(name, number);
}

ULONG inet_addr(const char* dotted)
{
    return dotted ? DottedAddress(dotted).value_or(INADDR_NONE) : INADDR_NONE;
}

}
