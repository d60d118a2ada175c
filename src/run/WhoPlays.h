#pragma once
#include "engine/Core.h"

class PlayerController;

// Who is meant where two play on one device. GameManager::PrimaryPlayer() is really the first of them, and may be dead:
// the run is counted, saved and made for him. Online all these mean this peer's own player, as it does.

// Nobody is while a hero is chosen.
bool IsAnybodyHere();
// Whom this peer lets play: for what two peers tell each other, and never happens on one device.
PlayerController* OwnPlayer();
// Both, the first one first; ghosts, too.
std::vector<PlayerController*> PlayersHere();
// Neither a ghost nor about to be one, who goes along with the other one.
bool PlaysOn(const PlayerController* player);
// The first one, unless only the other plays on.
PlayerController* LeadingPlayer();
// Where it happens: the leading one, unless of the two only the other one is shut in.
PlayerController* PlayerInAction();
// Online, the partner has a boss's fight to himself, whose focus and zoom are nothing to this picture.
bool IsFightElsewhere();
bool IsAnybodyFighting();  // also each other; ghosts only look on
// Who is next to a point, of those who play on; far away when there is nobody.
float DistanceToPlayers(Vector2 point);
