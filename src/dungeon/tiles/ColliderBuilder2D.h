#pragma once

class spkTileMap;

// Makes the walls that the engine's rays hit from the boxes of the tiles. Bodies of the game read the tiles themselves.
struct ColliderBuilder2D {
    // For the parts that have changed, or all.
    static void Build(const spkTileMap& map, bool isForced);
};
