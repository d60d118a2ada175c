/*
 * Decides whether a room may appear, picks exits by direction, and converts the grid of cells to
 * and from its stored form. StoreCells fills three lists from m_cellData, and WhenLoaded rebuilds
 * m_cellData from them in a single pass, which relies on the indices ascending.
 */
#include "dungeon/prototypes/PrototypeDungeonRoom.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "net/GameNetPortal.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

CLASS(PrototypeDungeonRoom, Asset, RoomId, QAID, GUID, category, subCategoryNormal, subCategoryBoss, subCategorySpecial,
      subCategorySecret, prerequisites, RequiredCurseLevel, InvalidInCoop, ForceAllowDuplicates, excludedOtherRooms,
      requiredInjectionData, injectionFlags, m_width, m_height, exitData, pits, rectangularFeatures, placedObjects,
      placedObjectPositions, additionalObjectLayers, eventTriggerAreas, roomEvents, paths, rewardChestSpawnPosition,
      associatedMinimapIcon, doorTopDecorable, overrideRoomVisualType, overrideRoomVisualTypeForSecretRooms,
      overriddenTilesets, usesProceduralLighting, usesCustomAmbientLight, customAmbientLight, usesProceduralDecoration,
      cullProceduralDecorationOnWeakPlatforms, allowFloorDecoration, allowWallDecoration, preventAddedDecoLayering,
      precludeAllTilemapDrawing, drawPrecludedCeilingTiles, preventFacewallAO, preventBorders, IsLostWoodsRoom,
      allowsPedestalMimics, UseCustomMusicState, OverrideMusicState, UseCustomMusic, CustomMusicEvent,
      UseCustomMusicSwitch, CustomMusicSwitch, PreventMirroring, m_serializedCellType, m_serializedCellDataIndices,
      m_serializedCellDataData, m_OLDcellData, m_cachedRepresentationIncFacewalls);

bool PrototypeDungeonRoom::CheckPrerequisites() const {
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    // Online play counts as co-op here, just as local play does.
    if (InvalidInCoop && (isOnline || GameManager::IsLocalCoop())) return false;
    if (RequiredCurseLevel > 0) {
        if (isOnline) return true;
        if (PlayerStats::GetTotalCurse() < RequiredCurseLevel) return false;
    }
    return DungeonPrerequisite::CheckConditionsFulfilled(prerequisites);
}

std::vector<PrototypeRoomExit*> PrototypeDungeonRoom::GetExitsMatchingDirection(
    DungeonDataDirection dir, PrototypeRoomExitExitType exitType) const {
    using enum PrototypeRoomExitExitType;
    // Compares the wanted use with the exit's own type: for ENTRANCE_ONLY, an unrestricted exit
    // serves as well, and only EXIT_ONLY is refused.
    auto serves = [exitType](PrototypeRoomExitExitType type) {
        switch (exitType) {
            case NO_RESTRICTION: return true;
            case ENTRANCE_ONLY: return type != EXIT_ONLY;
            case EXIT_ONLY: return type != ENTRANCE_ONLY;
        }
        return false;
    };
    std::vector<PrototypeRoomExit*> matching;
    // Exits already in use are not left out, whereas GetExitPairsMatchingDirections asks for
    // unused ones.
    for (PrototypeRoomExit* exit : exitData.exits)
        if (exit->exitDirection == dir && serves(exit->exitType)) matching.push_back(exit);
    return matching;
}

// Gives every combination: two unused exits on one side and three on the other make six pairs. If
// either side has none, the result is empty.
std::vector<PrototypeDungeonRoom::ExitPair> PrototypeDungeonRoom::GetExitPairsMatchingDirections(
    DungeonDataDirection dir1, DungeonDataDirection dir2) const {
    std::vector<ExitPair> pairs;
    for (PrototypeRoomExit* first : exitData.GetUnusedExitsOnSide(dir1))
        for (PrototypeRoomExit* second : exitData.GetUnusedExitsOnSide(dir2)) pairs.emplace_back(first, second);
    return pairs;
}

// --- How the cells are stored ---

void PrototypeDungeonRoom::StoreCells() {
    m_serializedCellType.clear();
    m_serializedCellDataIndices.clear();
    m_serializedCellDataData.clear();
    for (int i = 0; i < std::ssize(m_cellData); ++i) {
        // Stored even for cells that are also kept whole, because the length of this list tells
        // WhenLoaded how many cells there are.
        m_serializedCellType.push_back(m_cellData[i].state);
        if (!m_cellData[i].HasChanges()) continue;
        // Index and cell are added together, so equal places in the two lists belong to the same
        // cell.
        m_serializedCellDataIndices.push_back(i);
        m_serializedCellDataData.push_back(m_cellData[i]);
    }
}

void PrototypeDungeonRoom::WhenLoaded() {
    if (!m_OLDcellData.empty()) {
        // Taking the cells out empties m_OLDcellData, so a further load reads the serialized
        // lists, which StoreCells must have filled by then.
        m_cellData = std::exchange(m_OLDcellData, {});
        return;
    }
    m_cellData.assign(m_serializedCellType.size(), {});
    size_t next = 0;
    for (int i = 0; i < std::ssize(m_cellData); ++i) {
        // With six types and the indices {1, 4}, next moves on at cells 1 and 4, and the other
        // four cells get only their type. An index out of order would never match, and the entries
        // after it would be passed over too. If there are more indices than whole cells, at()
        // throws.
        if (next < m_serializedCellDataIndices.size() && m_serializedCellDataIndices[next] == i)
            m_cellData[i] = m_serializedCellDataData.at(next++);
        else
            m_cellData[i].state = m_serializedCellType[i];
    }
}

RECORD(PrototypeRectangularFeature, basePosition, dimensions);

PrototypeRectangularFeature PrototypeRectangularFeature::CreateMirror(const PrototypeRectangularFeature& source,
                                                                      IntVector2 roomDimensions) {
    // In a room 10 wide, a feature at x 2 with width 3 covers 2 to 4. It moves to 10 - 3 - 2 = 5
    // and covers 5 to 7.
    return {{roomDimensions.x - source.dimensions.x - source.basePosition.x, source.basePosition.y}, source.dimensions};
}
