#include "platform/gl/glcontext.h"

#include <algorithm>
#include <mutex>
#include <winuser.h>

#include "platform/user/contexts.h"

namespace Layer {

thread_local GlContext* currentGl = nullptr;

static constexpr int theFormat = 1;

static std::mutex contextsLock; // also orders what two threads do to a context that passes between them
static auto& contexts = *new std::vector<std::unique_ptr<GlContext>>;

static GlContext* FindContext(HGLRC handle)
{
    const auto found = std::ranges::find(
        contexts, reinterpret_cast<GlContext*>(handle), [](const auto& context) { return context.get(); });
    return found == contexts.end() ? nullptr : found->get();
}

static void LeaveCurrent()
{
    if (currentGl)
        currentGl->isCurrent = false;
    currentGl = nullptr;
}

}

using namespace Layer;

int ChoosePixelFormat(HDC dc, const PIXELFORMATDESCRIPTOR* wanted)
{
    return wanted && WindowOfContext(dc) ? theFormat : 0;
}

BOOL SetPixelFormat(HDC dc, int format, const PIXELFORMATDESCRIPTOR*)
{
    return format == theFormat && WindowOfContext(dc);
}

HGLRC wglCreateContext(HDC dc)
{
    if (!WindowOfContext(dc))
        return nullptr;
    std::lock_guard lock(contextsLock);
    return reinterpret_cast<HGLRC>(contexts.emplace_back(std::make_unique<GlContext>()).get());
}

BOOL wglDeleteContext(HGLRC handle)
{
    std::lock_guard lock(contextsLock);
    const GlContext* context = FindContext(handle);
    if (context && context == currentGl)
        LeaveCurrent();
    if (!context || context->isCurrent)
        return FALSE;
    std::erase_if(contexts, [&](const auto& each) { return each.get() == context; });
    return TRUE;
}

BOOL wglMakeCurrent(HDC dc, HGLRC handle)
{
    RECT client;
    const bool hasWindow = handle && GetClientRect(WindowOfContext(dc), &client);
    std::lock_guard lock(contextsLock);
    LeaveCurrent();
    if (!handle)
        return TRUE;
    GlContext* context = FindContext(handle);
    if (!hasWindow || !context || context->isCurrent)
        return FALSE;
    if (!context->wasCurrent)
        context->viewport = { 0, 0, client.right, client.bottom };
    context->isCurrent = context->wasCurrent = true;
    currentGl = context;
    return TRUE;
}
