#pragma once
#include "core/OrvikBehaviour.h"

class HitEffectHandler : public OrvikBehaviour {
public:
};
