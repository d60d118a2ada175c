#pragma once
#include "engine/math/Vector.h"

class PlayerController;

// Neither a ghost nor about to be one, who goes along with the other one.
bool CountsInView(const PlayerController* player);
// The primary player. Of two on one device the one who lives, from the moment in which the other one falls.
PlayerController* FollowedPlayer();
// Whose room the picture keeps to: his, unless of the two only the other one is shut in.
PlayerController* PlayerWhoseRoomIsShown();
// The partner has a boss's fight to himself, whose focus and zoom are nothing to this picture.
bool IsFightElsewhere();
// Where the picture has a player; a scene may say so in place of where he is.
Vector2 PlaceInView(const PlayerController& player);
