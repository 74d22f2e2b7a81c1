// Everything that sounds goes through one mixer. What is playing follows from the layer's clock alone, so
// callers notice no difference on a machine without sound.
#pragma once

#include "platform/media/wave.h"

namespace Layer {

using VoiceId = uint32_t; // never 0

VoiceId StartVoice(std::shared_ptr<const Sound> sound, bool loops, int64_t from = 0); // microseconds into it
void StopVoice(VoiceId voice); // one that has ended, or 0, is no fault

// For a sound that is decoded while it plays. SoundsPlaying lists its name until endsAt.
VoiceId StartFedVoice(std::string name, int64_t endsAt);
bool IsHungry(VoiceId voice); // false for one that was stopped
void FeedVoice(VoiceId voice, const SoundFrames& piece);

}
