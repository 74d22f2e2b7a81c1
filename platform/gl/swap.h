#pragma once

namespace Layer {

// Draws the pictures that were swapped while nobody looked. Not under the windows' lock.
void DrawWaitingPictures();

}
