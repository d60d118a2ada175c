#pragma once
#include "engine/math/Vector.h"

class PlayerController;

// The primary player. Of two on one device the one who lives, from the moment in which the other one falls.
PlayerController* FollowedPlayer();
// Where the picture has a player; a scene may say so in place of where he is.
Vector2 PlaceInView(const PlayerController& player);
