/*
 * Picks stamps by weighted chance for a given room type. The three GetStampData methods differ
 * just in the test they hand to Choose, which runs it over tile, sprite and object stamps and
 * weighs each kind by its factor. AttemptGetSimilarStampForRoomDuplication draws by itself, from
 * tile stamps alone, to find a match for a given one. No choice is remembered here: callers pass
 * in what is used or excluded.
 */
#include "dungeon/tiles/DungeonTileStampData.h"

#include "core/WeightedList.h"
#include "dungeon/tiles/StampData.h"

CLASS(DungeonTileStampData, Asset, stamps, spriteStamps, objectStamps, tileStampWeight, spriteStampWeight,
      objectStampWeight, SymmetricFrameChance, SymmetricCompleteChance);

using Rule = DungeonTileStampDataStampPlacementRule;
using Space = DungeonTileStampDataStampSpace;

namespace {
bool Contains(std::span<const Rule> rules, Rule rule) { return std::ranges::find(rules, rule) != rules.end(); }
// Compares addresses, so another stamp with the same values doesn't count as contained.
bool Contains(const DungeonTileStampData::Stamps& stamps, const StampDataBase& stamp) {
    return std::find(stamps.begin(), stamps.end(), &stamp) != stamps.end();
}

bool IsAlongSide(Rule rule) { return rule == Rule::ALONG_LEFT_WALLS || rule == Rule::ALONG_RIGHT_WALLS; }

// Small, and before the wall; high only along its side.
bool LeavesWallFree(const StampDataBase& stamp) {
    // Along a side wall the height runs with the wall, so a tile or object stamp 1 wide and 3 high
    // passes there. A sprite stamp of that size doesn't, nor does either under another rule.
    bool mayBeHigh = IsAlongSide(stamp.placementRule) && !Is<SpriteStampData>(&stamp);
    return stamp.occupySpace == Space::OBJECT_SPACE && stamp.width <= 1 && (stamp.height <= 1 || mayBeHigh);
}
}  // namespace

StampDataBase* DungeonTileStampData::Choose(int roomType,
                                            const std::function<bool(const StampDataBase&)>& isCandidate) const {
    WeightedList<StampDataBase*> candidates;
    // A stamp's weight for the room type times that of its kind: 2 with a factor of 0.5 counts as
    // 1. The kinds share one list, so a kind with more stamps also gets a greater share.
    auto add = [&](const auto& kind, float kindWeight) {
        for (const auto& stamp : kind)
            if (IsValidRoomType(*stamp, roomType) && isCandidate(*stamp))
                candidates.Add(stamp, stamp->GetRelativeWeight(roomType) * kindWeight);
    };
    add(stamps, tileStampWeight);
    add(spriteStamps, spriteStampWeight);
    add(objectStamps, objectStampWeight);
    return candidates.SelectByWeight();
}

StampDataBase* DungeonTileStampData::GetStampDataSimple(Rules placements, int roomType, int maxWidth,
                                                        bool excludeWallSpace, const Stamps& used) const {
    return Choose(roomType, [&](const StampDataBase& stamp) {
        // Repeats are barred just for stamps that ask for it; others may be chosen again even when
        // they are among the used ones.
        return !(stamp.preventRoomRepeats && Contains(used, stamp)) && !stamp.requiresForcedMatchingStyle &&
               Contains(placements, stamp.placementRule) && stamp.width <= maxWidth &&
               (!excludeWallSpace || LeavesWallFree(stamp));
    });
}

StampDataBase* DungeonTileStampData::GetStampDataSimpleWithForcedRule(Rules placements,
                                                                      IntermediaryMatchingStyle forcedStyle,
                                                                      int roomType, int maxWidth,
                                                                      bool excludeWallSpace) const {
    return Choose(roomType, [&](const StampDataBase& stamp) {
        // The style must be equal, and stamps with requiresForcedMatchingStyle, which the other
        // two searches leave out, are admitted here.
        return stamp.intermediaryMatchingStyle == forcedStyle && Contains(placements, stamp.placementRule) &&
               stamp.width <= maxWidth && (!excludeWallSpace || LeavesWallFree(stamp));
    });
}

StampDataBase* DungeonTileStampData::GetStampDataComplex(Rules placements, Space space, int roomType,
                                                         int maxWidth) const {
    // One side wall rule among the placements switches the measure for all candidates, so side
    // walls shouldn't be mixed with others. With maxWidth 2, a stamp 1 wide and 3 high fits a
    // northern wall but not a side wall.
    bool isAlongSide = std::ranges::any_of(placements, IsAlongSide);
    return Choose(roomType, [&](const StampDataBase& stamp) {
        return !stamp.requiresForcedMatchingStyle && Contains(placements, stamp.placementRule) &&
               stamp.occupySpace == space && (isAlongSide ? stamp.height : stamp.width) <= maxWidth;
    });
}

StampDataBase* DungeonTileStampData::AttemptGetSimilarStampForRoomDuplication(const StampDataBase* source,
                                                                              const Stamps& excluded,
                                                                              int roomType) const {
    // What has to agree for two stamps to pass as alike. The source matches itself, so it can be
    // drawn again unless it is excluded.
    auto look = [](const StampDataBase& stamp) {
        return std::tie(stamp.stampCategory, stamp.placementRule, stamp.width, stamp.height, stamp.occupySpace,
                        stamp.preventRoomRepeats);
    };
    WeightedList<StampDataBase*> candidates;
    // With a single kind its factor would change no odds, so it is left out.
    for (TileStampData* stamp : stamps)
        if (IsValidRoomType(*stamp, roomType) && look(*stamp) == look(*source) && !Contains(excluded, *stamp))
            candidates.Add(stamp, stamp->GetRelativeWeight(roomType));
    return candidates.SelectByWeight();
}

bool DungeonTileStampData::IsValidRoomType(const StampDataBase& stamp, int roomType) {
    // A stamp without room settings suits every room type; one with settings suits just those it
    // lists.
    return stamp.roomTypeData.empty() ||
           std::ranges::find(stamp.roomTypeData, roomType, &StampPerRoomPlacementSettings::roomSubType) !=
               stamp.roomTypeData.end();
}

bool DungeonTileStampData::ContainsTileIndex(int index) const {
    // Looks through tile stamps alone, as the search is by tile index.
    return std::ranges::any_of(stamps, [index](const TileStampData* stamp) {
        return std::ranges::find(stamp->stampTileIndices, index) != stamp->stampTileIndices.end();
    });
}
