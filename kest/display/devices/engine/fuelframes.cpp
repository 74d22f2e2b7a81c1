#include "kest/display/devices/engine/fuelframes.h"

#include "kest/display/common/linkprotocol.h"

#include <cmath>

constexpr uint8_t firstSync = 0xAA, secondSync = 0x55, notValid = 0x40;
constexpr int bodyAt = 2, bodySize = 7;
constexpr int framesInCycle = 2;

FuelFrameReceiver::FuelFrameReceiver()
{
    fuel.frame[0] = firstSync;
    fuel.frame[1] = secondSync;
}

// A frame is known to be whole only when the next one's sync pair has come.
void FuelFrameReceiver::Run()
{
    if (assembly.inputLength == 0)
        return;
    assembly.MakeRoom();

    int next = 0;
    for (int frames = 0, sync; frames < framesInCycle && FindSync(next, sync); frames++) {
        assembly.Append(next, sync + 1);
        Decode(assembly.bytes.data());
        assembly.length = 0;
        next = sync + 1;
    }
    assembly.Append(next, assembly.inputLength);
}

// The index is that of the pair's second byte.
bool FuelFrameReceiver::FindSync(int from, int& index)
{
    for (index = from; index < assembly.inputLength; index++) {
        uint8_t byte = assembly.input[index];
        bool endsPair = afterFirstSync && byte == secondSync;
        afterFirstSync = !afterFirstSync && byte == firstSync;
        if (endsPair)
            return true;
    }
    return false;
}

void FuelFrameReceiver::Decode(const uint8_t* body)
{
    std::copy_n(body, bodySize, fuel.frame + bodyAt);
    double quantity = ReadBigEndian16(body + 3) * 0.015625 / 100 * ReadBigEndian16(body + 5);
    fuel.quantity = { std::trunc(quantity), fuel.frame[flagsAt] & notValid ? StatusFailed : StatusValid };
    fuel.sequence++;
}
