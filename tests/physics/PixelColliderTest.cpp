/*
 * Builds colliders from circles, lines, vertices, frames and sliced sprites and compares their
 * pixels with pictures made of strings, the top row first. Other tests put such shapes to use:
 * which layers meet, how far a box can move, what a ray strikes. Shapes count in whole pixels,
 * whereas transforms, rays and contacts use units of 16 pixels, so many expected numbers are the
 * one turned into the other. A collider doesn't follow its sprite by itself: after a change of
 * frame, HasOutdatedFrame tells of it and Regenerate takes the new mask.
 */
#include "physics/PixelCollider.h"

#include <gtest/gtest.h>

#include "../render/SpriteKit.h"
#include "PhysicsKit.h"
#include "physics/LinearCastResult.h"
#include "physics/RaycastResult.h"
#include "render/spkSlicedSprite.h"

using Picture = std::vector<std::string>;
using Generation = PixelColliderGeneration;

namespace {
// Pass a diameter of 0 to have the size taken from the radius; Regenerate then writes twice the
// radius into ManualDiameter.
Ref<PixelCollider> MakeCircle(int diameter, int radius = 0) {
    Ref<PixelCollider> circle = New<PixelCollider>();
    circle->ColliderGenerationMode = Generation::Circle;
    circle->ManualDiameter = diameter;
    circle->ManualRadius = radius;
    circle->Regenerate(GameObject::Create()->transform());
    return circle;
}
}  // namespace

TEST(PixelColliderTest, ShapesCoverTheirPixels) {
    // The lowest row and the leftmost column of a circle stay clear, so a diameter of 4 fills 3 by
    // 3 pixels and one of 6 fills 5 by 5.
    EXPECT_EQ(PictureOf(MakeCircle(4)), (Picture{".###", ".###", ".###", "...."}));
    Ref<PixelCollider> byRadius = MakeCircle(0, 3);
    EXPECT_EQ(byRadius->ManualDiameter, 6);
    EXPECT_EQ(PictureOf(byRadius), (Picture{".#####", ".#####", ".#####", ".#####", ".#####", "......"}));

    Ref<PixelCollider> shape = New<PixelCollider>();
    // The first argument is in units, the two ends are in pixels: {2, 1} becomes the position (32,
    // 16), and the box is 4 by 2 because both ends belong to the line.
    shape->RegenerateFromLine({2, 1}, {3, 1}, {0, 0});
    EXPECT_EQ(PictureOf(shape), (Picture{"..##", "##.."}));
    EXPECT_EQ(shape->Position(), IntVector2(32, 16));

    // A point on the far edges belongs to the last pixels.
    float pixel = 1 / 16.0f;
    // Here the vertices are in units and the last argument is in pixels. The lowest x is 1 pixel,
    // so the box starts at 10 + 1 = 11.
    shape->RegenerateFromVertices({{pixel, 0}, {5 * pixel, 0}, {3 * pixel, 3 * pixel}}, {10, 10});
    EXPECT_EQ(PictureOf(shape), (Picture{"..#.", ".###", "####"}));
    EXPECT_EQ(shape->Position(), IntVector2(11, 10));

    shape->RegenerateFromVertices({{pixel, 0}, {pixel, 2 * pixel}}, {});  // without any width
    EXPECT_EQ(shape->Width(), 0);
}

TEST(PixelColliderTest, SpritesGiveBoxesAndOutlines) {
    Ref<PixelCollider> shape = New<PixelCollider>();
    // Two vectors are read as centre and half size: (8, 4) pixels less (4, 2) is the minimum, and
    // twice (4, 2) gives the dimensions.
    std::vector<Vector3> box = {{0.5f, 0.25f}, {0.25f, 0.125f}};
    shape->RegenerateFrom3dCollider(box, {});
    EXPECT_EQ(shape->Min(), IntVector2(4, 2));
    EXPECT_EQ(shape->Dimensions(), IntVector2(8, 4));
    // Mirrored on both axes, what covered 4 to 12 in x now covers -12 to -4.
    shape->RegenerateFrom3dCollider(box, {}, 0, {1, 1}, true, true);
    EXPECT_EQ(shape->Min(), IntVector2(-12, -6));

    // The front and the back of an extruded triangle.
    std::vector<Vector3> prism = {{0, 0, -1}, {0, 0, 1},      {0.25f, 0, -1}, {0.25f, 0, 1},
                                  {0, 0, -1}, {0, 0.25f, -1}, {0, 0.25f, 1},  {0, 0, 1}};
    shape->RegenerateFrom3dCollider(prism, {});
    EXPECT_EQ(PictureOf(shape), (Picture{"#...", "##..", "###.", "####"}));
}

