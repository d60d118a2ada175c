/*
 * Names the fields shared by all stamps and looks up how heavily a stamp weighs in a kind of room.
 */
#include "dungeon/StampDataBase.h"

RECORD(StampPerRoomPlacementSettings, roomSubType, roomRelativeWeight);
CLASS(StampDataBase, Object, width, height, placementRule, occupySpace, stampCategory, opulence, roomTypeData,
      relativeWeight, preferredIntermediaryStamps, intermediaryMatchingStyle, requiresForcedMatchingStyle,
      preventRoomRepeats, indexOfSymmetricPartner);

float StampDataBase::GetRelativeWeight(int roomSubType) const {
    // The first entry for the subtype wins, even with a weight of 0; relativeWeight applies when
    // there is none.
    auto found = std::ranges::find(roomTypeData, roomSubType, &StampPerRoomPlacementSettings::roomSubType);
    return found != roomTypeData.end() ? found->roomRelativeWeight : relativeWeight;
}
