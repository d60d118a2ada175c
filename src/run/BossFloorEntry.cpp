#include "run/BossFloorEntry.h"

#include "dungeon/GenericRoomTable.h"

RECORD(IndividualBossFloorEntry, GlobalBossPrerequisites, BossWeight, TargetRoomTable);
RECORD(BossFloorEntry, Annotation, AssociatedTilesets, Bosses);
RECORD(OverrideBossFloorEntry, Annotation, AssociatedTilesets, GlobalBossPrerequisites, ChanceToOverride,
       TargetRoomTable);

float IndividualBossFloorEntry::GetWeightModifier() const { return NotBuiltYet(); }
bool IndividualBossFloorEntry::GlobalPrereqsValid() const { return NotBuiltYet(); }
const IndividualBossFloorEntry* BossFloorEntry::SelectBoss() const { return NotBuiltYet(); }
bool OverrideBossFloorEntry::GlobalPrereqsValid(GlobalDungeonDataValidTilesets targetTileset) const {
    return NotBuiltYet();
}
