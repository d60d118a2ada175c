/*
 * Checks the outlines that SpriteOutlineManager puts around a sprite, first as objects and then as
 * drawn pixels. Outlines are children of the sprite's object and have to take over its picture,
 * scale and visibility. The plain call makes one outline sprite, the form with a type makes four,
 * and adding either again replaces what was there. The last test opens a display of its own and
 * reads the screen.
 */
#include "render/SpriteOutlineManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "SpriteKit.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"

namespace {
using Outlines = SpriteOutlineManager;

int CountChildren(const spkBaseSprite* sprite) { return sprite->gameObject()->transform()->ChildCount(); }
}  // namespace

TEST(SpriteOutlineManagerTest, FollowsTheSprite) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(3);
    spkSprite* sprite = AddSprite(collection, {0, 2});
    // The picture is changed in the collection itself, before any outline shows it. Only the first
    // round turns to it, and there it is mirrored by the scale as well.
    collection->spriteDefinitions[2].flipped = spkSpriteDefinition::FlipMode::Spk;
    for (bool isSingle : {true, false}) {
        if (isSingle)
            Outlines::AddOutlineToSprite(sprite, Color::Red());
        else
            Outlines::AddOutlineToSprite<spkSprite>(sprite, Color::Red());
        std::vector<spkBaseSprite*> outlines = Outlines::GetOutlineSprites(sprite);
        ASSERT_EQ(outlines.size(), isSingle ? 1 : 4);
        // No frame runs between the rounds, so outlines that were merely marked for removal would
        // still be counted here.
        EXPECT_EQ(CountChildren(sprite), outlines.size());  // the first one went at once
        sprite->SetSprite(isSingle ? 2 : 1);
        sprite->SetScale({isSingle ? -1.0f : 1.0f, 1, 1});
        // The outlines were fetched before the sprite changed, so they must have been updated in
        // place.
        for (const spkBaseSprite* outline : outlines) {
            EXPECT_EQ(outline->spriteId(), sprite->spriteId());
            EXPECT_EQ(outline->scale(), sprite->scale());
            EXPECT_NEAR(outline->gameObject()->transform()->Position().z, 2.4f, 0.07f);
            EXPECT_EQ(outline->gameObject()->Layer(), 21);
        }
        if (isSingle) {
            EXPECT_EQ(Outlines::GetOutlineMaterial(sprite)->GetVector("_AtlasData"), Vector4(-1, 1, 1, 1));
        }
    }
    // The call returns the layer the outline had before, or -1 once there is no outline.
    EXPECT_EQ(Outlines::ChangeOutlineLayer(sprite, 18), 21);
    Outlines::RemoveOutlineFromSprite(sprite, true);
    EXPECT_FALSE(Outlines::HasOutline(sprite));
    EXPECT_EQ(Outlines::ChangeOutlineLayer(sprite, 18), -1);
}

TEST(SpriteOutlineManagerTest, HidesWithTheSprite) {
    spkSprite* sprite = AddSprite(MakeCollection(1));
    sprite->GetComponent<MeshRenderer>()->SetEnabled(false);
    // The outline copies the state of the sprite's renderer when it is added. The toggle below
    // then shows it although that renderer is still off.
    Outlines::AddOutlineToSprite(sprite, Color::Red());
    EXPECT_FALSE(Outlines::GetOutlineSprites(sprite)[0]->GetComponent<MeshRenderer>()->IsEnabled());
    Outlines::ToggleOutlineRenderers(sprite, true);
    EXPECT_TRUE(Outlines::GetOutlineSprites(sprite)[0]->GetComponent<MeshRenderer>()->IsEnabled());
}

TEST(SpriteOutlineManagerTest, WaitsForSleepingSprites) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(2);
    GameObject* object = GameObject::Create();
    object->SetActive(false);
    spkSprite* sprite = spkSprite::AddComponent(object, collection, 1);
    // The outline is asked for while the object is inactive. Picture, texture and mesh must
    // nevertheless be complete as soon as the object wakes, with no frame run in between.
    Outlines::AddOutlineToSprite(sprite, Color::Red());
    object->SetActive(true);
    const spkBaseSprite* outline = Outlines::GetOutlineSprites(sprite)[0];
    EXPECT_EQ(outline->spriteId(), 1);
    EXPECT_EQ(Outlines::GetOutlineMaterial(sprite)->MainTexture(), Texture::White());
    EXPECT_EQ(outline->GetComponent<MeshRenderer>()->mesh->Vertices().size(), 4);
}

// A black square of two pixels in a texture of four, on a white screen where each of them is ten wide.
TEST(SpriteOutlineManagerTest, DrawsOnePixelAroundThePicture) {
    Display::Open({.kind = DisplayKind::Offscreen, .width = 160, .height = 160});
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    Ref<Texture> texture = New<Texture>(4, 4);
    // The four steps set (1, 1), (2, 1), (1, 2) and (2, 2), the middle of the texture, which the
    // coordinates from 0.25 to 0.75 pick out.
    for (int i = 0; i < 4; ++i) texture->SetPixel(1 + i % 2, 1 + i / 2, {0, 0, 0});
    collection->materials[0]->SetMainTexture(texture);
    spkSpriteDefinition& picture = collection->spriteDefinitions[0];
    // Two pixels of a sixteenth are 0.125 units. The corners have to be changed before the sprite
    // is made from them.
    picture.position0 = {0, 0}, picture.position1 = {0.125f, 0}, picture.position2 = {0, 0.125f};
    picture.position3 = {0.125f, 0.125f};
    picture.uvs = {{0.25f, 0.25f}, {0.75f, 0.25f}, {0.25f, 0.75f}, {0.75f, 0.75f}};
    auto* camera = GameObject::Create()->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -10});
    // Half the height is 0.5, so 160 screen pixels show one unit, and a sixteenth of it is ten
    // wide.
    camera->orthographicSize = 0.5f;
    camera->backgroundColor = Color::White();
    spkSprite* sprite = AddSprite(collection);

    for (bool isTurned : {false, true}) {
        sprite->gameObject()->transform()->SetEulerAngles({0, 0, isTurned ? 90.0f : 0});
        Outlines::AddOutlineToSprite(sprite, Color::Red());
        RunFrames();
        // Takes a pixel of the picture, counted from its lower left, to the middle of its block on
        // the screen, where the sprite's origin is at (80, 80). A quarter turn sends (x, y) to
        // (-y, x): pixel (1, 0) is read at (95, 85) upright and at (75, 95) when turned.
        auto at = [&](int x, int y) {
            return RenderTarget::Screen()->Pixel(isTurned ? 80 - y * 10 - 5 : 85 + x * 10,
                                                 isTurned ? 85 + x * 10 : 85 + y * 10);
        };
        EXPECT_EQ(at(0, 0), Color32(0, 0, 0));
        EXPECT_EQ(at(1, 1), Color32(0, 0, 0));
        // These touch the square along a side. The next ones meet it only at a corner or lie two
        // pixels away, and must stay white.
        for (auto [x, y] : {std::pair(-1, 0), {2, 1}, {0, 2}, {1, -1}}) EXPECT_EQ(at(x, y), Color32(255, 0, 0));
        for (auto [x, y] : {std::pair(-1, -1), {3, 0}, {0, -2}}) EXPECT_EQ(at(x, y), Color32(255, 255, 255));
    }
    Display::Close();
}
