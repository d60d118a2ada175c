#pragma once
#include "core/OrvikBehaviour.h"

class KnockbackDoer : public OrvikBehaviour {
public:
};
