/*
 * Opens speech boxes and thought bubbles for a bare speaker near the camera and checks how long
 * they live, how they reveal their text and where they stand relative to the view, the HUD and the
 * hero. A box is a child of its speaker and is also known to the static functions of
 * TextBoxManager by that speaker. The two can differ: a cleared box is forgotten at once, but its
 * object stays until it has closed. Placement is compared in world units or in fractions of the
 * view, where 16 pixels of a box make one unit.
 */
#include "text/TextBoxManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/platform/Screen.h"
#include "guikit/qvGUIManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSlicedSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "text/spkTextMesh.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIRoot.h"
#include "view/camera/CameraController.h"

namespace {
class TextBoxManagerTest : public testing::Test {
protected:
    // Uses options of its own, so that language and text speed don't depend on what is stored; a
    // test can still change them through the member.
    TextBoxManagerTest() {
        GameObject::Instantiate(Resources::Load<GameObject>("TestLevel/Level"));
        RunFrames(2);
        options->m_currentLanguage = GameOptions::TombrelSupportedLanguages::ENGLISH;
        GameManager::SetOptions(options);
        speaker = GameObject::Create("Speaker")->transform();
        speaker->SetPosition(Camera() - Vector3(2, 1, 0));
    }
    // The options belong to this fixture, so the game must let go of them before they are gone.
    ~TextBoxManagerTest() override { GameManager::SetOptions(nullptr); }

    // Goes through Vector2 to drop the depth of the camera, so speakers placed relative to it
    // stand at z 0.
    static Vector3 Camera() {
        return Vector2(GameManager::Instance()->MainCameraController()->transform()->Position());
    }
    TextBoxManager* Box() const { return speaker->gameObject()->GetComponentInChildren<TextBoxManager>(); }
    // With a duration of -1 the box stays until it is cleared or replaced, and with instant its
    // whole text is there from the start.
    void Say(const std::string& text, float duration = -1, bool instant = true) const {
        TextBoxManager::ShowTextBox(speaker->Position(), speaker, duration, text, {}, instant);
    }

    Ref<GameOptions> options = New<GameOptions>();
    Ref<Transform> speaker;
};
}  // namespace

TEST_F(TextBoxManagerTest, ClosesWithTheRoomOfItsSpeaker) {
    // One second is far longer than the six frames of this test, so only switching the speaker off
    // can have closed the box.
    Say("Hello!", 1);
    RunFrames(2);
    speaker->gameObject()->SetActive(false);
    RunFrames(2);
    speaker->gameObject()->SetActive(true);
    RunFrames(2);
    EXPECT_FALSE(Box());
    EXPECT_FALSE(TextBoxManager::HasTextBox(speaker));
}

TEST_F(TextBoxManagerTest, OpensOneForEachSpeaker) {
    Say("Hello!");
    // The Ref turns false when the second box replaces this one.
    Ref<TextBoxManager> first = Box();
    ASSERT_TRUE(first);
    // Opening takes a few frames; after ten the box has its full scale and its size can be
    // compared.
    RunFrames(10);
    const Vector2 size = first->boxSprite->dimensions();
    EXPECT_EQ(first->transform()->LocalScale(), Vector3(1, 1, 1));
    EXPECT_TRUE(TextBoxManager::ExtantTextBoxVisible());

    Say("A much longer sentence than the one before.");
    RunFrames();
    EXPECT_FALSE(first);
    RunFrames(10);
    EXPECT_GT(Box()->boxSprite->dimensions().x, size.x);
    // Two boxes were opened for one speaker, but only one may count.
    EXPECT_EQ(TextBoxManager::ExtantTextBoxCount(), 1);

    TextBoxManager::ClearTextBox(speaker);
    EXPECT_FALSE(TextBoxManager::HasTextBox(speaker));
    EXPECT_TRUE(Box());  // it still closes
    RunFrames(10);
    EXPECT_FALSE(Box());
}

TEST_F(TextBoxManagerTest, RevealsItsText) {
    options->m_textSpeed = GameOptions::GenericHighMedLowOption::LOW;  // 27 characters a second
    Say("012345678901234567890123456", 0.5f, false);
    // 35 frames at 60 a second and 27 characters a second make about 15.75, within 14 plus or
    // minus 2. The half second of its duration has already passed by now, yet the box is still
    // there.
    RunFrames(35);
    EXPECT_TRUE(TextBoxManager::TextBoxCanBeAdvanced(speaker));
    EXPECT_NEAR(Box()->textMesh->visibleCharacters, 14, 2);
    // Advancing an unfinished text shows the rest at once instead of closing the box; INT32_MAX
    // stands for no limit.
    TextBoxManager::AdvanceTextBox(speaker);
    RunFrames(3);
    EXPECT_FALSE(TextBoxManager::TextBoxCanBeAdvanced(speaker));
    EXPECT_EQ(Box()->textMesh->visibleCharacters, INT32_MAX);
    // Half a second is 30 frames, so 40 are enough once the text is complete.
    RunFrames(40);  // its time counts from the end of the text
    EXPECT_FALSE(TextBoxManager::HasTextBox(speaker));
}

