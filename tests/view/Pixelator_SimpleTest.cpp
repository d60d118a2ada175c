/*
 * Checks how Pixelator_Simple draws an interface: in the game's coarse pixels or, for fine
 * scripts, in those of the screen. Show builds a small scene with a camera, its slave and one
 * white square, and the tests look for the square's edges on the screen. The language is chosen
 * only after the scene stands, so it must take effect while the interface is already there.
 */
#include "view/Pixelator_Simple.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikCameraUtility.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"

namespace {
// A square that is drawn in the pixels of the game, of which each has two of the screen's.
class Pixelator_SimpleTest : public testing::Test {
protected:
    // Show sets up both the options and the display, and they are taken down here even if a test
    // fails halfway.
    ~Pixelator_SimpleTest() override {
        GameManager::SetOptions(nullptr);
        Display::Close();
    }

    // The place is in the game's pixels, measured from the middle of the screen. The camera's size
    // of 135 is half its height, so 270 units fill 540 rows and each unit takes two of them.
    void Show(int screenWidth, Vector2 place) {
        GameManager::SetOptions(New<GameOptions>());
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        Display::Open({.kind = DisplayKind::Offscreen, .width = screenWidth, .height = 540});
        // The main camera here has an empty mask and draws nothing by itself. The slave is
        // disabled and sees a single layer, as 256 is 1 << 8; it is there for Pixelator_Simple to
        // draw with.
        GameObject::Instantiate(LoadTemplate(R"(
name: Interface
position: [0, 0, -500]
components:
  - Camera: {orthographicSize: 135, cullingMask: 0, clearFlags: Depth, depth: 5}
  - Pixelator_Simple:
      renderShader: orvik_resources_001:Orvik/CameraEffects/Pixelator_Simple
      upsideDownShader: orvik_resources_001:Orvik/CameraEffects/Pixelator_SimpleLayer
      slaveCamera: ./Slave
children:
  - {name: Slave, components: [Camera: {enabled: false, cullingMask: 256}]}
  - {name: Square, layer: GUI, position: [0, 0, 500], scale: [160, 160, 1], components: [SpriteRenderer]}
)"));
        GameObject* square = FindObject("Square");
        square->GetComponent<SpriteRenderer>()->sprite = New<Sprite>(Texture::White());
        // The depth of 500 makes up for the interface's -500 and puts the square at 0 in the
        // world.
        square->transform()->SetLocalPosition({place.x, place.y, 500});
    }
};
}  // namespace

TEST_F(Pixelator_SimpleTest, LeavesFineScriptsAsTheyAre) {
    using Language = GameOptions::TombrelSupportedLanguages;
    Show(960, {5.4f, 100});  // its edges lie within the game's pixels
    for (auto [language, isFine] : {std::pair(Language::ENGLISH, false), {Language::KOREAN, true}}) {
        GameManager::Options()->m_currentLanguage = language;
        RunFrames(2);
        // Row 470 is 200 rows above the middle, which is 100 of the game's pixels and so the
        // height of the square's centre.
        auto at = [](int x) { return RenderTarget::Screen()->Pixel(x, 470); };
        EXPECT_GT(at(490).g, 250);
        EXPECT_LT(at(478).g, 150);
        // Columns 480 and 481 belong to the same pixel of the game. They are equal when the
        // picture is coarse, and differ only if the square's left edge is drawn between them.
        EXPECT_EQ(at(480) != at(481), isFine);
    }
}

// What is made for 16:9 stands in the middle of a phone's longer screen.
TEST_F(Pixelator_SimpleTest, SquaresStaySquareOnLongScreens) {
    Show(1170, {});
    auto* slave = FindObject("Slave")->GetComponent<Camera>();
    // At a height of 540 a view of 16:9 is 960 wide, which leaves 105 columns on either side of
    // 1170.
    OrvikCameraUtility::MaintainCameraAspectForceAspect(slave, 16.0f / 9);
    GameManager::Options()->m_currentLanguage = GameOptions::TombrelSupportedLanguages::ENGLISH;
    RunFrames(2);
    int width = 0, height = 0;
    // Counts white pixels along a row and a column that cross in the middle of the screen at (585,
    // 270).
    for (int i = -200; i < 200; ++i) {
        width += RenderTarget::Screen()->Pixel(585 + i, 270).g > 250;
        height += RenderTarget::Screen()->Pixel(585, 270 + i).g > 250;
    }
    // If nothing were drawn, both counts would be 0 and equal, so this has to be asked first.
    EXPECT_GT(width, 10);
    EXPECT_NEAR(width, height, 4);
}
