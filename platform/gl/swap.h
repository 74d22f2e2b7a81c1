#pragma once

namespace Layer {

// Draws what was swapped into windows while nobody saw them. Not under the windows' lock.
void DrawWaitingPictures();

}
