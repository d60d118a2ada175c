/*
 * Uses active items in a running level and checks what they leave behind: places, input, locks,
 * rooms and saved state. Small scenes run in the test level, while those that need real rooms or
 * floors load the castle and wait for it. Give puts an item in the hero's hands, Use insists that
 * it can be used at that moment, and PlaceChest sets him before a locked chest. Between use and
 * check the tests let as many frames pass as the effect needs.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "app/GameEntry.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "items/ItemState.h"
#include "items/active/KnifeShieldItem.h"
#include "items/active/PlayerItem.h"
#include "items/active/TeleporterPrototypeItem.h"
#include "items/active/TombrelEggItem.h"
#include "items/loot/CachedChestData.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/SecondPlayer.h"
#include "world/SpawnManager.h"

// Active items that do something to space, locks and time.
namespace {
// Names without a number count on from the one before: kGrapnel is 1713, kHairpins 1716, kJar 1717
// and kEgg 1720. A name put in between would shift those that follow.
enum : int {
    kPocketHole = 1710,
    kDinnerService = 1712,
    kGrapnel,
    kDrill = 625,
    kLabel = 1715,
    kHairpins,
    kJar,
    kButton = 1719,
    kEgg
};

// Asked for anew each time, so that no pointer is carried over a scene load.
PlayerController* Hero() { return GameManager::Instance()->PrimaryPlayer(); }

// Returns what the hero was given and not the prefab, so a test can ask it about its state. The
// two frames let the item settle with its owner.
PlayerItem* Give(int id) {
    auto* item =
        As<PlayerItem>(LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), Hero()));
    RunFrames(2);
    return item;
}

// A failed ASSERT_TRUE leaves only this helper; the test goes on with the item unused.
void Use(PlayerItem* item) {
    ASSERT_TRUE(item->CanBeUsed(Hero()));
    float destroyTime = 0;
    item->Use(Hero(), destroyTime);
}

Chest* PlaceChest(Vector2 fromHero) {
    Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->C_Chest,
                                ToIntVector2(Hero()->CenterPosition() + fromHero));
    // The guid has to be cleared before the chest is asked to become a mimic, or it might turn
    // into an enemy.
    chest->MimicGuid.clear();
    chest->MaybeBecomeMimic();  // not this one
    RunFrames(90);              // it comes down
    // Locked on purpose, so that a test can tell whether the chest was opened or came through
    // untouched.
    chest->IsLocked = true;
    // Half a unit below the chest, so that items that need a chest close by find this one.
    Hero()->WarpToPoint(chest->specRigidbody()->UnitBottomCenter() - Vector2(0, 0.5f));
    RunFrames(5);
    return chest;
}

class CuriositiesTest : public testing::Test {
protected:
    void EnterTestLevel() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
    }
    AIActor* PlaceEnemy(Vector2 fromHero) {
        AIActor* enemy = AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Wick"),
                                        Hero()->CenterPosition() + fromHero, Hero()->CurrentRoom());
        RunFrames(2);
        // Without its own behaviour the enemy does not walk or attack, so a change of its place
        // comes from the item under test.
        enemy->behaviorSpeculator()->SetEnabled(false);
        enemy->SetHasBeenEngaged(true);
        enemy->healthHaver()->SetHealthMaximum(1000);
        return enemy;
    }
};
}  // namespace

TEST_F(CuriositiesTest, PullWhatIsLoose) {
    EnterTestLevel();
    AIActor* enemy = PlaceEnemy({0, 5});
    Vector2 before = enemy->CenterPosition();
    // The aim is to the right while the enemy is above, so the enemy is about 5.8 units from the
    // point aimed at.
    Hero()->unadjustedAimPoint = Hero()->CenterPosition() + Vector2(3, 0);
    Use(Give(kPocketHole));
    RunFrames(240);
    // Measures distance and not direction; half a unit is enough to count as pulled.
    EXPECT_GT(Vector2::Distance(before, enemy->CenterPosition()), 0.5f);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), 1000) << "in the middle";
}

TEST_F(CuriositiesTest, KnivesCutOnceAndFlyOff) {
    EnterTestLevel();
    auto* knives = static_cast<KnifeShieldItem*>(Give(kDinnerService));
    Use(knives);
    RunFrames(5);
    EXPECT_TRUE(knives->IsEffectActive());
    // Both hold at once: the item is recharging, yet a second press still means something as long
    // as the knives are out.
    EXPECT_TRUE(knives->IsOnCooldown() && knives->AnswersPress()) << "they can be thrown";
    AIActor* enemy = PlaceEnemy({2.5f, 0});
    RunFrames(60);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), enemy->healthHaver()->GetMaxHealth());
    Use(knives);  // while it recharges
    RunFrames(2);
    // The joined condition must be false as a whole, so the knives are gone and the button is dead
    // too.
    EXPECT_FALSE(knives->IsEffectActive() || knives->AnswersPress());
}

TEST_F(CuriositiesTest, AHookPullsItsOwnerAndLetsHimGo) {
    EnterTestLevel();
    Vector2 before = Hero()->CenterPosition();
    Hero()->unadjustedAimPoint = before + Vector2(0, 5);
    PlayerItem* hook = Give(kGrapnel);
    // Give has run frames, in which the aim may be taken from the input again, so it is set once
    // more right before use.
    Hero()->unadjustedAimPoint = before + Vector2(0, 5);
    Use(hook);
    bool wasHeld = false;
    for (int i = 0; i < 180; ++i) {
        RunFrames();
        // Looked at after each frame, because the hero is held only for a while and a single look
        // at the end would miss it.
        wasHeld |= Hero()->CurrentInputState() == PlayerInputState::NoMovement;
    }
    EXPECT_TRUE(wasHeld);
    EXPECT_GT(Vector2::Distance(before, Hero()->CenterPosition()), 2);
    // All that the hook took has to be given back: movement, vulnerability and the item's own
    // active state.
    EXPECT_EQ(Hero()->CurrentInputState(), PlayerInputState::AllInput);
    EXPECT_TRUE(Hero()->healthHaver()->IsVulnerable());
    EXPECT_FALSE(hook->IsCurrentlyActive());
}

TEST_F(CuriositiesTest, AChestIsKeptAsTextAndGetsBetter) {
    EnterTestLevel();
    // Reading and writing must give back the same text, letter for letter. The third has two
    // further fields at its end, which must not be lost.
    for (const char* text :
         {"B|False|True|True|False|True", "S|True|False|False|True|False", "C|False|False|True|False|False|80|guns"})
        EXPECT_EQ(CachedChestData(std::string(text)).Serialize(), text);
    // Only four fields here: a text without the later ones is still read, and the missing synergy
    // counts as false.
    CachedChestData old("A|False|False|True");
    EXPECT_FALSE(old.m_synergy);
    old.Upgrade();
    EXPECT_EQ(old.chestQuality, PickupObjectItemQuality::S);
    // S is the top, so a second upgrade changes nothing.
    old.Upgrade();
    EXPECT_EQ(old.chestQuality, PickupObjectItemQuality::S);
    // Text that cannot be read gives a chest of quality D instead of an error.
    EXPECT_EQ(CachedChestData(std::string("nonsense")).chestQuality, PickupObjectItemQuality::D);
}

TEST_F(CuriositiesTest, AJarKeepsAHeartUntilItIsNeeded) {
    EnterTestLevel();
    PlayerItem* jar = Give(kJar);
    // Empty, with nothing near to put in, the jar refuses.
    EXPECT_FALSE(jar->CanBeUsed(Hero()));
    LootEngine::SpawnItem(PickupObjectDatabase::GetById(85)->gameObject(), Hero()->CenterPosition() + Vector2(2, 0), {},
                          0);
    RunFrames(30);
    // The first use takes in what lies two units away; the second, further down, gives it back.
    Use(jar);
    std::vector<Value> saved;
    ItemState::Write(*jar, saved);
    EXPECT_EQ(saved.at(0).AsInt(), 2);
    // Without this the second use would have to wait for the recharge.
    jar->ClearCooldowns();
    // The hero must be hurt for the jar to help him. He goes from 1 to 2.
    Hero()->healthHaver()->ForceSetCurrentHealth(1);
    Use(jar);
    EXPECT_EQ(Hero()->healthHaver()->GetCurrentHealth(), 2);
}

TEST_F(CuriositiesTest, AnEggThatWasCarriedFarHoldsAReward) {
    EnterTestLevel();
    PlayerItem* egg = Give(kEgg);
    for (int floor = 0; floor < 2; ++floor) {
        // Each call stands for one floor travelled, and the egg counts them, so two rounds make
        // the saved number 2.
        Hero()->OnNewFloorLoaded(Hero());
        RunFrames(70);
    }
    Hero()->DropActiveItem(egg);
    RunFrames(60);
    // Searched for anew instead of using the old pointer, since what lies on the ground may be
    // another object than what was carried.
    std::vector<PlayerItem*> eggs = FindAll<PlayerItem>();
    ASSERT_EQ(eggs.size(), 1u);
    std::vector<Value> saved;
    ItemState::Write(*eggs[0], saved);
    EXPECT_EQ(saved.at(0).AsInt(), 2);

    // Counted while the egg is still there. The egg goes and one reward comes, so the number must
    // be the same afterwards.
    size_t count = FindAll<PickupObject>().size();
    Vector2 place = eggs[0]->specRigidbody()->UnitCenter();
    // Starts 1.5 units to the left of the egg, and the hero is made its owner, so it counts as his
    // shot.
    GameObject* shot =
        SpawnManager::SpawnProjectile(OrvikResources::Load("Projectiles/Shard"), place - Vector2(1.5f, 0), {}, true);
    shot->GetComponent<Projectile>()->SetOwner(Hero());
    RunFrames(120);
    EXPECT_TRUE(FindAll<TombrelEggItem>().empty());
    EXPECT_EQ(FindAll<PickupObject>().size(), count) << "what it held";
}

TEST_F(CuriositiesTest, ADrillOpensAChestAfterAFight) {
    Scenes::Load("castle");
    WaitForFloor();
    Chest* chest = PlaceChest({-1, 1});
    PlayerItem* drill = Give(kDrill);
    // Remembered before the use, because the drill takes the hero to another room.
    const RoomHandler* home = Hero()->CurrentRoom();
    Use(drill);
    RunFrames(60);
    EXPECT_NE(Hero()->CurrentRoom(), home);
    Hero()->DropActiveItem(drill);  // the fight goes on without it
    // Strikes down engaged enemies frame after frame, so that those who join later fall too. The
    // limit of 1800 frames ends the loop if the lock never opens.
    for (int i = 0; i < 1800 && chest->IsLocked; ++i) {
        for (AIActor* enemy : Hero()->CurrentRoom()->GetActiveEnemies(RoomHandlerActiveEnemyType::All))
            if (enemy && enemy->HasBeenEngaged()) enemy->healthHaver()->ApplyDamage(1000, {}, "test");
        RunFrames();
    }
    EXPECT_FALSE(chest->IsLocked);
    EXPECT_TRUE(FindObject("VFX_Item_Spawn_Poof(Clone)")) << "where the drill was";
    // With the fight won, going to the chest is what leads home.
    Hero()->WarpToPoint(chest->specRigidbody()->UnitBottomCenter() - Vector2(0, 1));
    RunFrames(120);
    EXPECT_EQ(Hero()->CurrentRoom(), home);
    // Checks both where the chest stands and which room has it on its list, as one could be right
    // without the other.
    EXPECT_EQ(GetAbsoluteRoom(chest->transform()->Position()), home);
    EXPECT_TRUE(home->IsRegistered(chest));
    for (const PlayerItem* left : FindAll<PlayerItem>())
        EXPECT_EQ(GetAbsoluteRoom(left->transform()->Position()), home) << "what he had dropped came along";
}

TEST_F(CuriositiesTest, WhoIsSavedFromTheDrillsFightFindsTheChestAtHome) {
    Scenes::Load("castle");
    WaitForFloor();
    Chest* chest = PlaceChest({-1, 1});
    RoomHandler* home = Hero()->CurrentRoom();
    Use(Give(kDrill));
    RunFrames(60);
    RoomHandler* fight = Hero()->CurrentRoom();
    ASSERT_NE(fight, home);
    // Home is named as the goal, so the hero leaves the fight without winning it.
    Hero()->EscapeRoom(PlayerController::EscapeSealedRoomStyle::TELEPORTER, true, home);
    RunFrames(600);
    EXPECT_EQ(Hero()->CurrentRoom(), home);
    EXPECT_EQ(GetAbsoluteRoom(chest->transform()->Position()), home);
    EXPECT_TRUE(home->IsRegistered(chest));
    // No fight was won, so the chest comes back as locked as it was.
    EXPECT_TRUE(chest->IsLocked);
    EXPECT_TRUE(Hero()->AcceptingAnyInput());
}

TEST_F(CuriositiesTest, ADrillTakesBothToItsFightWhoeverOfTwoHasIt) {
    Scenes::Load("castle");
    WaitForFloor();
    PlaceChest({-1, 1});
    RoomHandler* home = Hero()->CurrentRoom();
    home->area->PrototypeRoomCategory = PrototypeDungeonRoomRoomCategory::REWARD;
    GameManager* game = GameManager::Instance();
    // The game is made one for two before the second hero appears, and the list of players is
    // refreshed once he is there.
    game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    const Ref<PlayerController> owner = SecondPlayer::Become("PlayerCoopCultist", Hero()->transform()->Position());
    game->RefreshAllPlayers();
    RunFrames(5);
    PlayerController* waiting = Hero();
    const auto* next = home->connectedRooms.front().Get();
    // The first hero waits in a neighbouring room, so the drill has to fetch him from somewhere
    // else than the chest.
    waiting->WarpToPoint(next->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
    // Give serves only the primary hero, so the drill is handed to the second one directly.
    auto* drill =
        As<PlayerItem>(LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kDrill)->gameObject(), owner));
    RunFrames(2);
    ASSERT_TRUE(drill->CanBeUsed(owner));
    float destroyTime = 0;
    drill->Use(owner, destroyTime);
    RunFrames(30);
    // Both must stand on real floor, and in neither of the two rooms they came from.
    for (const PlayerController* player : {owner.Get(), waiting}) {
        const CellData* cell = game->Dungeon()->data->GetCellSafe(ToIntVector2(player->specRigidbody()->UnitCenter()));
        ASSERT_TRUE(cell) << player->Name();
        EXPECT_EQ(cell->type, CellType::FLOOR) << player->Name();
        EXPECT_NE(player->CurrentRoom(), home) << player->Name();
        EXPECT_NE(player->CurrentRoom(), next) << player->Name();
    }
}

TEST_F(CuriositiesTest, TheWrongButtonMayLeadToTheEye) {
    Scenes::Load("castle");
    WaitForFloor();
    auto* button = static_cast<TeleporterPrototypeItem*>(Give(kButton));
    // Chances of 0 and 1 take luck out of it: the button can only lead to the eyeball room.
    button->ChanceToGoToNextFloor = 0;
    button->ChanceToGoToEyeballRoom = 1;
    Use(button);
    RunFrames(60);
    // The room is known by its size of 24 by 24, and by the same size the test sees later that the
    // hero has left it.
    EXPECT_EQ(Hero()->CurrentRoom()->area->dimensions, IntVector2(24, 24));
    // 960 frames, sixteen seconds at 60 frames a second, in which the hero is brought out without
    // doing anything.
    RunFrames(16 * 60);
    EXPECT_NE(Hero()->CurrentRoom()->area->dimensions, IntVector2(24, 24)) << Hero()->CurrentRoom()->GetRoomName();
}

TEST_F(CuriositiesTest, TheWrongButtonLeadsOutOfNoLevelOfTheWeek) {
    Scenes::Load("castle");
    WaitForFloor();
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::WeekChallenge);
    auto* button = static_cast<TeleporterPrototypeItem*>(Give(kButton));
    // The chance is certain, so only the game mode can keep the hero on his floor.
    button->ChanceToGoToNextFloor = 1;
    Use(button);
    Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
    RunFrames(120);
    EXPECT_FALSE(GameManager::Instance()->IsLoadingLevel());
    // The Ref would be false had the floor been destroyed and another put in its place.
    EXPECT_TRUE(floor);
}

TEST_F(CuriositiesTest, AChestTravelsToTheNextFloor) {
    Scenes::Load("castle");
    WaitForFloor();
    PlaceChest({-1, 1});
    PlayerItem* label = Give(kLabel);
    Use(label);
    RunFrames(90);
    GameManager::Instance()->LoadCustomLevel("tt5");
    WaitForFloor();
    std::vector<Value> saved;
    label->MidGameSerialize(saved);
    // A saved 0 means the label no longer holds a chest.
    EXPECT_EQ(saved.at(0).AsInt(), 0) << "it found a place";
    bool hasCome = std::ranges::any_of(FindAll<Chest>(), [](const Chest* chest) { return chest->IsLocked; });
    EXPECT_TRUE(hasCome);
}
