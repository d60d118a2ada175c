/*
 * Checks the geometry that the kinds of sprites produce: partly filled, sliced, tiled, uncovered
 * around a point, clipped by a parent, and cropped from a texture. Most tests set up a sprite,
 * call Render directly and measure the vertices and texture coordinates, without running a frame.
 * Only the clipping test needs frames, because it reads the mesh that the manager builds from its
 * controls.
 */
#include "guikit/qvSprite.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "guikit/qvPanel.h"
#include "guikit/qvRadialSprite.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvSlicedSprite.h"
#include "guikit/qvTextureSprite.h"
#include "guikit/qvTiledSprite.h"

namespace {
// The area in which triangles lie, in pixels from the upper left corner, and what it shows of the texture.
std::string AreaOf(const qvRenderData& data, float pixel) {
    // Without vertices there is no first one to start the bounds from.
    if (data.Vertices.empty()) return "";
    Vector2 min = data.Vertices[0], max = min, minUV = data.UV[0], maxUV = minUV;
    for (size_t i = 0; i < data.Vertices.size(); ++i) {
        min = Vector2::Min(min, data.Vertices[i]), max = Vector2::Max(max, data.Vertices[i]);
        minUV = Vector2::Min(minUV, data.UV[i]), maxUV = Vector2::Max(maxUV, data.UV[i]);
    }
    // Vertices have y upwards, so the signs are turned to count down from the top. Subtracting
    // from 0 keeps an upper edge at zero from being printed as "-0".
    return Format("{0:.0f}-{1:.0f} {2:.0f}-{3:.0f}, {4:.2f}-{5:.2f} {6:.2f}-{7:.2f}", min.x / pixel, max.x / pixel,
                  0 - max.y / pixel, -min.y / pixel, minUV.x, maxUV.x, minUV.y, maxUV.y);
}
}  // namespace

TEST(qvSpriteTest, IsFilledInPart) {
    TestGui gui;
    struct Case {
        qvFillDirection direction;
        bool isInverted;
        const char *plain, *sliced;
    };
    using enum qvFillDirection;
    // The plain sprite shows 0.20 of the texture in each direction, so a quarter of it is 0.05.
    // The sliced one covers the same pixels but another share of the texture, since its borders
    // are not stretched along with its middle. Vertical filling starts at the top, and inverting
    // starts it from the opposite edge.
    const Case cases[] = {
        {Horizontal, false, "0-25 0-40, 0.00-0.05 0.80-1.00", "0-25 0-40, 0.00-0.06 0.80-1.00"},
        {Horizontal, true, "75-100 0-40, 0.15-0.20 0.80-1.00", "75-100 0-40, 0.12-0.20 0.80-1.00"},
        {Vertical, false, "0-100 0-10, 0.00-0.20 0.95-1.00", "0-100 0-10, 0.00-0.20 0.93-1.00"},
        {Vertical, true, "0-100 30-40, 0.00-0.20 0.80-0.85", "0-100 30-40, 0.00-0.20 0.80-0.87"},
    };
    for (const Case& expected : cases) {
        for (bool isSliced : {false, true}) {
            qvSprite* sprite = isSliced ? gui.Add<qvSlicedSprite>("Sprite", {0, 0}, {100, 40})
                                        : gui.Add<qvSprite>("Sprite", {0, 0}, {100, 40});
            sprite->SetSpriteName(isSliced ? "sliced" : "plain");
            sprite->SetFillDirection(expected.direction);
            sprite->SetInvertFill(expected.isInverted);
            sprite->SetFillAmount(0.25f);
            EXPECT_EQ(AreaOf(*sprite->Render(), sprite->PixelsToUnits()), isSliced ? expected.sliced : expected.plain);
        }
    }
}

TEST(qvSpriteTest, TilesAreCutAtTheEdges) {
    TestGui gui;
    auto* sprite = gui.Add<qvTiledSprite>("Sprite", {0, 0}, {50, 20});
    sprite->SetSpriteName("plain");
    // A quarter of a tile of 20 pixels is 5, so the width of 50 is made of pieces of 15, 20 and
    // 15: three quads, 12 vertices. The first piece lacks its left quarter and starts at 0.05, the
    // last lacks its right one and ends at 0.15.
    sprite->SetTileScroll({-0.25f, 0});
    const qvRenderData& data = *sprite->Render();
    EXPECT_EQ(data.Vertices.size(), 12u);
    EXPECT_EQ(AreaOf(data, sprite->PixelsToUnits()), "0-50 0-20, 0.00-0.20 0.80-1.00");
    EXPECT_FLOAT_EQ(data.UV[0].x, 0.05f);
    EXPECT_FLOAT_EQ(data.UV[9].x, 0.15f);
}

