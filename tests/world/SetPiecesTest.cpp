/*
 * Tries out single props, traps and games by putting the player next to them, letting frames run
 * and looking at what is left. The fixture makes a bare level for each of its tests; the others
 * load whole scenes for the hungry wall and the shooting gallery. Most effects need time, so the
 * numbers of frames belong to the checks: too few and an effect has not come yet, too many and it
 * may be over. GameStatsManager outlasts a test, so flags and counts set in one can be met by the
 * next. A Ref that turns false shows that its object was destroyed.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/ThingMemory.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "world/breakables/BrazierController.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/TorchController.h"
#include "world/games/ViveviVezuriRoomController.h"
#include "world/games/ViveviVezuriTargetController.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/quests/RobotArmQuestController.h"

namespace {
class SetPiecesTest : public testing::Test {
protected:
    // Runs anew for each test, so no test finds another's props. The player is asked for only
    // after five frames, once the level has had time to make him.
    SetPiecesTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // At an offset from the player.
    GameObject* Place(const std::string& name, Vector2 offset) {
        const Vector2 place = XY(player->transform()->Position()) + offset;
        // The height on the floor also serves as depth, so that things further down can be drawn
        // in front. The five frames after it let the new object start up.
        GameObject* made = GameObject::Instantiate(OrvikResources::Load(name), Vector3(place.x, place.y, place.y));
        RunFrames(5);
        return made;
    }
    // To the right, for so many frames.
    static void Walk(int frames) {
        // The key has to be let go again, or the player would walk on through the rest of the
        // test. Ten more frames bring him to a stop.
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
    // Taken before the kick, since the brazier may not be in place afterwards. The player stands
    // to its left, so the fire must lie four units to the right and not to the left.
    const Vector2 center = brazier->specRigidbody()->UnitCenter();
    brazier->Interact(player);
    RunFrames(70);
    EXPECT_GT(DeadlyDeadlyGoopManager::CountGoopsInRadius(center + Vector2(4, 0), 1), 0);
    EXPECT_EQ(DeadlyDeadlyGoopManager::CountGoopsInRadius(center - Vector2(4, 0), 1), 0);
}

TEST_F(SetPiecesTest, CursedPotCursesWhoStays) {
    // Compared with this later, because the total need not start at zero.
    const int curse = PlayerStats::GetTotalCurse();
    Ref<GameObject> pot = Place("Props/CursePot", {4, 0.5f});
    Walk(24);
    RunFrames(80);
    EXPECT_GT(player->CurrentCurseMeterValue, 0.3f);
    // The meter fills first; the curse itself is added only when it is full, so 80 frames must not
    // change the total yet.
    EXPECT_EQ(PlayerStats::GetTotalCurse(), curse);
    RunFrames(100);
    EXPECT_EQ(PlayerStats::GetTotalCurse(), curse + 1);
    // After its curse the pot may be broken or already removed, and either will do. The null check
    // comes first, as a removed pot has no component to ask.
    EXPECT_TRUE(!pot || pot->GetComponent<MinorBreakable>()->IsBroken());
    EXPECT_TRUE(player->CurseIsDecaying);
}

TEST_F(SetPiecesTest, APotThatIsGoneCursesNobody) {
    Ref<GameObject> pot = Place("Props/CursePot", {4, 0.5f});
    Walk(24);
    RunFrames(60);
    // Makes sure that the curse has begun. Otherwise the zero at the end would say nothing about
    // the pot's removal.
    EXPECT_GT(player->CurrentCurseMeterValue, 0);
    pot->Destroy();
    RunFrames(200);
    EXPECT_EQ(player->CurrentCurseMeterValue, 0);
}

TEST_F(SetPiecesTest, BeltCarriesWhoStandsOnIt) {
    Place("Traps/WestBelt", {1, -1});
    Walk(24);
    // Measured once he has come to rest on the belt, so that only the belt moves him: about one
    // unit to the left in 20 frames, between 0.7 and 1.3.
    const float start = player->transform()->Position().x;
    RunFrames(20);
    EXPECT_NEAR(player->transform()->Position().x - start, -1, 0.3f);
}

TEST_F(SetPiecesTest, RobotArmWaitsUntilTheForgeWasCleared) {
    GameStatsManager& stats = *GameStatsManager::Instance();
    // Of earlier tests.
    stats.ClearStatValueGlobal(TrackedStats::TIMES_CLEARED_FORGE);
    stats.SetFlag(TombrelFlags::META_SHOP_DELIVERED_ROBOT_ARM, false);
    stats.CurrentRobotArmFloor = 7;
    // With no clearing of the forge on record the setup must leave the number alone. 7 is there to
    // show that: it stays 7 now and becomes 5 after the first clearing.
    RobotArmQuestController::HandlePuzzleSetup();
    EXPECT_EQ(stats.CurrentRobotArmFloor, 7);
    stats.SetStat(TrackedStats::TIMES_CLEARED_FORGE, 1);
    RobotArmQuestController::HandlePuzzleSetup();
    EXPECT_EQ(stats.CurrentRobotArmFloor, 5);
}

TEST_F(SetPiecesTest, LampsGoOutInWaterAndBurnAgain) {
    auto* lamp = Place("dungeons/base_castle:Sconce", {3, 2});
    const Ref water = GameObject::Instantiate(LoadTemplate("components: [Projectile: {damageTypes: Water}]"));
    const Ref fire = GameObject::Instantiate(LoadTemplate("components: [Projectile: {damageTypes: Fire}]"));
    // Hands the projectile straight to the lamp without any flight, and judges the flame by the
    // animation being played.
    auto burnsAfter = [&](GameObject* projectile) {
        lamp->GetComponent<TorchController>()->BeamCollision(projectile->GetComponent<Projectile>());
        return lamp->GetComponent<spkSpriteAnimator>()->IsPlaying("front");
    };
    EXPECT_TRUE(burnsAfter(fire));
    EXPECT_FALSE(burnsAfter(water));
    // Water a second time must not light it again, as a plain switch would.
    EXPECT_FALSE(burnsAfter(water));
    EXPECT_TRUE(burnsAfter(fire));
}

TEST_F(SetPiecesTest, LanternsAreShotOffTheirWalls) {
    // Made inactive, so it never flies or hits anything itself; it only serves as what the lantern
    // is struck by.
    const Ref shot = GameObject::Instantiate(LoadTemplate("{active: false, components: [Projectile]}"));
    for (const char* name :
         {"dungeons/base_mines:Lantern", "dungeons/base_mines:SideLantern", "dungeons/base_sewer:Jar"}) {
        Ref<GameObject> lantern = Place(name, {3, 2});
        lantern->GetComponent<TorchController>()->BeamCollision(shot->GetComponent<Projectile>());
        RunFrames(60);
        EXPECT_FALSE(lantern) << name;
    }
}

TEST_F(SetPiecesTest, AlarmCapCriesOnceAndBreaks) {
    Ref<GameObject> cap = Place("Traps/AlarmCap", {2, 0});
    RunFrames(60);
    // Two units away is not near enough, so the cap has to be quiet until the player walks up to
    // it.
    EXPECT_TRUE(cap->GetComponent<spkSpriteAnimator>()->IsPlaying("alarm_mushroom"));
    Walk(20);
    EXPECT_TRUE(cap->GetComponent<spkSpriteAnimator>()->IsPlaying("alarm_mushroom_alarm"));
    RunFrames(160);
    EXPECT_FALSE(cap);
}

TEST_F(SetPiecesTest, GunsAreStoneInTheCircleOfABoulder) {
    Ref<GameObject> circle = Place("Props/StoneCircle", {0, 0.5f});
    RunFrames(5);
    // Place has already put the circle around the player. The timer stays short, so the guns come
    // back soon after the circle has gone.
    EXPECT_NEAR(player->CurrentStoneGunTimer, 0.3f, 0.05f);
    RunFrames(200);
    EXPECT_FALSE(circle);
    EXPECT_LE(player->CurrentStoneGunTimer, 0);
}

TEST_F(SetPiecesTest, CostumesWaitForWhoHasSettledHisPast) {
    // Puts up a new stand for each call, so the one used after the flag is set does not depend on
    // what an older one saw.
    auto stand = [&] { return Place("foyer_001:CostumeStand", {1, 0})->GetComponent<IPlayerInteractable>(); };
    auto changeAt = [&](IPlayerInteractable* costume) {
        costume->Interact(player);
        return player->CostumeId;
    };
    EXPECT_EQ(changeAt(stand()), 0);
    GameStatsManager::Instance()->SetCharacterSpecificFlag(player->characterIdentity,
                                                           CharacterSpecificTombrelFlags::KILLED_PAST, true);
    auto* costume = stand();
    EXPECT_EQ(changeAt(costume), 1);
    // The same stand takes the costume off again: 0 to 1 at the first use, back to 0 at the
    // second.
    EXPECT_EQ(changeAt(costume), 0);
}

TEST_F(SetPiecesTest, CagedHatchlingGoesWithWhoFeedsItTwice) {
    constexpr int kHatchling = 1520, kHeart = 85;
    const Vector2 away(0, -3);
    Ref<GameObject> cage = Place("Props/CagedHatchling", away);
    // Lays the food 1.2 units below the cage, where the hatchling looks for it, and gives it 150
    // frames to eat.
    auto feed = [&](const char* food) {
        const Vector2 trough = Vector2(cage->transform()->Position()) - Vector2(0, 1.2f);
        LootEngine::SpawnItem(OrvikResources::Load(food), trough, {}, 0);
        RunFrames(150);
    };
    // The heart lies at the cage from the start. If it counted as food, the first badge would
    // already be the second meal and the hatchling would come too early.
    LootEngine::SpawnItem(PickupObjectDatabase::GetById(kHeart)->gameObject(), cage->transform()->Position(), {}, 0);
    feed("Items/Badge");
    EXPECT_FALSE(player->HasPassiveItem(kHatchling)) << "hearts are no food";
    feed("Items/Badge");
    EXPECT_TRUE(player->HasPassiveItem(kHatchling));
    EXPECT_FALSE(cage);
}

TEST_F(SetPiecesTest, CagedHatchlingFinishesItsMealAsleepAndEatsTheBeatenRat) {
    constexpr int kHatchling = 1520;
    Ref<GameObject> cage = Place("Props/CagedHatchling", Vector2(0, -3));
    const Vector2 trough = Vector2(cage->transform()->Position()) - Vector2(0, 1.2f);
    LootEngine::SpawnItem(OrvikResources::Load("Items/Badge"), trough, {}, 0);
    // Food that is being eaten is marked as being sold, so any item with that mark means a meal is
    // under way.
    auto isEating = [] {
        return std::ranges::any_of(FindAll<PickupObject>(), [](PickupObject* item) { return item->IsBeingSold; });
    };
    // Stops in the very frame in which the meal begins, so that the cage can be switched off in
    // the middle of it.
    for (int i = 0; i < 150 && !isEating(); ++i) RunFrames(1);
    ASSERT_TRUE(isEating());
    // Switching the cage off stops whatever it was doing over several frames, so the meal has to
    // be brought to its end at that moment.
    cage->SetActive(false);
    RunFrames(2);
    EXPECT_FALSE(isEating()) << "the badge stays half eaten";
    cage->SetActive(true);
    Place("Boxing/BeatenRat", Vector2(-4, -4));
    RunFrames(150);
    // The badge that was cut short and the rat together have to be enough, so the first must not
    // have been lost.
    EXPECT_TRUE(player->HasPassiveItem(kHatchling));
    EXPECT_FALSE(cage);
}

TEST(HungryWallTest, BringsTheRichToTheBlackMarketAndSpitsOutThePoor) {
    Scenes::Load("oddments");
    WaitForFloor();
    RunFrames(60);
    const Ref player = GameManager::Instance()->PrimaryPlayer();
    for (const Ref<RoomHandler>& room : GameManager::Instance()->Dungeon()->data->rooms)
        if (room->GetRoomName() == "Gape") player->WarpToPoint(room->GetCenterCell().ToVector2());
    RunFrames(30);
    const Ref<GameObject> face = FindObject("DemonFace(Clone)");
    ASSERT_TRUE(face);
    // Copied, as the face is to be destroyed before the test ends.
    const Vector2 mouth = face->transform()->Position();
    // Starts each try from three units below the mouth, so that the player comes in from outside
    // both times, and leaves 240 frames for being swallowed or spat out.
    auto enter = [&](int coins) {
        player->carriedConsumables.SetCurrency(coins);
        player->WarpToPoint(mouth - Vector2(0, 3));
        RunFrames(10);
        player->WarpToPoint(mouth - Vector2(0.5f, 0.8f));
        RunFrames(240);
    };
    const float health = player->healthHaver()->GetCurrentHealth();
    // One coin short of the limit: he loses half a heart, lands below the mouth, and the face
    // stays for another try.
    enter(99);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health - 0.5f);
    EXPECT_LT(player->CenterPosition().y, mouth.y);
    EXPECT_TRUE(face);
    // Exactly 100 is enough, and it is only looked at, not taken: he still has 100 in the market.
    enter(100);
    EXPECT_EQ(player->CurrentRoom()->GetRoomName(), "Black Market");
    EXPECT_EQ(player->carriedConsumables.Currency(), 100);
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_TRUE(face) << "whoever ends the program there goes on outside";
    // Only his coming back outside makes the face vanish.
    player->WarpToPoint(mouth - Vector2(0, 3));
    RunFrames(10);
    EXPECT_FALSE(face);
}

TEST(ShootingGalleryTest, GivesAChestForAllTargets) {
    Scenes::Load("fair");
    WaitForFloor();
    auto* gallery = FindFirst<ViveviVezuriRoomController>();
    ASSERT_TRUE(gallery);
    const auto targets = FindAll<ViveviVezuriTargetController>();
    ASSERT_EQ(targets.size(), 3u);
    // Targets cannot be hit before the game has begun; starting it switches their bodies on.
    EXPECT_FALSE(targets[0]->specRigidbody()->IsEnabled());
    gallery->Activate(nullptr);
    RunFrames(60);
    EXPECT_TRUE(targets[0]->specRigidbody()->IsEnabled());
    EXPECT_FALSE(gallery->Completed());
    // All three are hit, which is what earns the chest and the flag.
    for (auto* target : targets) target->ExplodeJoyously();
    RunFrames(60);
    EXPECT_TRUE(gallery->Completed());
    EXPECT_EQ(FindAll<Chest>(true).size(), 1u);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::REVADERIZI_ACED_ONCE));
}

TEST(ShootingGalleryTest, JudgesLaterWhoWasTakenAway) {
    Scenes::Load("fair");
    WaitForFloor();
    auto* gallery = FindFirst<ViveviVezuriRoomController>();
    ASSERT_TRUE(gallery);
    gallery->Activate(nullptr);
    RunFrames(60);
    for (auto* target : FindAll<ViveviVezuriTargetController>()) target->ExplodeJoyously();
    gallery->gameObject()->SetActive(false);  // as its room
    // Nothing can be handed out while the gallery is switched off. The reward has to wait, even
    // through 60 frames, and come within two once it is switched on again.
    gallery->DoHandleReward();
    RunFrames(60);
    EXPECT_TRUE(FindAll<Chest>(true).empty());
    gallery->gameObject()->SetActive(true);
    RunFrames(2);
    EXPECT_EQ(FindAll<Chest>(true).size(), 1u);
}

// As when the program was left meanwhile, and the run goes on.
TEST(ShootingGalleryTest, OffersAnotherGameToWhoHasLostHis) {
    Scenes::Load("fair");
    WaitForFloor();
    auto* gallery = FindFirst<ViveviVezuriRoomController>();
    ASSERT_TRUE(gallery);
    // Points at the keeper's own variable, so writing through it changes the state of his talk
    // directly and later reads see what the gallery has made of it.
    std::string* mode = nullptr;
    for (ScriptrailFsm* keeper : gallery->GetAbsoluteParentRoom()->GetComponentsAbsoluteInRoom<ScriptrailFsm>())
        if (auto* found = keeper->FindVariable<std::string>("currentMode")) mode = found;
    ASSERT_TRUE(mode);
    // The first round leaves in the middle of a game, the second with the game over and the reward
    // still to come.
    for (const bool hasPrizeToCome : {false, true}) {  // for which he must come back into the room
        gallery->Activate(nullptr);
        *mode = hasPrizeToCome ? "modeDone" : "modeWatch";
        if (hasPrizeToCome) gallery->DoHandleReward();
        // Saving and giving back at once does what leaving and resuming would. Both rounds must
        // end with no game running, none completed and the keeper offering a new one.
        ThingMemory::GiveBack(*gallery, ThingMemory::Take(*gallery));
        RunFrames(2);
        EXPECT_FALSE(gallery->IsInPlay());
        EXPECT_FALSE(gallery->Completed());
        EXPECT_EQ(*mode, "modeOffer");
    }
}

// Nothing is saved for whoever talks.
TEST(ShootingGalleryTest, KeepsNobodyTalkingOnceItsGameIsOver) {
    Scenes::Load("fair");
    WaitForFloor();
    auto* gallery = FindFirst<ViveviVezuriRoomController>();
    ASSERT_TRUE(gallery);
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // Set by hand, because the game is started here without the talk that leads up to it.
    gallery->gamePlayingPlayer = player;
    // Only the keeper has this variable, which tells him from other talkers in the room. He is
    // handed over so that he can speak when the game ends.
    for (ScriptrailFsm* keeper : gallery->GetAbsoluteParentRoom()->GetComponentsAbsoluteInRoom<ScriptrailFsm>())
        if (keeper->FindVariable<std::string>("currentMode")) gallery->Activate(keeper);
    RunFrames(60);
    gallery->DoHandleReward();
    RunFrames(600);  // until the keeper has had his say
    EXPECT_TRUE(gallery->Completed());
    // The player must be free again by now; were he still held in the talk, the run could not be
    // saved.
    EXPECT_FALSE(player->IsTalking);
}
