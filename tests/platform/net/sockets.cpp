#include <gtest/gtest.h>

#include <cstring>
#include <layertest.h>
#include <winsock2.h>

struct Sockets : testing::Test {
    Sockets()
    {
        Layer::StopClock();
        std::memcpy(&place.sin_addr, gethostbyname("LocalHost")->h_addr_list[0], 4);
    }

    SOCKET Open(bool waits = false)
    {
        SOCKET made = opened.emplace_back(socket(AF_INET, SOCK_STREAM, IPPROTO_TCP));
        ULONG never = !waits;
        ioctlsocket(made, FIONBIO, &never);
        return made;
    }

    bool Listen(SOCKET server) { return bind(server, address, sizeof place) == 0 && listen(server, 1) == 0; }

    void Join()
    {
        ASSERT_TRUE(Listen(listener));
        ASSERT_EQ(connect(client, address, sizeof place), 0);
        served = opened.emplace_back(accept(listener, nullptr, nullptr));
        ASSERT_NE(served, INVALID_SOCKET);
    }

    ~Sockets()
    {
        for (SOCKET one : opened)
            closesocket(one);
    }

    std::vector<SOCKET> opened;
    sockaddr_in place { AF_INET, htons(3001) };
    sockaddr* address = reinterpret_cast<sockaddr*>(&place);
    SOCKET listener = Open(), client = Open(), served = INVALID_SOCKET;
};

TEST_F(Sockets, WhatWasSentHasArrivedAndNobodyWaits)
{
    EXPECT_EQ(connect(Open(true), address, sizeof place), SOCKET_ERROR);
    EXPECT_EQ(WSAGetLastError(), WSAECONNREFUSED);
    Join();
    EXPECT_EQ(accept(listener, nullptr, nullptr), INVALID_SOCKET);
    EXPECT_EQ(WSAGetLastError(), WSAEWOULDBLOCK);

    char text[10];
    for (int round = 0; round < 1000; round++) {
        auto [from, to] = round % 2 ? std::pair(client, served) : std::pair(served, client);
        ASSERT_EQ(send(from, "ab", 2, 0) + send(from, "c", 1, 0), 3);
        ASSERT_EQ(recv(to, text, sizeof text, 0), 3);
        ASSERT_EQ(recv(to, text, sizeof text, 0), SOCKET_ERROR);
        ASSERT_EQ(WSAGetLastError(), WSAEWOULDBLOCK);
    }
    closesocket(client);
    EXPECT_EQ(recv(served, text, sizeof text, 0), 0);
    while (send(served, "a", 1, 0) == 1) { } // and no signal ends the program
    EXPECT_EQ(WSAGetLastError(), WSAECONNRESET);
    EXPECT_EQ(send(client, "a", 1, 0), SOCKET_ERROR);
    EXPECT_EQ(WSAGetLastError(), WSAENOTSOCK);
}

TEST_F(Sockets, ASendIsTakenWholeOrNotAtAll)
{
    Join();
    std::string piece(100'003, 'x');
    int64_t sent = 0, count;
    while ((count = send(client, piece.data(), int(piece.size()), 0)) > 0) {
        ASSERT_EQ(count, int(piece.size()));
        sent += count;
    }
    EXPECT_EQ(WSAGetLastError(), WSAEWOULDBLOCK);
    for (char none; (count = recv(served, piece.data(), int(piece.size()), 0)) > 0; recv(client, &none, 1, 0))
        sent -= count;
    EXPECT_EQ(sent, 0);
}

TEST_F(Sockets, APortIsFreeAsSoonAsNobodyListens)
{
    Join();
    EXPECT_FALSE(Listen(Open()));
    EXPECT_EQ(WSAGetLastError(), WSAEADDRINUSE);
    for (SOCKET one : { served, client, listener })
        closesocket(one);
    EXPECT_TRUE(Listen(Open()));
}

TEST_F(Sockets, AddressesNeedNoNameServer)
{
    EXPECT_EQ(place.sin_addr.s_addr & 0xFF, 127u);
    EXPECT_NE(place.sin_addr.s_addr, inet_addr("127.0.0.1")) << "each test has its own";
    ULONG number = inet_addr("192.0.2.7");
    EXPECT_STREQ(gethostbyaddr(reinterpret_cast<char*>(&number), 4, AF_INET)->h_name, "192.0.2.7");
    EXPECT_EQ(std::memcmp(gethostbyname("192.0.2.7")->h_addr_list[0], "\300\0\2\7", 4), 0);
    EXPECT_EQ(inet_addr("1.2.3.400"), INADDR_NONE);
}
