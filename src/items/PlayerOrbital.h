#pragma once
#include "core/OrvikBehaviour.h"

class PlayerOrbital : public OrvikBehaviour {};
