#pragma once

class PlayerController;

// The primary player. Of two on one device the one who lives: a ghost goes along with him.
PlayerController* FollowedPlayer();
