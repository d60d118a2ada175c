/*
 * Loads the test level with its hero, places one or two fixtures in it and works them by hand
 * through interactions, tossed guns, messages and made-up collisions. What a fixture decides at
 * once is checked at once; what waits for an animation or a timer is checked after a counted
 * number of frames. Some state is static and outlives a fixture, such as the stored half hearts
 * and the cached synergies. Two tests also carry a fixture's state over to a second one through
 * ThingMemory.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/modifiers/KeyProjModifier.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/Input.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Scene.h"
#include "items/ThingMemory.h"
#include "items/pickups/HealthPickup.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "text/TalkDoerLite.h"
#include "world/DoraraMuncherController.h"
#include "world/HeartDispenser.h"
#include "world/InteractableDoorController.h"
#include "world/InteractableLock.h"
#include "world/SynercacheManager.h"
#include "world/WitchCauldronController.h"
#include "world/breakables/FireplaceController.h"
#include "world/breakables/MinorBreakable.h"
#include "world/elevators/UsableBasicWarp.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

namespace {
class FixturesTest : public testing::Test {
protected:
    // The level gets five frames to set itself up before its player is asked for. The hero belongs
    // to the level, so the pointer is good while the level stands.
    void SetUp() override {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        hero = GameManager::Instance()->PrimaryPlayer();
    }
    // Looks for the component below the root as well, since a prefab may carry it on a child. The
    // two frames let the new object start before a test touches it. The caller gets a plain
    // pointer and does not own the object.
    template <class T>
    T* Place(const std::string& name, Vector2 place) {
        T* made =
            GameObject::Instantiate(OrvikResources::Load(name), Vector3(place))->template GetComponentInChildren<T>();
        RunFrames(2);
        return made;
    }

    PlayerController* hero = nullptr;
};
}  // namespace

TEST_F(FixturesTest, LocksTakeAKeyAndLaughAtThoseWithoutOne) {
    auto* gate = Place<InteractableDoorController>("Props/LockedGate", {28, 3});
    InteractableLock* lock = gate->WorldLocks.front();
    PlayerConsumables& purse = hero->carriedConsumables;
    // The hero has to be close first, because the lock's second animation comes when he goes away:
    // from (29, 2) to (10, 3) is about 19 units.
    hero->WarpToPoint({29, 2});
    RunFrames(2);
    purse.SetDuzEvudirs(0);
    lock->Interact(hero);
    EXPECT_TRUE(lock->IsLocked);
    EXPECT_TRUE(lock->spriteAnimator()->IsPlaying("lock_laugh"));
    hero->WarpToPoint({10, 3});
    RunFrames(2);
    EXPECT_TRUE(lock->spriteAnimator()->IsPlaying("lock_spit"));

    purse.SetDuzEvudirs(1);
    // The key is spent and IsLocked turns false in the call itself, but the gate goes on blocking
    // while the lock comes off. Code that wants to know whether one can pass should look at the
    // body, not at IsLocked.
    lock->Interact(hero);
    EXPECT_FALSE(lock->IsLocked);
    EXPECT_EQ(purse.DuzEvudirs(), 0);
    RunFrames(2);
    EXPECT_TRUE(gate->specRigidbody()->IsEnabled());  // until the lock is off
    RunFrames(60);
    EXPECT_FALSE(lock->gameObject()->IsActive());
    EXPECT_FALSE(gate->specRigidbody()->IsEnabled());
}

TEST_F(FixturesTest, BrokenLocksOpenForShotKeysAlone) {
    auto* gate = Place<InteractableDoorController>("Props/LockedGate", {28, 3});
    InteractableLock* lock = gate->WorldLocks.front();
    hero->carriedConsumables.SetDuzEvudirs(1);
    // The hero holds a key, so it is the broken state and not an empty purse that makes the lock
    // refuse him. The last check sees that the key was not taken.
    lock->BreakLock();
    lock->Interact(hero);
    EXPECT_TRUE(lock->IsLocked);
    // The point is about a unit away, yet the broken lock answers 10000, which puts it out of
    // reach for whoever picks things by distance.
    EXPECT_EQ(lock->GetDistanceToPoint({29, 3}), 10000);

    // The collision is filled in by hand and passed straight to the gate's handler, so no key has
    // to fly. The same body hits twice, and the KeyProjModifier added in between is the one
    // difference.
    CollisionData hit;
    hit.OtherRigidbody = GameObject::Create("Key")->AddComponent<SpeculativeRigidbody>();
    gate->specRigidbody()->OnRigidbodyCollision(&hit);
    EXPECT_TRUE(lock->IsLocked);
    hit.OtherRigidbody->gameObject()->AddComponent<KeyProjModifier>();
    gate->specRigidbody()->OnRigidbodyCollision(&hit);
    EXPECT_FALSE(lock->IsLocked);
    EXPECT_EQ(hero->carriedConsumables.DuzEvudirs(), 1);
}

TEST_F(FixturesTest, HeartsAreKeptForTheHurt) {
    auto* dispenser = Place<HeartDispenser>("Props/HeartDispenser", {28, 3});
    // This needs the static store to be empty at the start. The dispenser's body stays off until
    // there is something to give.
    EXPECT_FALSE(dispenser->specRigidbody()->IsEnabled());
    HeartDispenser::CurrentHalfHeartsStored = 1;
    RunFrames(2);
    EXPECT_TRUE(dispenser->specRigidbody()->IsEnabled());
    EXPECT_TRUE(dispenser->spriteAnimator()->IsPlaying("heart_dispenser_idle_full"));

    // At full health the hero is refused and the half heart stays in store.
    dispenser->Interact(hero);
    EXPECT_TRUE(dispenser->spriteAnimator()->IsPlaying("heart_dispenser_no"));
    EXPECT_EQ(HeartDispenser::CurrentHalfHeartsStored, 1);
    hero->healthHaver()->ForceSetCurrentHealth(1);
    // The store is emptied at once, but the pickup comes later, between 60 and 75 frames after the
    // call.
    dispenser->Interact(hero);
    EXPECT_EQ(HeartDispenser::CurrentHalfHeartsStored, 0);
    RunFrames(60);
    EXPECT_TRUE(FindAll<HealthPickup>().empty());
    RunFrames(15);
    EXPECT_EQ(FindAll<HealthPickup>().size(), 1u);
    dispenser->Interact(hero);
    EXPECT_TRUE(dispenser->spriteAnimator()->IsPlaying("heart_dispenser_empty"));
    // Long enough for the refusal to end and the idle animation of an empty dispenser to take
    // over.
    RunFrames(90);
    EXPECT_TRUE(dispenser->spriteAnimator()->IsPlaying("heart_dispenser_idle_empty"));
    EXPECT_TRUE(dispenser->specRigidbody()->IsEnabled());  // seen once, it stays
}

TEST_F(FixturesTest, WaterOpensTheFireplace) {
    auto* fireplace = Place<FireplaceController>("Props/Fireplace", {26, 3});
    RunFrames(30);
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // The fireplace claims cells beyond the point where it was put: these lie 3 right and 2 up,
    // and 6 up, from (26, 3).
    EXPECT_TRUE(floor.GetCellSafe(29, 5)->IsFireplaceCell);
    EXPECT_TRUE(floor.GetCellSafe(26, 9)->isOccupied);

    CollisionData hit;
    // One drop serves for both hits. It needs a body, a Projectile and a GoopModifier with a
    // definition, and CanBeIgnited alone changes between the calls.
    GameObject* drop = GameObject::Create("Drop");
    hit.OtherRigidbody = drop->AddComponent<SpeculativeRigidbody>();
    drop->AddComponent<Projectile>();
    auto* modifier = drop->AddComponent<GoopModifier>();
    modifier->goopDefinition = New<GoopDefinition>();
    modifier->goopDefinition->CanBeIgnited = true;
    // A liquid that can burn leaves the fire alight. One that cannot puts it out, and the grate
    // stops blocking.
    fireplace->GrateRigidbody->OnRigidbodyCollision(&hit);
    EXPECT_TRUE(fireplace->FireObject->IsActive());
    modifier->goopDefinition->CanBeIgnited = false;
    fireplace->GrateRigidbody->OnRigidbodyCollision(&hit);
    EXPECT_FALSE(fireplace->FireObject->IsActive());
    EXPECT_FALSE(fireplace->GrateRigidbody->IsEnabled());
}

TEST_F(FixturesTest, PotAndMouthGiveGunsForGuns) {
    auto* cauldron = Place<WitchCauldronController>("Props/Cauldron", {28, 3});
    auto* muncher = Place<DoraraMuncherController>("Props/Muncher", {28, 9});
    // The two frames let the new gun become the equipped one, which is the gun that
    // TossPlayerEquippedGun takes.
    auto hold = [&](int id) {
        hero->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        RunFrames(2);
    };
    hold(1001);
    EXPECT_TRUE(cauldron->TossPlayerEquippedGun(hero));
    EXPECT_FALSE(hero->inventory->ContainsGun(1001));
    EXPECT_TRUE(cauldron->IsGunInPot());
    // Cooking ends within 190 frames and leaves one stat modifier on the hero.
    RunFrames(190);
    EXPECT_FALSE(cauldron->IsGunInPot());
    EXPECT_EQ(hero->ownerlessStatModifiers.size(), 1u);

    // The recipe is fed in reverse, first 1002 from the second list and then 1003 from the first,
    // so the order of the guns must not matter.
    muncher->DefinedRecipes = {{.gunIDs_A = {1003}, .gunIDs_B = {1002}, .resultID = 73}};
    hold(1002);
    muncher->TossPlayerEquippedGun(hero);
    EXPECT_TRUE(muncher->IsProcessing);
    // With one gun eaten, the mouth finishes chewing and waits, without a reward, for the second.
    RunFrames(120);
    EXPECT_FALSE(muncher->IsProcessing || muncher->ShouldGiveReward);
    hold(1003);
    muncher->TossPlayerEquippedGun(hero);
    RunFrames(420);
    EXPECT_TRUE(muncher->ShouldGiveReward);
    EXPECT_EQ(FindAll<HealthPickup>().size(), 1u);
}

TEST_F(FixturesTest, APotThatIsRememberedCooksOn) {
    auto* cauldron = Place<WitchCauldronController>("Props/Cauldron", {28, 3});
    hero->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
    RunFrames(2);
    cauldron->TossPlayerEquippedGun(hero);
    // Taken while the gun still cooks. The first pot then finishes during the next 190 frames,
    // which must not change what was remembered.
    const std::vector<Value> memory = ThingMemory::Take(*cauldron);
    RunFrames(190);
    auto* remembered = Place<WitchCauldronController>("Props/Cauldron", {28, 9});
    // The second pot takes up the cooking with the remembered gun, though nobody tossed one into
    // it.
    ThingMemory::GiveBack(*remembered, memory);
    EXPECT_TRUE(remembered->IsGunInPot());
    RunFrames(190);
    EXPECT_FALSE(remembered->IsGunInPot());
    EXPECT_EQ(hero->ownerlessStatModifiers.size(), 2u);  // a curse for each gun
}

TEST_F(FixturesTest, AMouthThatIsRememberedWantsOneMoreGun) {
    auto* muncher = Place<DoraraMuncherController>("Props/Muncher", {28, 3});
    auto* remembered = Place<DoraraMuncherController>("Props/Muncher", {28, 9});
    auto feed = [&](DoraraMuncherController* mouth, int id) {
        hero->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        RunFrames(2);
        mouth->TossPlayerEquippedGun(hero);
    };
    feed(muncher, 1002);
    // The memory is taken straight after the toss, with no frame between. It has to carry the
    // first gun, so that a single further one completes the pair in the new mouth, while the old
    // one still has had just one.
    ThingMemory::GiveBack(*remembered, ThingMemory::Take(*muncher));
    feed(remembered, 1003);
    RunFrames(420);
    EXPECT_TRUE(remembered->ShouldGiveReward);
    EXPECT_FALSE(muncher->ShouldGiveReward);
}

TEST_F(FixturesTest, ALadderLeadsOutOfItsRoomEachTime) {
    constexpr Vector2 kFoot(28, 3);
    auto* ladder = Place<UsableBasicWarp>("Props/Ladder", kFoot);
    // The second round shows that the ladder can still be used after it was switched off and on
    // again.
    for (int visit : {1, 2}) {
        SCOPED_TRACE(visit);
        hero->WarpToPoint(kFoot);
        EXPECT_LT(Vector2::Distance(hero->CenterPosition(), kFoot), 2);
        ladder->Interact(hero);
        // Within 2 of the foot before and more than 3 after, so a small shove would not pass for a
        // climb.
        RunFrames(30);
        EXPECT_GT(Vector2::Distance(hero->CenterPosition(), kFoot), 3);
        ladder->gameObject()->SetActive(false);  // the room falls asleep
        RunFrames(80);
        ladder->gameObject()->SetActive(true);
    }
}

TEST_F(FixturesTest, ABottleHealsWhoStandsBeforeTheDoctors) {
    auto* doctor = Place<TalkDoerLite>("Props/DoctorsTent", {24, 6});
    hero->WarpToPoint({22, 5});
    hero->healthHaver()->ForceSetCurrentHealth(1);
    // The talking player has to be set while the message is handled. He is cleared straight
    // afterwards, so the rest of the scene must manage without him.
    doctor->SetTalkingPlayer(hero);
    Messages::Send(doctor->gameObject(), "DoSmash");
    doctor->SetTalkingPlayer(nullptr);
    EXPECT_TRUE(hero->IsInputOverridden());
    // The hero gets his input back within 500 frames. Health is looked at 400 frames after that,
    // since the healing may end later than the scene.
    RunFrames(500);
    EXPECT_FALSE(hero->IsInputOverridden());
    RunFrames(400);
    EXPECT_EQ(hero->healthHaver()->GetCurrentHealth(), hero->healthHaver()->GetMaxHealth());
}

TEST_F(FixturesTest, RoomsTellWhenTheyAreSeenAndSealed) {
    RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
    // Shut follows the room's seal and Open does the opposite through MatchRoomState. Memory
    // caches synergies when the room shows up on the map.
    Ref<GameObject> original = LoadTemplate(R"(
        children:
          - {name: Shut, components: [RoomSealDisabler]}
          - {name: Open, components: [RoomSealDisabler: {MatchRoomState: false}]}
          - {name: Memory, components: [SynercacheManager: {TriggersOnMinimapVisibility: true}]}
    )");
    GameObject* things = GameObject::Instantiate(original, Vector3(28, 3, 0));
    RunFrames(2);
    // The lookup has to find children that are switched off too, since that is half of what is
    // checked.
    auto isThere = [&](const char* name) { return things->transform()->Find(name)->gameObject()->IsActive(); };
    EXPECT_TRUE(!isThere("Shut") && isThere("Open"));
    room->OnSealChanged(true);
    EXPECT_TRUE(isThere("Shut") && !isThere("Open"));

    room->OnRevealedOnMap();
    // A copy, because the static list itself is what the later check compares with it. The gun is
    // added in between to give a new list the chance to differ; seeing the room after its reveal
    // must leave the cache alone.
    const std::vector<int> held = SynercacheManager::LastCachedSynergyIDs;
    EXPECT_FALSE(held.empty());
    hero->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
    room->BecameVisible(0);
    EXPECT_EQ(SynercacheManager::LastCachedSynergyIDs, held);
}

TEST_F(FixturesTest, AStepOnThePlateBlowsUpThePowder) {
    GameObject* charge = GameObject::Instantiate(OrvikResources::Load("Traps/BlastingCharge"), Vector3(10, 6, 6));
    RunFrames(5);
    // Counts anew at each call, as kegs that blew up are no longer among the children.
    auto countKegs = [&] { return charge->GetComponentsInChildren<MinorBreakable>().size(); };
    EXPECT_EQ(countKegs(), 2u);
    // The hero starts left of the plate and walks onto it with the key held for 20 frames.
    hero->WarpToPoint({8.5f, 6.7f});
    RunFrames(5);
    InputFeed::Key(KeyCode::D, true);
    RunFrames(20);
    InputFeed::Key(KeyCode::D, false);
    RunFrames(30);
    // The powder has a delay: both kegs still stand 50 frames after the key went down, and both
    // are gone by 170.
    EXPECT_EQ(countKegs(), 2u);
    RunFrames(120);
    EXPECT_EQ(countKegs(), 0u);
}
