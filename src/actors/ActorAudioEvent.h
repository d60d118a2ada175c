#pragma once
#include "engine/Core.h"

// The sound that goes with the animation frames that carry the tag.
struct ActorAudioEvent {
    std::string eventTag;
    std::string eventName;
};
