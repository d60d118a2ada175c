#include "modes/ChallengeDataEntry.h"

RECORD(ChallengeDataEntry, Annotation, challenge, excludedTilesets, tilesetsWithCustomValues, CustomValues);

int ChallengeDataEntry::GetWeightForFloor(GlobalDungeonDataValidTilesets tileset) const {
    const auto found = std::ranges::find(tilesetsWithCustomValues, tileset);
    return found == tilesetsWithCustomValues.end() ? 1 : CustomValues.at(found - tilesetsWithCustomValues.begin());
}
