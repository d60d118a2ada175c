#pragma once
#include "dungeon/tiles/StampData.h"
#include "engine/core/Asset.h"

class ObjectStampData;
class SpriteStampData;
class TileStampData;

// The stamps of a floor.
class DungeonTileStampData : public Asset {
public:
    using IntermediaryMatchingStyle = DungeonTileStampDataIntermediaryMatchingStyle;
    using StampCategory = DungeonTileStampDataStampCategory;
    using StampPlacementRule = DungeonTileStampDataStampPlacementRule;
    using StampSpace = DungeonTileStampDataStampSpace;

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

    // --- Choice: drawn from Random; null when nothing fits. The room type is one of the floor's materials ---

    using Rules = std::span<const StampPlacementRule>;
    using Stamps = std::vector<Ref<StampDataBase>>;

    // For a piece of wall. Without wall space only small things that stand before it; what may not be repeated is taken
    // only when it isn't among the used ones.
    StampDataBase* GetStampDataSimple(Rules placements, int roomType, int maxWidth, bool excludeWallSpace,
                                      const Stamps& used) const;
    // For one that asks for a style.
    StampDataBase* GetStampDataSimpleWithForcedRule(Rules placements, IntermediaryMatchingStyle forcedStyle,
                                                    int roomType, int maxWidth, bool excludeWallSpace) const;
    // For a space. Along side walls the height counts as the width.
    StampDataBase* GetStampDataComplex(Rules placements, StampSpace space, int roomType, int maxWidth) const;
    // Tiles that may stand in for the source, on the other side of a symmetrical wall.
    StampDataBase* AttemptGetSimilarStampForRoomDuplication(const StampDataBase* source, const Stamps& excluded,
                                                            int roomType) const;
    static bool IsValidRoomType(const StampDataBase& stamp, int roomType);
    bool ContainsTileIndex(int index) const;

private:
    StampDataBase* Choose(int roomType, const std::function<bool(const StampDataBase&)>& isCandidate) const;
};
