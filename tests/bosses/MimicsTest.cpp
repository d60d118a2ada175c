/*
 * Provokes enemies disguised as chests, as a reward pedestal and as part of a wall, and checks
 * when they reveal themselves and what they carry. Chance is taken out by forcing the mimic odds
 * or the floor assignment before the disguise is decided. The hero is made invulnerable, so that
 * long waits beside an attacker can't end a test, and the `Ref` handles turn false once their
 * objects are gone.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/WallMimicController.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardPedestal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"

static PlayerController* Hero() { return GameManager::Instance()->PrimaryPlayer(); }

// Whatever it is made of, it stands where the chest stood and has what was in it.
TEST(MimicsTest, BitesWhoOpensIt) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    Hero()->healthHaver()->SetIsVulnerable(false, "test");
    for (const char* kind : {"Wood", "Blue", "Green", "Red", "Black"}) {
        SCOPED_TRACE(kind);
        Vector2 place = XY(Hero()->transform()->Position()) + Vector2(0, 2);
        Ref<Chest> chest =
            Chest::Spawn(OrvikResources::Load<Chest>(std::string("Loot/Chests/") + kind), IntVector2(place));
        // Contents and odds have to be set before MaybeBecomeMimic, which makes the decision.
        chest->forceContentIds = {1103};
        chest->overrideMimicChance = 1;
        chest->MaybeBecomeMimic();
        RunFrames(80);
        // Measured before the chest is opened, since afterwards the mimic stands in its place and
        // the two corners are compared.
        const Vector2 corner = chest->specRigidbody()->UnitBottomLeft();
        chest->IsLocked = false;
        chest->Interact(Hero());
        RunFrames(2);
        // A count of exactly one also shows that the mimic of the previous round has left the
        // list.
        ASSERT_EQ(StaticReferenceManager::AllEnemies.size(), 1u);
        Ref<AIActor> mimic = StaticReferenceManager::AllEnemies.front();
        EXPECT_TRUE(mimic->IsMimicEnemy());
        EXPECT_NEAR(Vector2::Distance(mimic->specRigidbody()->UnitBottomLeft(), corner), 0, 0.1f);
        ASSERT_EQ(mimic->AdditionalSafeItemDrops.size(), 1u);
        EXPECT_EQ(mimic->AdditionalSafeItemDrops[0]->PickupObjectId, 1103);
        // With the 2 frames above, contact is still harmless 32 frames after opening; at 152
        // frames it has to hurt.
        RunFrames(30);
        EXPECT_EQ(mimic->CollisionDamage, 0);  // it is still getting up
        RunFrames(120);
        EXPECT_EQ(mimic->CollisionDamage, 0.5f);
        mimic->healthHaver()->ApplyDamage(1000, {1, 0}, "test");
        RunFrames(120);
        EXPECT_FALSE(mimic);
    }
}

TEST(MimicsTest, KeepsWhatItHeldUpUntilItIsDead) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    Hero()->healthHaver()->SetIsVulnerable(false, "test");
    Vector2 place = XY(Hero()->transform()->Position()) + Vector2(0, 2);
    Ref<RewardPedestal> pedestal =
        RewardPedestal::Spawn(OrvikResources::Load<RewardPedestal>("Loot/Pedestal"), IntVector2(place));
    pedestal->overrideMimicChance = 1;
    pedestal->contents = PickupObjectDatabase::GetById(1103);
    RunFrames(120);
    pedestal->Interact(Hero());
    RunFrames(2);
    EXPECT_FALSE(pedestal);
    ASSERT_EQ(StaticReferenceManager::AllEnemies.size(), 1u);
    Ref<AIActor> mimic = StaticReferenceManager::AllEnemies.front();
    // The pedestal's own contents must come first in the list, because the next check reads index
    // 0.
    ASSERT_EQ(mimic->AdditionalSafeItemDrops.size(), 2u);  // and something of its own
    EXPECT_EQ(mimic->AdditionalSafeItemDrops[0]->PickupObjectId, 1103);
    RunFrames(400);  // it throws all that it has
    mimic->healthHaver()->ApplyDamage(1000, {1, 0}, "test");
    RunFrames(120);
    EXPECT_FALSE(mimic);
}

TEST(MimicsTest, StepsOutOfTheWallWhenSomebodyPasses) {
    Scenes::Load("castle");
    WaitForFloor();
    GameManager* game = GameManager::Instance();
    // Seed and assignment must be in place before the level is loaded again, because the layout is
    // built during that load. The first load only provides a running game.
    game->SetCurrentRunSeed(8);
    MetaInjectionData::WallMimicsAssignedToFloors[GlobalDungeonDataValidTilesets::CASTLEVREL] = 1;
    game->LoadCustomLevel("tt_castle");
    WaitForFloor();
    Hero()->healthHaver()->SetIsVulnerable(false, "test");
    Ref<WallMimicController> mimic = FindFirst<WallMimicController>();
    ASSERT_TRUE(mimic);
    const Vector2 hidden = mimic->specRigidbody()->PixelColliders[2]->UnitCenter();
    const Vector2 ahead = OrvikMathCollege::DegreesToVector(mimic->aiAnimator()->FacingDirection());
    // Four units in front is too far to wake it: after 90 frames it must still be hidden and
    // waiting.
    Hero()->WarpToPoint(hidden + ahead * 4);
    RunFrames(90);
    EXPECT_FALSE(mimic->renderer()->IsEnabled());
    EXPECT_FALSE(mimic->IsFinished());
    const Vector2 place = XY(mimic->transform()->Position());
    // Warping moves the transform, but the distance should count from the feet. With `hidden` (20,
    // 10), `ahead` (0, -1) and `feet` (0.5, 0.25), the hero is warped to (19.5, 8.35), and his
    // ground collider is centred on (20, 8.6).
    const Vector2 feet =
        Hero()->specRigidbody()->GetUnitCenter(ColliderType::Ground) - XY(Hero()->transform()->Position());
    Hero()->WarpToPoint(hidden + ahead * 1.4f - feet);
    for (int i = 0; i < 300 && !mimic->IsFinished(); ++i) RunFrames();
    RunFrames(40);
    EXPECT_TRUE(mimic->renderer()->IsEnabled());
    // The dot product counts only movement in the direction it faces. With `ahead` (0, -1), a step
    // from (20, 10) to (20, 9) gives 1 and passes; a step sideways gives 0.
    EXPECT_GT(Vector2::Dot(XY(mimic->transform()->Position()) - place, ahead), 0.8f);
}
