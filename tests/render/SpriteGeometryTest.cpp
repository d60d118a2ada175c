/*
 * Checks the meshes that the kinds of sprite build, by comparing corners, texture coordinates and
 * triangles with values worked out by hand. Sizes are given in pixels of a sixteenth of a unit,
 * while positions in the mesh are in units. The helpers at the top make a sprite and read one
 * rectangle of its mesh. A setter is expected to have rebuilt the mesh by the time it returns,
 * since no frames are run here.
 */
#include <gtest/gtest.h>

#include "SpriteKit.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "render/spkClippedSprite.h"
#include "render/spkSlicedSprite.h"
#include "render/spkSpriteAttachPoint.h"
#include "render/spkSpriteFromTexture.h"
#include "render/spkTiledSprite.h"

namespace {
const Mesh& MeshOf(const spkBaseSprite* sprite) { return *sprite->GetComponent<MeshRenderer>()->mesh; }

template <class T>
T* Add(spkSpriteCollectionData* collection) {
    // Without the tilt the corners can be compared with points whose depth is zero.
    T* sprite = spkBaseSprite::AddComponent<T>(GameObject::Create(), collection, 0);
    sprite->SetShouldDoTilt(false);
    return sprite;
}

// The rectangle of the mesh that begins with this vertex, and what it shows.
struct Quad {
    Vector2 min, max, uvMin, uvMax;
};
// The four corners of a rectangle follow each other as lower left, lower right, upper left and
// upper right, so the first and the fourth span it. Pass a multiple of four.
Quad QuadAt(const spkBaseSprite* sprite, int first) {
    const std::vector<Vertex>& vertices = MeshOf(sprite).Vertices();
    return {vertices[first].position, vertices[first + 3].position, vertices[first].uv, vertices[first + 3].uv};
}
}  // namespace

// 64 by 32 pixels are 4 by 2 units, so the centred mesh begins at (-2, -1). Borders are shares of
// the picture, given as left, bottom, right and top. The slices share a grid of 4 by 4 vertices,
// in which vertex 10 is the inner upper right corner: 2 - 0.25 = 1.75 and 1 - 0.5 = 0.5.
TEST(SpriteGeometryTest, SlicesStretch) {
    spkSlicedSprite* sprite = Add<spkSlicedSprite>(MakeCollection(1));
    sprite->SetDimensions({64, 32});
    sprite->SetBorder(0.25f, 0.25f, 0.25f, 0.5f);
    sprite->SetAnchor(spkBaseSprite::Anchor::MiddleCenter);
    const Mesh& mesh = MeshOf(sprite);
    ASSERT_EQ(mesh.Vertices().size(), 16);
    EXPECT_EQ(mesh.Triangles().size(), 54);
    EXPECT_EQ(mesh.Vertices()[0].position, Vector3(-2, -1));
    EXPECT_EQ(mesh.Vertices()[5].position, Vector3(-1.75f, -0.75f));
    EXPECT_EQ(mesh.Vertices()[10].position, Vector3(1.75f, 0.5f));
    EXPECT_EQ(mesh.Vertices()[10].uv, Vector2(0.75f, 0.5f));
    sprite->SetBorderOnly(true);
    // Nine slices need 9 * 6 = 54 indices, and without the middle one 8 * 6 = 48.
    EXPECT_EQ(mesh.Triangles().size(), 48);
}

