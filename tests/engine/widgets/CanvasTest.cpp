/*
 * Puts small widget trees on an offscreen display, runs frames and reads back what was drawn. The
 * tests run frames between a change and a look at the pixels, since drawing happens there. Beside
 * pixels, they ask Canvas::WidgetAt what lies under a point, and count draw calls with a
 * RecordingDevice. Both axes start in the lower left corner, so a centred widget 40 wide covers 60
 * to 100 across.
 */
#include "engine/widgets/Canvas.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RecordingDevice.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/CanvasScaler.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/SmallScreens.h"

namespace {
constexpr Color32 kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kBlack(0, 0, 0);

// 8 by 8 pixels: a blue border of one pixel around red, with a clear pixel in the lower left corner.
Ref<Sprite> FramedSprite() {
    Ref<Texture> texture = New<Texture>(8, 8, kBlue);
    texture->SetPixels(1, 1, 6, 6, std::vector<Color32>(36, kRed));
    texture->SetPixel(0, 0, {0, 0, 255, 0});
    Ref<Sprite> sprite = New<Sprite>(texture);
    sprite->border = {1, 1, 1, 1};
    return sprite;
}

// Offscreen, 160 by 90 pixels, with the middle at 80, 45.
class CanvasTest : public testing::Test {
protected:
    CanvasTest() { Display::Open({.kind = DisplayKind::Offscreen, .width = 160, .height = 90}); }
    ~CanvasTest() override { Display::Close(); }

    static Color32 At(int x, int y) { return RenderTarget::Screen()->Pixel(x, y); }
};

// Green covers 70 to 90 across and lies over Red, which covers 60 to 100; so 80 shows green, 95
// red and 110 the background.
constexpr const char* kPair = R"(
name: Pair
components: [LayoutRect: {size: [160, 90]}]
children:
  - {name: Red, components: [Image: {color: red, size: [40, 40]}]}
  - {name: Green, components: [Image: {color: lime, size: [20, 20]}]}
)";
}  // namespace

TEST_F(CanvasTest, ShowsEveryChange) {
    TestCanvas test(kPair);
    auto* green = test.Find<Image>("Green");
    GameObject* object = green->gameObject();
    EXPECT_EQ(At(80, 45), kGreen);
    EXPECT_EQ(At(95, 45), kRed);
    EXPECT_EQ(At(110, 45), kBlack);

    struct Case {
        const char* change;
        std::function<void()> make, undo;
        Color32 expected;
    };
    GameObject* elsewhere = GameObject::Create("Elsewhere");
    auto* group = object->AddComponent<CanvasGroup>();
    const Case cases[] = {
        {"colour", [&] { green->SetColor(Color::Blue()); }, [&] { green->SetColor(Color::Green()); }, kBlue},
        {"order", [&] { object->transform()->SetAsFirstSibling(); }, [&] { object->transform()->SetAsLastSibling(); },
         kRed},
        {"place", [&] { object->transform()->SetLocalPosition({15, 0}); },
         [&] { object->transform()->SetLocalPosition({}); }, kRed},
        {"size", [&] { green->SetSize({0, 5}); }, [&] { green->SetSize({20, 20}); }, kRed},
        {"component", [&] { green->SetEnabled(false); }, [&] { green->SetEnabled(true); }, kRed},
        {"object", [&] { object->SetActive(false); }, [&] { object->SetActive(true); }, kRed},
        {"group", [&] { group->SetAlpha(0); }, [&] { group->SetAlpha(1); }, kRed},
        {"parent", [&] { object->transform()->SetParent(elsewhere->transform()); },
         [&] { object->transform()->SetParent(test.root); }, kRed},
        {"canvas", [&] { test.canvas->SetEnabled(false); }, [&] { test.canvas->SetEnabled(true); }, kBlack},
    };
    // The undo is checked as well, so that a case starts from the same picture as the one before
    // it. At "place", for instance, Green moves to 85 to 105 and uncovers Red at 80.
    for (const Case& one : cases) {
        one.make();
        RunFrames();
        EXPECT_EQ(At(80, 45), one.expected) << one.change;
        one.undo();
        RunFrames();
        EXPECT_EQ(At(80, 45), kGreen) << one.change;
    }
    object->Destroy();
    RunFrames(2);
    EXPECT_EQ(At(80, 45), kRed);
}

