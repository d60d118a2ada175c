/*
 * Checks how renderers and lights follow the visibility of a room. The fixture builds an object
 * with a renderer, a child renderer and two child lights. The tests hand the room to the manager
 * with Initialize, then drive the room itself, so that changes must reach the manager from there.
 */
#include "actors/ObjectVisibilityManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/TimeInvariantBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/MeshRenderer.h"

namespace {
using Visibility = RoomHandlerVisibilityStatus;

class ObjectVisibilityManagerTest : public testing::Test {
protected:
    ObjectVisibilityManagerTest() {
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        // The room begins obscured, so Initialize is expected to hide the renderer at once.
        room->OverrideVisibility = Visibility::OBSCURED;
        for (Light*& light : lights) {
            light = GameObject::Create("Light", object->transform())->AddComponent<Light>();
            light->intensity = 2;
            light->SetEnabled(false);
        }
    }

    Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(9, 9), 0));
    GameObject* object = GameObject::Create("Torch");
    MeshRenderer* renderer = object->AddComponent<MeshRenderer>();
    MeshRenderer* flame = GameObject::Create("Flame", object->transform())->AddComponent<MeshRenderer>();
    Light* lights[2];
    // This runs before the constructor's body creates the lights, so the manager can't find them
    // when it is added.
    ObjectVisibilityManager* manager = object->AddComponent<ObjectVisibilityManager>();
};
}  // namespace

TEST_F(ObjectVisibilityManagerTest, ShowsWhatTheRoomShows) {
    manager->AddIgnoredRenderer(flame);
    manager->Initialize(room);
    EXPECT_FALSE(renderer->IsEnabled());
    EXPECT_TRUE(flame->IsEnabled());

    room->BecameVisible(0);
    EXPECT_TRUE(renderer->IsEnabled());
    room->BecameInvisible();
    // Leaving the room doesn't hide the renderer; only the change to REOBSCURED below does.
    EXPECT_TRUE(renderer->IsEnabled());
    manager->RemoveIgnoredRenderer(flame);
    manager->ChangeToVisibility(Visibility::REOBSCURED);
    EXPECT_FALSE(renderer->IsEnabled());
    EXPECT_FALSE(flame->IsEnabled());

    manager->SuppressPlayerEnteredRoom = true;
    room->BecameVisible(0);
    EXPECT_FALSE(renderer->IsEnabled());

    // The room outlives the object, and becoming visible again must not reach the destroyed
    // manager.
    object->Destroy();
    RunFrames();
    room->BecameVisible(0);
}

TEST_F(ObjectVisibilityManagerTest, LightsBurnWhilePlayersAreThere) {
    manager->Initialize(room);
    room->BecameVisible(0);
    RunFrames(15);  // a quarter of a second
    EXPECT_NEAR(lights[0]->intensity, 0.5f, 0.1f);
    EXPECT_FALSE(lights[1]->IsEnabled());  // one after the other
    RunFrames(50);
    for (const Light* light : lights) EXPECT_TRUE(light->IsEnabled() && light->intensity == 2);

    room->BecameInvisible();
    RunFrames(20);
    EXPECT_NEAR(lights[0]->intensity, 1.1f, 0.1f);
    RunFrames(50);
    // Lights that have faded out are disabled but have their intensity of 2 back.
    for (const Light* light : lights) EXPECT_TRUE(!light->IsEnabled() && light->intensity == 2);

    // A short visit lights nothing for good.
    room->BecameVisible(0);
    RunFrames(5);
    room->BecameInvisible();
    // Both lights burned fully after 65 frames above, so a fade that still ran on would show by
    // now.
    RunFrames(100);
    for (const Light* light : lights) EXPECT_FALSE(light->IsEnabled());

    // Who leaves by teleporter puts them to sleep while they fade.
    room->BecameVisible(0);
    RunFrames(100);
    room->BecameInvisible();
    // Ten frames are too few to fade out, so the object is switched off halfway.
    RunFrames(10);
    object->SetActive(false);
    object->SetActive(true);
    for (const Light* light : lights) EXPECT_TRUE(!light->IsEnabled() && light->intensity == 2);
    room->BecameVisible(0);
    RunFrames(100);
    for (const Light* light : lights) EXPECT_TRUE(light->IsEnabled());
}