TEST(SpriteGeometryTest, SlicesRepeatTheirMiddle) {
    spkSlicedSprite* sprite = Add<spkSlicedSprite>(MakeCollection(1));
    sprite->_tileStretchedSprites = true;
    // These fields are set directly; the mesh is read only after SetBorder has built it.
    sprite->_dimensions = {28, 16};
    sprite->SetBorder(0.25f, 0.25f, 0.25f, 0.25f);
    // Two and a half middles between the borders.
    ASSERT_EQ(MeshOf(sprite).Vertices().size(), 4 * 5 * 3);
    // Five columns make a row, so this is the fourth piece of the middle row, the one cut in half.
    // It starts at 0.25 + 2 * 0.5 = 1.25, is 0.25 wide, and its picture ends at 0.25 + 0.25 = 0.5.
    Quad cut = QuadAt(sprite, 4 * (5 + 3));
    EXPECT_EQ(cut.min, Vector2(1.25f, 0.25f));
    EXPECT_EQ(cut.max, Vector2(1.5f, 0.75f));
    EXPECT_EQ(cut.uvMax, Vector2(0.5f, 0.75f));
    sprite->SetBorderOnly(true);
    // Only the three middle pieces of the middle row go.
    EXPECT_EQ(MeshOf(sprite).Vertices().size(), 4 * (5 * 3 - 3));
}

TEST(SpriteGeometryTest, TilesRepeat) {
    spkTiledSprite* sprite = Add<spkTiledSprite>(MakeCollection(1));
    sprite->gameObject()->AddComponent<BoxCollider>();
    sprite->SetCreateBoxCollider(true);
    // 40 pixels are 2.5 units: two whole tiles and one cut to its left half. The collider has to
    // cover the shortened width too.
    sprite->SetDimensions({40, 16});
    ASSERT_EQ(MeshOf(sprite).Vertices().size(), 12);
    Quad last = QuadAt(sprite, 8);
    EXPECT_EQ(last.min, Vector2(2, 0));
    EXPECT_EQ(last.max, Vector2(2.5f, 1));
    EXPECT_EQ(last.uvMax, Vector2(0.5f, 1));
    EXPECT_EQ(sprite->GetComponent<BoxCollider>()->center, Vector3(1.25f, 0.5f));
    EXPECT_EQ(sprite->GetComponent<BoxCollider>()->size, Vector3(2.5f, 1, 1));

    // The first function sets how much room the mesh gets, the second fills it. Assigning them
    // builds nothing, hence ForceBuild.
    sprite->OverrideGetTiledSpriteGeomDesc = [](int& vertexCount, int& indexCount, const spkSpriteDefinition*,
                                                Vector2) { vertexCount = 8, indexCount = 12; };
    sprite->OverrideSetTiledSpriteGeom = [](std::span<Vector3> positions, std::span<Vector2> uvs, int, Vector3&,
                                            Vector3&, const spkSpriteDefinition*, Vector3, Vector2,
                                            spkBaseSprite::Anchor, float, float) { positions[7] = {7, 7}; };
    sprite->ForceBuild();
    EXPECT_EQ(MeshOf(sprite).Vertices()[7].position, Vector3(7, 7));
    EXPECT_EQ(MeshOf(sprite).Triangles(), (std::vector{0, 3, 1, 2, 3, 0, 4, 7, 5, 6, 7, 4}));
}

TEST(SpriteGeometryTest, ClipsKeepToTheTrimmedPicture) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    // The left quarter of the source is empty.
    collection->spriteDefinitions[0].untrimmedBoundsDataCenter = {-1.0f / 6, 0.5f};
    // The untrimmed picture is 4 / 3 wide around -1 / 6 and so reaches from -5 / 6 to 0.5, while
    // the trimmed one starts at -0.5. Clipping at 0.625 gives -5 / 6 + 0.625 * 4 / 3 = 0, the
    // middle of what is drawn.
    collection->spriteDefinitions[0].untrimmedBoundsDataExtents = {4.0f / 3, 1};
    spkClippedSprite* sprite = Add<spkClippedSprite>(collection);
    sprite->SetClipTopRight({0.625f, 1});
    EXPECT_EQ(QuadAt(sprite, 0).min, Vector2(-0.5f, 0));
    EXPECT_EQ(QuadAt(sprite, 0).max, Vector2(0, 1));
    EXPECT_EQ(QuadAt(sprite, 0).uvMax, Vector2(0.5f, 1));
}

