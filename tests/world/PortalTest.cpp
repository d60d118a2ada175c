/*
 * Checks portals twice: by walking the hero through a pair in a loaded scene, and by reading the
 * links of pairs placed in the test level. The walk uses real key input, so it covers the
 * collision with the portal as well as the way out on the other side.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/elevators/PortalGunPortalController.h"

// Portals in the walls of two chambers are the only way between them.
TEST(PortalTest, LeadsThroughAWallAndBack) {
    Scenes::Load("outlook");
    WaitForFloor();
    RunFrames(120);
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    const Vector2 here(FindObject("Here")->transform()->Position()),
        there(FindObject("There")->transform()->Position());
    // Sets him down, walks him upwards for thirty frames and returns where his body's centre has
    // ended up, which tells the chamber.
    auto walkUpFrom = [&](Vector2 place) {
        hero->WarpToPoint(place);
        RunFrames(40);  // portals let nobody back at once
        InputFeed::Key(KeyCode::W, true);
        RunFrames(30);
        InputFeed::Key(KeyCode::W, false);
        RunFrames(2);
        return hero->specRigidbody()->UnitCenter();
    };
    EXPECT_LT(Vector2::Distance(walkUpFrom(here - Vector2(0, 2.5f)), there), 4);
    EXPECT_LT(Vector2::Distance(walkUpFrom(there - Vector2(0.75f, 1)), here), 4);
    // Two units further left he misses the portal, so he has to stay in the chamber where he
    // started.
    EXPECT_LT(Vector2::Distance(walkUpFrom(here - Vector2(2, 2.5f)), here), 4) << "beside it is a wall";
}

TEST(PortalTest, LeadsToItsOwnPartner) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    // Two pairs are needed: with one alone, a portal could not pick a wrong partner.
    for (const Vector2 place : {Vector2(6, 5), Vector2(18, 5)})
        GameObject::Instantiate(OrvikResources::Load("Props/PortalPair"), Vector3(place));
    RunFrames(10);
    const auto portals = FindAll<PortalGunPortalController>();
    ASSERT_EQ(portals.size(), 4u);
    for (const PortalGunPortalController* portal : portals) {
        ASSERT_TRUE(portal->pairedPortal);
        // The portals of a pair share a parent, which tells them from those of the other pair.
        EXPECT_EQ(portal->pairedPortal->transform()->Parent(), portal->transform()->Parent());
    }
}
