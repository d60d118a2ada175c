/*
 * Checks how controls keep their place, size and order, and how clicks travel from a control to
 * its ancestors. Most cases build a GUI of 1280 by 720, add panels to it and read back positions
 * counted from the parent's upper left corner. Lengths are in GUI pixels; PixelsToUnits() converts
 * them where a transform is used directly.
 */
#include "guikit/qvControl.h"

#include <gmock/gmock.h>

#include "TestGui.h"
#include "engine/gfx/Display.h"
#include "guikit/qvControlAnchorLayout.h"
#include "guikit/qvPanel.h"

using testing::ElementsAre;
using enum qvAnchorStyle;

TEST(qvControlTest, AnchorsHoldControlsAtTheirParents) {
    TestGui gui;
    struct Case {
        qvAnchorStyle anchors;
        Vector2 position, size;
    };
    // A control of 50 by 20 at 10, 30, after its parent has grown from 200 by 100 to 301 by 200.
    const Case cases[] = {
        {Top | Left, {10, 30}, {50, 20}},
        {Bottom | Right, {111, 130}, {50, 20}},
        {Top | Bottom | Left | Right, {10, 30}, {151, 120}},
        {CenterHorizontal | CenterVertical, {126, 90}, {50, 20}},  // halves go to the even number
        {Proportional | Left | Right | Top, {15.05f, 60}, {75.25f, 20}},
    };
    for (const Case& expected : cases) {
        auto* parent = gui.Add<qvPanel>("Parent", {0, 0}, {200, 100});
        auto* child = gui.Add<qvPanel>("Child", {10, 30}, {50, 20}, parent);
        child->SetAnchor(expected.anchors);
        // A centred control gets its place from the middle of the parent, so only the others are
        // put at 10, 30.
        if (!HasFlag(expected.anchors, CenterHorizontal)) {
            child->SetRelativePosition({10, 30});
        }
        // The child had 140 free to its right and 50 below. Held at the right and bottom it moves
        // to 301 - 140 - 50 = 111 and 200 - 50 - 20 = 130; held at all sides it grows to 301 - 10
        // - 140 = 151. Proportional scales 10 and 50 by 301 / 200 to 15.05 and 75.25, while the
        // height stays, as Bottom isn't set.
        parent->SetSize({301, 200});
        EXPECT_EQ(Vector2(child->RelativePosition()), expected.position) << ToText(expected.anchors);
        EXPECT_EQ(child->size, expected.size) << ToText(expected.anchors);
    }
}

TEST(qvControlTest, AnchorsLeaveNotchesFree) {
    TestGui gui;
    auto* hearts = gui.Add<qvControl>("Hearts", {20, 10}, {100, 30});
    auto* shade = gui.Add<qvControl>("Shade", {0, 0}, {1280, 720});
    hearts->SetAnchor(Top | Left);
    shade->SetAnchor(Left | Right);
    // The notch takes 60 at the left, so the hearts go from 20 to 80. The shade is held at both
    // sides and goes on covering the whole width.
    Display::SetSafeArea({60, 0, 1220, 720});
    for (int i = 0; i < 2; ++i) {  // it doesn't add up
        qvGUIManager::ForceResolutionUpdates();
        EXPECT_EQ(hearts->RelativePosition().x, 80);
        EXPECT_EQ(shade->RelativePosition().x, 0);
    }
    // An empty area stands for the whole screen. The setting is shared, so it also has to be
    // undone for the tests that follow.
    Display::SetSafeArea({});
    qvGUIManager::ForceResolutionUpdates();
    EXPECT_EQ(hearts->RelativePosition().x, 20);
}

TEST(qvControlTest, ContentIsLaidOutForTheScreen) {
    TestGui gui;
    gui.manager->fixedWidth = 1000;  // for which it was made
    auto make = [&](Vector3 place, qvControlAnchorLayout* layout) {
        GameObject* object = GameObject::Create("Control");
        // Inactive while it is set up, so that the control starts with its size, anchors and
        // layout in place.
        object->SetActive(false);
        object->transform()->SetParent(gui.manager->transform());
        object->transform()->SetLocalPosition(place * gui.manager->PixelsToUnits());
        auto* control = object->AddComponent<qvPanel>();
        control->size = {100, 50};
        control->anchorStyle = Top | Right;
        control->layout = layout;
        object->SetActive(true);
        return control;
    };
    // On the screen of 1000 by 720 the corner lies at 500 + 380 = 880 and 360 - 340 = 20, which
    // leaves 20 free at the right. On 1280 that gives 1280 - 20 - 100 = 1160.
    qvPanel* placed = make({380, 340}, nullptr);
    auto layout = New<qvControlAnchorLayout>();
    layout->margins = {.top = 7, .right = 5};
    // Its margins decide instead of its place: 1280 - 5 - 100 = 1175, and 7 from the top.
    qvPanel* written = make({}, layout);
    RunFrames(2);
    EXPECT_EQ(Vector2(placed->RelativePosition()), Vector2(1160, 20));
    EXPECT_EQ(Vector2(written->RelativePosition()), Vector2(1175, 7));

    // Where the game moves it, there it stays.
    placed->SetRelativePosition({600, 300});
    written->transform()->Translate({-100 * gui.manager->PixelsToUnits(), 0, 0});
    RunFrames();
    // A further layout has to start from the new places, not from the margins the controls came
    // with.
    placed->PerformLayout();
    written->PerformLayout();
    EXPECT_EQ(Vector2(placed->RelativePosition()), Vector2(600, 300));
    EXPECT_EQ(Vector2(written->RelativePosition()), Vector2(1075, 7));
}

