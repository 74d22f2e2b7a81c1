// The pictures of files, folders and drives.
#pragma once

#include <commctrl/imagelist.h>

namespace Layer {

// Their indexes in the system's image lists, which icons.cpp draws in this order.
enum ShellIcon {
    fileIcon,
    folderIcon,
    openFolderIcon,
    driveIcon,
    linkIcon,
    linkOverlayIcon,
    parentFolderIcon,
    newFolderIcon,
    shellIconCount
};

constexpr int linkOverlay = 2; // its number among the overlays: any will do

// Of 32 or of 16 pixels; nobody can destroy them.
HIMAGELIST SystemImages(bool isSmall);

}