TEST(PixelColliderTest, TurnsAndScalesAboutItsOwner) {
    Ref<PixelCollider> box = MakeBox(-2, -2, 4, 4);
    box->SetRotationAndScale(0, {2, 2});
    EXPECT_EQ(box->Offset(), IntVector2(-3, -3));
    EXPECT_EQ(PictureOf(box), (Picture{"#####.", "#####.", "#####.", "#####.", "#####.", "......"}));
    // Scale 1 brings back the first offset and picture exactly, because the shape is worked out
    // from its base and not from the last result. Otherwise losses from rounding would add up.
    box->SetRotationAndScale(0, {1, 1});
    EXPECT_EQ(box->Offset(), IntVector2(-2, -2));
    EXPECT_EQ(PictureOf(box), (Picture{"####", "####", "####", "####"}));

    // Shapes that aren't full look up where each pixel was.
    Ref<PixelCollider> line = New<PixelCollider>();
    line->RegenerateFromLine({}, {0, 0}, {4, 0});
    // The row becomes a column. The checks below leave some room for rounding.
    line->SetRotationAndScale(90, {1, 1});
    EXPECT_EQ(line->Offset().x, -1);
    int count = 0;
    for (const std::string& row : PictureOf(line)) count += static_cast<int>(std::ranges::count(row, '#'));
    EXPECT_GE(count, 4);
    EXPECT_GE(line->Height(), 4);
    EXPECT_LE(line->Width(), 1);
}

TEST(PixelColliderTest, FollowsTheMasksOfFrames) {
    // Masks are stored from the top row down.
    auto maskOf = [](const Picture& rows) {
        BagelCollider mask(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()));
        for (const std::string& row : rows)
            for (char pixel : row) mask.bagelCollider.push_back(pixel == '#');
        return mask;
    };
    Ref<spkSpriteCollectionData> collection = MakeCollection(3);
    // The two lists go together by index. Sprite 2 is in neither, which makes it the frame without
    // a mask.
    collection->SpriteIDsWithBagelColliders = {0, 1};
    collection->SpriteDefinedBagelColliders = {{{maskOf({"....", ".##.", ".#..", "...."})}},
                                               {{maskOf({"#..#", "####"})}}};
    spkSprite* sprite = AddSprite(collection, {1, 1});
    Ref<PixelCollider> collider = New<PixelCollider>();
    collider->ColliderGenerationMode = Generation::BagelCollider;
    collider->BagleUseFirstFrameOnly = false;

    collider->Regenerate(sprite->transform());
    EXPECT_EQ(PictureOf(collider), (Picture{"##", "#."}));
    // The clear border of the mask is cut off, which adds one pixel on each axis to the sprite's
    // place of (1, 1) units, or (16, 16) pixels, less its anchor.
    EXPECT_EQ(collider->Position(), IntVector2(16, 16) + IntVector2(1, 1) - sprite->GetAnchorPixelOffset());
    EXPECT_FALSE(collider->HasOutdatedFrame());
    // The second round comes to frame 1 from frame 2, so a collider that shrank to nothing has to
    // take a mask again.
    for (int round = 0; round < 2; ++round) {
        sprite->SetSprite(1);
        EXPECT_TRUE(collider->HasOutdatedFrame());
        collider->Regenerate(sprite->transform());
        EXPECT_EQ(PictureOf(collider), (Picture{"#..#", "####"}));
        sprite->SetSprite(2);
        collider->Regenerate(sprite->transform());
        EXPECT_EQ(collider->Dimensions(), IntVector2());
    }
    // The sprite still shows frame 2; the shape comes from the specified frame all the same.
    collider->BagleUseFirstFrameOnly = true;
    collider->SpecifyBagelFrame = "0";
    collider->Regenerate(sprite->transform());
    EXPECT_EQ(PictureOf(collider), (Picture{"##", "#."}));
}

