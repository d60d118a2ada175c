#pragma once

class PlayerController;

// A ghost comes back to life on both peers.
struct PlayerRevival {
    static void Tell(const PlayerController* player);
};
