#pragma once
#include "engine/Core.h"

class spkTileMap;

// Makes the meshes of a tile map.
struct RenderMeshBuilder {
    // Where the tile map that is being built lies on the floor, in cells. Who builds one elsewhere sets it back to 0.
    static inline int CurrentCellXOffset = 0;
    static inline int CurrentCellYOffset = 0;

    // The chunks of rooms, and those others that have changed; or all. A layer each frame.
    static Routine Build(Ref<spkTileMap> map, bool isForced);
    // Tiles that move have meshes of their own.
    static void SpawnAnimatedTiles(spkTileMap* map, bool isForced);
};
