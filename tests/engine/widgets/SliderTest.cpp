/*
 * Slides a finger along a slider in all four directions and sets values directly, checking what
 * OnValueChanged reports. Each report is appended to a global string with two decimals, so a
 * comparison covers the values, their order and the absence of repeats. That string outlives a
 * test, and each test clears it before it counts.
 */
#include "engine/widgets/Slider.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/input/Input.h"
#include "engine/widgets/Image.h"

namespace {
std::string s_values;
void NoteValue(float value) { s_values += Format("{0:.2f} ", value); }

constexpr const char* kSlider = R"(
name: Slider
components: [Image: {size: [240, 240]}, Slider: {handle: ./Track/Handle, fill: ./Track/Fill}]
children:
  - name: Track
    components: [LayoutRect: {size: [200, 200]}]
    children:
      - {name: Fill, components: [Image: {anchorMin: [0, 0], anchorMax: [1, 1], size: [0, 0]}]}
      - {name: Handle, components: [Image: {size: [40, 40]}]}
)";
}  // namespace

TEST(SliderTest, FollowsTheFinger) {
    TestCanvas test(kSlider);
    auto* slider = test.root->gameObject()->GetComponent<Slider>();
    auto *handle = test.Find<Image>("Track/Handle"), *fill = test.Find<Image>("Track/Fill");
    slider->OnValueChanged.Add<&NoteValue>();
    struct Case {
        SliderDirection direction;
        Vector2 step;  // for a tenth of the track
    };
    const Case cases[] = {{SliderDirection::Right, {20, 0}},
                          {SliderDirection::Left, {-20, 0}},
                          {SliderDirection::Up, {0, 20}},
                          {SliderDirection::Down, {0, -20}}};
    for (const Case& one : cases) {
        std::string name(ToText(one.direction));
        slider->direction = one.direction;
        // Handle and fill go back to their first anchors, so that nothing an earlier direction set
        // across the track remains.
        handle->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        fill->SetAnchors({0, 0}, {1, 1});
        // The round before ended at 0.25. Going back to 0 may be reported, so the text is cleared
        // only afterwards.
        slider->SetValue(0);
        s_values.clear();
        // The track is 200 long around the middle of the screen, so five tenths back lies the end
        // for the value 0.
        Vector2 start = Vector2(640, 360) - one.step * 5;
        auto slide = [&](float from, float to) {
            InputFeed::TouchDown(0, start + one.step * from);
            RunFrames();
            InputFeed::TouchMove(0, start + one.step * to);
            RunFrames();
            InputFeed::TouchUp(0);
            RunFrames();
        };
        slide(3, 5);        // the track brings the handle
        // The handle is 40 long, two tenths, and reaches from 4 to 6 around 0.5. Taken at 5.8 it
        // doesn't jump; moved by two tenths it gives 0.70.
        slide(5.8f, 7.8f);  // the handle stays where it was taken
        // Touching the middle of the handle reports nothing, and a finger beyond the end stops at
        // 1.00.
        slide(7, 14);
        EXPECT_EQ(s_values, "0.30 0.50 0.70 1.00 ") << name;
        EXPECT_TRUE(handle->Contains(start + one.step * 9.5f)) << name;
        slider->SetValue(0.25f);
        EXPECT_TRUE(fill->Contains(start + one.step * 2.4f)) << name;
        EXPECT_FALSE(fill->Contains(start + one.step * 2.6f)) << name;
    }
}

TEST(SliderTest, KeepsToItsValues) {
    TestCanvas test(kSlider);
    auto* slider = test.root->gameObject()->GetComponent<Slider>();
    slider->minValue = 2;
    slider->maxValue = 6;
    slider->isWhole = true;
    slider->OnValueChanged.Add<&NoteValue>();
    s_values.clear();
    // 3.4 becomes 3, and 3.0 is then no change. 9 is held at 6, 6.4 ends there too and isn't
    // reported, and -1 is raised to 2.
    for (float value : {3.4f, 3.0f, 9.0f, 6.4f, -1.0f}) slider->SetValue(value);
    // A push along the slider goes one whole step, from 2 to 3, and is taken; one across it is
    // refused and changes nothing.
    EXPECT_TRUE(slider->Push({1, 0}));
    EXPECT_FALSE(slider->Push({0, 1}));
    EXPECT_EQ(s_values, "3.00 6.00 2.00 3.00 ");
}
