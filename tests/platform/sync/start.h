#pragma once

#include <functional>
#include <memory>
#include <windows.h>

// Runs the work on a thread of the layer and returns its handle.
inline HANDLE Start(std::function<void()> work, DWORD* id = nullptr)
{
    auto run = [](LPVOID given) -> DWORD {
        std::unique_ptr<std::function<void()>> work(static_cast<std::function<void()>*>(given));
        (*work)();
        return 0;
    };
    return CreateThread(nullptr, 0, run, new std::function<void()>(std::move(work)), 0, id);
}
