/*
 * Checks that rectangles follow their anchors, their transforms and the canvas, with places worked
 * out by hand for a screen of 1280 x 720. Most tests build the same panel, 400 x 200 in the middle
 * of the screen, with a child in its corner and a bar along its bottom. They change one thing at a
 * time and compare the resulting rectangles in pixels. The last one needs no widgets and asks the
 * scaler directly.
 */
#include "engine/widgets/LayoutRect.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/widgets/CanvasScaler.h"

namespace {
constexpr const char* kPanel = R"(
name: Panel
components: [LayoutRect: {size: [400, 200]}]
children:
  - {name: Corner, components: [LayoutRect: {anchorMin: [1, 1], anchorMax: [1, 1], pivot: [1, 1], anchoredPosition: [-10, -20], size: [50, 30]}]}
  - name: Bar
    components: [LayoutRect: {anchorMin: [0, 0], anchorMax: [1, 0], pivot: [0.5, 0], size: [-40, 60]}]
    children:
      - {name: Half, components: [LayoutRect: {anchorMin: [0.5, 0], anchorMax: [1, 1], size: [0, 0]}]}
)";

// Adds local sizes to a place in pixels, which holds while a unit is a pixel and nothing is turned
// or scaled.
Rect OnScreen(const LayoutRect* rect, const TestCanvas& test) {
    Vector2 place = test.camera->WorldToScreen(rect->transform()->Position());
    Rect local = rect->LocalRect();
    return {place + local.Min(), local.Size()};
}

void ExpectRect(const Rect& rect, const Rect& expected) {
    EXPECT_NEAR(rect.x, expected.x, 0.01f);
    EXPECT_NEAR(rect.y, expected.y, 0.01f);
    EXPECT_NEAR(rect.width, expected.width, 0.01f);
    EXPECT_NEAR(rect.height, expected.height, 0.01f);
}
}  // namespace

TEST(LayoutRectTest, KeepsToItsAnchorsWhenTheParentChanges) {
    TestCanvas test(kPanel);
    auto *panel = test.root->gameObject()->GetComponent<LayoutRect>(), *corner = test.Find<LayoutRect>("Corner");
    auto* half = test.Find<LayoutRect>("Bar/Half");
    ExpectRect(OnScreen(panel, test), {440, 260, 400, 200});
    // The panel's upper right corner is at 840, 460. The offset puts the pivot at 830, 440, and
    // the size of 50 x 30 reaches left and down from there.
    ExpectRect(OnScreen(corner, test), {780, 410, 50, 30});
    // The bar is 400 - 40 = 360 wide and ends at 820, so its right half starts at 640.
    ExpectRect(OnScreen(half, test), {640, 260, 180, 60});

    panel->SetSize({600, 300});
    ExpectRect(OnScreen(corner, test), {880, 460, 50, 30});
    ExpectRect(OnScreen(half, test), {640, 210, 280, 60});

    panel->SetPivot({0, 1});
    // A new pivot moves neither the panel nor its children on the screen.
    ExpectRect(OnScreen(panel, test), {340, 210, 600, 300});
    ExpectRect(OnScreen(half, test), {640, 210, 280, 60});
    panel->SetAnchors({0, 0}, {1, 1});
    panel->SetOffsets({100, 50}, {-200, -10});
    // With stretched anchors the offsets are distances from the corners of the canvas: 1280 - 200
    // - 100 = 980 wide and 720 - 10 - 50 = 660 high.
    ExpectRect(OnScreen(panel, test), {100, 50, 980, 660});
}

TEST(LayoutRectTest, FollowsItsTransform) {
    TestCanvas test(kPanel);
    auto *panel = test.root->gameObject()->GetComponent<LayoutRect>(), *corner = test.Find<LayoutRect>("Corner");
    corner->transform()->SetLocalPosition({0, 0});
    // The anchor is at 200, 100 from the panel's centre, where the pivot now lies. When the panel
    // gets 100 wider, the anchor moves by 50 and takes the child along.
    EXPECT_EQ(corner->AnchoredPosition(), Vector2(-200, -100));
    panel->SetSize({500, 200});
    EXPECT_EQ(corner->transform()->LocalPosition(), Vector3(50, 0));

    // In another parent it stays where it is, and keeps to that parent from then on.
    Rect before = OnScreen(corner, test);
    corner->transform()->SetParent(test.canvas->transform());
    ExpectRect(OnScreen(corner, test), before);
    // Both anchor and pivot are upper right corners, so the position is the distance from that
    // corner of the canvas.
    EXPECT_EQ(corner->AnchoredPosition(), Vector2(before.XMax() - 1280, before.YMax() - 720));
}

TEST(LayoutRectTest, FindsPointsOfTheScreen) {
    TestCanvas test(kPanel);
    auto* corner = test.Find<LayoutRect>("Corner");
    EXPECT_LT(Vector2::Distance(*corner->ScreenToLocal({800, 425}), {-30, -15}), 1e-3f);
    EXPECT_TRUE(corner->Contains({781, 411}));
    EXPECT_FALSE(corner->Contains({779, 411}));

    corner->transform()->SetLocalEulerAngles({0, 0, 90});
    // Turned about its pivot at 830, 440, the rectangle covers 830 to 860 and 390 to 440. Before
    // the turn this point lay outside.
    EXPECT_TRUE(corner->Contains({835, 400}, test.camera));
    // A scale of zero can't be undone, so there is no local point to return.
    corner->transform()->SetLocalScale({});
    EXPECT_FALSE(corner->ScreenToLocal({830, 440}));
}

TEST(LayoutRectTest, CanvasMeasuresWhatItsScalerSays) {
    struct Case {
        Vector2 pixels;
        float match;
        Vector2 units;
    };
    // Up to a ratio of 1.7 the width alone counts, so 1024 x 768 gives 1920 x 1440 even with a
    // match of 1. Wider screens use the match: 3840 x 1080 has scales of 2 and 1, and halfway lies
    // their geometric mean of 1.414, so 3840 / 1.414 = 2715.3.
    const Case cases[] = {
        {{1920, 1080}, 0, {1920, 1080}},   {{960, 540}, 0.3f, {1920, 1080}},        {{1024, 768}, 0, {1920, 1440}},
        {{1700, 768}, 1, {2390.6f, 1080}}, {{3840, 1080}, 0.5f, {2715.3f, 763.7f}}, {{1024, 768}, 1, {1920, 1440}},
    };
    CanvasScaler* scaler = GameObject::Create("Canvas")->AddComponent<CanvasScaler>();
    scaler->widthUpTo = 1.7f;
    for (const Case& one : cases) {
        scaler->matchWidthOrHeight = one.match;
        Vector2 units = one.pixels / scaler->PixelsPerUnit(one.pixels);
        EXPECT_NEAR(units.x, one.units.x, 0.1f);
        EXPECT_NEAR(units.y, one.units.y, 0.1f);
    }
}
