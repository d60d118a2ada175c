#pragma once
#include "engine/math/Vector.h"

class PlayerController;

// Under the mouse; with fingers, what the gun aims at.
Vector2 PlaceAimedAt(const PlayerController& player);
