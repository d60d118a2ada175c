/*
 * Ties the authored room to the CLASS macro by the names of its fields, and looks up which pit a
 * cell belongs to. The lookup works on the pits list alone: each entry carries its own cells, so
 * neither the cell grid nor the room's size is consulted. What it returns points into that list,
 * and so shares the list's lifetime. Rooms placed from one PrototypeDungeonRoom share the object,
 * so a change to its fields shows in each of them.
 */
#include "dungeon/PrototypeDungeonRoom.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"

// The second name is the base class, the rest are members, spelled as in the header. Two members
// of the class aren't named: runtimeAdditionalObjectLayers, which changes with the room that was
// placed last, and MirrorSource. A renamed member must be renamed here as well.
CLASS(PrototypeDungeonRoom, Asset, RoomId, QAID, GUID, category, subCategoryNormal, subCategoryBoss, subCategorySpecial,
      subCategorySecret, prerequisites, RequiredCurseLevel, InvalidInCoop, ForceAllowDuplicates, excludedOtherRooms,
      requiredInjectionData, injectionFlags, m_width, m_height, exitData, pits, rectangularFeatures, placedObjects,
      placedObjectPositions, additionalObjectLayers, eventTriggerAreas, roomEvents, paths, rewardChestSpawnPosition,
      associatedMinimapIcon, doorTopDecorable, overrideRoomVisualType, overrideRoomVisualTypeForSecretRooms,
      overriddenTilesets, usesProceduralLighting, usesCustomAmbientLight, customAmbientLight, usesProceduralDecoration,
      cullProceduralDecorationOnWeakPlatforms, allowFloorDecoration, allowWallDecoration, preventAddedDecoLayering,
      precludeAllTilemapDrawing, drawPrecludedCeilingTiles, preventFacewallAO, preventBorders, IsLostWoodsRoom,
      UseCustomMusicState, OverrideMusicState, UseCustomMusic, CustomMusicEvent, UseCustomMusicSwitch,
      CustomMusicSwitch, PreventMirroring, m_serializedCellType, m_serializedCellDataIndices, m_serializedCellDataData,
      m_OLDcellData, m_cachedRepresentationIncFacewalls);

bool PrototypeDungeonRoom::CheckPrerequisites() const { return NotBuiltYet(); }
void PrototypeDungeonRoom::SetWidth(int width) { NotBuiltYet(); }
void PrototypeDungeonRoom::SetHeight(int height) { NotBuiltYet(); }
PrototypeDungeonRoomCellData* PrototypeDungeonRoom::ForceGetCellDataAtPoint(int ix, int iy) { return NotBuiltYet(); }
bool PrototypeDungeonRoom::HasNonWallNeighborWithDiagonals(int ix, int iy) { return NotBuiltYet(); }
bool PrototypeDungeonRoom::ContainsPit() const { return NotBuiltYet(); }
// Goes through the pits in order and through the cells of each, and takes the first pit that lists
// the cell; if two pits listed it, the earlier one would win. With pits {(2, 3), (2, 4)} and {(6,
// 1)}, position (6, 1) gives the second entry and (5, 1) gives null.
const PrototypeRoomPitEntry* PrototypeDungeonRoom::GetPitEntryFromPosition(IntVector2 position) const {
    // The cells of a pit are stored as Vector2, so the position is converted to match, once for
    // the whole search.
    auto pit = std::ranges::find_if(pits, [cell = position.ToVector2()](const PrototypeRoomPitEntry& entry) {
        return std::ranges::find(entry.containedCells, cell) != entry.containedCells.end();
    });
    // The address is that of the element in pits, not of a copy. Don't keep it across a change to
    // the list: a vector that grows or loses entries may move them.
    return pit == pits.end() ? nullptr : &*pit;
}
void PrototypeDungeonRoom::RedefineAllPitEntries() { NotBuiltYet(); }
const std::vector<IntVector2>* PrototypeDungeonRoom::GetCellRepresentationIncFacewalls() const { return NotBuiltYet(); }
std::vector<PrototypeRoomExit*> PrototypeDungeonRoom::GetExitsMatchingDirection(
    DungeonDataDirection dir, PrototypeRoomExitExitType exitType) const {
    return NotBuiltYet();
}
bool PrototypeDungeonRoom::ContainsEnemies() const { return NotBuiltYet(); }
bool PrototypeDungeonRoom::CheckRegionOccupied(int xPos, int yPos, int w, int h) { return NotBuiltYet(); }
bool PrototypeDungeonRoom::CheckRegionOccupiedExcludeWallsAndPits(int xPos, int yPos, int w, int h,
                                                                  bool includeTopwalls) {
    return NotBuiltYet();
}
PrototypeEventTriggerArea* PrototypeDungeonRoom::AddEventTriggerArea(std::span<const IntVector2> cells) {
    return NotBuiltYet();
}
void PrototypeDungeonRoom::RemovePathAt(int id) { NotBuiltYet(); }
bool PrototypeDungeonRoom::ObjectCanBeMirrored(GameObject* g) { return NotBuiltYet(); }
void PrototypeDungeonRoom::WhenLoaded() { NotBuiltYet(); }
