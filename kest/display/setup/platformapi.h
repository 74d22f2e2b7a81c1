// What the display asks of the machine that it runs on: who it is, and where its options are kept.
#pragma once

#include <array>
#include <cstddef>
#include <string>

using IdentityText = std::array<char, 64>;

// Where the setup file and the logs lie. The host sets it before the tasks start.
extern std::string displayDataFolder;

class PlatformApi {
public:
    virtual bool GetProductTitle(IdentityText& text) = 0;
    virtual bool GetHxbProcessor(IdentityText& text) = 0;
    virtual bool GetHxbRom(IdentityText& text) = 0;
    virtual bool GetHardwareId(IdentityText& text) = 0;
    virtual bool GetDefaultMake(IdentityText& text) = 0;
    virtual bool GetTexturesVersion(IdentityText& text) = 0;

    // Fills as much of the buffer as is stored, which may be nothing.
    virtual bool ReadSetupFile(void* buffer, size_t length) = 0;
    virtual bool WriteSetupFile(const void* buffer, size_t length) = 0;
    virtual bool IsSetupFileBusy() = 0;
    virtual bool CreateSetupFile() = 0;

protected:
    ~PlatformApi() = default;
};

class Win32PlatformApi : public PlatformApi {
public:
    bool GetProductTitle(IdentityText& text) override;
    bool GetHxbProcessor(IdentityText& text) override;
    bool GetHxbRom(IdentityText& text) override;
    bool GetHardwareId(IdentityText& text) override;
    bool GetDefaultMake(IdentityText& text) override;
    bool GetTexturesVersion(IdentityText& text) override;

    bool ReadSetupFile(void* buffer, size_t length) override;
    bool WriteSetupFile(const void* buffer, size_t length) override;
    bool IsSetupFileBusy() override;
    bool CreateSetupFile() override;
};

extern Win32PlatformApi win32PlatformApi;
