#pragma once
#include "core/OrvikBehaviour.h"

class MovingPlatform : public OrvikBehaviour {};
