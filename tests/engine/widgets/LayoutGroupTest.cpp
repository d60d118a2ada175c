/*
 * Builds columns, rows and grids from text and compares where their children end up. One test
 * follows a change of text up through nested groups, and another counts how often a group arranges
 * its children, to show that it does so after changes that matter and not in every frame. Layout
 * is brought up to date while frames run, so changes are followed by RunFrames before anything is
 * measured.
 */
#include "engine/widgets/LayoutGroup.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/widgets/Label.h"

namespace {
int s_arranged = 0;
struct CountingLayout : LayoutGroup {
    // Counts the calls and moves nothing, so arranging can't itself cause another change.
    void Arrange(std::span<LayoutRect* const>) override { ++s_arranged; }
};
CLASS(CountingLayout, LayoutGroup);

// The lower left corner and the size of each child, from that of the parent.
std::string PlacesIn(const TestCanvas& test, const char* path) {
    std::string places;
    auto* parent = test.Find<LayoutRect>(path);
    for (const Transform* child : parent->transform()->Children()) {
        auto* rect = child->gameObject()->GetComponent<LayoutRect>();
        // A local position is that of the pivot. Adding the child's lower left corner and taking
        // away the parent's makes the result independent of both pivots.
        Vector2 at = Vector2(child->LocalPosition()) + rect->LocalRect().Min() - parent->LocalRect().Min();
        places += Format("{0:.0f},{1:.0f} {2:.0f}x{3:.0f}; ", at.x, at.y, rect->Width(), rect->Height());
    }
    return places;
}
}  // namespace

TEST(LayoutGroupTest, PlacesChildren) {
    TestCanvas test(R"(
name: Layouts
children:
  - name: Column
    components: [LayoutRect: {size: [200, 300]}, VerticalLayout: {padding: [10, 20, 30, 40], spacing: 5, fillsAcross: true}]
    children:
      - {name: A, components: [LayoutRect: {size: [50, 60]}]}
      - {name: Hidden, active: false, components: [LayoutRect: {size: [50, 500]}]}
      - {name: B, components: [LayoutRect: {size: [50, 70], pivot: [0, 1], anchorMin: [0, 0], anchorMax: [0, 0]}]}
  - name: Row
    components: [LayoutRect: {size: [300, 10]}, HorizontalLayout: {spacing: 10, alignment: MiddleLeft, fitsHeight: true}]
    children:
      - {name: A, components: [LayoutRect: {size: [50, 60]}]}
      - {name: C, components: [LayoutRect: {size: [190, 20]}]}
      - {name: B, components: [LayoutRect: {size: [40, 40]}]}
  - name: Grid
    components: [LayoutRect: {size: [220, 10]}, GridLayout: {cellSize: [50, 20], spacing: [10, 5], alignment: UpperRight, fitsHeight: true}]
    children:
      - {name: A, components: [LayoutRect]}
      - {name: B, components: [LayoutRect]}
      - {name: C, components: [LayoutRect]}
      - {name: D, components: [LayoutRect]}
)");
    // The padding is left, top, right, bottom: A is 200 - 10 - 30 = 160 wide and starts at 300 -
    // 20 - 60 = 220. B follows at 220 - 5 - 70 = 145, whatever its own pivot and anchors. The
    // hidden child takes no room and keeps its size and its centred place.
    EXPECT_EQ(PlacesIn(test, "Column"), "10,220 160x60; 75,-100 50x500; 10,145 160x70; ");
    // The row grows from 10 to 60, the height of its tallest child, and the others are centred in
    // that: (60 - 20) / 2 = 20 for C.
    EXPECT_EQ(PlacesIn(test, "Row"), "0,0 50x60; 60,20 190x20; 260,10 40x40; ");
    // Three cells with their gaps take 170 of the 220, and a fourth would need 230. The columns
    // start at 220 - 170 = 50, and D goes below the first of them instead of to the right edge.
    // Two rows make the height of 45.
    EXPECT_EQ(PlacesIn(test, "Grid"), "50,25 50x20; 110,25 50x20; 170,25 50x20; 50,0 50x20; ");
}

TEST(LayoutGroupTest, SizesGrowFromTheTextsUpwards) {
    TestCanvas test(R"(
name: Chat
components: [LayoutRect: {size: [400, 400]}]
children:
  - name: Lines
    components: [LayoutRect: {size: [300, 0]}, VerticalLayout: {fillsAcross: true, fitsHeight: true}]
    children:
      - name: Line
        components: [LayoutRect: {size: [0, 0]}, HorizontalLayout: {fitsHeight: true}]
        children:
          - {name: Icon, components: [LayoutRect: {size: [50, 10]}]}
          - {name: Text, components: [Label: {text: Short, size: [250, 0], fontSize: 20, fitsHeight: true}]}
      - {name: Last, components: [LayoutRect: {size: [0, 30]}]}
)");
    auto *lines = test.Find<LayoutRect>("Lines"), *last = test.Find<LayoutRect>("Lines/Last");
    auto* text = test.Find<Label>("Lines/Line/Text");
    float oneLine = text->Height();
    EXPECT_EQ(lines->Height(), oneLine + 30);
    // The new height has to pass from the label to its row and from there to the column, all
    // within the one frame that is run below.
    text->SetText("Long enough to be broken into more than just the one line that it had before");
    RunFrames();
    EXPECT_GE(text->Height(), 3 * oneLine);
    EXPECT_EQ(lines->Height(), text->Height() + 30);
    // Last is 30 high, so its centre has to be 15 above the lower edge of the column, which lies
    // half a height below the middle.
    EXPECT_NEAR(last->transform()->LocalPosition().y, -lines->Height() / 2 + 15, 1e-3f);
}

TEST(LayoutGroupTest, ArrangesOnlyAfterChanges) {
    TestCanvas test(R"(
name: Panel
components: [CountingLayout]
children:
  - {name: A, components: [Label: {text: a}]}
  - {name: B, components: [Label: {text: b, fitsWidth: true}]}
)");
    struct Case {
        const char* change;
        void (*make)(TestCanvas& test);
        bool needsLayout;
    };
    // All cases change the same canvas one after another. The order has to be changed while A and
    // B are both active, before A is switched off. A new text in A leaves its rectangle alone,
    // while B fits its width to the text.
    const Case cases[] = {
        {"nothing", [](TestCanvas&) {}, false},
        {"a movement", [](TestCanvas& t) { t.Find<Label>("A")->SetAnchoredPosition({5, 5}); }, false},
        {"a text in its own room", [](TestCanvas& t) { t.Find<Label>("A")->SetText("other"); }, false},
        {"a text that its rectangle fits", [](TestCanvas& t) { t.Find<Label>("B")->SetText("other"); }, true},
        {"a size", [](TestCanvas& t) { t.Find<Label>("A")->SetSize({5, 5}); }, true},
        {"the order", [](TestCanvas& t) { t.root->Child(0)->SetAsLastSibling(); }, true},
        {"a child less", [](TestCanvas& t) { t.Find<Label>("A")->gameObject()->SetActive(false); }, true},
        {"a child more", [](TestCanvas& t) { GameObject::Create("C")->transform()->SetParent(t.root); }, true},
    };
    for (const Case& one : cases) {
        // Lets the group deal with what the case before left behind, so that it isn't counted for
        // this one.
        RunFrames();
        s_arranged = 0;
        one.make(test);
        RunFrames(3);
        EXPECT_EQ(s_arranged > 0, one.needsLayout) << one.change;
        // Three frames may bring two calls at most, so a group that arranged in each frame would
        // fail here.
        EXPECT_LE(s_arranged, 2) << one.change;
    }
}
