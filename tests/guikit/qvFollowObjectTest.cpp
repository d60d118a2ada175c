/*
 * Checks that panels keep to the places of the objects they follow, sort by depth, and stop
 * following once their object is destroyed.
 */
#include "guikit/qvFollowObject.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "guikit/qvPanel.h"

TEST(qvFollowObjectTest, StaysOverItsThingAndNearOnesInFront) {
    TestGui gui;
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    // This is half the height of the picture: 20 units stand for 720 pixels, so y = 5 lies 5 / 20
    // * 720 = 180 pixels above the middle.
    camera->orthographicSize = 10;
    auto follow = [&](const char* name, Vector3 place) {
        auto* panel = gui.Add<qvPanel>(name, {0, 0}, {20, 20});
        // Kept inactive until camera and target are set, so that the follower doesn't start
        // without them.
        panel->gameObject()->SetActive(false);
        auto* follower = panel->gameObject()->AddComponent<qvFollowObject>();
        follower->mainCamera = camera;
        follower->attach = GameObject::Create();
        follower->attach->transform()->SetPosition(place);
        panel->gameObject()->SetActive(true);
        return follower;
    };
    qvFollowObject *near = follow("Near", {0, 5, 2}), *far = follow("Far", {0, 0, 8});
    RunFrames(3);
    EXPECT_GT(near->GetComponent<qvControl>()->ZOrder(), far->GetComponent<qvControl>()->ZOrder());
    // A quarter of the picture above the middle.
    EXPECT_NEAR(near->transform()->Position().y, gui.manager->PixelsToUnits() * 180, 0.01f);
    near->attach->Destroy();
    RunFrames(2);
    EXPECT_FALSE(near->IsEnabled());
    EXPECT_TRUE(far->IsEnabled());
}
