/*
 * Lists the stamp types' fields for the CLASS and RECORD macros and finds a stamp's weight for a
 * kind of room.
 */
#include "dungeon/tiles/StampData.h"

RECORD(StampPerRoomPlacementSettings, roomSubType, roomRelativeWeight);
CLASS(StampDataBase, Object, width, height, placementRule, occupySpace, stampCategory, opulence, roomTypeData,
      relativeWeight, preferredIntermediaryStamps, intermediaryMatchingStyle, requiresForcedMatchingStyle,
      preventRoomRepeats, indexOfSymmetricPartner);
CLASS(TileStampData, StampDataBase, stampTileIndices);
CLASS(SpriteStampData, StampDataBase, spriteReference);
CLASS(ObjectStampData, StampDataBase, objectReference);
CLASS(LightStampData, ObjectStampData, CanBeTopWallLight, CanBeCenterLight, FallbackIndex);

float StampDataBase::GetRelativeWeight(int roomSubType) const {
    // The first entry for the subtype wins, even if its weight is 0; without one, relativeWeight
    // applies.
    auto found = std::ranges::find(roomTypeData, roomSubType, &StampPerRoomPlacementSettings::roomSubType);
    return found != roomTypeData.end() ? found->roomRelativeWeight : relativeWeight;
}
