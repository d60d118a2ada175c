#pragma once
#include "engine/math/Vector.h"

class PlayerController;

// Where the picture has a player; a scene may say so in place of where he is.
Vector2 PlaceInView(const PlayerController& player);
