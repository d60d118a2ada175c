#pragma once
#include "core/OrvikBehaviour.h"

class spkBaseSprite : public OrvikBehaviour {
public:
};