TEST(qvControlTest, APivotMovesNothing) {
    TestGui gui;
    auto* panel = gui.Add<qvPanel>("Panel", {100, 50}, {80, 40});
    auto* child = gui.Add<qvPanel>("Child", {10, 20}, {30, 10}, panel);
    Vector3 corner = child->GetCorners()[0];
    // The pivot is the point the transform stands at, so the transform has to move and the child
    // has to be shifted against it for both to stay where they are seen.
    panel->SetPivot(qvPivotPoint::BottomRight);
    EXPECT_EQ(Vector2(panel->RelativePosition()), Vector2(100, 50));
    EXPECT_EQ(Vector2(child->RelativePosition()), Vector2(10, 20));
    EXPECT_EQ(child->GetCorners()[0], corner);
}

TEST(qvControlTest, SizesStayWithinTheirLimits) {
    TestGui gui;
    auto* panel = gui.Add<qvPanel>("Panel", {0, 0}, {100, 100});
    panel->SetWidth(101);  // too little to matter
    EXPECT_EQ(panel->Width(), 100);
    panel->SetMinimumSize({10.4f, -3});
    // Limits are rounded to whole pixels and can't be negative.
    EXPECT_EQ(panel->MinimumSize(), Vector2(10, 0));
    // A maximum of 0 means no limit: the width is cut from 80 to 50, while the height becomes 300.
    panel->SetMaximumSize({50, 0});
    panel->SetSize({80, 300});
    EXPECT_EQ(panel->size, Vector2(50, 300));
}

TEST(qvControlTest, ChildrenAreInOrder) {
    TestGui gui;
    auto* panel = gui.Add<qvPanel>("Panel", {0, 0}, {100, 100});
    qvPanel* children[3];
    const char* names[] = {"a", "b", "c"};
    for (int i = 0; i < 3; ++i) children[i] = gui.Add<qvPanel>(names[i], {0, 0}, {10, 10}, panel);
    auto order = [&] {
        std::string text;
        for (qvControl* child : panel->Controls()) text += child->Name() + std::to_string(child->ZOrder());
        return text;
    };
    EXPECT_EQ(order(), "a0b1c2");
    children[0]->BringToFront();
    EXPECT_EQ(order(), "b0c1a2");
    // The others close up behind it: b goes from 0 to 1, and a keeps 2.
    children[2]->SetZOrder(0);
    EXPECT_EQ(order(), "c0b1a2");
    RunFrames();
    EXPECT_EQ(order(), "c0b1a2");
    children[1]->gameObject()->Destroy();
    RunFrames();
    // The number of the destroyed child stays free; the rest keep theirs, so ZOrder() isn't an
    // index into Controls().
    EXPECT_EQ(order(), "c0a2");
    EXPECT_EQ(panel->Find("a"), children[0]);
    EXPECT_EQ(panel->Find("b"), nullptr);
}

namespace {
std::vector<std::string> s_heard;
void Note(qvControl* control, qvMouseEventArgs* args) { s_heard.push_back(control->Name()); }
// Marks the click as used, which keeps it from the ancestors.
void NoteAndUse(qvControl* control, qvMouseEventArgs* args) {
    Note(control, args);
    args->Use();
}
}  // namespace

TEST(qvControlTest, AncestorsHearOfWhatNobodyUsed) {
    TestGui gui;
    s_heard.clear();
    auto* panel = gui.Add<qvPanel>("Panel", {0, 0}, {100, 100});
    auto* child = gui.Add<qvPanel>("Child", {0, 0}, {10, 10}, panel);
    panel->Click.Add<&Note>();
    child->Click.Add<&Note>();
    child->DoClick();
    // The child now has two handlers and both hear the second click, but the panel doesn't, as one
    // of them used it.
    child->Click.Add<&NoteAndUse>();
    child->DoClick();
    EXPECT_THAT(s_heard, ElementsAre("Child", "Panel", "Child", "Child"));
    // Takes away both handlers by the name of the event. With nobody left to use the click, it
    // reaches the panel again.
    child->RemoveEventHandlers("Click");
    child->DoClick();
    EXPECT_THAT(s_heard, ElementsAre("Child", "Panel", "Child", "Child", "Panel"));
}
