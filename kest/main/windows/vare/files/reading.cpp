#include "kest/main/windows/vare/files/reading.h"

#include <algorithm>
#include <vector>

static std::vector<std::string> files;
static bool isAbandoned = false;

PanelFileBeingRead::PanelFileBeingRead(const std::string& path)
{
    if (files.empty())
        isAbandoned = false;
    files.push_back(path);
}

PanelFileBeingRead::~PanelFileBeingRead() { files.pop_back(); }

bool IsBeingRead(const std::string& path) { return std::ranges::count(files, path) > 0; }

std::string CurrentPanelFile() { return files.empty() ? "" : files.back(); }

void AbandonLoading() { isAbandoned = true; }

bool IsLoadingAbandoned() { return isAbandoned; }
