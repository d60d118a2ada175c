/*
 * Tries small components in a test level, mostly from templates written out in the test itself.
 * One group decides from flags and stats whether an object stays active. Another belongs to a
 * pooled object and must start afresh with it. The last test runs the flood fill of a room, whose
 * result is kept between calls and asked for cell by cell.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/gfx/MeshRenderer.h"
#include "player/PlayerController.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "world/SpawnManager.h"
#include "world/goop/FloodFillUtility.h"

namespace {
class SimpleRoomComponentsTest : public testing::Test {
protected:
    SimpleRoomComponentsTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(3);
    }
};
}  // namespace

TEST_F(SimpleRoomComponentsTest, AccountDecidesWhatIsThere) {
    Foyer::DoIntroSequence = false;
    Foyer::SetDoMainMenu(false);
    // Both flags are set, also the false one, so that the result doesn't hang on what the account
    // held before.
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_ELEMENT1, true);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_ELEMENT2, false);
    struct Case {
        const char* fields;
        bool isThere;
    };
    // No fields means no condition, so the object stays. A flag must be set unless
    // DisableOnThisFlagValue turns the rule round, which is why the same flag gives both answers.
    // For stats the value is compared with the minimum: 0 is reached, a million is not.
    for (const Case& c : {Case{"", true},
                          {"FlagToCheckFor: BLACKSMITH_ELEMENT1", true},
                          {"FlagToCheckFor: BLACKSMITH_ELEMENT2", false},
                          {"FlagToCheckFor: BLACKSMITH_ELEMENT1, DisableOnThisFlagValue: true", false},
                          {"UsesStatComparisonInstead: true, minStatValue: 1000000", false},
                          {"UsesStatComparisonInstead: true, minStatValue: 0", true},
                          {"DisableIfNotFoyer: true", false}}) {
        GameObject* object = GameObject::Instantiate(
            LoadTemplate("name: Board\ncomponents: [SimpleFlagDisabler: {" + std::string(c.fields) + "}]"));
        // The component decides once the object is running, so it isn't asked right after being
        // made.
        RunFrames(2);
        EXPECT_EQ(object->IsActive(), c.isThere) << c.fields;
    }
}

TEST_F(SimpleRoomComponentsTest, PartOfAPooledObjectGoesOutAndComesBackWithIt) {
    Ref<GameObject> original = LoadTemplate(
        "name: Flash\nchildren: [{name: Glow, components: [MeshRenderer: {}, TimedObjectKiller: {lifeTime: 0.1}]}]");
    GameObject* flash = SpawnManager::SpawnVFX(original);
    auto* glow = flash->GetComponentInChildren<MeshRenderer>();
    // The killer waits 0.1 seconds, about six frames: after 3 the glow is on, after 13 it is off.
    // It puts out its own part while the flash still counts as spawned. The second round shows
    // that both light and timer begin again.
    for (int life = 0; life < 2; ++life) {
        RunFrames(3);
        EXPECT_TRUE(glow->IsEnabled());
        RunFrames(10);
        EXPECT_FALSE(glow->IsEnabled());
        EXPECT_TRUE(SpawnManager::IsSpawned(flash));
        SpawnManager::Despawn(flash);
        // It has to be the same object, or glow would point into one that is no longer being
        // watched.
        ASSERT_EQ(SpawnManager::SpawnVFX(original), flash);
    }
}

TEST_F(SimpleRoomComponentsTest, FillReachesTheRoomAndStopsAtItsWalls) {
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    RoomHandler* room = player->CurrentRoom();
    // One cell left of and below the room's first cell, and so outside it.
    const IntVector2 here(player->CenterPosition()), corner = room->area->basePosition - IntVector2::One();
    FloodFillUtility::PreprocessContiguousCells(room, here, 1);
    EXPECT_TRUE(FloodFillUtility::WasFilled(here));
    EXPECT_TRUE(FloodFillUtility::WasFilled(here + IntVector2(1, -1)));
    EXPECT_FALSE(FloodFillUtility::WasFilled(corner));
    // A fill that starts without floor finds nothing, yet it still wipes the last result: the
    // hero's cell counted as filled before and doesn't now.
    FloodFillUtility::PreprocessContiguousCells(room, corner, 1);  // no floor
    EXPECT_FALSE(FloodFillUtility::WasFilled(here));
}
