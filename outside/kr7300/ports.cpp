#include "outside/kr7300/ports.h"

#include <algorithm>
#include <cstdint>

namespace Mfd {

constexpr std::string_view names[portCount] = { "ARINC429RX1", "ARINC429RX2", "ARINC429RX3", "ARINC429Tx4",
    "ARINC453I2", "ARCTTL1", "COM1", "COM2", "COM3", "COM4" };

void MessageQueue::Put(std::string_view message)
{
    if (message.empty() || used + 2 + message.size() > ring.size())
        return;
    PutByte(char(message.size() >> 8));
    PutByte(char(message.size()));
    for (char byte : message)
        PutByte(byte);
}

char MessageQueue::TakeByte()
{
    const char byte = ring[first];
    first = (first + 1) % ring.size();
    used--;
    return byte;
}

size_t MessageQueue::Take(std::span<char> buffer)
{
    while (used > 0) {
        size_t size = uint8_t(TakeByte()) << 8;
        size |= uint8_t(TakeByte());
        const bool fits = size <= buffer.size();
        for (size_t i = 0; i < size; i++) {
            const char byte = TakeByte();
            if (fits)
                buffer[i] = byte;
        }
        if (fits)
            return size;
    }
    return 0;
}

int Ports::Named(std::string_view name)
{
    const auto found = std::ranges::find(names, name);
    return found == std::end(names) ? -1 : int(found - names);
}

int Ports::Open(const char* name)
{
    std::lock_guard guard(lock);
    const int number = Named(name ? name : "");
    if (Port* port = Find(number)) {
        port->isOpen = true;
        for (MessageQueue& queue : port->queues)
            queue.Clear();
    }
    return number;
}

void Ports::Close(int number)
{
    std::lock_guard guard(lock);
    if (Port* port = Find(number))
        port->isOpen = false;
}

Ports::Port* Ports::Connected(int number)
{
    Port* port = Find(number);
    return port && isRunning && port->isOpen && !port->isBroken ? port : nullptr;
}

int Ports::Status(int number)
{
    std::lock_guard guard(lock);
    const Port* port = Find(number);
    return Connected(number) ? 1 : port && port->isBroken ? -1 : 0;
}

void Ports::Disconnect(int number)
{
    std::lock_guard guard(lock);
    if (Port* port = Find(number))
        port->isBroken = port->isCut;
}

void Ports::SetRunning(bool running)
{
    std::lock_guard guard(lock);
    isRunning = running;
}

void Ports::SetCut(int number, bool cut)
{
    std::lock_guard guard(lock);
    if (Port* port = Find(number))
        port->isBroken |= port->isCut = cut;
}

void Ports::Put(int number, Direction direction, std::string_view message)
{
    {
        std::lock_guard guard(lock);
        Port* port = Connected(number);
        if (!port)
            return;
        port->queues[direction].Put(message);
    }
    if (listener && direction == toDisplay)
        listener(names[number], message);
}

std::string_view Ports::Take(int number, Direction direction, std::span<char> buffer)
{
    std::lock_guard guard(lock);
    Port* port = Connected(number);
    return { buffer.data(), port ? port->queues[direction].Take(buffer) : 0 };
}

}
