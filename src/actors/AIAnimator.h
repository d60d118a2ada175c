#pragma once
#include "core/OrvikBehaviour.h"

class AIAnimator : public OrvikBehaviour {
public:
};
