/*
 * Builds small sprites from test collections and checks what they leave behind in the engine: mesh
 * vertices, z depth, layer, material and change events. The setters take effect by themselves,
 * while fields that are assigned directly are followed by ForceBuild, UpdateZDepth or an
 * activation before anything is checked. Depth and mesh belong together, since a sprite's own z
 * and the lean of its vertices add up to what is nearer on the screen.
 */
#include "render/spkBaseSprite.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "SpriteKit.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Pool.h"

namespace {
// Outlives a single test, so it has to be set to zero before a test counts with it.
int s_changes;
void CountChange(spkBaseSprite*) { ++s_changes; }

const std::vector<Vertex>& VerticesOf(const spkBaseSprite* sprite) {
    return sprite->GetComponent<MeshRenderer>()->mesh->Vertices();
}
}  // namespace

TEST(spkBaseSpriteTest, ShowsSprites) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(4), other = MakeCollection(2);
    spkSprite* sprite = AddSprite(collection);
    s_changes = 0;
    sprite->SpriteChanged.Add<CountChange>();

    // An id past the end is clamped to the last sprite, 3 of 0 to 3, whose picture starts at 3 / 4
    // = 0.75 of the texture. A negative id is clamped to 0 in the same way.
    sprite->SetSprite(9);
    EXPECT_EQ(sprite->spriteId(), 3);
    EXPECT_EQ(VerticesOf(sprite)[0].uv, Vector2(0.75f, 0));
    sprite->SetSprite(-2);
    EXPECT_EQ(sprite->spriteId(), 0);
    // Sprite 0 already shows, so this call raises no event and the count stays at the two real
    // changes.
    sprite->SetSprite(0);
    EXPECT_EQ(s_changes, 2);

    EXPECT_TRUE(sprite->SetSprite("2"));
    EXPECT_FALSE(sprite->SetSprite("nobody"));
    // The expected error is named before the call that logs it. The lookup in another collection
    // also fails, and leaves the sprite on the picture it had.
    ExpectError("SetSprite - Sprite not found in collection: nobody");
    EXPECT_FALSE(sprite->SetSprite(other, "nobody"));
    EXPECT_EQ(sprite->CurrentSprite()->name, "2");

    sprite->SetSprite(other, 1);
    EXPECT_EQ(sprite->CurrentSprite(), &other->spriteDefinitions[1]);
    EXPECT_EQ(sprite->GetComponent<MeshRenderer>()->SharedMaterial(), other->materials[0].Get());
}

TEST(spkBaseSpriteTest, FollowsPlaceAndHeight) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    spkSprite* parent = AddSprite(collection, {0, 5});
    spkSprite* child = AddSprite(collection, {0, 6});
    auto depthOf = [](const spkSprite* sprite) { return sprite->gameObject()->transform()->Position().z; };
    parent->UpdateZDepth();
    EXPECT_EQ(depthOf(parent), 5);

    parent->HeightOffGround = 0.5f;
    child->HeightOffGround = 0.25f;
    parent->AttachRenderer(child);
    child->UpdateZDepth();
    // Depth is y less height, 5 - 0.5 = 4.5. An attached child starts from its parent's depth, not
    // from its own y: it comes nearer by the 1 unit it sits higher and by its own height, 4.5 - 1
    // - 0.25 = 3.25.
    EXPECT_EQ(depthOf(parent), 4.5f);
    EXPECT_EQ(depthOf(child), 3.25f);  // above an upright parent: nearer

    parent->SetIsPerpendicular(false);
    parent->UpdateZDepth();
    // On a flat parent, sitting higher means farther away: 4.5 + 1 - 0.25 = 5.25. The child has
    // taken over the parent's orientation as well.
    EXPECT_EQ(depthOf(child), 5.25f);
    EXPECT_FALSE(child->IsPerpendicular());
    // With this set, the child stays flat although its parent stands up again.
    child->independentOrientation = true;
    parent->SetIsPerpendicular(true);
    parent->UpdateZDepth();
    EXPECT_FALSE(child->IsPerpendicular());

    parent->DetachRenderer(child);
    child->UpdateZDepth();
    // Once detached, the child counts from its own y again: 6 - 0.25 = 5.75.
    EXPECT_EQ(depthOf(child), 5.75f);

    // The trimmed picture begins 1 unit below the origin.
    collection->spriteDefinitions[0].boundsDataCenter.y = -0.5f;
    // Both results put the lower edge of the picture at 6 - 1 - 0.25 = 4.75. The origin lies 1
    // unit above that edge, so it leans 1 nearer when upright (3.75) and 1 farther when flat
    // (5.75).
    for (bool isUpright : {false, true}) {
        child->SetIsPerpendicular(isUpright);
        child->depthUsesTrimmedBounds = true;
        child->UpdateZDepth();
        EXPECT_EQ(depthOf(child), isUpright ? 3.75f : 5.75f);
    }
}

TEST(spkBaseSpriteTest, LeansWithTheWorld) {
    spkSprite* sprite = AddSprite(MakeCollection(1));
    // Vertex 3 is the upper right corner. Upright, z falls by 1 for each unit of height; flat, it
    // rises by 1.
    EXPECT_EQ(VerticesOf(sprite)[3].position, Vector3(0.5f, 1, -1));
    sprite->SetIsPerpendicular(false);
    EXPECT_EQ(VerticesOf(sprite)[3].position, Vector3(0.5f, 1, 1));
    // The lower edge moves back by half of the height of 1, to 0.5, while the upper edge stays at
    // 1.
    sprite->AdditionalFlatForwardPercentage = 0.5f;
    sprite->ForceBuild();
    EXPECT_EQ(VerticesOf(sprite)[0].position.z, 0.5f);
    EXPECT_EQ(VerticesOf(sprite)[3].position.z, 1);

    sprite->SetIsPerpendicular(true);
    // The lean follows height in the world, not in the picture. Turned by 90 degrees, the corner
    // (0.5, 1) lies at (-1, 0.5), only 0.5 above the origin, hence z = -0.5.
    sprite->gameObject()->transform()->SetEulerAngles({0, 0, 90});
    sprite->ForceRotationRebuild();
    EXPECT_EQ(VerticesOf(sprite)[3].position, Vector3(0.5f, 1, -0.5f));
    sprite->SetShouldDoTilt(false);
    sprite->SetFlipX(true);
    EXPECT_EQ(VerticesOf(sprite)[3].position, Vector3(-0.5f, 1, 0));
}

