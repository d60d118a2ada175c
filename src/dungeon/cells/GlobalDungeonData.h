#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"

enum class PickupObjectItemQuality : int;

// What all floors have in common.
struct GlobalDungeonData {
    using ValidTilesets = GlobalDungeonDataValidTilesets;

    // Of things in shops, by their quality.
    static constexpr int COMMON_BASE_PRICE = 20;
    static constexpr int D_BASE_PRICE = 35;
    static constexpr int C_BASE_PRICE = 45;
    static constexpr int B_BASE_PRICE = 65;
    static constexpr int A_BASE_PRICE = 90;
    static constexpr int S_BASE_PRICE = 120;
    // Qualities that have no price of their own are reported and cost as much as S.
    static int GetBasePrice(PickupObjectItemQuality quality);

    // The layers of a floor's tile map.
    static constexpr int occlusionPartitionIndex = 0;
    static constexpr int pitLayerIndex = 1;
    static constexpr int floorLayerIndex = 2;
    static constexpr int patternLayerIndex = 3;  // carpets, channels, the borders of pits
    static constexpr int decalLayerIndex = 4;
    static constexpr int actorCollisionLayerIndex = 5;
    static constexpr int collisionLayerIndex = 6;  // walls
    static constexpr int wallStampLayerIndex = 7;
    static constexpr int objectStampLayerIndex = 8;
    static constexpr int shadowLayerIndex = 9;
    static constexpr int killLayerIndex = 10;
    static constexpr int ceilingLayerIndex = 11;
    static constexpr int borderLayerIndex = 12;
    static constexpr int aboveBorderLayerIndex = 13;
};
