#pragma once
#include "core/OrvikBehaviour.h"

class PhysicsEngine : public OrvikBehaviour {};
