// Who works on a file, whatever machine he is on.
#pragma once

namespace Layer {

// The lock lasts until the file is closed. False when somebody else has it, or where the disk knows no locks.
bool LockForOwner(int file);

}
