#pragma once
#include "engine/core/Asset.h"
#include "run/BossFloorEntry.h"

class PrototypeDungeonRoom;

// Chooses each floor's boss, so that those that were met of late come less often.
class BossManager : public Asset {
public:
    std::vector<BossFloorEntry> BossFloorData;  // the first one is for floors without an entry
    std::vector<OverrideBossFloorEntry> OverrideBosses;

    static inline bool HasOverriddenCoreBoss = false;
    // Stays the floor's boss until it is forgotten.
    static inline Ref<PrototypeDungeonRoom> PriorFloorSelectedBossRoom;

    // Of the floor that is made, else of the one that is played.
    static GlobalDungeonDataValidTilesets Tileset();
    PrototypeDungeonRoom* SelectBossRoom();
    GenericRoomTable* SelectBossTable() const;
    const BossFloorEntry* GetBossDataForFloor(GlobalDungeonDataValidTilesets targetTileset) const;

private:
    // Null when the floor keeps its own boss.
    GenericRoomTable* SelectOverride() const;
};
