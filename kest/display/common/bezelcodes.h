// The codes of the bezel's controls. The line keys are '1' to '4' on the left and 'A' to 'D' on the right,
// each side from the bottom up. Other people's simulations send them too: change none.
#pragma once

namespace BezelCode {

constexpr int lineKeys[8] = { '4', '3', '2', '1', 'D', 'C', 'B', 'A' }; // left, then right, from above
constexpr int leftPush = 16, leftTurn = 17;
constexpr int rightPush = ' ', rightTurn = '!';

// A knob may also send the code after its own.
constexpr bool IsLeftTurn(int code) { return code == leftTurn || code == leftTurn + 1; }
constexpr bool IsRightTurn(int code) { return code == rightTurn || code == rightTurn + 1; }
constexpr bool IsLeftKey(int code) { return code >= '1' && code <= '4'; }
constexpr bool IsRightKey(int code) { return code >= 'A' && code <= 'D'; }

// Held together for five seconds, they lead to the maintenance pages.
constexpr int entryPair[2] = { '1', 'A' };

}
