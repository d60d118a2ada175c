#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// From a place on the floor to the picture; 0 within it.
float DistanceToSprite(Vector2 point, const spkBaseSprite* sprite);
