/*
 * Checks that a scroll list keeps cells only for the entries in view while it scrolls, reloads,
 * shrinks and moves the selection. The fixture makes its rows the list's delegate, which answers
 * how many entries there are and how high each is, and takes cells from one inactive template row.
 * Shown() turns the visible cells into text such as "0:20 1:130 ", so that each case can compare
 * indices and upper edges at once.
 */
#include "engine/widgets/ScrollList.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Selection.h"

namespace {
struct TestCell : ScrollCell {};
CLASS(TestCell, ScrollCell);

// Every third row is 200 units high, the others 100.
struct TestRows : Component, IScrollListDelegate {
    Ref<TestCell> row;
    int count = 0, largestAsked = -1, asked = 0;

    int GetNumberOfCells(ScrollList*) override { return count; }
    float GetCellViewSize(ScrollList*, int dataIndex) override { return dataIndex % 3 == 2 ? 200 : 100; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int) override {
        ++asked;
        largestAsked = std::max(largestAsked, dataIndex);
        return list->TakeCell(row.Get());
    }
};
CLASS(TestRows, Component, row);

class ScrollListTest : public testing::Test {
protected:
    ScrollListTest() {
        list->SetDelegate(rows);
        Load(10000);
    }
    void Load(int count, float factor = 0) {
        rows->count = count;
        list->ReloadData(factor);
        RunFrames();
    }
    // The entries whose cells can be seen, with their upper edges.
    std::string Shown() const {
        // The map sorts by entry, so the text doesn't depend on the order of the cells among the
        // children.
        std::map<int, float> tops;
        for (auto* cell : list->gameObject()->GetComponentsInChildren<TestCell>()) {
            auto* rect = cell->GetComponent<LayoutRect>();
            // The list is 400 high around its origin, so its upper edge lies at 200, and top
            // counts downwards from there.
            float top = 200 - cell->transform()->LocalPosition().y - rect->LocalRect().YMax();
            if (top < 400 && top + rect->Height() > 0) tops[cell->DataIndex()] = top;
        }
        std::string text;
        for (auto [index, top] : tops) text += Format("{0}:{1:.0f} ", index, top);
        return text;
    }

    TestCanvas test{R"(
name: Window
components: [LayoutRect, TestRows: {row: ./Row}]
children:
  - {name: Row, active: false, components: [Image: {size: [300, 50]}, TestCell, Button]}
  - {name: List, components: [Image: {size: [400, 400]}, ClipArea, ScrollList: {spacing: 10, padding: 20}]}
)"};
    ScrollList* list = test.Find<ScrollList>("List");
    TestRows* rows = test.root->gameObject()->GetComponent<TestRows>();
};
}  // namespace

TEST_F(ScrollListTest, HasCellsOnlyForWhatCanBeSeen) {
    EXPECT_EQ(Shown(), "0:20 1:130 2:240 ");
    for (int i = 0; i < 200; ++i) {
        list->SetOffset({0, static_cast<float>(i) * 37});
        RunFrames();
    }
    // Three rows with their spacing take 100 + 100 + 200 + 30 = 430 units. The last offset is 199
    // * 37 = 7363, and entry 51 begins at 20 + 17 * 430 = 7330, hence -33.
    EXPECT_EQ(Shown(), "51:-33 52:77 53:187 54:397 ");
    EXPECT_LE(list->transform()->ChildCount(), 8);
    // About 55 entries pass by in 200 steps, so this bound fails if cells are asked for again in
    // each frame.
    EXPECT_LE(rows->asked, 80);
}

TEST_F(ScrollListTest, ReloadsAtAPlace) {
    struct Case {
        int count;
        float factor;
        const char* shown;
    };
    // Seven entries take 1000 units with the padding, which leaves 600 to scroll; half of that is
    // 300, and entry 2 moves from 240 to -60. Two entries need only 250, so a factor of 1 moves
    // nothing.
    const Case cases[] = {{10000, 1, "9997:-40 9998:70 9999:280 "},
                          {7, 0.5f, "2:-60 3:150 4:260 5:370 "},
                          {2, 1, "0:20 1:130 "},
                          {0, 1, ""}};
    for (const Case& one : cases) {
        Load(one.count, one.factor);
        EXPECT_EQ(Shown(), one.shown) << one.count;
    }
}

TEST_F(ScrollListTest, NeverAsksForEntriesThatHaveGone) {
    Load(30, 1);
    rows->largestAsked = -1;
    rows->count = 5;
    // The count has dropped without a reload, so the list has to notice it by itself. Five entries
    // take 680 units, the offset ends at 280, and entry 2 is the first in view, at -40.
    list->SetOffset({0, 2000});
    RunFrames(60);
    EXPECT_LT(rows->largestAsked, 5);
    EXPECT_EQ(Shown().substr(0, 2), "2:");
    EXPECT_EQ(list->FindCell(5), nullptr);
}

TEST_F(ScrollListTest, TheSelectionStaysWithItsEntry) {
    auto selected = [&] {
        const Control* control = Selection::Current();
        return control ? control->GetComponent<TestCell>()->DataIndex() : -1;
    };
    Selection::Select(list->FindCell(0)->GetComponent<Button>());
    for (int i = 0; i < 12; ++i) {
        Selection::Move({0, -1});
        RunFrames(30);
    }
    EXPECT_EQ(selected(), 12);
    EXPECT_NE(Shown().find("12:"), std::string::npos);
    rows->count = 14;
    RunFrames();
    EXPECT_EQ(selected(), 12);
    // No frame runs after this, so cells and selection have to follow within the call. Entry 2
    // reaches from 240 to 440 and is cut off at 400, which leaves entry 1.
    list->SetOffset({0, 0});
    EXPECT_EQ(Shown(), "0:20 1:130 2:240 ");
    EXPECT_EQ(selected(), 1);  // the last one that is seen whole
}
