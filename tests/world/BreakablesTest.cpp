/*
 * Checks what breaks in a room, when and with what effect: pots, groups of them, crates, decorated
 * tables, statues and paper screens. The fixture builds a small room and offers helpers to place a
 * pot or a crate and to throw a body at things. Tests with many rules go through tables of cases,
 * each with a new object that a small function prepares before it is hit. Debris and pots are
 * counted through the static lists of StaticReferenceManager, which the whole game shares.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../physics/PhysicsKit.h"
#include "actors/HealthHaver.h"
#include "engine/content/Pack.h"
#include "engine/content/Resources.h"
#include "items/loot/GenericLootTable.h"
#include "render/spkSprite.h"
#include "run/StaticReferenceManager.h"
#include "showroom/HandMadeRoom.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/MinorBreakableGroupManager.h"
#include "world/breakables/SurfaceDecorator.h"
#include "world/debris/DebrisObject.h"

namespace {
struct BreakablesTest : testing::Test {
    BreakablesTest() {
        HandMadeRoom::Create(12, 8);
        // A manager may already be there, and a second one must not be added.
        if (!SpawnManager::HasInstance()) GameObject::Create("Spawns")->AddComponent<SpawnManager>();
    }

    static MinorBreakable* PlacePot(float x, float y) {
        GameObject* pot = GameObject::Instantiate(Resources::Load<GameObject>("Props/Pot"), {x, y, y});
        // The pot gets two frames to start up before a test changes its rules or hits it.
        RunFrames(2);
        return pot->GetComponent<MinorBreakable>();
    }

    // Something that flies to the right along the row of y.
    static SpeculativeRigidbody* Throw(float x, float y) {
        SpeculativeRigidbody* body = AddBody({x, y}, CollisionLayer::Projectile, 4, 4);
        body->Velocity = {8, 0};
        return body;
    }

    static MajorBreakable* PlaceCrate() { return GameObject::Create("Crate")->AddComponent<MajorBreakable>(); }
};
}  // namespace

TEST_F(BreakablesTest, PotsBreakAtATouchAndThrowShards) {
    struct {
        const char* description;
        void (*prepare)(MinorBreakable& pot);
        // A pot can break and still stop the ball, so the two are checked apart. The ball doesn't
        // count as gunfire: a pot that yields to gunfire only stays whole and blocks it.
        bool breaks, passes;
    } cases[] = {
        {"plain", [](MinorBreakable&) {}, true, true},
        {"stops bullets", [](MinorBreakable& pot) { pot.stopsBullets = true; }, true, false},
        {"by code only", [](MinorBreakable& pot) { pot.OnlyBrokenByCode = true; }, false, false},
        {"by gunfire only", [](MinorBreakable& pot) { pot.onlyVulnerableToGunfire = true; }, false, false},
    };
    for (const auto& c : cases) {
        MinorBreakable* pot = PlacePot(6, 4);
        c.prepare(*pot);
        SpeculativeRigidbody* ball = Throw(4, 4);
        // Shards of earlier cases may still lie around, so only the growth from here on counts.
        int count = static_cast<int>(StaticReferenceManager::AllDebris.size());
        Ref<MinorBreakable> kept = pot;
        RunFrames(40);
        EXPECT_EQ(kept->IsBroken(), c.breaks) << c.description;
        EXPECT_EQ(static_cast<int>(StaticReferenceManager::AllDebris.size()) >= count + 4, c.breaks) << c.description;
        // Unhindered, the ball would fly 8 * 40 / 60 = 5.3 units, from 4 to about 9.3. The pot
        // stands at 6, so 7 tells a ball that got through from one that was held up.
        EXPECT_EQ(ball->transform()->Position().x > 7, c.passes) << c.description;
        ball->gameObject()->Destroy();
        // A broken pot may have removed itself by now.
        if (kept) kept->gameObject()->Destroy();
        RunFrames();
    }
}

TEST_F(BreakablesTest, AGroupBreaksTogether) {
    GameObject* shelf = GameObject::Create("Shelf");
    auto* group = shelf->AddComponent<MinorBreakableGroupManager>();
    group->behavior = MinorBreakableGroupManager::MinorBreakableGroupBehavior::TRIGGERS_BREAK;
    Ref<MinorBreakable> pots[] = {PlacePot(3, 4), PlacePot(5, 4), PlacePot(7, 4)};
    for (MinorBreakable* pot : pots) pot->transform()->SetParent(shelf->transform());
    // Comes after the pots have their parent, as the group is given no list and has only its
    // children to go by.
    group->Initialize();
    pots[1]->Break(Vector2(1, 0));
    // No frame has run since the one pot was hit, so the others must break within the same call.
    for (const auto& pot : pots) EXPECT_TRUE(pot->IsBroken());
}

TEST_F(BreakablesTest, CratesTakeDamageByTheirRules) {
    struct Hit {
        float damage;
        bool isEnemy, isExplosion, isForced;
    };
    struct {
        const char* description;
        void (*prepare)(MajorBreakable& crate);
        std::vector<Hit> hits;
        // Each crate starts with 20. A reduction of 4 turns 10 into 6 and leaves 14, and a hit of
        // 3 does nothing instead of healing. Hit points may fall below zero while too few hits
        // have landed: 20 - 30 - 1 = -11, which breaks the crate only if two hits are enough.
        float hitPoints;
        // A secret door stops at 1 until a forced hit takes it to 1 - 30 = -29. A floor of 15
        // holds against 30 from an ordinary hit, but an explosion of 9 goes through to 6. With the
        // temporary zero state the crate survives at exactly 0, and the next hit breaks it.
        bool isBroken;
    } cases[] = {
        {"reduction", [](MajorBreakable& c) { c.DamageReduction = 4; }, {{10, 0, 0, 0}, {3, 0, 0, 0}}, 14, false},
        {"fewest hits", [](MajorBreakable& c) { c.MinHits = 3; }, {{30, 0, 0, 0}, {1, 0, 0, 0}}, -11, false},
        {"enough hits", [](MajorBreakable& c) { c.MinHits = 2; }, {{30, 0, 0, 0}, {1, 0, 0, 0}}, -11, true},
        {"secret door", [](MajorBreakable& c) { c.IsSecretDoor = true; }, {{30, 0, 0, 0}, {30, 0, 0, 0}}, 1, false},
        {"forced door", [](MajorBreakable& c) { c.IsSecretDoor = true; }, {{30, 0, 1, 0}, {30, 0, 1, 1}}, -29, true},
        {"least hit points",
         [](MajorBreakable& c) { c.MinHitPointsFromNonExplosions = 15; },
         {{30, 0, 0, 0}, {9, 0, 1, 0}},
         6,
         false},
        {"enemies", [](MajorBreakable& c) { c.EnemyDamageOverride = 2; }, {{30, 1, 0, 0}}, 18, false},
        {"only explosions",
         [](MajorBreakable& c) { c.OnlyExplosions = true; },
         {{5, 0, 0, 0}, {9, 0, 1, 0}},
         11,
         false},
        {"nothing left at first",
         [](MajorBreakable& c) { c.usesTemporaryZeroHitPointsState = true; },
         {{20, 0, 0, 0}},
         0,
         false},
        {"nothing left",
         [](MajorBreakable& c) { c.usesTemporaryZeroHitPointsState = true; },
         {{20, 0, 0, 0}, {1, 0, 0, 0}},
         -1,
         true},
    };
    for (const auto& c : cases) {
        MajorBreakable* crate = PlaceCrate();
        crate->HitPoints = 20;
        c.prepare(*crate);
        RunFrames();
        for (const Hit& hit : c.hits)
            crate->ApplyDamage(hit.damage, {1, 0}, hit.isEnemy, hit.isExplosion, hit.isForced);
        EXPECT_EQ(crate->HitPoints, c.hitPoints) << c.description;
        EXPECT_EQ(crate->IsBroken(), c.isBroken) << c.description;
    }
}

TEST_F(BreakablesTest, WhatStandsOnATableFallsOnce) {
    GameObject* table = GameObject::Create("Table");
    table->transform()->SetPosition({4, 4, 4});
    auto* sprite = table->AddComponent<spkSprite>();
    auto* surface = table->AddComponent<SurfaceDecorator>();
    // These are pixels, 16 to a unit, so the surface is 3 by 1 units and reaches from (4, 4) to
    // (7, 5), the bounds checked below.
    surface->localSurfaceDimensions = {48, 16};
    surface->tableTable = New<GenericLootTable>();
    WeightedGameObject pot;
    pot.rawGameObject = Resources::Load<GameObject>("Props/Pot");
    // As the only entry in the table, the pot is what each draw with a result gives.
    pot.weight = 1;
    surface->tableTable->defaultItemDrops.elements.push_back(pot);
    surface->Decorate(nullptr);
    size_t count = StaticReferenceManager::AllMinorBreakables.size();
    ASSERT_GT(count, 1u);
    for (const MinorBreakable* pot : StaticReferenceManager::AllMinorBreakables) {
        Vector3 place = pot->transform()->Position();
        EXPECT_TRUE(place.x >= 4 && place.x < 7 && place.y >= 4 && place.y < 5);
        EXPECT_EQ(pot->sprite()->attachParent, sprite);
    }
    surface->Destabilize({1, 0});
    // The second push comes from the other side while the first is still under way, and must not
    // let things fall again.
    surface->Destabilize({-1, 0});
    RunFrames(2);
    EXPECT_TRUE(StaticReferenceManager::AllMinorBreakables.empty());
}

TEST_F(BreakablesTest, SpritesShowHowMuchHealthIsLeft) {
    GameObject* statue = GameObject::Instantiate(LoadTemplate(R"(
        components:
          - HealthHaver: {maximumHealth: 20}
          - spkSprite: {collection: Debris/Clutter, spriteName: pot}
          - BreakableSprite:
              animations: false
              breakFrames: [{healthPercentage: 75, sprite: pot_shard_001}, {healthPercentage: 50, sprite: casing}])"));
    RunFrames();
    // Each hit takes 4 of 20, which leaves 80, 60, 40 and 20 percent. 80 is above both limits, 60
    // is below 75, and from 40 on the frame for 50 wins, though the one for 75 would fit as well.
    for (const char* shown : {"pot", "pot_shard_001", "casing", "casing"}) {
        statue->GetComponent<HealthHaver>()->ApplyDamage(4, {}, "test", {}, DamageCategory::Normal, true);
        // No frame lies between the hit and this check, so the sprite has to change within the
        // damage itself.
        EXPECT_EQ(statue->GetComponent<spkSprite>()->CurrentSprite()->name, shown);
    }
}

TEST_F(BreakablesTest, PaperScreensStopOneShotAndBurnAway) {
    Ref<GameObject> screen = GameObject::Instantiate(Resources::Load<GameObject>("Props/PaperScreen"), {6, 4, 4});
    RunFrames(2);
    SpeculativeRigidbody* ball = Throw(4, 4);
    RunFrames(40);
    EXPECT_LT(ball->transform()->Position().x, 6) << "it stands in the way";
    SpawnManager::SpawnProjectile(Resources::Load<GameObject>("Projectiles/Shard"), {4, 4.2f, 4}, {}, true);
    RunFrames(20);
    // The ball was held up by the screen, so it gets its speed again for a second try.
    ball->Velocity = {8, 0};
    // 15 frames at 8 units a second are 2 units, enough to get past the screen at 6 while it is
    // still burning.
    RunFrames(15);
    ASSERT_TRUE(screen);
    EXPECT_GT(ball->transform()->Position().x, 6) << "nobody is stopped by what burns";
    // The screen was still there a moment ago, so it has to be the fire that removes it in this
    // time.
    RunFrames(60);
    EXPECT_FALSE(screen);
}
