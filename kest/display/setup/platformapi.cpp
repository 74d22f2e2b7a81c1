#include "kest/display/setup/platformapi.h"

#include "kest/display/setup/systemsetup.h"

#include <cstdio>
#include <openfile.h>

std::string displayDataFolder = ".\\";
constinit Win32PlatformApi win32PlatformApi;

static std::string SetupFilePath() { return displayDataFolder + "\\PfdSystemSetup.bin"; }

static bool Give(IdentityText& field, const IdentityText& text)
{
    field = text;
    return true;
}

bool Win32PlatformApi::GetProductTitle(IdentityText& text) { return Give(text, { "KRD7300 Trainer" }); }
bool Win32PlatformApi::GetHxbProcessor(IdentityText& text) { return Give(text, { "8240" }); }
bool Win32PlatformApi::GetHxbRom(IdentityText& text) { return Give(text, { "HXB ROM" }); }
bool Win32PlatformApi::GetHardwareId(IdentityText& text) { return Give(text, { "D1000" }); }
bool Win32PlatformApi::GetTexturesVersion(IdentityText&) { return true; }

// The make whose model the setup file names.
bool Win32PlatformApi::GetDefaultMake(IdentityText& text)
{
    OptionBlock options {};
    ReadSetupFile(options.data(), sizeof options);
    text = {};
    SystemSetup::GetMakeOfModel(options[SystemSetup::modelWord]).copy(text.data(), text.size() - 1);
    return true;
}

// A display without a file is a new one, not a broken one.
bool Win32PlatformApi::ReadSetupFile(void* buffer, size_t length)
{
    ReadWholeFile(SetupFilePath()).value_or("").copy(static_cast<char*>(buffer), length);
    return true;
}

bool Win32PlatformApi::WriteSetupFile(const void* buffer, size_t length)
{
    return ReplaceWholeFile(SetupFilePath(), { static_cast<const char*>(buffer), length });
}

bool Win32PlatformApi::IsSetupFileBusy() { return false; }

// Unlike flash memory a file needs no erasing: the old options stay until the new ones replace them whole.
bool Win32PlatformApi::CreateSetupFile() { return true; }
