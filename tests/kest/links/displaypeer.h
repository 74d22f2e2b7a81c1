// Plays the flight display on the real host's connection: software without instruments, and its end of the
// socket.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/socketlink.h"
#include "kest/display/host/application.h"
#include "kest/display/host/frametasks.h"

#include <string>

class DisplayPeer : public TaskApplication {
public:
    bool Init() override { return dualPortController.Init(); } // opens the port; nothing runs it
    bool Schedule() override
    {
        AddSchedule(NormalSchedule);
        AddRateGroup(Group20Hz);
        return !draws || (AddTask(Group20Hz, frameBeginTask) && AddTask(Group20Hz, frameEndTask));
    }

    bool draws = false; // empty pictures

    // All that has come since the last call.
    std::string Receive()
    {
        Socket().Accept();
        std::string bytes;
        char piece[4096];
        for (int count; (count = Socket().Receive(piece, sizeof piece)) > 0;)
            bytes.append(piece, count);
        return bytes;
    }

    void Send(const std::string& bytes) { Socket().Send(bytes.data(), int(bytes.size())); }

private:
    static SocketLink& Socket() { return const_cast<SocketLink&>(*dualPortController.GetLink()); }
};
