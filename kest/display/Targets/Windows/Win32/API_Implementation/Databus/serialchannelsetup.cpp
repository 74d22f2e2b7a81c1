#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannelsetup.h"

#include "kest/display/setup/systemsetup.h"

using Setting = std::array<uint8_t, 2>;

// For the channels 1 to 7; only the real hardware reads them. The H90 has another device on the first.
constexpr Setting settings[]
    = { { 123, 75 }, { 53, 130 }, { 40, 0 }, { 10, 0 }, { 154, 201 }, { 204, 28 }, { 7, 0 } };
constexpr Setting firstOfH90 = { 56, 74 };

SerialChannelSetup::SerialChannelSetup(DatabusDriver& driver, const int& transmitPort)
    : driver(driver)
    , port(transmitPort)
    , message { .code = BusCode::serialSetup,
        .length = 3,
        .kind = DatabusMessage::Request,
        .destination = DatabusDriver::GetOwnReceiveChannel() }
{
}

void SerialChannelSetup::Send()
{
    for (uint8_t channel = 1; channel <= std::size(settings); channel++) {
        const Setting& setting = channel == 1 && systemSetup.IsH90() ? firstOfH90 : settings[channel - 1];
        message.data[0] = channel;
        message.data[1] = setting[0];
        message.data[2] = setting[1];
        driver.WriteMessage(port, message);
    }
}
