#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannel.h"

static SerialChannel channels[LinkFrame::serialChannels];
static SerialChannel noChannel;

bool SerialQueue::Append(const void* data, int count)
{
    if (count < 0 || count > ring.Room())
        return false;
    ring.Put(data, count);
    return true;
}

bool SerialQueue::TakeFrame(uint8_t (&frame)[frameSize], int& length)
{
    int count = ring.Take(frame + LinkFrame::serialHeaderSize, size);
    length = count ? LinkFrame::SerialSize(count) : 0;
    if (!count)
        return false;
    frame[0] = LinkFrame::opening;
    frame[1] = LinkFrame::firstSerial;
    WriteBigEndian16(frame + 2, length);
    frame[length - 1] = LinkFrame::closing;
    return true;
}

SerialChannel& SerialChannel::Get(int index)
{
    return index >= 0 && index < LinkFrame::serialChannels ? channels[index] : noChannel;
}

bool SerialChannel::Read(void* buffer, int maximum, int& count)
{
    count = receiveQueue.Read(buffer, maximum);
    return count != 0;
}

bool SerialChannel::Write(const void* data, int length, int& count)
{
    bool queued = this != &noChannel && transmitQueue.Append(data, length);
    count = queued ? length : 0;
    return queued;
}
