/*
 * Checks the darkness over rooms in three stages: the value kept in each cell, the texture made
 * from the cells, and the pixels on the screen. The first test changes the visibility of a room
 * and follows the cells' values over time. The second asks an OcclusionLayer of its own about
 * single cells, with no frames run in between. The last writes the values straight into the cells
 * and looks at where the dark begins in the picture.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Display.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "view/OcclusionLayer.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

namespace {
using Visibility = RoomHandlerVisibilityStatus;

class PixelatorOcclusionTest : public testing::Test {
protected:
    PixelatorOcclusionTest() {
        GameManager::SetOptions(New<GameOptions>());
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        pixelator = Pixelator::Instance();
        grid = GameManager::Instance()->Dungeon()->data;
        room = grid->rooms[0];
    }
    ~PixelatorOcclusionTest() override {
        GameManager::SetOptions(nullptr);
        // Only one of the tests opens a display, but closing it here covers a test that ends early
        // as well.
        Display::Close();
    }

    float Occlusion(int x, int y) const { return grid->GetCellSafe(x, y)->occlusionData.cellOcclusion; }
    // The visibility is set before the pixelator is told, since the call itself names only the
    // room and not its new state. The change starts at cell (1, 8), by the western wall, which
    // matters for the flood fill.
    void Change(Visibility visibility, bool useFloodFill = false) {
        room->OverrideVisibility = visibility;
        pixelator->ProcessOcclusionChange({1, 8}, 1, room, useFloodFill);
    }

    Pixelator* pixelator;
    DungeonData* grid;
    RoomHandler* room;
};
}  // namespace

TEST_F(PixelatorOcclusionTest, RoomsDarkenAndAreRevealed) {
    struct {
        Visibility visibility;
        // Neighbouring cases differ in their value, so a cell that is still on its way after two
        // frames can be told from one that has arrived.
        float occlusion;
    } cases[] = {{Visibility::VISITED, 0.7f}, {Visibility::REOBSCURED, 1}, {Visibility::CURRENT, 0}};
    for (auto [visibility, occlusion] : cases) {
        Change(visibility);
        RunFrames(2);
        EXPECT_NE(Occlusion(20, 8), occlusion);
        RunFrames(20);  // four times a second
        EXPECT_EQ(Occlusion(20, 8), occlusion);
        EXPECT_EQ(Occlusion(8, 17), occlusion) << "the wall's face";
    }

    Change(Visibility::VISITED);
    RunFrames(20);
    Change(Visibility::CURRENT, true);  // from the western wall, 35 cells a second
    // 24 frames are 0.4 seconds, in which the front covers 14 cells and gets from column 1 to
    // column 15. The cell there has only begun to change, while column 2 is done and column 40 is
    // untouched.
    RunFrames(24);
    EXPECT_EQ(Occlusion(2, 8), 0);
    EXPECT_NEAR(Occlusion(15, 8), 0.7f, 0.1f);
    EXPECT_EQ(Occlusion(40, 8), 0.7f);
    // Column 40 is 39 cells away, which takes 1.11 seconds, and a quarter of a second more for the
    // change itself: about 82 frames, of which 84 have now passed.
    RunFrames(60);
    EXPECT_EQ(Occlusion(40, 8), 0);

    // The flag also holds back darkening: the cell stays at 0, where the same change gave 1 above.
    room->PreventRevealEver = true;
    Change(Visibility::REOBSCURED);
    RunFrames(20);
    EXPECT_EQ(Occlusion(20, 8), 0);
}

TEST_F(PixelatorOcclusionTest, CoversHiddenRoomsButForTheirDoorways) {
    OcclusionLayer layer(nullptr);
    auto cover = [&](int x, int y) {
        // The texture is made anew for each question, because the test changes the grid between
        // them.
        layer.GenerateOcclusionTexture({0, 0}, {1, 1}, *grid);
        return layer.GetRValueForCell({x, y}, *grid);
    };
    EXPECT_EQ(cover(20, 8), 0);
    Ref<RoomHandler> hidden = New<RoomHandler>(room->area);
    for (IntVector2 cell : room->roomCells) (*grid)[cell]->parentRoom = hidden;
    EXPECT_EQ(cover(20, 8), 1);
    EXPECT_EQ(cover(20, 17), 0) << "a wall without a face";

    room->connectedRooms = {hidden};  // where the player is
    // An exit cell clears its surroundings too: three cells up but not four, and one cell to the
    // side but not two.
    grid->GetCellSafe(20, 5)->isExitCell = true;
    EXPECT_EQ(cover(20, 5), 0);
    EXPECT_EQ(cover(20, 8), 0);
    EXPECT_EQ(cover(21, 5), 0);
    EXPECT_EQ(cover(20, 9), 1);
    EXPECT_EQ(cover(22, 5), 1);
}

// The darkness of a cell lies over the same place on the screen.
TEST_F(PixelatorOcclusionTest, HidesTheCellsThatAreDark) {
    Display::Open({.kind = DisplayKind::Offscreen, .width = 480, .height = 270});
    pixelator->GetComponent<CameraController>()->SetEnabled(false);
    // This goes around ProcessOcclusionChange, so the pixelator has to be told below that its
    // occlusion is out of date.
    for (const auto& column : grid->cellData)
        for (CellData* cell : column) cell->occlusionData.cellOcclusion = cell->position.y < 13 ? 0 : 1;
    // The second offset is no whole number of pixels (0.6 * 16 = 9.6), so it shows whether the
    // darkness moves along with the picture.
    for (Vector2 offset : {Vector2(0, 0), Vector2(0.4f, 0.6f)}) {
        pixelator->transform()->SetPosition(Vector3(16, 8, -10) + offset);
        pixelator->MarkOcclusionDirty();
        RunFrames();
        // In the middle of the first dark row of cells, and of the last light one.
        int dark = static_cast<int>((13.5f - 8 - offset.y) * 16) + 135;
        // Both samples keep a row away from the border. With no offset dark is 5.5 * 16 + 135 =
        // 223, so 239 lies in the middle of row 14 and 191 in the middle of row 11.
        EXPECT_LT(RenderTarget::Screen()->Pixel(240, dark + 16).b, 40);
        EXPECT_GT(RenderTarget::Screen()->Pixel(240, dark - 32).b, 50);
    }
}
