#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "core/StaticReferenceManager.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonData.h"
#include "dungeon/RoomHandler.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "items/Chest.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "world/BrazierController.h"
#include "world/DeadlyDeadlyGoopManager.h"
#include "world/MinorBreakable.h"
#include "world/RobotArmQuestController.h"
#include "world/ViveviVezuriRoomController.h"
#include "world/ViveviVezuriTargetController.h"

namespace {
class SetPiecesTest : public testing::Test {
protected:
    SetPiecesTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // At an offset from the player.
    GameObject* Place(const std::string& name, Vector2 offset) {
        const Vector2 place = XY(player->transform()->Position()) + offset;
        GameObject* made = GameObject::Instantiate(OrvikResources::Load(name), Vector3(place.x, place.y, place.y));
        RunFrames(5);
        return made;
    }
    // To the right, for so many frames.
    static void Walk(int frames) {
        InputFeed::Key(KeyCode::D, true);
        RunFrames(frames);
        InputFeed::Key(KeyCode::D, false);
        RunFrames(10);
    }
    Ref<PlayerController> player;
};
}  // namespace

TEST_F(SetPiecesTest, BrazierSpillsAwayFromWhoKicksIt) {
    auto* brazier = Place("Props/Brazier", {2, -0.5f})->GetComponent<BrazierController>();
    const Vector2 center = brazier->specRigidbody()->UnitCenter();
    brazier->Interact(player);
    RunFrames(70);
    EXPECT_GT(DeadlyDeadlyGoopManager::CountGoopsInRadius(center + Vector2(4, 0), 1), 0);
    EXPECT_EQ(DeadlyDeadlyGoopManager::CountGoopsInRadius(center - Vector2(4, 0), 1), 0);
}

TEST_F(SetPiecesTest, CursedPotCursesWhoStays) {
    const int curse = PlayerStats::GetTotalCurse();
    Ref<GameObject> pot = Place("Props/CursePot", {4, 0.5f});
    Walk(24);
    RunFrames(80);
    EXPECT_GT(player->CurrentCurseMeterValue, 0.3f);
    EXPECT_EQ(PlayerStats::GetTotalCurse(), curse);
    RunFrames(100);
    EXPECT_EQ(PlayerStats::GetTotalCurse(), curse + 1);
    EXPECT_TRUE(!pot || pot->GetComponent<MinorBreakable>()->IsBroken());
    EXPECT_TRUE(player->CurseIsDecaying);
}

TEST_F(SetPiecesTest, BeltCarriesWhoStandsOnIt) {
    Place("Traps/WestBelt", {1, -1});
    Walk(24);
    const float start = player->transform()->Position().x;
    RunFrames(20);
    EXPECT_NEAR(player->transform()->Position().x - start, -1, 0.3f);
}

TEST_F(SetPiecesTest, RobotArmWaitsUntilTheForgeWasCleared) {
    GameStatsManager& stats = *GameStatsManager::Instance();
    stats.CurrentRobotArmFloor = 7;
    RobotArmQuestController::HandlePuzzleSetup();
    EXPECT_EQ(stats.CurrentRobotArmFloor, 7);
    stats.SetStat(TrackedStats::TIMES_CLEARED_FORGE, 1);
    RobotArmQuestController::HandlePuzzleSetup();
    EXPECT_EQ(stats.CurrentRobotArmFloor, 5);
}

TEST(ShootingGalleryTest, GivesAChestForAllTargets) {
    Scenes::Load("fair");
    WaitForFloor();
    auto* gallery = FindFirst<ViveviVezuriRoomController>();
    ASSERT_TRUE(gallery);
    const auto targets = FindAll<ViveviVezuriTargetController>();
    ASSERT_EQ(targets.size(), 3u);
    EXPECT_FALSE(targets[0]->specRigidbody()->IsEnabled());
    gallery->Activate(nullptr);
    RunFrames(60);
    EXPECT_TRUE(targets[0]->specRigidbody()->IsEnabled());
    EXPECT_FALSE(gallery->Completed());
    for (auto* target : targets) target->ExplodeJoyously();
    RunFrames(60);
    EXPECT_TRUE(gallery->Completed());
    EXPECT_EQ(FindAll<Chest>(true).size(), 1u);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::REVADERIZI_ACED_ONCE));
}
