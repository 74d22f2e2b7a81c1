// The display's ten ports: a queue of whole messages in each direction.
#pragma once

#include <array>
#include <functional>
#include <mutex>
#include <span>
#include <string_view>

namespace Mfd {

enum PortNumber { // in the order of the names in ports.cpp, by which the trainer opens them
    gps1,
    gps2,
    traffic,
    ownWords,
    weatherRadar,
    discretes,
    airData,
    engineMonitor,
    records,
    datalink,
    portCount
};

class MessageQueue {
public:
    void Put(std::string_view message); // a full queue loses it
    size_t Take(std::span<char> buffer); // 0 when there is none; loses those that don't fit
    void Clear() { first = used = 0; }

private:
    void PutByte(char byte) { ring[(first + used++) % ring.size()] = byte; }
    char TakeByte();

    std::array<char, 8192> ring;
    size_t first = 0, used = 0;
};

class Ports {
public:
    static int Named(std::string_view name); // -1 for none

    int Open(const char* name);
    void Close(int port);
    int Status(int port);
    void Disconnect(int port);
    void SetRunning(bool running);
    void SetCut(int port, bool cut);

    enum Direction { toDisplay, toHost };
    void Put(int port, Direction direction, std::string_view message);
    std::string_view Take(int port, Direction direction, std::span<char> buffer);

    std::function<void(std::string_view port, std::string_view bytes)> listener;

private:
    struct Port {
        bool isOpen = false, isBroken = false;
        bool isCut = false; // for tests: stays broken, which a disconnect would else mend
        MessageQueue queues[2];
    };
    Port* Find(int port) { return port >= 0 && port < portCount ? &ports[port] : nullptr; }
    Port* Connected(int port);

    std::mutex lock;
    bool isRunning = false;
    std::array<Port, portCount> ports;
};

}
