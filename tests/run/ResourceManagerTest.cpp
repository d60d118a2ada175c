/*
 * Makes small packs whose scenes hold one named object each, and tells by those names which scenes
 * are loaded, both through ResourceManager and through a room's own loader.
 */
#include "run/ResourceManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/Pack.h"
#include "engine/scene/Scene.h"
#include "run/PlaceableAsyncSceneLoader.h"

TEST(ResourceManagerTest, LoadsTheSceneOfAPack) {
    Pack::Make("foyer_001", {{"Hub.scene.yaml", "- name: Fountain"}});
    Pack::Make("extra", {{"Side/Room.scene.yaml", "- name: Shelf"}});
    ResourceManager::LoadLevelFromBundle(ResourceManager::LoadAssetBundle("foyer_001"));
    RunFrames(2);
    EXPECT_TRUE(FindObject("Fountain"));
    // With true the scene is added to the one before, so Fountain must still be found beside
    // Shelf.
    ResourceManager::LoadSceneFromBundle(ResourceManager::LoadAssetBundle("extra"), true);
    RunFrames(2);
    EXPECT_TRUE(FindObject("Fountain"));
    EXPECT_TRUE(FindObject("Shelf"));
    EXPECT_EQ(ResourceManager::LoadAssetBundle("nowhere"), nullptr);
    EXPECT_TRUE(ResourceManager::GetPlayerSkinUISprite("defaultIcon"));
}

TEST(ResourceManagerTest, RoomsBringScenesOfTheirOwn) {
    Pack::Make("foyer_003", {{"Shop.scene.yaml", "- name: Counter"}});
    auto* loader = GameObject::Create("Room")->AddComponent<PlaceableAsyncSceneLoader>();
    loader->transform()->SetPosition({3, 4});
    loader->asyncSceneName = "Foyer_Coop";
    loader->asyncChunkIdentifier = "Counter";
    loader->ConfigureOnPlacement(nullptr);
    RunFrames(3);
    ASSERT_TRUE(FindObject("Counter"));
    // The scene gives Counter no position, so (3, 4) can only come from the loader's object.
    EXPECT_EQ(FindObject("Counter")->transform()->Position(), Vector3(3, 4));
    EXPECT_TRUE(FindObject("Room"));
}
