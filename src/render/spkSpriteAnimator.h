#pragma once
#include "core/OrvikBehaviour.h"

class spkSpriteAnimator : public OrvikBehaviour {
public:
};