TEST(PixelColliderTest, StretchesMasksOverSlicedSprites) {
    // Each row and column is another pattern, so that the picture tells where they went.
    Ref<spkSpriteCollectionData> collection = MakeCollection(1);
    BagelCollider mask(4, 5);
    mask.bagelCollider.assign(20, 0);
    for (int y = 0; y < 5; ++y) mask.bagelCollider[4 * y] = y % 2 == 0;
    collection->SpriteIDsWithBagelColliders = {0};
    collection->SpriteDefinedBagelColliders = {{{mask}}};
    spkSpriteDefinition& frame = collection->spriteDefinitions[0];
    frame.position0 = {}, frame.position1 = {0.25f, 0}, frame.position2 = {0, 0.3125f},
    frame.position3 = {0.25f, 0.3125f};
    frame.boundsDataExtents = {0.25f, 0.3125f};

    auto* sprite = spkBaseSprite::AddComponent<spkSlicedSprite>(GameObject::Create("Sliced"), collection, 0);
    // Dimensions are in pixels, borders are shares of the frame: 0.25 * 4 is one column on either
    // side, 0.2 * 5 one row at the bottom, 0.4 * 5 two rows at the top. That leaves 4 of the 7
    // rows for the middle.
    sprite->_dimensions = {6, 7};
    sprite->borderLeft = sprite->borderRight = 0.25f;
    sprite->borderBottom = 0.2f;
    sprite->borderTop = 0.4f;
    Ref<PixelCollider> collider = New<PixelCollider>();
    collider->ColliderGenerationMode = Generation::BagelCollider;
    collider->Regenerate(sprite->transform());
    ASSERT_EQ(collider->Dimensions(), IntVector2(6, 7));
    // From the bottom, the mask's rows 0 2 3 2 3 3 4, of which the even ones are set.
    std::string column;
    for (int y = 0; y < 7; ++y) column += (*collider)[{0, y}] ? '#' : '.';
    EXPECT_EQ(column, "##.#..#");
    EXPECT_FALSE((*collider)[IntVector2(1, 0)]);
}

TEST(PixelColliderTest, LayersDecideWhoMeetsWhom) {
    using enum CollisionLayer;
    // Makes new boxes on each call, so that no override carries over to the next line. Unless told
    // otherwise it takes two layers that don't meet.
    auto canMeet = [](auto prepare, CollisionLayer first = PlayerCollider, CollisionLayer second = Projectile) {
        Ref<PixelCollider> a = MakeBox(0, 0, 1, 1, first), b = MakeBox(0, 0, 1, 1, second);
        prepare(*a, *b);
        return a->CanCollideWith(b);
    };
    int projectiles = CollisionMask::LayerToMask(Projectile);
    EXPECT_FALSE(canMeet([](auto&, auto&) {}));
    EXPECT_TRUE(canMeet([](auto&, auto&) {}, EnemyHitBox));
    EXPECT_TRUE(canMeet([&](auto& a, auto&) { a.CollisionLayerCollidableOverride = projectiles; }));
    // With the same layer in both overrides, the collidable one wins.
    EXPECT_TRUE(canMeet(
        [&](auto& a, auto&) { a.CollisionLayerCollidableOverride = a.CollisionLayerIgnoreOverride = projectiles; }));
    EXPECT_FALSE(canMeet([&](auto& a, auto&) { a.CollisionLayerIgnoreOverride = projectiles; }, EnemyHitBox));
    EXPECT_FALSE(canMeet([](auto&, auto& b) { b.Enabled = false; }, EnemyHitBox));
    EXPECT_TRUE(canMeet([](auto& a, auto&) { a.IsTileCollider = true; }, HighObstacle, TileBlocker));

    Ref<PixelCollider> tile = MakeBox(0, 0, 1, 1, HighObstacle);
    EXPECT_FALSE(tile->CanCollideWith(projectiles));
    // The layer in the second argument is weighed apart from the mask: TileBlocker counts only
    // once IsTileCollider is set.
    EXPECT_FALSE(tile->CanCollideWith(projectiles, TileBlocker));
    tile->IsTileCollider = true;
    EXPECT_TRUE(tile->CanCollideWith(projectiles, TileBlocker));
}