TEST_F(TextBoxManagerTest, StaysOnTheScreen) {
    // The view is 30 units wide, so 25 to the left is 10 beyond its edge.
    const Vector3 leftOfView = Camera() - Vector3(25, 0, 0);
    speaker->SetPosition(leftOfView);
    Say("Over here!");
    RunFrames(10);
    const float left = Box()->boxSprite->transform()->Position().x;
    // The left edge of the view is 15 units from its middle, and a margin of 0.155 * 30 = 4.65 is
    // added, so the box begins 10.35 units left of the camera.
    EXPECT_NEAR(left, Camera().x - 15 + 0.155f * 30, 0.2f);  // beside the numbers of the HUD
    EXPECT_TRUE(TextBoxManager::ExtantTextBoxVisible());     // and the map makes way for it

    const Ref<TextBoxManager> box = Box();
    const Vector3 place = box->transform()->Position();
    TextBoxManager::ClearTextBox(speaker);
    // Runs until the box is destroyed. A box that fell back to its speaker while closing would
    // jump out of the view.
    for (; box; RunFrames()) EXPECT_NEAR(box->transform()->Position().x, place.x, 0.1f);  // also while it closes
}

// Beside them where there is room, else below.
TEST_F(TextBoxManagerTest, KeepsOffTheHeartsAndArmourOfWhoeverHasMany) {
    // Much armour makes the row long, so that a box above the speaker comes near it.
    GameManager::Instance()->PrimaryPlayer()->healthHaver()->SetArmor(12);
    speaker->SetPosition(Camera() + Vector3(-4, 8, 0));
    for (const char* text :
         {"Hm?", "Hoo is there? Ah, a customer! Do come in. I have the finest wares of all floors."}) {
        Say(text);
        RunFrames(10);
        GameUIRoot& hud = *GameUIRoot::Instance();
        // The inner corner is given in screen points; divided by the screen size it becomes a
        // fraction that can be compared with the viewport.
        const Vector2 screen = hud.Manager()->GetScreenSize(), end = *hud.heartControllers[0]->InnerCorner();
        const Vector2 row(end.x / screen.x, end.y / screen.y);
        // A short row would leave room for the box anyway and prove nothing.
        ASSERT_GT(row.x, 0.3f);
        const spkSlicedSprite& box = *Box()->boxSprite;
        const Vector3 corner = box.transform()->Position();
        // Needs the word class, because the fixture's own function Camera hides the type of that
        // name.
        const class Camera* view = GameManager::Instance()->MainCameraController()->Camera();
        const float left = view->WorldToViewport(corner).x,
                    top = view->WorldToViewport(corner + Vector3(box.dimensions() / 16)).y;
        // Viewport heights count from the bottom and the row's from the top, hence 1 - row.y: with
        // a row that ends at 0.1, the top of the box has to be below 0.9 unless the box begins to
        // the right of the row.
        EXPECT_TRUE(left > row.x || top < 1 - row.y) << text << " " << left << " " << top;
        // Removed without its closing time, so that Box finds only the new one in the next round.
        TextBoxManager::ClearTextBoxImmediate(speaker);
    }
}

TEST_F(TextBoxManagerTest, LeavesTheHudItsRoomOnPhones) {
    constexpr float kRoom = 480 * 0.62f;  // between hearts and gun
    // Size and density of the display are shared with other tests, so they are kept here and put
    // back at the end.
    const int width = Display::Width(), height = Display::Height(), dots = Screen::DotsPerInch();
    Display::Resize(1334, 750);
    Screen::SetDotsPerInch(326);
    InputFeed::TouchDown(0, {10, 10});
    RunFrames(5);
    InputFeed::TouchUp(0);
    Say("Hoo is there? Ah, a customer! Do come in.");
    RunFrames(20);
    const float growth = Box()->transform()->LocalScale().x;
    // The box has to be bigger on such a dense screen but still fit: at a growth of 1.25, for
    // example, it may be at most 238 wide to stay under 297.6.
    EXPECT_GT(growth, 1.2f);
    EXPECT_LT(Box()->boxSprite->dimensions().x * growth, kRoom);
    Screen::SetDotsPerInch(dots);
    Display::Resize(width, height);
}

