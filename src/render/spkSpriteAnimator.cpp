#include "render/spkSpriteAnimator.h"

CLASS(spkSpriteAnimator, OrvikBehaviour);
