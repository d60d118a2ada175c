/*
 * Checks the function that puts a prefab into a room: where the object ends up, what the variant
 * for actors lets through and what a guest in a network game may create. Place holds the usual
 * arguments, so that the tests vary only the prefab and whether creation is forced.
 */
#include "dungeon/DungeonPlaceableUtility.h"

#include <gtest/gtest.h>

#include "actors/AIActor.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Resources.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "showroom/HandMadeRoom.h"

class DungeonPlaceableUtilityTest : public testing::Test {
protected:
    DungeonPlaceableUtilityTest() { HandMadeRoom::Create(20, 12); }
    // The network role is shared by the whole process, so a guest's role must not leak into the
    // next test.
    ~DungeonPlaceableUtilityTest() override { Network::SetRole(false, false); }

    GameObject* Place(GameObject* original, bool isForce = false) {
        // The cell (3, 2) is counted from the room's corner at (5, 4), which makes it cell (8, 6)
        // of the grid.
        return DungeonPlaceableUtility::InstantiateDungeonPlaceable(
            original, room, {3, 2}, false, AIActorAwakenAnimationType::Default, false, isForce, -1, -1);
    }
    GameObject* wick = Resources::Load<GameObject>("Enemies/Wick");
    Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(5, 4), IntVector2(8, 6), 0));
};

TEST_F(DungeonPlaceableUtilityTest, EnemiesStandInTheMiddleOfTheirCells) {
    auto* body = Place(wick)->GetComponent<SpeculativeRigidbody>();
    // The colliders are brought up to date with the body's place before they are measured. The
    // feet belong on the cell's lower edge at 6 and the middle at 8.5, within half a pixel of 1/16
    // unit.
    body->Reinitialize();
    const PixelCollider* ground = body->GetPixelCollider(ColliderType::Ground);
    EXPECT_EQ(ground->UnitBottom(), 6);
    EXPECT_NEAR(ground->UnitCenter().x, 8.5f, 1 / 32.0f);
    EXPECT_EQ(Place(nullptr), nullptr);
}

TEST_F(DungeonPlaceableUtilityTest, OnlyActorsComeAlone) {
    auto place = [&](GameObject* original) {
        return DungeonPlaceableUtility::InstantiateDungeonPlaceableOnlyActors(original, room, {3, 2}, false);
    };
    EXPECT_EQ(place(GameObject::Create("Chest")), nullptr);
    EXPECT_FALSE(place(wick)->GetComponent<AIActor>()->CanDropItems);
}

TEST_F(DungeonPlaceableUtilityTest, GuestsMakeEnemiesByTheHostsWordAlone) {
    auto* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();
    portal->NetProcessMgr = New<NetProcessMgr>();
    portal->NetProcessMgr->IsMultiPlayerMode = true;
    Network::SetRole(false, true, 2);
    // A guest gets no enemy on his own account. Other things are still made, and isForce lets an
    // enemy through.
    EXPECT_EQ(Place(wick), nullptr);
    EXPECT_TRUE(Place(GameObject::Create("Chest")));
    EXPECT_TRUE(Place(wick, true));
}
