#pragma once
#include "engine/Core.h"

class OrvikBehaviour;

// What bursts from a dying boss is drawn before it.
void ExplodeOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place);
