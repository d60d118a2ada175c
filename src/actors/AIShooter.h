#pragma once
#include "core/OrvikBehaviour.h"

class AIShooter : public OrvikBehaviour {
public:
};
