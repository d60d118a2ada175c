#include "render/spkSpriteAnimationClip.h"

CLASS(spkSpriteAnimationClip, Object, name, frames, fps, loopStart, wrapMode, minFidgetDuration, maxFidgetDuration);
