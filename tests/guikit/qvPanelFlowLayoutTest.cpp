/*
 * Checks how a flow layout places the children of a panel, and how the handles inside a panel move
 * and resize it. The layout test reads positions straight after each setter, without a frame
 * between, so a setter has to lay out again by itself. The handle test feeds mouse input and runs
 * frames, since a drag needs its press, move and release seen one after the other.
 */
#include "guikit/qvPanelFlowLayout.h"

#include <gmock/gmock.h>

#include "TestGui.h"
#include "engine/input/Input.h"
#include "guikit/qvDragHandle.h"
#include "guikit/qvPanel.h"
#include "guikit/qvResizeHandle.h"
#include "guikit/qvVectorExtensions.h"

using testing::ElementsAre;

TEST(qvPanelFlowLayoutTest, BreaksRowsAtTheEdge) {
    TestGui gui;
    auto* panel = gui.Add<qvPanel>("Panel", {0, 0}, {100, 60});
    auto* layout = panel->gameObject()->AddComponent<qvPanelFlowLayout>();
    for (int i = 0; i < 4; ++i) gui.Add<qvPanel>("Box", {0, 0}, {40, 20}, panel);
    auto places = [&] {
        std::vector<Vector2> result;
        for (qvControl* box : panel->Controls()) result.emplace_back(RoundToInt(Vector2(box->RelativePosition())));
        return result;
    };
    layout->PerformLayout();
    EXPECT_THAT(places(), ElementsAre(Vector2(0, 0), Vector2(40, 0), Vector2(0, 20), Vector2(40, 20)));
    layout->SetItemSpacing({5, 5});
    EXPECT_THAT(places(), ElementsAre(Vector2(0, 0), Vector2(45, 0), Vector2(0, 25), Vector2(45, 25)));
    // The second box would now end at 45 + 60 = 105, beyond the width of 100, so it starts the
    // next row.
    panel->Controls()[1]->SetWidth(60);
    EXPECT_EQ(places()[1], Vector2(0, 25));
    // The last box lies in a third row from 50 to 70, and the panel ends at 60.
    layout->SetHideClippedControls(true);
    EXPECT_FALSE(panel->Controls()[3]->IsVisible());
    layout->SetDirection(qvControlOrientation::Vertical);
    EXPECT_THAT(places(), ElementsAre(Vector2(0, 0), Vector2(0, 25), Vector2(65, 0), Vector2(65, 25)));
}

TEST(qvResizeHandleTest, MovesAndSizesItsPanel) {
    TestGui gui;
    auto* panel = gui.Add<qvPanel>("Window", {100, 100}, {300, 200});
    panel->SetMinimumSize({100, 50});
    auto* corner = panel->AddControl<qvResizeHandle>();
    auto* title = panel->AddControl<qvDragHandle>();
    RunFrames(3);
    EXPECT_EQ(Vector2(corner->RelativePosition()), Vector2(275, 175));
    EXPECT_EQ(title->Size(), Vector2(300, 30));
    auto drag = [](Vector2 from, Vector2 to) {
        // Input counts y from the bottom of a screen 720 high, the GUI from its top.
        InputFeed::MoveMouse({from.x, 720 - from.y});
        RunFrames();
        InputFeed::MouseButton(0, true);
        RunFrames();
        InputFeed::MoveMouse({to.x, 720 - to.y});
        RunFrames();
        InputFeed::MouseButton(0, false);
        RunFrames(2);
    };
    auto place = [&] { return RoundToInt(Vector2(panel->RelativePosition())); };
    drag({390, 290}, {440, 310});
    EXPECT_EQ(RoundToInt(panel->Size()), Vector2(350, 220));
    drag({200, 110}, {240, 160});
    EXPECT_EQ(place(), Vector2(140, 150));
    EXPECT_EQ(RoundToInt(panel->Size()), Vector2(350, 220));
    corner->SetEdges(qvResizeHandle::ResizeEdge::Left | qvResizeHandle::ResizeEdge::Top);
    // The right edge stays at 140 + 350 = 490 while the left one follows the mouse until the width
    // meets its minimum of 100, hence x = 390.
    drag({480, 360}, {1200, 370});
    EXPECT_EQ(RoundToInt(panel->Size()), Vector2(100, 210));
    EXPECT_EQ(place(), Vector2(390, 160));
}
