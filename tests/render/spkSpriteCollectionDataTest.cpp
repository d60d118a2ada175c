/*
 * Checks the lookups of a sprite collection and the data it derives from its definitions: ids by
 * name, tiles by flags, whole-tile colliders, material numbers and copies. The last test has one
 * collection stand in for another that is loaded from a pack for the current platform.
 */
#include "render/spkSpriteCollectionData.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "SpriteKit.h"
#include "engine/content/Pack.h"
#include "render/TilesetIndexMetadata.h"

TEST(spkSpriteCollectionDataTest, FindsSprites) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(3);
    collection->spriteDefinitions[0].name.clear();
    collection->spriteDefinitions[1].name = "2";
    // Two sprites now share this name, and the later one wins.
    EXPECT_EQ(collection->GetSpriteIdByName("2"), 2);
    // The fallback is 0, which is also a real id. A caller who must tell the two apart has to pass
    // a fallback such as -1.
    EXPECT_EQ(collection->GetSpriteIdByName("none"), 0);
    EXPECT_EQ(collection->GetSpriteIdByName("none", -1), -1);
    EXPECT_EQ(collection->GetSpriteDefinition("none"), nullptr);
    EXPECT_EQ(collection->FirstValidDefinition(), &collection->spriteDefinitions[1]);

    using Flags = TilesetIndexMetadata::TilesetFlagType;
    collection->spriteDefinitions[1].metadata = New<TilesetIndexMetadata>();
    collection->spriteDefinitions[1].metadata->type = Flags::FLOOR_TILE | Flags::DECAL_TILE;
    // One shared flag is enough: the sprite has DECAL_TILE but not PATTERN_TILE.
    EXPECT_EQ(collection->GetIndicesForTileType(Flags::DECAL_TILE | Flags::PATTERN_TILE).size(), 1);
    EXPECT_TRUE(collection->GetIndicesForTileType(Flags::PATTERN_TILE).empty());
}

TEST(spkSpriteCollectionDataTest, KnowsWholeTiles) {
    spkSpriteDefinition tile;
    EXPECT_FALSE(tile.IsTileSquare());
    // Two vertices describe a box by its centre and its half size, so 0.5 in all four numbers
    // covers exactly one tile.
    tile.colliderVertices = {{0.5f, 0.5f}, {0.5f, 0.5f}};
    EXPECT_TRUE(tile.IsTileSquare());
    tile.colliderVertices[1].y = 0.4f;
    EXPECT_FALSE(tile.IsTileSquare());
    // With more vertices, each has to lie on the border of the tile. An x of 1 does so whatever y
    // is, while (0.5, 0.3) lies inside.
    tile.colliderVertices.assign(8, {1, 0.3f});
    EXPECT_TRUE(tile.IsTileSquare());
    tile.colliderVertices[7].x = 0.5f;
    EXPECT_FALSE(tile.IsTileSquare());
}

TEST(spkSpriteCollectionDataTest, CopiesItsMaterials) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    // Has to be set before inst() is called, since the material is copied in the course of that
    // call.
    collection->needMaterialInstance = true;
    const Material* material = collection->inst()->spriteDefinitions[0].materialInst;
    ASSERT_TRUE(material);
    EXPECT_NE(material, collection->materials[0].Get());
    EXPECT_EQ(material->MainTexture(), collection->materials[0]->MainTexture());
}

TEST(spkSpriteCollectionDataTest, NumbersMaterials) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(2);
    // The list is built before the assignment takes place, so materials[0] on the right is still
    // the old material. It moves to index 2, behind an empty place and a stranger.
    collection->materials = {nullptr, New<Material>(), collection->materials[0]};
    collection->spriteDefinitions[1].material = New<Material>();
    collection->InitMaterialIds();
    EXPECT_EQ(collection->spriteDefinitions[0].materialId, 2);
    // A material that the list doesn't contain gets the first entry that isn't null.
    EXPECT_EQ(collection->spriteDefinitions[1].materialId, 1);
    ExpectError("Init material ids failed.");
    New<spkSpriteCollectionData>()->InitMaterialIds();
}

TEST(spkSpriteCollectionDataTest, StandsForAnotherOnEachPlatform) {
    Pack::Make(
        "orvik_resources_001",
        {{"spk/spkSystem.asset.yaml", "{type: spkSystem, currentPlatform: 2x}"},
         {"spk/spk_a.asset.yaml", "{type: spkSpriteCollectionData, spriteDefinitions: [{name: small}]}"},
         {"spk/spk_b.asset.yaml", "{type: spkSpriteCollectionData, spriteDefinitions: [{name: x}, {name: y}]}"}});
    Ref<spkSpriteCollectionData> collection = New<spkSpriteCollectionData>();
    collection->hasPlatformData = true;
    // The two lists are matched by index: platform "2x" is second, so GUID "b" is used and "spk_b"
    // is loaded. Its two sprites tell it from "spk_a", which has one.
    collection->spriteCollectionPlatforms = {"1x", "2x"};
    collection->spriteCollectionPlatformGUIDs = {"a", "b"};
    EXPECT_EQ(collection->Count(), 2);
    EXPECT_EQ(collection->GetSpriteIdByName("y"), 1);
}
