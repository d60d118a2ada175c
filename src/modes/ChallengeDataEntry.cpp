/*
 * Works out what a challenge costs on a floor, and whether it can join the active ones in a room.
 */
#include "modes/ChallengeDataEntry.h"

#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeModifier.h"

RECORD(ChallengeDataEntry, Annotation, challenge, excludedTilesets, tilesetsWithCustomValues, CustomValues);

int ChallengeDataEntry::GetWeightForFloor(GlobalDungeonDataValidTilesets tileset) const {
    const auto found = std::ranges::find(tilesetsWithCustomValues, tileset);
    // One index serves both lists; at throws if CustomValues is the shorter.
    return found == tilesetsWithCustomValues.end() ? 1 : CustomValues.at(found - tilesetsWithCustomValues.begin());
}

bool ChallengeDataEntry::MayJoin(const std::vector<Ref<ChallengeModifier>>& active, RoomHandler* room,
                                 GlobalDungeonDataValidTilesets tileset) const {
    const bool isBossRoom = room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
    // Tilesets are bit flags: with 6 excluded, tileset 2 leaves 6 and is refused, while 1 gives 7
    // and passes.
    return challenge && challenge->IsValid(room) && (excludedTilesets | tileset) != excludedTilesets &&
           (!isBossRoom || challenge->ValidInBossChambers) && challenge->GoesWith(active);
}