TEST_F(CanvasTest, DrawsImagesInAllModes) {
    TestCanvas test(kPair);
    auto* image = test.Find<Image>("Green");
    image->SetColor(Color::White());
    image->SetSprite(FramedSprite());
    image->SetSize({40, 40});
    auto setMode = [&](ImageMode mode) {
        image->SetMode(mode);
        RunFrames();
    };
    // 8 pixels stretched over 40 make the border 5 wide, from 60 to 65. Sliced, it stays 1 wide,
    // so 62 is red. Tiled, the first copy ends with a blue column at 67 and the next starts with
    // one at 68.
    setMode(ImageMode::Whole);
    EXPECT_EQ(At(62, 45), kBlue);  // five pixels wide
    setMode(ImageMode::Sliced);
    EXPECT_EQ(At(60, 45), kBlue);
    EXPECT_EQ(At(62, 45), kRed);
    setMode(ImageMode::Tiled);
    EXPECT_EQ(At(67, 45), kBlue);
    EXPECT_EQ(At(68, 45), kBlue);
    EXPECT_EQ(At(70, 45), kRed);

    image->SetSprite(nullptr);
    struct Case {
        ImageFill fill;
        bool isLeft, isRight, isUp, isDown;  // which sides are shown, a little clockwise of the middle
    };
    // At 0.3, Right shows 60 to 72, so of the four points just the left one. Clockwise starts at
    // the top and turns 108 degrees, which takes in the upper point at about 6 degrees and the
    // right one at about 96.
    const Case cases[] = {
        {ImageFill::Right, true, false, false, false},    {ImageFill::Left, false, true, false, false},
        {ImageFill::Up, false, false, false, true},       {ImageFill::Down, false, false, true, false},
        {ImageFill::Clockwise, false, true, true, false}, {ImageFill::CounterClockwise, true, false, false, false},
    };
    image->SetFillAmount(0.3f);
    test.Find<Image>("Red")->SetAlpha(0);
    for (const Case& one : cases) {
        image->fill = one.fill;
        // After the first case the image is Filled already; going through Whole makes the next
        // call a real change of mode, as fill is assigned without a setter.
        image->SetMode(ImageMode::Whole);
        setMode(ImageMode::Filled);
        auto isShown = [](int x, int y) { return At(x, y) != kBlack; };
        std::string name(ToText(one.fill));
        EXPECT_EQ(isShown(62, 47), one.isLeft) << name;
        EXPECT_EQ(isShown(98, 43), one.isRight) << name;
        EXPECT_EQ(isShown(82, 63), one.isUp) << name;
        EXPECT_EQ(isShown(78, 27), one.isDown) << name;
    }
}

TEST_F(CanvasTest, ClipsAndHitsWhatIsShown) {
    // The list covers 60 to 100 by 25 to 65, the inner area 60 to 120 by 35 to 55. The image is
    // larger than what they share, so it shows at 60 to 100 by 35 to 55.
    TestCanvas test(R"(
name: List
components: [LayoutRect: {size: [40, 40]}, ClipArea]
children:
  - name: Inner
    components: [LayoutRect: {size: [60, 20], anchoredPosition: [10, 0]}, ClipArea]
    children: [{name: Image, components: [Image: {size: [80, 80], color: lime}]}]
)");
    EXPECT_EQ(At(75, 45), kGreen);
    EXPECT_EQ(At(98, 52), kGreen);
    EXPECT_EQ(At(102, 45), kBlack);  // outside of the list
    EXPECT_EQ(At(90, 58), kBlack);   // outside of the inner area
    EXPECT_TRUE(Canvas::WidgetAt({98, 52}));
    EXPECT_FALSE(Canvas::WidgetAt({102, 45}));

    auto* image = test.Find<Image>("Inner/Image");
    image->SetSprite(FramedSprite());
    image->SetMode(ImageMode::Sliced);
    image->SetSize({20, 20});
    RunFrames();
    // The image is 20 wide, so 9.5 from its middle is the centre of its lower left pixel, the
    // clear one. That pixel is hit until a threshold asks for alpha; one pixel further in, the
    // sprite is opaque.
    Vector2 corner = Vector2(test.camera->WorldToScreen(image->transform()->Position())) - Vector2(9.5f, 9.5f);
    EXPECT_EQ(Canvas::WidgetAt(corner), image);
    image->SetAlphaHitThreshold(0.1f);
    EXPECT_EQ(Canvas::WidgetAt(corner), nullptr);
    EXPECT_EQ(Canvas::WidgetAt(corner + Vector2(1, 1)), image);
}

