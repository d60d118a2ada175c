#pragma once
#include "core/OrvikBehaviour.h"

class HealthHaver : public OrvikBehaviour {
public:
    bool IsAlive() const;
};
