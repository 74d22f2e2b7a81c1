// A lock that tells who works on a file, on whatever machine.
#pragma once

namespace Layer {

// The lock lasts until the file is closed. False when somebody else has it, or where the disk knows no locks.
bool LockForOwner(int file);

}
