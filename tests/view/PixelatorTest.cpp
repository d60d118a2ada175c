/*
 * Checks the picture that the Pixelator puts together, from the choice of shaders to the pixels on
 * the screen. The fixture loads the test level, turns off the interface's cameras and holds the
 * main camera still, so that white squares placed by the tests can be found again by their
 * columns. Most expectations come from one scale: a unit is 16 of the game's pixels, and each of
 * those is two of the screen's when the display is 960 by 540. The tests for shaders and lights
 * need no display and look at materials or at recorded draw calls instead.
 */
#include "view/Pixelator.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/RecordingDevice.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "guikit/qvGUICamera.h"
#include "modes/PunchoutController.h"
#include "player/PlayerController.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "view/GenericFullscreenEffect.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "world/carts/InfiniteMinecartZone.h"

namespace {
using Quality = GameOptions::GenericHighMedLowOption;

// In the test level, whose camera stands still.
class PixelatorTest : public testing::Test {
protected:
    PixelatorTest() {
        GameManager::SetOptions(New<GameOptions>());
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // White pixels of the interface would be mistaken for the squares that the tests look for.
        for (const qvGUICamera* hud : FindAll<qvGUICamera>()) hud->GetComponent<Camera>()->SetEnabled(false);
        RunFrames();
        pixelator = Pixelator::Instance();
        pixelator->GetComponent<CameraController>()->SetEnabled(false);
    }
    ~PixelatorTest() override {
        // These are static and outlive the level, so a test that sets them would change the ones
        // after it.
        PunchoutController::IsActive = false;
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        GameManager::SetOptions(nullptr);
        Display::Close();
    }

    // Writes the option and also calls the handler for its change, so that the stored quality and
    // the pixelator agree before the next frame.
    void SetShaderQuality(Quality quality) {
        GameManager::Options()->m_shaderQuality = quality;
        pixelator->OnChangedShaderQuality(quality);
    }
    // Two of the screen's pixels for each of the game's.
    static void OpenDisplay() { Display::Open({.kind = DisplayKind::Offscreen, .width = 960, .height = 540}); }

    // A white square in front of all else, its lower left corner so many of the game's pixels from the middle.
    MeshRenderer* AddSquare(Vector2 corner, float size, int layer = Layers::FG_Critical) {
        auto* square = GameObject::Create("Square")->AddComponent<MeshRenderer>();
        square->gameObject()->SetLayer(layer);
        // The corner is given in the game's pixels, and dividing by 16 makes units of them. The 16
        // in z becomes one unit in front of the camera. The position is taken once, so the square
        // stays in the world when the camera moves later.
        square->transform()->SetPosition(pixelator->transform()->Position() + Vector3(corner.x, corner.y, 16) / 16);
        square->sortingLayer = SortingLayer::Foreground;
        square->mesh = New<Mesh>();
        square->mesh->SetRectangle({0, 0, size / 16, size / 16}, {0, 0, 1, 1}, Color::White());
        // Each square has a material of its own, and its mesh begins at the lower left corner, so
        // it grows to the right and upwards from its position.
        square->sharedMaterials = {New<Material>(Shader::Find("spk/BlendVertexColorUnlitTilted"))};
        return square;
    }
    // On a row of the screen, from which column to which it is white.
    static std::pair<int, int> FindWhite(int y) {
        const std::vector<Color32>& pixels = RenderTarget::Screen()->Pixels();
        int width = Display::Width(), first = -1, last = -1;
        for (int x = 0; x < width; ++x) {
            if (pixels[y * width + x].g < 250) continue;
            if (first < 0) first = x;
            last = x;
        }
        return {first, last};
    }

    Pixelator* pixelator;
};
}  // namespace

TEST_F(PixelatorTest, ChoosesTheWayOfDrawing) {
    struct {
        Quality quality;
        bool isHub, isIntro, isMenu, isPunchout;
        std::string shader;  // of the fades
        // The plain fade shader needs the hub and the intro together, or a punchout; the menu
        // makes no difference to it. The gamma effect is off in just one case, at the lowest
        // quality outside both the hub and a punchout.
        bool hasGammaEffect;
    } cases[] = {
        {Quality::MEDIUM, false, false, false, false, "Pixelator_VignetteFade", true},
        {Quality::MEDIUM, true, true, false, false, "Pixelator_Fade", true},
        {Quality::VERY_LOW, false, true, true, false, "Pixelator_VignetteFade", false},
        {Quality::VERY_LOW, true, false, true, false, "Pixelator_VignetteFade", true},
        {Quality::VERY_LOW, true, true, true, false, "Pixelator_Fade", true},
        {Quality::VERY_LOW, false, false, false, true, "Pixelator_Fade", true},
    };
    for (const auto& entry : cases) {
        SetShaderQuality(entry.quality);
        // The level's type and the flags are set before the frame, in which the pixelator makes
        // its choice anew.
        GameManager::Instance()->Dungeon()->LevelOverrideType =
            entry.isHub ? GameManager::LevelOverrideState::FOYER : GameManager::LevelOverrideState::NONE;
        Foyer::DoIntroSequence = entry.isIntro;
        Foyer::SetDoMainMenu(entry.isMenu);
        PunchoutController::IsActive = entry.isPunchout;
        RunFrames();
        EXPECT_EQ(pixelator->FadeMaterial()->shader->Name(), "Orvik/CameraEffects/" + entry.shader);
        EXPECT_EQ(pixelator->GetComponent<GenericFullscreenEffect>()->IsEnabled(), entry.hasGammaEffect);
    }
}

