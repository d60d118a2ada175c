#pragma once
#include "engine/Core.h"

class OrvikBehaviour;

// The middle of a thing's hit box; without a body that of its sprite, or else its place.
Vector2 CenterPointOf(const OrvikBehaviour& thing);
