#pragma once
#include "core/OrvikBehaviour.h"

class UltraFortunesFavor : public OrvikBehaviour {
public:
};
