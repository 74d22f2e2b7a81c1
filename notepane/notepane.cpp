#include "notepane/notepane.h"

#include "notepane/texthost.h"

#include <memory>
#include <utility>

int CreateControlWindow(HWND window, int isTransparent, ControlWindow** control)
{
    auto made = std::make_unique<ControlWindow>();
    if (window) {
        GetClientRect(window, &made->client);
        made->host = TextHost::Create(window, ES_MULTILINE | ES_READONLY, made->client);
        if (!made->host) {
            OutputDebugStringA("failed to create windowless text control");
            return 0;
        }
        made->host->ActivateInPlace();
        if (isTransparent)
            made->host->BecomeTransparent();
    }
    *control = made.release();
    return 1;
}

int DestroyControlWindow(ControlWindow** control)
{
    const std::unique_ptr<ControlWindow> gone(std::exchange(*control, nullptr));
    if (gone && gone->host)
        gone->host->Release();
    return 1;
}

LRESULT SendControlWindow(ControlWindow* control, HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (!control || !control->host)
        return 0;
    ITextMessageFilter* const host = control->host;
    host->AddRef(); // the message may destroy the window, and with it the control
    const LRESULT result = host->Filter(window, message, wParam, lParam);
    host->Release();
    return result;
}