TEST_F(TextBoxManagerTest, KeepsOffTheNumbersOnWideScreensToo) {
    const int width = Display::Width(), height = Display::Height();
    Display::Resize(2400, 1080);
    RunFrames(5);
    speaker->SetPosition(Camera() + Vector3(17, 0, 0));
    Say("Over here!");
    RunFrames(10);
    const spkSlicedSprite& box = *Box()->boxSprite;
    const Vector3 end = box.transform()->Position() + Vector3(box.dimensions() / 16);
    // The same margin as on the left, now measured as a share of the width: the right end stands
    // at 0.845, however wide the screen is.
    EXPECT_NEAR(GameManager::Instance()->MainCameraController()->Camera()->WorldToViewport(end).x, 1 - 0.155f, 0.01f);
    Display::Resize(width, height);
}

TEST_F(TextBoxManagerTest, ThoughtsGoWithWhoThinks) {
    TextBoxManager::ShowThoughtBubble(speaker->Position(), speaker, -1, "Onwards!");
    RunFrames(2);
    const Vector3 place = Box()->transform()->Position();
    // Moves only the speaker; the bubble has to follow by the same 3 units.
    speaker->SetPosition(speaker->Position() + Vector3(3, 0, 0));
    RunFrames(2);
    EXPECT_NEAR(Box()->transform()->Position().x, place.x + 3, 0.1f);
}

TEST_F(TextBoxManagerTest, ThoughtsHaveWholeWaves) {
    for (const char* text : {"a", "abcdef", "What could that be?", "Now I have seen everything there is."}) {
        TextBoxManager::ShowThoughtBubble(speaker->Position(), speaker, -1, text);
        RunFrames(10);
        const int width = static_cast<int>(Box()->boxSprite->dimensions().x);
        // Whole waves are 23 wide and come on top of 47 or 57, so widths such as 70, 93 or 80 pass
        // and 75 doesn't. The texts differ in length to try several counts.
        EXPECT_TRUE((width - 47) % 23 == 0 || (width - 57) % 23 == 0) << width;
    }
}

TEST_F(TextBoxManagerTest, EstimatesTheTimeToRead) {
    // The raw text has 22 characters but counts as 4, so the sprite tag isn't read letter by
    // letter. 4 * 60 / 987 is about 0.24 seconds.
    EXPECT_FLOAT_EQ(TextBoxManager::GetEstimatedReadingTime("a b[sprite \"ui_coin\"]c"), 4 * 60 / 987.0f);
}

TEST_F(TextBoxManagerTest, ShowsWhoWalksBehindIt) {
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    Say("Careful with the first step.");
    RunFrames(30);
    const spkSlicedSprite& box = *Box()->boxSprite;
    const Vector2 corner = box.transform()->Position();
    // WarpToPoint places the transform, but the centre of the hero has to meet the point, so the
    // distance between the two is taken off. The 60 frames let the opacity settle.
    const auto opacityBefore = [&](Vector2 center) {
        hero->WarpToPoint(center - hero->CenterPosition() + Vector2(hero->transform()->Position()));
        RunFrames(60);
        return box.color().a;
    };
    // Two units below the corner he is clear of the box, which must be fully opaque.
    EXPECT_EQ(opacityBefore(corner - Vector2(0, 2)), 1);
    // Size / 16 would be the far corner in units, so / 32 is the middle of the box.
    EXPECT_LT(opacityBefore(corner + box.dimensions() / 32), 0.7f);
    EXPECT_EQ(Box()->textMesh->color().a, 1) << "and can be read";
}

TEST_F(TextBoxManagerTest, WalksWithAHero) {
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    TextBoxManager::ShowThoughtBubble(hero->transform()->Position() + Vector3(0.5f, 1.5f, 0), hero->transform(), -1,
                                      "Hm.");
    RunFrames(10);
    const auto* box = hero->gameObject()->GetComponentInChildren<TextBoxManager>();
    // Measured relative to the hero, so it stays the same if the bubble keeps up with him.
    const auto height = [&] { return (box->transform()->Position() - hero->transform()->Position()).y; };
    const float before = height();
    // He is moved by hand, so his body must stand still and be told of the new place, or it could
    // carry him elsewhere during the next frames.
    hero->specRigidbody()->Velocity = {};
    hero->transform()->SetPosition(hero->transform()->Position() + Vector3(0, 1, 0));
    hero->specRigidbody()->Reinitialize();
    RunFrames(2);
    // A bubble left behind would be a whole unit lower relative to him, ten times the margin.
    EXPECT_NEAR(height(), before, 0.1f);
}