TEST(PixelColliderTest, SweepsToTheFirstSharedPixel) {
    Ref<PixelCollider> mover = MakeBox(0, 0, 1, 1), other = MakeBox(2, 0, 1, 1);
    std::unique_ptr<LinearCastResult> result;
    // The boxes are one pixel wide, at x = 0 and 2. The second of three steps would make them
    // overlap, hence 2/3 of the time and only 1 pixel to move.
    ASSERT_TRUE(mover->LinearCast(other, {3, 0}, result));
    EXPECT_FLOAT_EQ(result->TimeUsed, 2 / 3.0f);
    EXPECT_TRUE(result->CollidedX);
    EXPECT_FALSE(result->CollidedY);
    EXPECT_EQ(result->NewPixelsToMove, IntVector2(1, 0));
    // The middle of the pixel that was hit: (2.5, 0.5) divided by 16.
    EXPECT_EQ(result->Contact, Vector2(0.15625f, 0.03125f));
    EXPECT_EQ(result->Normal, Vector2(-1, 0));

    EXPECT_FALSE(mover->LinearCast(other, {1, 2}, result));
    EXPECT_EQ(result->NewPixelsToMove, IntVector2(1, 2));
    other->DirectionIgnorer = [](IntVector2 move) { return move.x > 2; };
    // An ignored direction leaves no result at all, whereas the miss above still gave the whole
    // move. Whoever reads the result after a false must allow for null.
    EXPECT_FALSE(mover->LinearCast(other, {3, 0}, result));
    EXPECT_EQ(result, nullptr);

    // Only the pixels of a shape count, also in its upper parts.
    Ref<PixelCollider> circle = MakeCircle(200), corner = MakeBox(10, 170, 4, 4), inside = MakeBox(40, 150, 4, 4);
    EXPECT_TRUE(circle->AABBOverlaps(corner));
    // The nearest point of the corner box is about 111 pixels from the circle's centre at (100,
    // 100), beyond the radius of 100.
    EXPECT_FALSE(circle->Overlaps(corner));
    // The offset moves the other shape, here to (30, 150), which is well within the radius.
    EXPECT_TRUE(circle->Overlaps(corner, {20, -20}));
    EXPECT_TRUE(inside->Overlaps(circle));
}

TEST(PixelColliderTest, RaysHitTheFirstPixelOnTheirWay) {
    Ref<PixelCollider> box = MakeBox(16, 0, 16, 16);
    std::unique_ptr<RaycastResult> result;
    ASSERT_TRUE(box->Raycast({0.5f, 0.5f}, {1, 0}, 2, result));
    EXPECT_EQ(result->Contact, Vector2(1, 0.5f));
    EXPECT_EQ(result->HitPixel, IntVector2(16, 8));
    EXPECT_EQ(result->LastRayPixel, IntVector2(15, 8));
    EXPECT_FLOAT_EQ(result->Distance, 0.5f);
    EXPECT_EQ(result->Normal, Vector2(-1, 0));
    EXPECT_FALSE(box->Raycast({0.5f, 0.5f}, {1, 0}, 0.4f, result));
    EXPECT_FALSE(box->Raycast({0.5f, 0.5f}, {-1, 0}, 2, result));

    // From inside it hits at once, whatever its direction.
    for (Vector2 direction : {Vector2(1, 0), Vector2(-1, 0), Vector2(0, 1), Vector2(-1, -1)}) {
        // This is the box's lower left pixel, (16, 0), so some of the directions lead straight
        // out. No side was crossed, hence the zero normal.
        ASSERT_TRUE(box->Raycast({1.01f, 0.01f}, direction, 2, result));
        EXPECT_EQ(result->Distance, 0);
        EXPECT_EQ(result->Normal, Vector2());
    }
    // Against the pixels of a line that goes up at 45 degrees, from each side.
    Ref<PixelCollider> slope = New<PixelCollider>();
    slope->RegenerateFromLine({}, {0, 0}, {15, 15});
    // The origins pick the pixel: 0.53 * 16 = 8.48 is column 8 and 0.22 * 16 = 3.52 is row 3.
    for (auto [origin, direction, pixel, normal] :
         {std::tuple(Vector2(0.53f, 2), Vector2(0, -1), IntVector2(8, 8), Vector2(0, 1)),
          std::tuple(Vector2(0.53f, -1), Vector2(0, 1), IntVector2(8, 8), Vector2(0, -1)),
          std::tuple(Vector2(2, 0.22f), Vector2(-1, 0), IntVector2(3, 3), Vector2(1, 0))}) {
        ASSERT_TRUE(slope->Raycast(origin, direction, 4, result));
        EXPECT_EQ(result->HitPixel, pixel);
        EXPECT_EQ(result->Normal, normal);
    }
    // The ray stays in row 1 from column 12 to the right edge, while the line has its pixel of
    // that row in column 1.
    EXPECT_FALSE(slope->Raycast({0.8f, 0.1f}, {1, 0.05f}, 4, result));  // through the clear corner
}
