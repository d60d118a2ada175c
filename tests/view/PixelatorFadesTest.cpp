/*
 * Checks how the fades, freeze frames, the grey start of the pasts, the pulse of pain and the
 * letterbox bars change over time. Each test starts an effect on the Pixelator of a freshly loaded
 * test level, lets a number of frames go by and compares its fields or the values in its materials
 * with what the effect should have reached by then. The counts of frames stand for times at sixty
 * a second, so 30 frames are half a second. Tolerances leave room for a frame or two of lag, while
 * a fade that has ended must be exact.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/gfx/Material.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "view/GenericFullscreenEffect.h"
#include "view/Pixelator.h"

namespace {
class PixelatorFadesTest : public testing::Test {
protected:
    PixelatorFadesTest() {
        GameManager::SetOptions(New<GameOptions>());
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(2);
        pixelator = Pixelator::Instance();
    }
    // The options are global, so they are taken away again before the next test sets its own.
    ~PixelatorFadesTest() override { GameManager::SetOptions(nullptr); }

    float Value(const char* property) const { return pixelator->FadeMaterial()->GetFloat(property); }
    // The gamma lives in the material of another component on the same object, not in the fade's
    // material.
    float Gamma() const {
        return pixelator->GetComponent<GenericFullscreenEffect>()->ActiveMaterial()->GetFloat("_GammaGamma");
    }

    Pixelator* pixelator;
};
}  // namespace

TEST_F(PixelatorFadesTest, FadesToColoursAndBack) {
    struct {
        float alpha;
        bool reverse;
        float holdTime;
        // With an alpha of 0.5 the fade is at 1 - 0.5 * 0.5 = 0.75 halfway, yet it still ends at
        // 0. A plain fade waits at 1 for the hold time before it falls. A reversed one begins at
        // the colour, stays there for the hold time and then rises, so with a hold of 0.5 it is at
        // 0.5 after a second.
        float afterHalf, atTheEnd;  // of a second
    } cases[] = {
        {1, false, 0, 0.5f, 0},   {0.5f, false, 0, 0.75f, 0}, {1, true, 0, 0.5f, 1},
        {1, true, 0.5f, 0, 0.5f}, {1, false, 0.5f, 1, 0.5f},
    };
    for (const auto& entry : cases) {
        // A plain fade leaves 0 behind, and the next case has to start from the full picture.
        pixelator->fade = 1;
        pixelator->FadeToColor(1, Color(1, 0, 0, entry.alpha), entry.reverse, entry.holdTime);
        RunFrames(30);
        EXPECT_NEAR(pixelator->fade, entry.afterHalf, 0.04f);
        EXPECT_EQ(pixelator->FadeColor(), Color(1, 0, 0, entry.alpha));
        RunFrames(31);
        EXPECT_NEAR(pixelator->fade, entry.atTheEnd, 0.04f);
        // The longest cases last 1.5 seconds, or 90 frames, and 30 + 31 + 40 = 101 have gone by
        // after this.
        RunFrames(40);
        EXPECT_EQ(pixelator->fade, entry.reverse ? 1 : 0);
    }
    pixelator->FadeToColor(0.1f, Color::White());  // without an interface that it would hide
    RunFrames(10);
    EXPECT_EQ(pixelator->FadeColor(), Color::White());
    // This needs no frame: the fade becomes 1 - 0.25 at once.
    pixelator->SetFadeColor({0, 0, 1, 0.25f});
    EXPECT_EQ(pixelator->fade, 0.75f);
}

TEST_F(PixelatorFadesTest, FlashesNoMoreThanThreeTimesASecond) {
    int flashes = 0;
    for (int frame = 0; frame < 60; ++frame) {
        const float before = pixelator->fade;
        pixelator->FadeToColor(0.02f, Color::White(), true, 0.01f);
        // A flash that is let through lowers the fade within the call itself, so it is counted
        // before any frame can bring it back.
        if (pixelator->fade < before) ++flashes;
        RunFrames();
    }
    EXPECT_EQ(flashes, 3);
    RunFrames(5);
    EXPECT_EQ(pixelator->fade, 1);
}

TEST_F(PixelatorFadesTest, FadesToBlackGoBeforeOthers) {
    pixelator->FadeToBlack(1);
    RunFrames(10);
    pixelator->FadeToColor(0.1f, Color::Red());
    RunFrames(10);
    EXPECT_EQ(pixelator->FadeColor(), Color::Black());
    // 20 of 60 frames are over, so a third of the way to black is done and the red fade has
    // changed nothing.
    EXPECT_NEAR(pixelator->fade, 2.0f / 3, 0.03f);

    pixelator->KillAllFades = true;
    RunFrames(2);
    // The fade stops wherever it happens to be, so two later moments are compared instead of a
    // fixed value.
    float fade = pixelator->fade;
    RunFrames(10);
    EXPECT_EQ(pixelator->fade, fade);
    pixelator->KillAllFades = false;
    pixelator->FadeToColor(0.1f, Color::Red());
    RunFrames(10);
    EXPECT_EQ(pixelator->FadeColor(), Color::Red());
    EXPECT_EQ(pixelator->fade, 0);

    pixelator->FadeToBlack(1);  // it is black enough
    pixelator->FadeToColor(0.1f, Color::Green(), true);
    RunFrames(10);
    EXPECT_EQ(pixelator->fade, 1);
}

TEST_F(PixelatorFadesTest, FreezesThePictureForATime) {
    pixelator->TimedFreezeFrame(0.5f, 0.5f);
    RunFrames(20);
    EXPECT_EQ(pixelator->saturation, 0);
    EXPECT_NEAR(Gamma(), 0.4f, 0.001f);
    EXPECT_EQ(pixelator->FadeMaterial()->GetColor("_SaturationColor"), Color(0.825f, 0.7f, 0.3f));
    // 45 frames are 0.75 seconds: half a second frozen, and then half of the way back.
    RunFrames(25);
    EXPECT_NEAR(pixelator->saturation, 0.5f, 0.05f);
    RunFrames(20);
    EXPECT_EQ(pixelator->saturation, 1);
    EXPECT_EQ(Gamma(), 1);
    EXPECT_EQ(pixelator->FadeMaterial()->GetColor("_SaturationColor"), Color::White());

    pixelator->FreezeFrame();
    RunFrames(60);
    EXPECT_EQ(pixelator->saturation, 0);
    EXPECT_NEAR(Gamma(), 0.65f, 0.001f);
    pixelator->ClearFreezeFrame();
    EXPECT_EQ(pixelator->saturation, 1);
}

TEST_F(PixelatorFadesTest, PastsBeginGreyAndDark) {
    pixelator->TriggerPastFadeIn();
    RunFrames(170);
    EXPECT_EQ(pixelator->saturation, 0);
    EXPECT_NEAR(Gamma(), 0.5f, 0.001f);
    // After 270 frames, or 4.5 seconds, both are midway: the saturation between 0 and 1, the gamma
    // between 0.5 and 1.
    RunFrames(100);
    EXPECT_NEAR(pixelator->saturation, 0.5f, 0.02f);
    EXPECT_NEAR(Gamma(), 0.75f, 0.02f);
    RunFrames(100);
    EXPECT_EQ(pixelator->saturation, 1);
    EXPECT_EQ(Gamma(), 1);
}

TEST_F(PixelatorFadesTest, PulsesWithPainAndMovesBars) {
    EXPECT_EQ(Value("_LetterboxFrac"), 0.5f);  // open
    pixelator->HandleDamagedVignette({});
    pixelator->LerpToLetterbox(0.35f, 0.25f);
    RunFrames(3);
    EXPECT_NEAR(Value("_DamagedPower"), 1, 0.05f);
    RunFrames(5);
    // Eight of the fifteen frames are over: 0.5 - 0.15 * 8 / 15 = 0.42.
    EXPECT_NEAR(Value("_LetterboxFrac"), 0.425f, 0.03f);
    RunFrames(30);
    EXPECT_NEAR(Value("_DamagedPower"), 0, 0.001f);
    EXPECT_NEAR(Value("_LetterboxFrac"), 0.35f, 0.001f);
    pixelator->LerpToLetterbox(0.5f, 0);
    EXPECT_EQ(Value("_LetterboxFrac"), 0.5f);
}