// The camera moves by half a pixel of the game, which is one of the screen, and the picture follows.
TEST_F(PixelatorTest, ScrollsSmoothlyWhilePixelsStayWhole) {
    OpenDisplay();
    // During a punchout the fades use the plain shader, as the table above shows.
    PunchoutController::IsActive = true;
    Vector3 start = pixelator->transform()->Position();
    AddSquare({0, 0}, 3);
    AddSquare({20.4f, 0}, 3);  // between two pixels, it takes the nearest
    RunFrames();
    auto [first, last] = FindWhite(272);
    // The first square covers columns 480 to 485. The second is moved from 20.4 to 20 pixels and
    // covers 520 to 525, so the span is 525 - 480 = 45.
    EXPECT_EQ(last - first, 45);
    for (int step = 1; step <= 4; ++step) {
        // A 32nd of a unit is half of 1/16, so each step shifts the picture one column to the
        // left. If the camera snapped to whole pixels of the game, it would move by two columns at
        // every other step.
        pixelator->transform()->SetPosition(start + Vector3(static_cast<float>(step) / 32, 0));
        RunFrames();
        EXPECT_EQ(FindWhite(272), std::pair(first - step, last - step));
    }
    // Whatever is done to align the picture must not stay in the camera's transform, or the error
    // would add up over the frames.
    EXPECT_EQ(pixelator->transform()->Position(), start + Vector3(0.125f, 0));
}

// He walks by fractions of the game's pixels, and doesn't tremble on the screen that moves along with him.
TEST_F(PixelatorTest, HoldsTheFollowedPlayerStill) {
    OpenDisplay();
    pixelator->GetComponent<CameraController>()->SetEnabled(true);
    MeshRenderer* hat = AddSquare({0, 0}, 3);
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    player->SetIsVisible(false);  // his gun shines
    // As a child of the player the hat moves exactly as he does, fractions included.
    hat->transform()->SetParent(player->transform());
    hat->transform()->SetLocalPosition({0.5f, 0.5f, -1});
    InputFeed::Key(KeyCode::D, true);
    RunFrames(5);
    const std::pair<int, int> place = FindWhite(272);
    // Three of the game's pixels are six columns, so the last is the first plus 5.
    EXPECT_EQ(place.second - place.first, 5);
    float start = pixelator->transform()->Position().x;
    for (int frame = 0; frame < 20; ++frame) {
        RunFrames();
        EXPECT_EQ(FindWhite(272), place) << "in frame " << frame;
    }
    // Without this the test would also pass if neither the player nor the camera moved.
    EXPECT_GT(pixelator->transform()->Position().x, start + 2);
}

TEST_F(PixelatorTest, PassesThePictureThroughMaterialsFromTheNextFrameOn) {
    OpenDisplay();
    AddSquare({0, 0}, 3);
    Ref<Material> negative = New<Material>(Shader::FromText(R"(
properties: {_MainTex: black}
passes:
  - {blend: None, depthTest: Always, fragment: "void main() { fragColor = vec4(1.0 - texture(_MainTex, v_uv).rgb, 1.0); }"}
)",
                                                            "negative"));
    pixelator->RegisterAdditionalRenderPass(negative);
    // The second registration must not count. If the material ran twice, the picture would be
    // inverted back and look bright.
    pixelator->RegisterAdditionalRenderPass(negative);
    auto brightness = [] {
        RunFrames();
        return RenderTarget::Screen()->Pixel(482, 272).g;
    };
    // The first frame after the registration is still as before, and the second is inverted. One
    // deregistration is enough to undo both calls, and it shows in the very next frame.
    EXPECT_GT(brightness(), 250);
    EXPECT_LT(brightness(), 50);
    pixelator->DeregisterAdditionalRenderPass(negative);
    EXPECT_GT(brightness(), 250);
}

TEST_F(PixelatorTest, ShowsTheUnfadedLayerOverBlack) {
    OpenDisplay();
    AddSquare({-20, 0}, 3);
    AddSquare({0, 0}, 3, Layers::Unfaded);
    // A fade of 0 blacks out the usual picture, so the square at -20 must vanish and only the one
    // in the unfaded layer is found, at columns 480 to 485.
    pixelator->fade = 0;
    for (bool isComposite : {false, true}) {
        pixelator->DoFinalNonFadedLayer = true;
        pixelator->CompositePixelatedUnfadedLayer = isComposite;
        RunFrames();
        EXPECT_EQ(FindWhite(272), std::pair(480, 485)) << isComposite;
    }
    pixelator->DoFinalNonFadedLayer = false;
    RunFrames();
    EXPECT_EQ(FindWhite(272).first, -1);
}