TEST(SpriteGeometryTest, PlainSpritesMayKeepTheirFirstShape) {
    spkSprite* sprite = AddSprite(MakeCollection(2));
    // The flags are set after picture 0 has been built. The second coordinates are thus first made
    // for picture 1, whose left edge is at 0.5, and stay there when picture 0 returns.
    sprite->StaticPositions = sprite->GenerateUV2 = sprite->LockUV2OnFrameOne = true;
    sprite->SetSprite(1);
    sprite->SetScale({2, 2, 1});
    // The corner would be at (1, 2) if the new scale had reached the mesh.
    EXPECT_EQ(QuadAt(sprite, 0).max, Vector2(0.5f, 1));
    sprite->SetSprite(0);
    EXPECT_EQ(MeshOf(sprite).Vertices()[0].uv, Vector2(0, 0));
    EXPECT_EQ(MeshOf(sprite).Vertices()[0].uv2, Vector2(0.5f, 0));
}

TEST(SpriteGeometryTest, ShowsTextures) {
    auto* maker = GameObject::Create()->AddComponent<spkSpriteFromTexture>();
    Ref<Texture> texture = New<Texture>(30, 20);
    // Two units of height over 40 pixels make 0.05 for a pixel, so 30 by 20 pixels become 1.5 by
    // 1, hanging from the upper edge.
    maker->Create(spkSpriteCollectionSize::Explicit(1, 40), texture, spkBaseSprite::Anchor::UpperCenter);
    auto* sprite = maker->GetComponent<spkBaseSprite>();
    EXPECT_EQ(QuadAt(sprite, 0).min, Vector2(-0.75f, -1));
    EXPECT_EQ(QuadAt(sprite, 0).max, Vector2(0.75f, 0));
    EXPECT_NEAR(QuadAt(sprite, 0).uvMax.y, 1, 0.001f);

    // The middle of odd sizes is a whole pixel nearer to the upper left corner.
    maker->Create(spkSpriteCollectionSize::Explicit(1, 40), New<Texture>(5, 5), spkBaseSprite::Anchor::MiddleCenter);
    // Of the five pixels two lie to the left and three below: 2 * 0.05 = 0.1 and 3 * 0.05 = 0.15.
    EXPECT_EQ(QuadAt(sprite, 0).min, Vector2(-0.1f, -0.15f));
}

TEST(SpriteGeometryTest, AttachPointsFollowThePicture) {
    Ref<spkSpriteCollectionData> collection = MakeCollection(2);
    collection->SpriteIDsWithAttachPoints = {1};
    collection->SpriteDefinedAttachPoints = {{{{"Muzzle", {1, 2}, 30}}}};
    spkSprite* sprite = AddSprite(collection);
    auto* points = sprite->gameObject()->AddComponent<spkSpriteAttachPoint>();
    points->deactivateUnusedAttachPoints = true;
    points->ForceAddAttachPoint("Grip");
    sprite->SetScale({-1, 1, 1});
    // Picture 0 defines no points, so the muzzle does not exist before picture 1 is shown.
    // Afterwards it is kept and only switched off.
    EXPECT_EQ(points->GetAttachPointByName("muzzle"), nullptr);

    sprite->SetSprite(1);
    Transform* muzzle = points->GetAttachPointByName("muzzle");
    ASSERT_TRUE(muzzle);
    EXPECT_EQ(muzzle->LocalPosition(), Vector3(-1, 2));
    // Mirroring turns the angle round as well: 360 - 30 = 330.
    EXPECT_NEAR(muzzle->LocalEulerAngles().z, 330, 0.01f);
    EXPECT_FALSE(points->GetAttachPointByName("Grip")->gameObject()->IsActive());
    sprite->SetSprite(0);
    EXPECT_FALSE(muzzle->gameObject()->IsActive());
}
