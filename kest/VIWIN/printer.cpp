// The default printer, as the user's profile names it: "device,driver,port".
#include "kest/VIWIN/helpers.h"

#include <algorithm>
#include <vector>

struct Printer {
    std::string device, driver, port;
};

static Printer DefaultPrinter()
{
    char entry[80] = "";
    GetProfileStringA("windows", "Device", "", entry, sizeof entry);
    std::string_view rest = entry;
    auto next = [&] {
        const size_t comma = std::min(rest.find(','), rest.size());
        const std::string field(rest.substr(0, comma));
        rest.remove_prefix(std::min(rest.find_first_not_of(' ', comma + 1), rest.size()));
        return field;
    };
    return { next(), next(), next() };
}

static HDC OpenThroughDriver(const Printer& printer, HMODULE driver)
{
    using DeviceMode
        = LONG (*)(HWND, HMODULE, DEVMODEA * out, LPCSTR, LPCSTR, DEVMODEA * in, LPCSTR, DWORD mode);
    const auto deviceMode = reinterpret_cast<DeviceMode>(GetProcAddress(driver, "EXTDEVICEMODE"));
    auto ask = [&](DEVMODEA* out, DEVMODEA* in, DWORD mode) {
        return deviceMode(
            nullptr, driver, out, printer.device.c_str(), printer.port.c_str(), in, nullptr, mode);
    };
    const LONG size = deviceMode ? ask(nullptr, nullptr, 0) : -1;
    if (size < 0)
        return nullptr;

    std::vector<DEVMODEA> block(size_t(size) / sizeof(DEVMODEA) + 1); // the driver's own settings follow
    DEVMODEA* settings = block.data();
    ask(settings, nullptr, DM_OUT_BUFFER);
    if (settings->dmFields & DM_ORIENTATION) {
        settings->dmFields = DM_ORIENTATION | DM_PRINTQUALITY;
        settings->dmOrientation = DMORIENT_LANDSCAPE;
        settings->dmPrintQuality = DMRES_HIGH;
        ask(settings, settings, DM_IN_BUFFER | DM_OUT_BUFFER);
    }
    return CreateDCA(printer.driver.c_str(), printer.device.c_str(), printer.port.c_str(), settings);
}

static HDC Open(const Printer& printer)
{
    const HMODULE driver = printer.driver.empty() ? nullptr : LoadLibraryA((printer.driver + ".drv").c_str());
    if (!driver)
        return nullptr;
    const HDC dc = OpenThroughDriver(printer, driver);
    FreeLibrary(driver);
    return dc;
}

HDC GetDefaultPrinterDC() { return Open(DefaultPrinter()); }
HDC GetFilePrinterDC() { return Open({ "PDF", "printer", "FILE:" }); } // the driver's name alone counts