TEST_F(PixelatorTest, DrawsTheLightsThatReachTheView) {
    // For a view of this size the limit lies somewhere between 20 and 25 units. In the minecart
    // zone even the farther light is drawn.
    EXPECT_FALSE(Pixelator::LightCulled({20, 0}, {}, 2, 8.5f, 16.0f / 9));
    EXPECT_TRUE(Pixelator::LightCulled({25, 0}, {}, 2, 8.5f, 16.0f / 9));
    InfiniteMinecartZone::InInfiniteMinecartZone = true;
    EXPECT_FALSE(Pixelator::LightCulled({25, 0}, {}, 2, 8.5f, 16.0f / 9));
    // The flag is static and the fixture doesn't reset it.
    InfiniteMinecartZone::InInfiniteMinecartZone = false;

    RecordingDevice device;
    Vector3 center = pixelator->transform()->Position();
    for (float distance : {0.0f, 3.0f, 50.0f}) {
        auto* light = GameObject::Create("Light")->AddComponent<AdditionalOrvikLight>();
        light->transform()->SetPosition(center + Vector3(distance, 0));
        // The light at 3 brings its own material, which has the shader that is counted below, so
        // it is found in the same way as the others. The light at 50 lies beyond the view and must
        // not add to a count.
        light->UsesCustomMaterial = distance == 3;
        light->CustomLightMaterial = New<Material>(Shader::Find("Orvik/Internal/GBuffer_LightRenderer_Fast"));
    }
    RunFrames(3);
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // The player adds one more light, so the full count is the two lights within the view and his.
    dungeon->PlayerIsLight = true;

    struct {
        Quality shaders, lighting;
        int lightCount;
    } cases[] = {
        {Quality::MEDIUM, Quality::HIGH, 3},
        {Quality::MEDIUM, Quality::LOW, 0},
        {Quality::LOW, Quality::HIGH, 0},      // the light that falls on everything is enough
        {Quality::VERY_LOW, Quality::LOW, 2},  // the one with its own material, and the player
    };
    for (const auto& entry : cases) {
        SetShaderQuality(entry.shaders);
        GameManager::Options()->m_lightingQuality = entry.lighting;
        // Emptied just before the frame, so that the count covers one frame only.
        device.calls.clear();
        RunFrames();
        EXPECT_EQ(std::ranges::count(device.calls, "Orvik/Internal/GBuffer_LightRenderer_Fast",
                                     &RecordingDevice::Call::shader),
                  entry.lightCount);
    }
}

TEST_F(PixelatorTest, LeavesNothingDarkThatShinesByItself) {
    OpenDisplay();
    // Under this ambient light an ordinary white square stays well below the 250 that FindWhite
    // asks for, as the one at -40 shows.
    AmbientLight::SetColor({0.25f, 0.25f, 0.25f, 1});
    AddSquare({-40, 0}, 20);
    AddSquare({0, 0}, 20)->values.SetFloat("_SelfLight", 1);
    // The shining square covers columns 480 to 519. This one starts at 480 + 2 * 10 = 500 and is
    // drawn later because of its higher order, so 480 to 499 remain white.
    AddSquare({10, 0}, 20)->sortingOrder = 1;  // covers half of it
    RunFrames(3);
    EXPECT_EQ(FindWhite(280), std::pair(480, 499));
    // The ambient colour is static and no destructor here restores it.
    AmbientLight::SetColor(Color::White());
}

TEST_F(PixelatorTest, KeepsThePictureOfADeath) {
    OpenDisplay();
    AddSquare({0, 0}, 3);
    // The screen is black, but the kept picture must still show the square, so it has to be taken
    // before the fade is applied.
    pixelator->fade = 0;
    pixelator->SetCacheCurrentFrameToBuffer(true);
    Vector3 center = pixelator->transform()->Position();
    pixelator->CacheScreenSpacePositionsForDeathFrame(center, {});
    RunFrames(2);
    // The request clears itself once the frame has been kept, which makes it good for a single
    // picture.
    EXPECT_FALSE(pixelator->CacheCurrentFrameToBuffer());
    RenderTarget* frame = pixelator->GetCachedFrame();
    ASSERT_TRUE(frame);
    EXPECT_EQ(IntVector2(frame->Width(), frame->Height()), IntVector2(480, 270));
    // The picture has the game's own size, so its middle is (240, 135) and the square covers three
    // pixels from there in both directions.
    EXPECT_GT(frame->Pixel(241, 136).g, 250);
    EXPECT_EQ(pixelator->CachedPlayerViewportPoint.y, 0.5f);
    // The empty second position leaves (-1, -1, 0), which lies outside the viewport.
    EXPECT_EQ(pixelator->CachedEnemyViewportPoint, Vector3(-1, -1, 0));
    pixelator->ClearCachedFrame();
    EXPECT_FALSE(pixelator->GetCachedFrame());
}
