// What the threaded message box was asked. It keeps this as its user value until the answer comes.
#pragma once

enum Question { questionResetAll = 1, questionDelete, questionReplace, questionRunway };
