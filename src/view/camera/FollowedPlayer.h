#pragma once
#include "engine/math/Vector.h"

class PlayerController;

// The primary player. Of two on one device the one who lives: a ghost goes along with him.
PlayerController* FollowedPlayer();
// Where the picture has a player; a scene may say so in place of where he is.
Vector2 PlaceInView(const PlayerController& player);
