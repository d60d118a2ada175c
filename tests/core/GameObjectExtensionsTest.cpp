/*
 * Builds a small hierarchy under a scaled parent, moves the middle object by pixels in world and
 * local space, then walks the tree to find a leaf, set layers and fetch a component.
 */
#include "core/GameObjectExtensions.h"
#include "core/OrvikBehaviour.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

TEST(GameObjectExtensionsTest, MovesByPixelsAndWalksHierarchies) {
    Transform* parent = GameObject::Create("Parent")->transform();
    Transform* child = GameObject::Create("Child", parent)->transform();
    Transform* leaf = GameObject::Create("Leaf", child)->transform();
    GameObject::Create("Second", parent);
    // The scale separates the two moves: 16 world pixels are 1 unit, while 8 local pixels are 0.5
    // units that the parent doubles to 1.
    parent->SetLocalScale({2, 2, 1});
    MovePixelsWorld(child, 16, -8);
    EXPECT_EQ(child->Position(), Vector3(1, -0.5f));
    MovePixelsLocal(child, IntVector2(8, 0));
    EXPECT_EQ(child->Position(), Vector3(2, -0.5f));
    EXPECT_EQ(GetFirstLeafChild(parent), leaf);
    SetLayerRecursively(parent->gameObject(), 5);
    EXPECT_EQ(leaf->gameObject()->Layer(), 5);
    // The first call adds the component and the second must find that same one.
    EXPECT_EQ(GetOrAddComponent<OrvikBehaviour>(leaf->gameObject()),
              GetOrAddComponent<OrvikBehaviour>(leaf->gameObject()));
}