TEST(spkBaseSpriteTest, KnowsItsPlaces) {
    spkSprite* sprite = AddSprite(MakeCollection(1), {10, 20});
    // A negative scale mirrors the sprite, yet the bottom left must still have the smaller x: the
    // width of 2 around x = 10 gives 9 and 11.
    sprite->SetScale({-2, 1, 1});
    EXPECT_EQ(sprite->WorldCenter(), Vector2(10, 20.5f));
    EXPECT_EQ(sprite->WorldBottomLeft(), Vector2(9, 20));
    EXPECT_EQ(sprite->WorldTopRight(), Vector2(11, 21));
    EXPECT_EQ(sprite->GetAnchorPixelOffset(), IntVector2(16, 0));
    // The centre lies 0.5 above the origin, so the object itself goes to y = -0.5. The z of 3 is
    // taken as given.
    sprite->PlaceAtPositionByAnchor({0, 0, 3}, spkBaseSprite::Anchor::MiddleCenter);
    EXPECT_EQ(sprite->gameObject()->transform()->Position(), Vector3(0, -0.5f, 3));
    // The centre's offset (0, 0.5) turns into (-0.5, 0), which is added to the position (0, -0.5).
    sprite->gameObject()->transform()->SetEulerAngles({0, 0, 90});
    EXPECT_EQ(sprite->WorldCenter(), Vector2(-0.5f, -0.5f));
}

TEST(spkBaseSpriteTest, TakesItsLayers) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    struct {
        int before;
        bool allowDefaultLayer;
        int after;
        SortingLayer sortingLayer;
    } cases[] = {{5, false, 22, SortingLayer::Player},
                 {5, true, 5, SortingLayer::Default},
                 {14, false, 14, SortingLayer::Player},
                 {28, false, 28, SortingLayer::Player}};
    for (auto [before, allowDefaultLayer, after, sortingLayer] : cases) {
        GameObject* object = GameObject::Create();
        // The object sleeps while it is set up, so that allowDefaultLayer is in place when
        // activation picks the layer. Layer 5 becomes 22 unless the flag allows it; 14 and 28 stay
        // as they are.
        object->SetActive(false);
        object->SetLayer(before);
        spkSprite::AddComponent(object, collection, 0)->allowDefaultLayer = allowDefaultLayer;
        object->SetActive(true);
        EXPECT_EQ(object->Layer(), after);
        EXPECT_EQ(object->GetComponent<MeshRenderer>()->sortingLayer, sortingLayer);
        EXPECT_EQ(VerticesOf(object->GetComponent<spkSprite>()).size(), 4);
    }
}

TEST(spkBaseSpriteTest, KeepsTheMaterialsOfTheGame) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(2), other = MakeCollection(2);
    other->materials[0]->SetMainTexture(Texture::Black());
    spkSprite* sprite = AddSprite(collection);
    auto* renderer = sprite->GetComponent<MeshRenderer>();
    Material* own = renderer->OwnMaterial();

    sprite->SetUsesOverrideMaterial(true);
    // The renderer keeps its own material, but that material takes over the texture of the new
    // collection.
    sprite->SetSprite(other, 1);
    EXPECT_EQ(renderer->SharedMaterial(), own);
    EXPECT_EQ(own->MainTexture(), Texture::Black());
    sprite->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_COMPLEX;
    // In this mode even the texture is left alone, so the black one from the other collection
    // stays.
    sprite->SetSprite(collection, 1);
    EXPECT_EQ(own->MainTexture(), Texture::Black());
    sprite->SetUsesOverrideMaterial(false);
    // The shared material comes back with the next change of sprite, here from 1 to 0.
    sprite->SetSprite(0);
    EXPECT_EQ(renderer->SharedMaterial(), collection->materials[0].Get());
}

TEST(spkBaseSpriteTest, BeginsEachLifeAsItWasMade) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    GameObject* original = GameObject::Create("Effect");
    original->SetActive(false);
    spkSprite::AddComponent(original, collection, 0)->HeightOffGround = 1;
    Pool* pool = Pool::Of(original);
    GameObject* effect = pool->Take({0, 5});
    auto* sprite = effect->GetComponent<spkSprite>();

    spkSprite* owner = AddSprite(collection, {0, 5});
    owner->SetIsPerpendicular(false);
    owner->AttachRenderer(sprite);
    sprite->HeightOffGround = 0.25f;
    sprite->SetFlipX(true);
    pool->GiveBack(effect);

    // The pool must hand out the same object again, or the checks below would say nothing about
    // leftovers from its first life.
    ASSERT_EQ(pool->Take({0, 8}), effect);
    // The height is back at the original's 1, giving 8 - 1 = 7, and the former owner no longer
    // counts. The corner shows that the flip and the flat orientation are gone too.
    EXPECT_EQ(effect->transform()->Position().z, 7);
    EXPECT_EQ(VerticesOf(sprite)[3].position, Vector3(0.5f, 1, -1));
}
