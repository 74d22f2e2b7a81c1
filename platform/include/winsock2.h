// Sockets: TCP over IPv4.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

// The C library has the same names for slightly different things; the namespace keeps them apart.
inline namespace Winsock {

using SOCKET = UINT_PTR;
constexpr SOCKET INVALID_SOCKET = ~SOCKET { 0 };
constexpr int SOCKET_ERROR = -1;
constexpr int AF_INET = 2, SOCK_STREAM = 1, IPPROTO_TCP = 6;
constexpr LONG FIONBIO = LONG(0x8004667E);
constexpr ULONG INADDR_ANY = 0, INADDR_NONE = 0xFFFFFFFF;

constexpr int WSAEACCES = 10013, WSAEFAULT = 10014, WSAEINVAL = 10022, WSAEMFILE = 10024;
constexpr int WSAEWOULDBLOCK = 10035, WSAEALREADY = 10037, WSAENOTSOCK = 10038, WSAEAFNOSUPPORT = 10047;
constexpr int WSAEADDRINUSE = 10048, WSAEADDRNOTAVAIL = 10049, WSAENETDOWN = 10050;
constexpr int WSAECONNRESET = 10054, WSAEISCONN = 10056, WSAENOTCONN = 10057, WSAETIMEDOUT = 10060;
constexpr int WSAECONNREFUSED = 10061, WSAHOST_NOT_FOUND = 11001;

struct WSADATA {
    WORD wVersion, wHighVersion;
};

// Ports and addresses are in the network's byte order.
struct in_addr {
    ULONG s_addr;
};

struct sockaddr {
    USHORT sa_family;
    char sa_data[14];
};

struct sockaddr_in {
    SHORT sin_family;
    USHORT sin_port;
    in_addr sin_addr;
    char sin_zero[8];
};

struct hostent {
    char* h_name;
    char** h_aliases;
    SHORT h_addrtype, h_length;
    char** h_addr_list;
};

constexpr USHORT htons(USHORT value) { return USHORT(value << 8 | value >> 8); }
constexpr USHORT ntohs(USHORT value) { return htons(value); }

int WSAStartup(WORD version, WSADATA* data);
int WSACleanup();
int WSAGetLastError();

SOCKET socket(int family, int type, int protocol);
int closesocket(SOCKET socket);
int ioctlsocket(SOCKET socket, LONG command, ULONG* argument);
int bind(SOCKET socket, const sockaddr* address, int size);
int listen(SOCKET socket, int backlog);
SOCKET accept(SOCKET socket, sockaddr* address, int* size); // as blocking, or not, as the listener is
int connect(SOCKET socket, const sockaddr* address, int size);
int getsockname(SOCKET socket, sockaddr* address, int* size);
int send(SOCKET socket, const char* bytes, int count, int flags); // takes all of them or none
int recv(SOCKET socket, char* buffer, int size, int flags);

// An answer holds until the thread's next question.
int gethostname(char* name, int size);
hostent* gethostbyname(const char* name);
hostent* gethostbyaddr(const char* address, int size, int family);
ULONG inet_addr(const char* dotted);

}

#pragma GCC visibility pop
