// The stack of panel files that are being read: a panel's file is read within its parent's.
#pragma once

#include <string>

class PanelFileBeingRead {
public:
    explicit PanelFileBeingRead(const std::string& path);
    ~PanelFileBeingRead();
    PanelFileBeingRead(const PanelFileBeingRead&) = delete;
};

bool IsBeingRead(const std::string& path);
std::string CurrentPanelFile(); // the innermost, for messages; empty when none is read

// A fault after which nothing of the panels is to be used: all files being read give no panel.
void AbandonLoading();
bool IsLoadingAbandoned();