TEST_F(CanvasTest, JoinsWhatLooksTheSame) {
    RecordingDevice device;
    TestCanvas test("{name: Panel, components: [LayoutRect: {size: [1000, 700]}]}");
    // Two sprites that look alike but have textures of their own, so they can't share a call.
    Ref<Sprite> sprites[] = {FramedSprite(), FramedSprite()};
    std::vector<Image*> images;
    for (int i = 0; i < 20; ++i) {
        auto* image = GameObject::Create("Image", test.root)->AddComponent<Image>();
        image->SetSprite(sprites[i % 2]);
        image->SetSize({40, 40});
        image->SetAnchoredPosition({static_cast<float>(i) * 45 - 450, 0});
        images.push_back(image);
    }
    auto calls = [&] {
        device.calls.clear();
        RunFrames();
        return device.calls.size();
    };
    // 40 wide and 45 apart, the images don't touch, so they may be drawn out of order, with one
    // call per sprite.
    EXPECT_EQ(calls(), 2u);
    // Where they overlap, the order counts.
    for (Image* image : images) image->SetSize({50, 40});
    // 50 wide, neighbours overlap by 5 and differ in sprite, so none can be joined.
    EXPECT_EQ(calls(), 20u);
}

TEST_F(CanvasTest, InnerCanvasesRiseAboveTheRest) {
    TestCanvas test(R"(
name: Root
children:
  - {name: Popup, components: [Image, Canvas: {sortingOrder: 5}]}
  - {name: Later, components: [Image]}
)");
    Vector2 middle(80, 45);
    EXPECT_EQ(Canvas::WidgetAt(middle)->Name(), "Popup");
    // At equal order the tree decides, and Later comes after Popup.
    test.Find<Canvas>("Popup")->SetSortingOrder(0);
    RunFrames();
    EXPECT_EQ(Canvas::WidgetAt(middle)->Name(), "Later");
    test.Find<Image>("Later")->gameObject()->SetActive(false);
    test.Find<Canvas>("Popup")->SetEnabled(false);
    RunFrames();
    EXPECT_EQ(Canvas::WidgetAt(middle), nullptr);
}

TEST_F(CanvasTest, WidgetsMoveToAnotherCanvas) {
    TestCanvas first(kPair), second(kPair);
    // Leaves drawing to the first camera, so the pixel tells what the first canvas shows.
    second.camera->SetEnabled(false);
    second.Find<Image>("Red")->SetEnabled(false);
    auto* moved = second.Find<Image>("Green");
    moved->transform()->SetParent(first.root);
    RunFrames();
    // A change after the move has to reach the new canvas, or the pixel would stay green.
    moved->SetColor(Color::Blue());
    RunFrames();
    EXPECT_EQ(At(80, 45), kBlue);
}

TEST_F(CanvasTest, TextsOfAPartThatGrowsStayAsLargeAsReadersNeedThem) {
    ReadableText::SetSmallestSize(24);
    TestCanvas test(
        "{name: Part, components: [LayoutRect: {size: [160, 90]}, CanvasScaler: {scaleFactor: 1}], "
        "children: [{name: Text, components: [Label: {size: [70, 40], fontSize: 8, text: H}]}]}");
    const auto heightOfText = [] {
        int lines = 0;
        for (int y = 0; y < 90; ++y) {
            bool isWritten = false;
            for (int x = 0; x < 160; ++x) isWritten |= At(x, y).r > 128;
            lines += isWritten;
        }
        return lines;
    };
    const int before = heightOfText();
    EXPECT_GT(before, 10);
    // The part is twice as large now, yet the text must keep its height to within a row of pixels.
    test.root->SetLocalScale({2, 2, 1});
    test.root->gameObject()->GetComponent<CanvasScaler>()->SetScaleFactor(2);
    RunFrames();
    EXPECT_NEAR(heightOfText(), before, 1);
    // The setting is shared and would reach later tests.
    ReadableText::SetSmallestSize(0);
}
