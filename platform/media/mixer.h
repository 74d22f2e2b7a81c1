// Everything that sounds goes through one mixer. What is playing follows from the layer's clock alone, so
// callers notice no difference on a machine without sound.
#pragma once

#include "platform/media/wave.h"

namespace Layer {

using VoiceId = uint32_t; // never 0

VoiceId StartVoice(std::shared_ptr<const Sound> sound, bool loops);
void StopVoice(VoiceId voice); // one that has ended, or 0, is no fault

}
