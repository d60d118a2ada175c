#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class ObjectStampData;
class SpriteStampData;
class TileStampData;

// The stamps of a floor.
class DungeonTileStampData : public Asset {
public:
    std::vector<Ref<TileStampData>> stamps;
    std::vector<Ref<SpriteStampData>> spriteStamps;
    std::vector<Ref<ObjectStampData>> objectStamps;

    // Factors of the weights of each kind.
    float tileStampWeight = 1;
    float spriteStampWeight = 0;
    float objectStampWeight = 1;

    // For a northern wall to be decorated the same on both sides: at its ends only, or all of it.
    float SymmetricFrameChance = 0.5f;
    float SymmetricCompleteChance = 0.25f;
};
