/*
 * Despawns items by network id and checks which pickups still exist, through references that turn
 * false once their object is gone.
 */
#include "net/SpawnManagerEx.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/scene/Scene.h"
#include "items/BasicStatPickup.h"

TEST(SpawnManagerExTest, RemovesOnlyWhatHasTheId) {
    auto make = [](const char* id) {
        auto* pickup = GameObject::Create("Pickup")->AddComponent<BasicStatPickup>();
        pickup->NetCustomObjectId = id;
        return Ref<PickupObject>(pickup);
    };
    Ref<PickupObject> unknown = make(""), taken = make("7"), other = make("8");
    taken->gameObject()->SetActive(false);
    // An empty id must not match the pickup whose own id is empty, and "9" belongs to nobody.
    for (const char* id : {"", "9", "7"}) SpawnManagerEx::DeSpawnItem(nullptr, id);
    EXPECT_TRUE(unknown);
    EXPECT_FALSE(taken);  // at once, so that nobody can take it, too
    EXPECT_TRUE(other);
}
