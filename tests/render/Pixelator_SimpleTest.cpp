/*
 * Draws a square over a level and reads single screen pixels back, to see whether the interface is
 * drawn in coarse game pixels or in the screen's own. The language in the options decides this, so
 * the same scene is drawn once in English and once in Korean.
 */
#include "render/Pixelator_Simple.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"

// A square whose edges lie within the game's pixels, of which each has two of the screen's.
TEST(Pixelator_SimpleTest, LeavesFineScriptsAsTheyAre) {
    using Language = GameOptions::TombrelSupportedLanguages;
    GameManager::SetOptions(New<GameOptions>());
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    // The camera shows 2 * 135 = 270 units on 540 rows, which makes two screen pixels for one
    // unit.
    Display::Open({.kind = DisplayKind::Offscreen, .width = 960, .height = 540});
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
  - {name: Square, layer: GUI, position: [5.4, 100, 500], scale: [160, 160, 1], components: [SpriteRenderer]}
)"));
    FindObject("Square")->GetComponent<SpriteRenderer>()->sprite = New<Sprite>(Texture::White());
    for (auto [language, isFine] : {std::pair(Language::ENGLISH, false), {Language::KOREAN, true}}) {
        GameManager::Options()->m_currentLanguage = language;
        RunFrames(2);
        // Row 470 lies (470 - 270) / 2 = 100 units above the middle, at the height of the square's
        // centre.
        auto at = [](int x) { return RenderTarget::Screen()->Pixel(x, 470); };
        EXPECT_GT(at(490).g, 250);
        EXPECT_LT(at(478).g, 150);
        // Columns 480 and 481 form one game pixel. They differ only if the square's left edge may
        // run between them.
        EXPECT_EQ(at(480) != at(481), isFine);
    }
    GameManager::SetOptions(nullptr);
    Display::Close();
}