TEST(qvSpriteTest, IsUncoveredAroundAPoint) {
    TestGui gui;
    struct Case {
        qvPivotPoint origin;
        float amount;
        bool isInverted;
        float area;  // of 40 by 40 pixels
    };
    using enum qvPivotPoint;
    // The amount is measured along the edges that do not touch the origin, not by angle. From
    // TopCenter these are three edges, 120 pixels together; a quarter goes 30 down the right or
    // left one and uncovers a triangle of 30 * 20 / 2 = 300. From BottomRight two edges make 80,
    // and an eighth gives 10 * 40 / 2 = 200.
    const Case cases[] = {
        {MiddleCenter, 1, false, 1600},    {MiddleCenter, 0.25f, false, 400}, {MiddleCenter, 0.25f, true, 400},
        {TopCenter, 0.5f, false, 800},     {TopCenter, 0.25f, false, 300},    {BottomLeft, 0.5f, true, 800},
        {BottomRight, 0.125f, false, 200}, {MiddleLeft, 0, false, 0},
    };
    for (const Case& expected : cases) {
        auto* sprite = gui.Add<qvRadialSprite>("Sprite", {0, 0}, {40, 40});
        sprite->SetSpriteName("plain");
        sprite->SetFillOrigin(expected.origin);
        sprite->SetInvertFill(expected.isInverted);
        sprite->SetFillAmount(expected.amount);
        const qvRenderData& data = *sprite->Render();
        float area = 0;
        for (size_t i = 0; i < data.Triangles.size(); i += 3) {
            Vector3 a = data.Vertices[data.Triangles[i]], b = data.Vertices[data.Triangles[i + 1]],
                    c = data.Vertices[data.Triangles[i + 2]];
            // The area is signed: a triangle wound the other way would be subtracted, so the sum
            // checks the winding as well.
            area += Vector3::Cross(c - a, b - a).z / 2;
        }
        float pixel = sprite->PixelsToUnits();
        EXPECT_NEAR(area / (pixel * pixel), expected.area, 0.1f) << ToText(expected.origin) << " " << expected.amount;
    }
}

TEST(qvSpriteTest, ClippedByItsParent) {
    TestGui gui;
    auto* panel = gui.Add<qvPanel>("Panel", {0, 0}, {100, 100});
    panel->SetClipChildren(true);
    // Children are visible from 10 to 90 only. "Inside" fits, "Outside" starts at 92 and is gone
    // entirely, and "Between" reaches from 80 to 100 and is cut at 90.
    panel->SetPadding({10, 10, 10, 10});
    auto* inside = gui.Add<qvSprite>("Inside", {20, 20}, {20, 20}, panel);
    auto* outside = gui.Add<qvSprite>("Outside", {92, 20}, {20, 20}, panel);
    auto* between = gui.Add<qvSprite>("Between", {80, 20}, {20, 20}, panel);
    for (qvSprite* sprite : {inside, outside, between}) sprite->SetSpriteName("plain");
    RunFrames(2);
    EXPECT_FALSE(inside->IsControlClipped());
    EXPECT_TRUE(outside->IsControlClipped());
    EXPECT_FALSE(between->IsControlClipped());
    // The mesh of the manager has its origin in the middle of a screen of 1280 by 720.
    Vector2 corner(-640, 360);  // of the screen
    float right = 0;
    for (const Vertex& vertex : gui.manager->MeshRenderer()->mesh->Vertices())
        right = std::max(right, vertex.position.x / gui.manager->PixelsToUnits() - corner.x);
    EXPECT_NEAR(right, 90, 0.01f);
}

TEST(qvSpriteTest, ShowsATexture) {
    TestGui gui;
    auto* sprite = gui.Add<qvTextureSprite>("Card", {0, 0}, {0, 0});
    sprite->SetTexture(New<Texture>(40, 20));
    // A sprite without a size takes that of its texture.
    EXPECT_EQ(sprite->size, Vector2(40, 20));
    sprite->SetCropTexture(true);
    // The crop asks for more height than there is and is cut to 15 of 20 pixels, 0.25 to 1.00.
    // Across, it spans 10 to 30 of 40, of which the half filling leaves 0.25 to 0.50.
    sprite->SetCropRect({10, 5, 20, 100});
    sprite->SetFillAmount(0.5f);
    const qvRenderData& data = *sprite->Render();
    EXPECT_EQ(AreaOf(data, sprite->PixelsToUnits()), "0-20 0-20, 0.25-0.50 0.25-1.00");
    EXPECT_EQ(data.Material->MainTexture(), sprite->Texture());
}
