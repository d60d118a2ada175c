/*
 * Loads a boss manager with three floor entries from a pack and counts how often one of two bosses
 * is picked on a floor. The picks run a thousand times from a fixed seed, so the shares come close
 * to the weights and repeat from run to run. Each stage keeps what the one before has set: first
 * even odds, then a penalty for the last boss met, then a far heavier one for a room met of late.
 */
#include "run/BossManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "engine/content/Pack.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"

using Tileset = GlobalDungeonDataValidTilesets;

TEST(BossManagerTest, BossesThatWereMetOfLateComeLessOften) {
    Pack* pack = Pack::Make("bosses", {{"Snail.asset.yaml", "type: GenericRoomTable"},
                                       {"Moth.asset.yaml", "type: GenericRoomTable"},
                                       {"Bosses.asset.yaml", R"(
type: BossManager
BossFloorData:
  - {Annotation: any, AssociatedTilesets: 2, Bosses: [{TargetRoomTable: Snail}]}
  - {Annotation: mines, AssociatedTilesets: 48, Bosses: [{TargetRoomTable: Snail}, {TargetRoomTable: Moth}]}
  - {Annotation: deep, AssociatedTilesets: 32, Bosses: [{TargetRoomTable: Moth}]}
)"}});
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    GameStatsManager::Load(1);
    OrvikRandom::InitializeWithSeed(5);
    OrvikRandom::IgnoreGenerationDifferentiator = false;
    auto* bosses = pack->Load<BossManager>("Bosses");
    EXPECT_EQ(bosses->GetBossDataForFloor(Tileset::MINEVREL)->Annotation, "mines");
    // The masks overlap, since 48 is 16 + 32. The entry with 32 alone wins here, although "mines"
    // comes before it and covers that bit too.
    EXPECT_EQ(bosses->GetBossDataForFloor(Tileset::CATACOMBVREL)->Annotation, "deep");
    EXPECT_EQ(bosses->GetBossDataForFloor(Tileset::HELLVREL)->Annotation, "any");

    GameManager::Instance()->Dungeon()->tileIndices.tilesetId = Tileset::MINEVREL;
    auto* snail = pack->Load<GenericRoomTable>("Snail");
    auto countSnails = [&] {
        int count = 0;
        // Compares pointers, which works because the pack gives out the same table here as to the
        // boss entries.
        for (int i = 0; i < 1000; ++i) count += bosses->SelectBossTable() == snail;
        return count;
    };
    EXPECT_NEAR(countSnails(), 500, 60);
    // The last boss is remembered for each tileset by the name of its table. It then counts half:
    // 0.5 / (0.5 + 1) is a third, or 333 of 1000.
    GameStatsManager::Instance()->LastBossEncounteredMap[Tileset::MINEVREL] = snail->Name();
    EXPECT_NEAR(countSnails(), 333, 60);

    Ref<WeightedRoom> room = New<WeightedRoom>();
    room->room = New<PrototypeDungeonRoom>();
    room->room->GUID = "shell";
    snail->includedRooms.elements = {room};
    // Encounters are found by the GUID of the room, so it has to match the one given above. The
    // bounds allow 0 to 20 picks.
    GameStatsManager::Instance()->m_encounteredRooms["shell"].differentiator = 2;
    EXPECT_NEAR(countSnails(), 10, 10);
    // A static switch, turned off above so that differentiators count at all; it must not stay off
    // for later tests.
    OrvikRandom::IgnoreGenerationDifferentiator = true;
}
