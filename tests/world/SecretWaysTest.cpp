/*
 * Tries two ways down that are more than holes in the floor. Both are built from templates written
 * out in the tests and set into the plain test level. The first turns cells into a pit but lets
 * nobody fall until its lock is open, and tells the hero which level lies below while he is over
 * it. The second looks at the saved flags of the characters when the hero steps in, and then
 * either does nothing or takes his controls and loads a level.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "world/InteractableLock.h"
#include "world/secrets/SecretFloorInteractableController.h"

// A pit with a rim; its lock keeps it shut.
TEST(SecretWaysTest, OpenWhenTheirLocksAreOpen) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    // The trigger is 96 pixels wide for 6 cells, 16 to a cell. WorldLocks names the child by its
    // path, so the child has to keep the name Lock.
    Ref<GameObject> original = LoadTemplate(R"(
        components:
          - SpeculativeRigidbody:
              ForceAlwaysUpdate: true
              PixelColliders: [{CollisionLayer: PlayerBlocker, IsTrigger: true, ColliderGenerationMode: Manual, ManualWidth: 96, ManualHeight: 96}]
          - spkSprite: {collection: Props/Ways, spriteName: ladder}
          - spkSpriteAnimator: {library: Props/Ways}
          - SecretFloorInteractableController:
              {placeableWidth: 6, placeableHeight: 6, IsRedudizaruzIvuPit: true, GoesToRatFloor: true, targetLevelName: tt5, WorldLocks: [./Lock]}
        children:
          - {name: Lock, components: [{spkSprite: {collection: Props/Fixtures, spriteName: lock_idle_001}}, InteractableLock]}
    )");
    const IntVector2 place(28, 3);
    GameObject* pit = original->GetComponent<SecretFloorInteractableController>()->InstantiateObject(
        floor.data->Entrance, place, false, -1, -1);
    auto* way = pit->GetComponent<SecretFloorInteractableController>();
    // Asks at the centre of each of the 36 cells whether somebody would fall there, which the
    // cell's type alone does not tell.
    auto countOpen = [&] {
        int count = 0;
        for (int x = 0; x < 6; ++x)
            for (int y = 0; y < 6; ++y)
                count += floor.CellSupportsFalling((place + IntVector2(x, y)).ToCenterVector2());
        return count;
    };
    RunFrames(5);
    // The corner stays floor as part of the rim, while the next cell inwards is a pit already.
    // Even so nobody can fall, because the lock is still shut.
    EXPECT_EQ(floor.data->GetCellTypeSafe(place), CellType::FLOOR);
    EXPECT_EQ(floor.data->GetCellTypeSafe(place + IntVector2::One()), CellType::PIT);
    EXPECT_EQ(countOpen(), 0);
    EXPECT_FALSE(way->IsValidForUse());

    // Opened directly, without a key; the way has to notice this by itself within two frames.
    way->WorldLocks.front()->IsLocked = false;
    RunFrames(2);
    // 12 of the 36 cells now let somebody fall, and the rest go on bearing him.
    EXPECT_EQ(countOpen(), 12);
    hero->WarpToPoint({28, 3});
    RunFrames(2);
    EXPECT_EQ(hero->LevelToLoadOnPitfall, "tt5");
    // Far to the left of the pit, which begins at x = 28. The level's name must be cleared on
    // leaving, or a fall into some other pit would lead to tt5.
    hero->WarpToPoint({5, 3});
    RunFrames(2);
    EXPECT_EQ(hero->LevelToLoadOnPitfall, "");
}

// Nobody falls before all pasts are done with; then the hole opens below the first who comes.
TEST(SecretWaysTest, HellTakesThoseWhoAreReady) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager* game = GameManager::Instance();
    PlayerController* hero = game->PrimaryPlayer();
    // HoleObject is found by the path of the child, which the tests below look up by the same
    // name.
    Ref<GameObject> original = LoadTemplate(R"(
        components:
          - SpeculativeRigidbody:
              ForceAlwaysUpdate: true
              PixelColliders: [{CollisionLayer: PlayerBlocker, IsTrigger: true, ColliderGenerationMode: Manual, ManualWidth: 64, ManualHeight: 64}]
          - HellDragZoneController: {HoleObject: ./Hole, HellDragVFX: Global VFX/VFX_Teleport_Beam}
        children:
          - name: Hole
            components: [MeshRenderer: {mesh: Engine/Quad, sharedMaterials: [{type: Material, shader: Orvik/Effects/CosmicHole}]}]
    )");
    // Sets up a new zone, makes sure that its hole starts hidden, then puts the hero one unit
    // inside and tells whether the hole has opened within ten frames.
    auto comeTo = [&](Vector2 place) {
        GameObject* zone = GameObject::Instantiate(original, Vector3(place));
        RunFrames(2);
        EXPECT_FALSE(zone->transform()->Find("Hole")->gameObject()->IsActive());
        hero->WarpToPoint(place + Vector2(1, 1));
        RunFrames(10);
        return zone->transform()->Find("Hole")->gameObject()->IsActive();
    };
    EXPECT_FALSE(comeTo({28, 3}));
    EXPECT_TRUE(hero->AcceptingAnyInput());

    using enum PlayableCharacters;
    // All four get the flag, since one past left open would keep the zone shut.
    for (PlayableCharacters character : {Pilot, Convict, Soldier, Guide})
        GameStatsManager::Instance()->SetCharacterSpecificFlag(character, CharacterSpecificTombrelFlags::KILLED_PAST,
                                                               true);
    // The first zone is still there. At 16 pixels to a unit it reaches from y = 3 to 7, so a
    // second one at y = 11 does not overlap it.
    EXPECT_TRUE(comeTo({28, 11}));
    EXPECT_FALSE(hero->AcceptingAnyInput());
    bool hasLeft = false;
    // Goes on frame by frame and stops as soon as loading begins. A single look after 240 frames
    // could miss it.
    for (int i = 0; i < 240 && !hasLeft; ++i) {
        RunFrames();
        hasLeft = game->IsLoadingLevel();
    }
    EXPECT_TRUE(hasLeft);
}
