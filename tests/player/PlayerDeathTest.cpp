/*
 * Kills heroes in a live test level and steps frames to see what follows: the end of the run, a
 * rescue, an extra life, a short time for revenge or a return as a ghost beside a partner. The
 * fixture builds the level and keeps the manager, the primary player and his health. Kill strikes
 * and RunFrames lets the routines go on, so a check right after Kill covers what the blow itself
 * does and a later one what takes time. The frame counts are therefore part of what is tested.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../modes/week/BeginWeek.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "core/CoroutineComponent.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/net/Network.h"
#include "engine/scene/Scene.h"
#include "items/FlagItems.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "modes/week/WeekChallengeService.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/MidGamePlayerData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "ui/DezavazovivController.h"
#include "view/camera/CameraController.h"

namespace {
class PlayerDeathTest : public testing::Test {
protected:
    // The pointers are read only after five frames, when the objects of the level have had time to
    // start.
    PlayerDeathTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        manager = GameManager::Instance();
        player = manager->PrimaryPlayer();
        health = player->healthHaver();
    }
    // He gets index 1 before the manager hears of him, and the list of players is refreshed only
    // when both the game type and the second player are set. Two frames then let him start before
    // a test uses him.
    PlayerController* AddPartner() {
        auto* partner = GameObject::Instantiate(OrvikResources::Load("PlayerRogue"), Vector3(9, 8, 0))
                            ->GetComponent<PlayerController>();
        partner->PlayerIDX = 1;
        manager->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
        manager->SetSecondaryPlayer(partner);
        manager->RefreshAllPlayers();
        RunFrames(2);
        return partner;
    }
    // Counts on the new item standing last in the list as soon as it is acquired; an item that
    // didn't append itself would hand the caller a different one.
    static PassiveItem* Take(PlayerController* hero, const char* item) {
        hero->AcquirePassiveItemPrefabDirectly(OrvikResources::Load<PassiveItem>(item));
        return hero->passiveItems.back();
    }
    // 100 is far more than the three hearts a hero has here, so one call is always a deadly blow.
    // Whether he stays dead depends on what he carries and who is with him.
    static void Kill(const PlayerController* victim) {
        victim->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    }
    // By what somebody has lit, or left behind.
    static void LoseAnEnemy() {
        GameObject* enemy = GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(9, 8, 0));
        // The enemy has to have started before he can be hurt.
        RunFrames(2);
        // Damage over time without a direction: no blow of the hero's own is involved, yet the
        // revenge tests expect this death to count for him.
        enemy->GetComponent<HealthHaver>()->ApplyDamage(100, {}, "fire", CoreDamageTypes::None,
                                                        DamageCategory::DamageOverTime, true);
    }

    GameManager* manager;
    PlayerController* player;
    HealthHaver* health;
};

// A touch costs half a heart, 3 - 0.5 = 2.5. The key stays down throughout, so he still presses on
// during the next 20 frames, and a second hit would show as 2.
TEST_F(PlayerDeathTest, EnemiesHurtWhomTheyTouch) {
    Ref<GameObject> enemy = GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(9, 8, 0));
    InputFeed::Key(KeyCode::A, true);
    RunFrames(35);
    EXPECT_EQ(health->GetCurrentHealth(), 2.5f);
    RunFrames(20);  // nobody is hurt twice at once
    EXPECT_EQ(health->GetCurrentHealth(), 2.5f);
    EXPECT_TRUE(player->HasTakenDamageThisFloor);
}

// The handler is bound as a template argument and can't capture the fixture, so the count lives
// outside and its test sets it to 0 first.
int s_deaths;
void CountDeath(PlayerController*) { ++s_deaths; }

TEST_F(PlayerDeathTest, TheLastDeathEndsTheRun) {
    s_deaths = 0;
    player->OnRealPlayerDeath.Add<CountDeath>();
    Kill(player);
    player->DoSpitOut();  // by whoever has swallowed him and just bitten
    // Being spat out normally gives a hero back to the player, which must not happen to a dead
    // one.
    EXPECT_FALSE(player->AcceptingAnyInput());
    // The game is paused within the blow itself, while the death animation still has to go on in
    // the frames after it.
    EXPECT_TRUE(manager->IsPaused());
    RunFrames(5);
    EXPECT_TRUE(player->isDeathAni);
    // Ends as soon as the game is over; 1000 frames are only the limit for a run that never ends,
    // so the length of the animation may change.
    for (int i = 0; i < 1000 && !manager->IsGameOver; ++i) RunFrames();
    EXPECT_TRUE(manager->IsGameOver);
    EXPECT_EQ(s_deaths, 1);
    EXPECT_FALSE(player->isDeathAni || player->AcceptingAnyInput());
}

// With any device, but not with what still belongs to the fight, nor with a stick that is pushed elsewhere.
class SkippedDeathTest : public PlayerDeathTest, public testing::WithParamInterface<void (*)(InputDevice&, bool)> {};

// Each press takes 4 frames. The first comes 5 frames after the blow and must be ignored: 5 + 4 +
// 20 + 15 = 44 frames later the game still isn't over. The second has to end it within 14 frames.
TEST_P(SkippedDeathTest, AnyPressLeadsToTheEndOnceTheBlowWasSeen) {
    auto pad = New<InputDevice>("Pad");
    InputManager::Attach(pad);
    auto press = [&] {
        // Going down and up again makes every call a fresh press; a control that merely stayed
        // down would count once at best.
        for (bool isDown : {true, false}) {
            GetParam()(*pad, isDown);
            RunFrames(2);
        }
    };
    Kill(player);
    RunFrames(5);
    press();
    RunFrames(20);
    // The stick stays pushed to the end of the test, so it must neither skip anything by itself
    // nor keep the next press from counting.
    pad->SetControl(InputControlType::LeftStickLeft, 1);
    RunFrames(15);
    EXPECT_FALSE(manager->IsGameOver);
    press();
    RunFrames(10);
    EXPECT_TRUE(manager->IsGameOver);
}

// None of the lambdas captures anything, so they turn into the plain function pointers that the
// suite takes as its parameter. Only the trigger needs the pad.
INSTANTIATE_TEST_SUITE_P(Devices, SkippedDeathTest,
                         testing::Values([](InputDevice&, bool isDown) { InputFeed::Key(KeyCode::Space, isDown); },
                                         [](InputDevice&, bool isDown) { InputFeed::MouseButton(0, isDown); },
                                         [](InputDevice& pad, bool isDown) {
                                             pad.SetControl(InputControlType::RightTrigger, isDown);
                                         },
                                         [](InputDevice&, bool isDown) {
                                             isDown ? InputFeed::TouchDown(1, {200, 200}) : InputFeed::TouchUp(1);
                                         }));

// The button that rolls also leads back from pages.
TEST_F(PlayerDeathTest, WhoeverHammersHisButtonsStillSeesHowItEnded) {
    auto pad = New<InputDevice>("Pad");
    InputManager::Attach(pad);
    auto press = [&](int frames) {
        for (bool isDown : {true, false}) {
            pad->SetControl(InputControlType::Action2, isDown);
            RunFrames(frames);
        }
    };
    press(2);
    Kill(player);
    // 11 presses of 6 frames down and 6 up make 132 frames of hammering. That may hurry the death
    // along and open the book, but must not close it again.
    for (int i = 0; i < 11; ++i) press(6);
    const DezavazovivController* book = DezavazovivController::Instance();
    EXPECT_TRUE(book->IsOpen() && !book->IsOpening());
    EXPECT_FALSE(book->IsClosing());
    // Half a second without a press ends the hammering, and the next press is taken as meant.
    RunFrames(30);
    press(3);
    EXPECT_TRUE(book->IsClosing());
}

TEST_F(PlayerDeathTest, APigComesToTheRescueOnce) {
    player->AcquirePassiveItemPrefabDirectly(OrvikResources::Load("Items/Pigling")->GetComponent<PassiveItem>());
    RunFrames(5);
    // Saved before the first death, so that the test can tell a rescue, which keeps the save, from
    // the real end, which removes it.
    GameManager::DoMidgameSave(GlobalDungeonDataValidTilesets::CASTLEVREL);
    Kill(player);
    // The animation may not have begun right after the blow, so at least five frames pass before
    // its end is awaited; without that the loop could stop at once.
    for (int i = 0; i < 1000 && (i < 5 || player->isDeathAni); ++i) RunFrames();
    EXPECT_FALSE(manager->IsGameOver);
    EXPECT_TRUE(GameManager::HasValidMidGameSave());
    EXPECT_FALSE(manager->IsPaused());
    EXPECT_EQ(health->GetCurrentHealth(), health->GetMaxHealth());
    // He obeys again one frame after the animation has ended, not in the same one.
    RunFrames();
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_TRUE(player->passiveItems.empty());
    RunFrames(200);
    EXPECT_FALSE(FindObject("VFX_HeroPig(Clone)"));

    // The pig was used up by the first death, so the same blow now ends the run.
    Kill(player);
    for (int i = 0; i < 1000 && !manager->IsGameOver; ++i) RunFrames();
    EXPECT_TRUE(manager->IsGameOver);
    EXPECT_FALSE(GameManager::HasValidMidGameSave());
}

TEST_F(PlayerDeathTest, ThePigIsAskedBeforeExtraLives) {
    // The twin is taken first, so a choice by the order of the list would use him up instead of
    // the pig.
    for (const char* item : {"Items/Twin", "Items/Pigling"})
        player->AcquirePassiveItemPrefabDirectly(OrvikResources::Load(item)->GetComponent<PassiveItem>());
    RunFrames(5);
    Kill(player);
    for (int i = 0; i < 1000 && (i < 5 || player->isDeathAni); ++i) RunFrames();
    EXPECT_TRUE(health->IsAlive());
    // Stops here if the list is empty, since front() would then be undefined.
    ASSERT_EQ(player->passiveItems.size(), 1u);
    EXPECT_EQ(player->passiveItems.front()->Name(), "Twin(Clone)");
}

TEST_F(PlayerDeathTest, TheCloneGoesBackToHisLevelOfTheWeek) {
    BeginWeek();
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 1;
    // Emptied so that any path found at the end must have been set by his return.
    WeekChallengeService::Instnace()->TargetFlowPath.clear();
    Network::SetRole(true, true);
    Take(player, "Items/Twin");
    Kill(player);
    RunFrames(90);
    // The role is shared by the whole process, so it is put back before the test ends.
    Network::SetRole(false, false);
    EXPECT_NE(WeekChallengeService::Instnace()->TargetFlowPath, "");
}

// The flag alone stands for the item. A deadly blow leaves him at half a heart and out of harm's
// way; a kill in time brings back all three hearts, and without one he dies.
TEST_F(PlayerDeathTest, RevengeNeedsAKillInTime) {
    PassiveItem::IncrementFlag(player, ClassInfoOf<PoweredByRevengeItem>);
    Kill(player);
    EXPECT_EQ(health->GetCurrentHealth(), 0.5f);
    EXPECT_FALSE(health->IsVulnerable());
    RunFrames(60);
    LoseAnEnemy();
    RunFrames(2);
    EXPECT_EQ(health->GetCurrentHealth(), 3);
    // Longer than the time he is given, so a countdown that outlived his revenge would kill him
    // here.
    RunFrames(200);
    EXPECT_TRUE(health->IsAlive());

    Kill(player);
    RunFrames(90);
    // Cuts the countdown off halfway; he must not stay invulnerable because the routine never came
    // to its end.
    player->StopAllRoutines();  // as a new floor may
    EXPECT_TRUE(health->IsVulnerable());

    Kill(player);
    // Nobody dies for him this time. He lives at frame 170 and is dead at 190, which puts the
    // limit of three seconds, 180 frames, in between.
    RunFrames(170);
    EXPECT_TRUE(health->IsAlive());
    RunFrames(20);
    EXPECT_TRUE(health->IsDead());
}

TEST_F(PlayerDeathTest, WhoFellsHimAndDiesOfItIsNoRevenge) {
    PassiveItem::IncrementFlag(player, ClassInfoOf<PoweredByRevengeItem>);
    health->ForceSetCurrentHealth(0.5f);
    const Ref enemy = GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(9, 8, 0));
    // One touch now fells both: half a heart is all he has, and the enemy dies of running into
    // him.
    enemy->GetComponent<AIActor>()->DiesOnCollison = true;
    InputFeed::Key(KeyCode::A, true);
    RunFrames(35);
    InputFeed::Key(KeyCode::A, false);
    // The Ref is empty once the enemy has been destroyed, which also counts as dead.
    EXPECT_TRUE(!enemy || enemy->GetComponent<HealthHaver>()->IsDead());
    EXPECT_EQ(health->GetCurrentHealth(), 0.5f);
    // Half a heart is also what he began with, so it is the lost vulnerability that shows he was
    // struck down.
    EXPECT_FALSE(health->IsVulnerable()) << "he still has time";
}

TEST_F(PlayerDeathTest, WhoHasNoHeartsComesBackWithArmour) {
    GameEntry::SetCoroutine(GameObject::Create("Routines")->AddComponent<CoroutineComponent>());
    player->ForceZeroHealthState = true;
    // The flag takes effect only when the stats are worked out again; the assertion below makes
    // sure that he really has no hearts.
    player->stats->RecalculateStats(player);
    const auto dieOfOneHit = [&] {
        // A single piece of armour is all that stands between him and death, so the blow is always
        // the last one.
        health->SetArmor(1);
        Kill(player);
    };
    ASSERT_EQ(health->GetMaxHealth(), 0);
    Take(player, "Items/Rope");
    dieOfOneHit();
    EXPECT_EQ(health->Armor(), 6);
    // His return takes a while, and the second half needs a hero who obeys again.
    RunFrames(400);
    ASSERT_TRUE(player->AcceptingAnyInput());

    Take(player, "Items/Grudge");
    dieOfOneHit();
    // One piece of armour takes the place of the half heart that others are left with; the kill
    // then brings the full six.
    EXPECT_EQ(health->Armor(), 1) << "for three seconds";
    LoseAnEnemy();
    RunFrames(2);
    EXPECT_EQ(health->Armor(), 6);
}

// As an extra life of souls does it.
void ReturnWithoutSouls(Vector2) { GameManager::Instance()->PrimaryPlayer()->TriggerDarkSoulsReset(); }

TEST_F(PlayerDeathTest, SoulsBringBackToTheEntranceWithoutCoins) {
    GameEntry::SetCoroutine(GameObject::Create("Routines")->AddComponent<CoroutineComponent>());
    player->carriedConsumables.SetCurrency(30);
    // Runs inside the blow, before he counts as dead, so he is alive again as soon as Kill
    // returns.
    health->OnPreDeath.Add<ReturnWithoutSouls>();
    Kill(player);
    EXPECT_TRUE(health->IsAlive());
    EXPECT_TRUE(manager->IsPaused());
    RunFrames(120);
    EXPECT_FALSE(manager->IsPaused());
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_TRUE(player->IsDarkSoulsHollow);
    EXPECT_EQ(player->CurrentRoom(), manager->Dungeon()->data->Entrance);
    // The 30 coins aren't lost but moved: none are with him and all are in the pile he left.
    EXPECT_EQ(player->carriedConsumables.Currency(), 0);
    EXPECT_EQ(health->GetCurrentHealth(), 1);
    auto* pile = FindFirst<PileOfDarkSoulsPickup>();
    ASSERT_TRUE(pile);
    EXPECT_EQ(pile->containedCurrency, 30);
}

TEST_F(PlayerDeathTest, WhoDiesBesideAPartnerComesBackAsAGhost) {
    PlayerController* partner = AddPartner();
    const SpeculativeRigidbody* body = partner->specRigidbody();
    constexpr int kRifle = 1002;
    partner->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kRifle)), true);
    // Never let go in this test, so the rifle has to drop at his death and a gun has to be in his
    // hand after his return in spite of the lock.
    partner->inventory->GunLocked.Hold(player);  // as by a challenge
    Kill(partner);
    RunFrames(120);
    ASSERT_TRUE(partner->IsGhost);
    const auto isRifle = [](const Gun* gun) { return gun->PickupObjectId == kRifle; };
    EXPECT_TRUE(std::ranges::any_of(FindAll<Gun>(), isRifle)) << "his partner finds it";
    EXPECT_FALSE(manager->IsPaused());
    EXPECT_TRUE(partner->AcceptingAnyInput());
    EXPECT_EQ(partner->CurrentGun(), nullptr);
    partner->healthHaver()->ApplyDamage(1, {}, "Kin");
    // Healing comes after the damage, so a ghost who could be healed would show 1 here.
    partner->healthHaver()->ApplyHealing(1);
    EXPECT_EQ(partner->healthHaver()->GetCurrentHealth(), 0);

    partner->ResurrectFromBossKill();
    // Read while he is still coming back, when a save must already count him among the living.
    EXPECT_GT(MidGamePlayerData(partner).CurrentHealth, 0) << "who leaves now finds him alive";
    EXPECT_TRUE(partner->IsCurrentlyCoopReviving);
    RunFrames(120);
    EXPECT_FALSE(partner->IsGhost);
    EXPECT_EQ(partner->healthHaver()->GetCurrentHealth(), 3);
    EXPECT_TRUE(partner->AcceptingNonMotionInput());
    EXPECT_NE(partner->CurrentGun(), nullptr);
    EXPECT_TRUE(body->IsEnabled());

    // With the partner a ghost once more, nobody is left to go on, and the hero's death is the
    // end.
    Kill(partner);
    RunFrames(120);
    Kill(player);
    RunFrames(3);
    EXPECT_TRUE(player->isDeathAni);
}

// The partner finds the rest. Who has left his soul at a bonfire keeps everything.
TEST_F(PlayerDeathTest, WhoFallsBesideAPartnerKeepsWhatNobodyCanDrop) {
    constexpr int kOwnGun = 2125, kFoundGun = 1002;
    // The second round differs by the bonfire alone, apart from the lent gun, which is given only
    // in the first.
    for (const bool hasBonfire : {false, true}) {
        SCOPED_TRACE(hasBonfire);
        PlayerController* partner = AddPartner();
        partner->characterIdentity = PlayableCharacters::Zodov;  // who could lay down what he began with
        partner->startingGunIds.push_back(kOwnGun);
        // Whatever he came with would spoil the exact comparison of the lists below.
        partner->RemoveAllPassiveItems();
        PassiveItem* own = Take(partner, "Items/Whetstone");
        // Taken only now, but listed among his starting items, so it counts as his own.
        partner->startingPassiveItemIds = {own->PickupObjectId};
        for (const int gun : {kOwnGun, kFoundGun})
            partner->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(gun)), true);
        if (!hasBonfire) LentGun::Give(*partner->inventory, As<Gun>(PickupObjectDatabase::GetById(1003)));
        Take(partner, "Items/Twin");
        Take(partner, "Items/Cog")->CanBeDropped = false;
        Take(partner, "Items/SlowAir");
        if (hasBonfire) Take(partner, "Items/Bonfire");
        Kill(partner);
        RunFrames(120);
        ASSERT_TRUE(partner->IsGhost);
        partner->ResurrectFromBossKill();
        RunFrames(120);

        std::vector<std::string> kept;
        for (const PassiveItem* item : partner->passiveItems) kept.push_back(item->Name());
        // Only the SlowAir can be dropped, so it is missing without a bonfire. The Bonfire itself
        // is in neither list, as it is used up.
        std::vector<std::string> expected{"Whetstone(Clone)", "Twin(Clone)", "Cog(Clone)"};
        if (hasBonfire) expected.emplace_back("SlowAir(Clone)");
        EXPECT_EQ(kept, expected);
        EXPECT_TRUE(partner->HasGun(kOwnGun));
        EXPECT_EQ(partner->HasGun(kFoundGun), hasBonfire);
        // With the bonfire both added guns stay, which makes 4. Without it the found one is gone,
        // which leaves 3, and the lent one doesn't count among them.
        EXPECT_EQ(partner->inventory->AllGuns().size(), hasBonfire ? 4u : 3u);
        // The next round adds a partner of its own.
        manager->ClearSecondaryPlayer();
        RunFrames(2);
    }
}

// Who dies for him comes only where the run would end.
TEST_F(PlayerDeathTest, ALifeIsUsedBesideAPartnerThoughAPigIsThere) {
    GameEntry::SetCoroutine(GameObject::Create("Routines")->AddComponent<CoroutineComponent>());
    PlayerController* partner = AddPartner();
    Take(partner, "Items/Pigling");
    // The id is noted beforehand because the item may be gone once it is used.
    const int rope = Take(partner, "Items/Rope")->PickupObjectId;
    Kill(partner);
    EXPECT_TRUE(partner->healthHaver()->IsAlive());
    EXPECT_FALSE(partner->HasPassiveItem(rope));
}

TEST_F(PlayerDeathTest, TheRunGoesOnForWhoeverIsOnHisWayBack) {
    PlayerController* partner = AddPartner();
    Kill(partner);
    RunFrames(120);
    partner->ResurrectFromBossKill();
    ASSERT_TRUE(partner->IsCurrentlyCoopReviving);
    Kill(player);
    // Long enough for the partner to finish his return and for the hero to become a ghost, which
    // take at most 120 frames each in the other tests.
    RunFrames(200);
    EXPECT_TRUE(player->IsGhost && !partner->IsGhost);
    EXPECT_FALSE(manager->IsPaused());
}

// He isn't a ghost as yet.
TEST_F(PlayerDeathTest, WhoStillFallsToTheGroundCantGoOn) {
    PlayerController* partner = AddPartner();
    Kill(partner);
    RunFrames(2);
    // Makes sure that the blow below falls in the short time between his death and his ghost.
    ASSERT_FALSE(partner->IsGhost);
    Kill(player);
    RunFrames(3);
    EXPECT_TRUE(player->isDeathAni);
}

TEST_F(PlayerDeathTest, PartnersStayInOneView) {
    PlayerController* partner = AddPartner();
    partner->ReinitializeMovementRestrictors();
    partner->WarpToPoint({14, 3});
    // Forced input pushes him to the right for 100 frames while the other stands still, so only
    // the limit on his movement keeps both in the picture.
    partner->usingForcedInput = true;
    partner->forcedInput = {1, 0};
    RunFrames(100);
    const CameraController* camera = manager->MainCameraController();
    for (const PlayerController* hero : {player, partner}) EXPECT_TRUE(camera->PointIsVisible(hero->CenterPosition()));
}
}  // namespace
