/*
 * Changes the state of a running level, lets some frames pass and then reads the HUD's controls:
 * hearts, counters, reload bar, labels, banners, questions, menus and the fan of guns. The base
 * fixture instantiates the level and takes the hero, his health and the HUD root from it. One
 * derived fixture logs the titles a banner shows, the other hands out more guns and taps the
 * screen. Frame counts stand for time, 60 to a second. PVP_ENABLED and the dots per inch are
 * static and outlive a fixture, so the tests that set them also set them back.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/TouchManager.h"
#include "engine/platform/Screen.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvSlider.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTiledSprite.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterTrackable.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "text/TalkModule.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"

namespace {
// A hero in a room, and what the HUD shows of him.
class HudTest : public testing::Test {
protected:
    // The level has to run for a few frames before its hero and HUD are asked for. The pointers
    // below belong to the level and are not freed here.
    HudTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        health = player->healthHaver();
        hud = GameUIRoot::Instance();
        hearts = hud->heartControllers[0];
    }
    // A letter for each: full, half, empty, armour, crest.
    std::string Row() const {
        std::string row;
        for (const qvSprite* heart : hearts->extantHearts)
            row += heart->SpriteName() == "heart_full_001" ? 'f' : heart->SpriteName() == "heart_half_001" ? 'h' : 'e';
        for (const qvSprite* piece : hearts->extantArmors) row += piece->SpriteName() == "crest_001" ? 'c' : 'a';
        return row;
    }

    PlayerController* player;
    HealthHaver* health;
    GameUIRoot* hud;
    GameUIHeartController* hearts;
};
}  // namespace

// Health counts in hearts: 2.5 of 4 gives two full, one half and one empty. Armour is rounded up,
// 1.5 to two pieces, and a crest takes the last place of 3. With NextShotKills two hearts and all
// that armour shrink to "he", while a health of 0 stays "eee".
TEST_F(HudTest, HeartsAndArmorShowTheHealth) {
    struct {
        float maximum, current, armor;
        bool hasCrest, nextShotKills;
        const char* row;
    } const cases[] = {
        {4, 2.5f, 0, false, false, "ffhe"}, {4, 4, 1.5f, false, false, "ffffaa"}, {3, 2.5f, 0, false, false, "ffh"},
        {2, 2, 3, true, false, "ffaac"},    {2, 2, 3, true, true, "he"},          {3, 0, 1, false, false, "eeea"},
        {3, 0, 0, false, true, "eee"},
    };
    for (const auto& at : cases) {
        health->SetHealthMaximum(at.maximum);
        health->ForceSetCurrentHealth(at.current);
        health->SetArmor(at.armor);
        health->HasCrest = at.hasCrest;
        health->NextShotKills = at.nextShotKills;
        hearts->UpdateHealth(health);
        EXPECT_EQ(Row(), at.row);
    }
    // The last case left this set, and it would go on changing the hearts in the check of the beat
    // below.
    health->NextShotKills = false;

    // The last half heart beats until it is healed.
    auto swells = [&] {
        float largest = 0;
        // A beat swells and shrinks, so a single sample could miss it; the peak over 70 frames is
        // compared instead.
        for (int i = 0; i < 70; ++i) {
            RunFrames();
            largest = std::max(largest, hearts->extantHearts[0]->transform()->LocalScale().x);
        }
        return largest > 1.2f;
    };
    for (const bool isLast : {true, false}) {
        health->SetArmor(0);
        health->ForceSetCurrentHealth(isLast ? 0.5f : 1);
        hearts->UpdateHealth(health);
        // The heart was beating in the first pass, so it gets 60 frames to come to rest. Without
        // them the end of the old beat could count as a new swell.
        if (!isLast) RunFrames(60);
        EXPECT_EQ(swells(), isLast);
    }
}

TEST_F(HudTest, ItStandsInARowAndLeavesWhileAReasonIsLeft) {
    std::vector<Ref<qvSprite>>& row = hearts->extantHearts;
    ASSERT_EQ(row.size(), 3u);
    const float left = row[0]->GetAbsolutePosition().x;
    EXPECT_GT(left, 0);
    // Neighbours are one width plus a gap of 3 apart, so the third heart stands two such steps
    // from the first.
    EXPECT_EQ(row[2]->GetAbsolutePosition().x - left, 2 * (row[0]->Width() + 3));

    hud->HideCoreUI("a");
    hud->HideCoreUI("b");
    RunFrames(20);
    EXPECT_LT(row[2]->GetAbsolutePosition().x, -row[2]->Width());
    // Only one of two reasons is withdrawn, so the row must stay away; the second withdrawal
    // brings it back to exactly where it stood.
    hud->ShowCoreUI("a");
    RunFrames(20);
    EXPECT_LT(row[0]->GetAbsolutePosition().x, 0);
    hud->ShowCoreUI("b");
    RunFrames(20);
    EXPECT_EQ(row[0]->GetAbsolutePosition().x, left);
}

// Also with the cards of a second player, which move on each screen.
TEST_F(HudTest, WindowsOfAllSizesLeaveEverythingInItsPlace) {
    const auto resize = [] {
        // The list ends at 1280 by 720, so each round finishes at the same size and positions from
        // different rounds can be compared.
        for (const IntVector2 size :
             {IntVector2(1301, 731), IntVector2(1000, 613), IntVector2(1923, 1080), IntVector2(1440, 900),
              IntVector2(811, 700), IntVector2(2400, 1080), IntVector2(1367, 768), IntVector2(1280, 720)}) {
            Display::Resize(size.x, size.y);
            RunFrames(3);
        }
    };
    // Order matters: the conversion to two players is not undone, so the pass for one player has
    // to come first.
    for (const bool isForTwo : {false, true}) {
        if (isForTwo) {
            GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
            hud->ConvertCoreUIToCoopMode();
        }
        resize();  // the first time, everything comes onto the grid
        std::map<qvControl*, Vector2> places;
        for (qvControl* control : hud->gameObject()->GetComponentsInChildren<qvControl>())
            places[control] = control->GetAbsolutePosition();
        // Three more rounds make 24 size changes, which lets small rounding errors add up where a
        // single round might stay under 0.01.
        for (int i = 0; i < 3; ++i) resize();
        for (const auto& [control, place] : places)
            EXPECT_LT(Vector2::Distance(control->GetAbsolutePosition(), place), 0.01f)
                << control->Name() << " in " << control->transform()->Parent()->Name();
    }
}

TEST_F(HudTest, CountersFollowWhatThePlayerCarries) {
    player->carriedConsumables.SetCurrency(47);
    player->SetBlanks(1);
    EXPECT_EQ(hud->p_playerCoinLabel->Text(), "47");
    EXPECT_EQ(hud->blankControllers[0]->extantBlanks.size(), 1u);
    // Positions grow downwards, so a smaller y after the last blank is gone means that the coins
    // have moved up.
    const float below = hud->p_playerCoinLabel->GetAbsolutePosition().y;
    player->SetBlanks(0);
    EXPECT_TRUE(hud->blankControllers[0]->extantBlanks.empty());
    EXPECT_LT(hud->p_playerCoinLabel->GetAbsolutePosition().y, below);
}

TEST_F(HudTest, BlanksThatCameWhileTheyWereHiddenStandInTheirRow) {
    GameUIBlankController& ofSecond = *hud->blankControllers[1];
    ofSecond.UpdateBlanks(1);
    const float right = ofSecond.extantBlanks[0]->GetAbsolutePosition().x;
    hud->HideCoreUI("a");
    RunFrames(20);
    ofSecond.UpdateBlanks(3);
    hud->ShowCoreUI("a");
    RunFrames(20);
    const std::vector<Ref<qvSprite>>& row = ofSecond.extantBlanks;
    // The row fills from the right: of three blanks, index 2 stands where the single one stood,
    // and index 0 two steps of width plus 3 to its left. Those added off the screen must end up on
    // the same grid.
    for (size_t i = 0; i < row.size(); ++i)
        EXPECT_EQ(row[i]->GetAbsolutePosition().x, right - static_cast<float>(2 - i) * (row[0]->Width() + 3));
}

TEST_F(HudTest, ShotsAreSpentAndComeBackWithTheReload) {
    Gun* gun = player->CurrentGun();
    const GameUIAmmoController& shown = *hud->ammoControllers[0];
    const float full = shown.DefaultAmmoFGSprite()->Height();
    // Half a clip must give half the height. The comparison is exact, so it relies on a capacity
    // that halves without a remainder.
    gun->SetClipShotsRemaining(gun->ClipCapacity() / 2);
    RunFrames();
    EXPECT_EQ(shown.CurrentAmmoLeftCount->Text(), std::to_string(gun->ClipCapacity() / 2));
    EXPECT_EQ(shown.DefaultAmmoFGSprite()->Height(), full / 2);

    ASSERT_TRUE(gun->Reload());
    const GameUIReloadBarController& bar = *hud->p_playerReloadBar;
    RunFrames();
    EXPECT_TRUE(bar.progressSlider->IsVisible());
    while (gun->IsReloading()) RunFrames();
    EXPECT_FALSE(bar.progressSlider->IsVisible());
    RunFrames(30);
    EXPECT_EQ(shown.DefaultAmmoFGSprite()->Height(), full);
}

// Both edges of the window are probed from either side: 63 and 68 miss, 64 and 67 hit.
TEST_F(HudTest, APressInTheWindowEndsTheReload) {
    GameUIReloadBarController& bar = *hud->p_playerReloadBar;
    struct {
        float value;
        bool helps;
    } const cases[] = {{63, false}, {64, true}, {67, true}, {68, false}};
    for (const auto& at : cases) {
        // The grace period holds from the start until the slider moves, so setting a value ends it
        // and the attempt counts. A hit ends the reload; a miss leaves the bar running, hence the
        // cancel before the next case.
        hud->StartPlayerReloadBar(player, {}, 1);
        EXPECT_TRUE(bar.IsActiveReloadGracePeriod());
        bar.progressSlider->SetValue(at.value);
        EXPECT_FALSE(bar.IsActiveReloadGracePeriod());
        EXPECT_EQ(bar.AttemptActiveReload(), at.helps) << at.value;
        EXPECT_EQ(bar.ReloadIsActive(), !at.helps);
        bar.CancelReload();
        RunFrames(2);
    }
}

TEST_F(HudTest, OneSeesHowFarAGunIsChargedAndWhenItWasTooEarly) {
    player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Ram")->GetComponent<Gun>(), true);
    const qvSlider& slider = *hud->p_playerReloadBar->progressSlider;
    struct {
        int frames;
        Color32 whileHeld;
        bool isToldAfterwards;
    } const cases[] = {{10, Color::White(), true}, {40, Color::Green(), false}};
    for (const auto& at : cases) {
        RunFrames(40);
        EXPECT_FALSE(slider.IsVisible());
        // Holding the button charges the gun. After 10 frames it isn't ready: the slider is white
        // and stays for a moment after the release to tell so. After 40 it is green and leaves
        // with the release.
        InputFeed::MouseButton(0, true);
        RunFrames(at.frames);
        EXPECT_TRUE(slider.IsVisible());
        EXPECT_EQ(slider.GetColor(), at.whileHeld);
        InputFeed::MouseButton(0, false);
        RunFrames(3);
        EXPECT_EQ(slider.IsVisible(), at.isToldAfterwards);
    }
}

TEST_F(HudTest, ACancelledReloadDoesNotShortenTheNext) {
    for (int i = 0; i < 2; ++i) {
        hud->p_playerReloadBar->CancelReload();
        hud->StartPlayerReloadBar(player, {}, 1);
        // The first bar, one second long, would end 20 frames into the second pass. The second bar
        // is looked at after 40, so a timer that survived the cancel would have hidden it by then.
        RunFrames(40);
        EXPECT_TRUE(hud->p_playerReloadBar->progressSlider->IsVisible());
    }
}

TEST_F(HudTest, WhoeverSeesAThingCanReadTheWholeTextBesideIt) {
    // The labels hang far out to the left and to the right of the player, and their panels must
    // still lie within the window, give or take less than 5 pixels.
    for (const float aside : {-30, 30}) {
        auto* panel = hud->RegisterDefaultLabel(player->transform(), {aside, 2}, "Waiting")->GetComponent<qvPanel>();
        RunFrames(30);
        const Rect shown = panel->GetScreenRect();
        constexpr float kStep = 5;
        EXPECT_GT(shown.x, -kStep);
        EXPECT_LT(shown.XMax(), static_cast<float>(Display::Width()) + kStep);
        hud->DeregisterDefaultLabel(player->transform());
        RunFrames();
    }
}

TEST_F(HudTest, NoTextBesideAThingCoversAnother) {
    std::vector<qvPanel*> panels;
    for (const float aside : {0.0f, 0.5f, 1.0f})
        panels.push_back(
            hud->RegisterDefaultLabel(player->transform(), {aside, 2}, "Key: 24")->GetComponent<qvPanel>());
    RunFrames(30);
    // Screen rects have y growing downwards, so each later label must end above the top of the one
    // before; one pixel is left for rounding.
    for (size_t i = 1; i < panels.size(); ++i)
        EXPECT_LE(panels[i]->GetScreenRect().YMax(), panels[i - 1]->GetScreenRect().y + 1);
    hud->DeregisterDefaultLabel(player->transform());
    RunFrames();
}

TEST_F(HudTest, LabelsStayHiddenWhileAReasonIsLeft) {
    Ref<GameObject> label = hud->RegisterDefaultLabel(player->transform(), {0, 2}, "12");
    const auto* panel = label->GetComponent<qvPanel>();
    RunFrames(30);
    EXPECT_GT(panel->Width(), 10);
    hud->ToggleAllDefaultLabels(false, "pause");
    hud->ToggleAllDefaultLabels(false, "minimap");
    hud->ToggleAllDefaultLabels(true, "pause");
    EXPECT_FALSE(panel->IsVisible());
    hud->ToggleAllDefaultLabels(true, "minimap");
    EXPECT_TRUE(panel->IsVisible());
    EXPECT_TRUE(hud->TransformHasDefaultLabel(player->transform()));
    hud->DeregisterDefaultLabel(player->transform());
    EXPECT_FALSE(hud->TransformHasDefaultLabel(player->transform()));
    // Deregistering forgets the label at once, but its object goes only with the next frame, and
    // then the Ref turns false.
    RunFrames();
    EXPECT_FALSE(label);
}

TEST_F(HudTest, DamageNumbersFadeAndAreUsedAgain) {
    auto countLabels = [this] { return hud->gameObject()->GetComponentsInChildren<qvLabel>(true).size(); };
    const size_t before = countLabels();
    hud->DoDamageNumber(player->transform()->Position(), 1, 12);
    hud->DoDamageNumber(player->transform()->Position(), 1, 7);
    EXPECT_EQ(countLabels(), before + 2);
    // The first two numbers were up at the same time and needed a label each. After 100 frames
    // they have faded, so the third takes over one of their labels and the total stays the same.
    RunFrames(100);
    hud->DoDamageNumber(player->transform()->Position(), 1, 3);
    EXPECT_EQ(countLabels(), before + 2);
}

TEST_F(HudTest, AWordOverThePlayerTellsOfAFullGun) {
    hud->InformNeedsReload(player, {}, 1, "#RELOAD_FULL");
    RunFrames(2);
    qvLabel& label = *hud->p_needsReloadLabel;
    EXPECT_TRUE(label.IsVisible());
    EXPECT_FALSE(label.Text().empty());
    EXPECT_NE(label.Text()[0], '#');
    // Half the size is added to compare middles. The hero is expected near the middle of the
    // screen, and y grows downwards, so minus 80 is above his head.
    Vector2 screen = hud->Manager()->GetScreenSize(), place = label.GetAbsolutePosition() + label.size / 2;
    EXPECT_NEAR(place.x, screen.x / 2, 60);
    EXPECT_NEAR(place.y, screen.y / 2 - 80, 60);
    RunFrames(70);
    EXPECT_FALSE(label.IsVisible());
}

namespace {
// Adds the banner to the HUD fixture. Its initializer reads hud, which is already set because the
// base constructor runs first.
class BannerTest : public HudTest {
protected:
    // All titles that come up in half a minute.
    std::vector<std::string> ShownTitles() {
        std::vector<std::string> titles;
        // A sample is taken before each of the 1800 frames. A title is added only when it differs
        // from the last one, so one that stays up counts once, and so does the same one shown
        // twice in a row.
        for (int i = 0; i < 30 * 60; ++i, RunFrames()) {
            const std::string& title = banner->NameLabel->Text();
            if (banner->Panel()->IsVisible() && (titles.empty() || titles.back() != title)) titles.push_back(title);
        }
        return titles;
    }
    void Announce(const std::string& title) { banner->DoCustomNotification(title, "", nullptr, -1); }

    UINotificationController* banner = hud->notificationController;
};
using Titles = std::vector<std::string>;
}  // namespace

TEST_F(BannerTest, OfManyNotificationsTheNewestIsWorthWaitingFor) {
    // All three are announced before a frame runs. The first is shown, and of those that wait only
    // the last is kept, so "two" never appears. Titles are drawn in capitals.
    for (const char* title : {"one", "two", "three"}) Announce(title);
    EXPECT_EQ(ShownTitles(), (Titles{"ONE", "THREE"}));
    EXPECT_FALSE(banner->Panel()->IsVisible());

    Announce("four");
    RunFrames(60);
    EXPECT_TRUE(banner->Panel()->IsVisible());
    Announce("five");
    Announce("six");
    // Hiding by force drops the waiting ones as well: neither "five" nor "six" may follow.
    banner->ForceHide();
    RunFrames(30);
    EXPECT_FALSE(banner->IsDoingNotification());
    EXPECT_FALSE(banner->Panel()->IsVisible());
}

TEST_F(BannerTest, WaitsForTheEndOfAFightAndOfAScene) {
    Announce("one");
    RunFrames(60);
    EXPECT_TRUE(banner->Panel()->IsVisible());
    AIActor* enemy = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), player->CenterPosition() + Vector2(4, 0),
                                    player->CurrentRoom());
    enemy->behaviorSpeculator()->SetEnabled(false);
    RunFrames(30);
    Announce("two");
    EXPECT_TRUE(ShownTitles().empty());
    enemy->EraseFromExistence(true);
    EXPECT_EQ(ShownTitles(), (Titles{"ONE", "TWO"}));  // there was no time to read the first one

    // The flag is static and would turn later tests into fights too, so it has to be taken back.
    GameManager::PVP_ENABLED = true;
    Announce("three");
    RunFrames(60);
    EXPECT_FALSE(banner->Panel()->IsVisible()) << "two fight each other";
    GameManager::PVP_ENABLED = false;
    hud->HideCoreUI("scene");
    EXPECT_TRUE(ShownTitles().empty());
    hud->ShowCoreUI("scene");
    EXPECT_EQ(ShownTitles(), Titles{"THREE"});

    Announce("four");
    // A notification that was cut short comes back, but the time it was visible adds up. "one" had
    // about 60 frames before the fight and came again; "four" gets about 110 twice, which counts
    // as read.
    for (int scene = 0; scene < 2; ++scene) {
        RunFrames(110);
        EXPECT_TRUE(banner->Panel()->IsVisible()) << scene;
        hud->HideCoreUI("scene");
        RunFrames(30);
        hud->ShowCoreUI("scene");
    }
    EXPECT_TRUE(ShownTitles().empty()) << "read in two parts";
}

TEST_F(BannerTest, WithTouchControlsItLeavesHeartsAndMapInSight) {
    GameObject::Create("Touch")->AddComponent<TouchManager>()->touchCamera =
        GameObject::Create("Touch camera")->AddComponent<Camera>();
    const Vector2 middle = hud->Manager()->GetScreenSize() / 2;
    // The first entry names std::pair so that the type of the list can be deduced; the others are
    // converted to it.
    for (const auto& [heartCount, title] :
         {std::pair(3, "short"), {3, "a title that is longer than most others"}, {12, "short"}, {25, "short"}}) {
        health->SetHealthMaximum(static_cast<float>(heartCount));
        hearts->UpdateHealth(health);
        Announce(title);
        RunFrames(60);
        qvPanel& panel = *banner->Panel();
        const Vector2 start = panel.GetAbsolutePosition(), end = start + panel.size;
        qvSprite& last = *hearts->extantHearts.back();
        const Vector2 heartsEnd = last.GetAbsolutePosition() + last.size;
        // Being past the last heart on one axis is enough: beside a short row or below a long one.
        // The limit that follows, 1.5 times the middle, keeps the right quarter of the screen
        // free.
        EXPECT_TRUE(start.x > heartsEnd.x || start.y > heartsEnd.y) << heartCount << title;
        EXPECT_LE(end.x, middle.x * 1.5f) << heartCount << title;
        EXPECT_LT(end.y, middle.y) << heartCount << title;
        EXPECT_GE(panel.Width(), banner->NameLabel->GetAutosizeWidth()) << title;
        banner->ForceHide();
        RunFrames(30);
    }
}

TEST_F(BannerTest, WhatWaitsLeavesTheShownTextsAsTheyAre) {
    banner->DoCustomNotification("one", std::string(60, 'w'), nullptr, -1);
    RunFrames(60);
    const float scale = banner->DescriptionLabel->TextScale();
    EXPECT_LT(scale, banner->NameLabel->TextScale());  // or it wouldn't fit
    // This one has no description, so fitting it early would change the scale; the text on show
    // must keep the one chosen for its 60 letters.
    Announce("two");
    RunFrames(2);
    EXPECT_EQ(banner->DescriptionLabel->TextScale(), scale);
}

TEST_F(BannerTest, WhatIsNoNewsAnyMoreLeaves) {
    bool isOver = false;
    auto announce = [&](const std::string& title) {
        // Both notifications ask the same local flag through a reference, so it has to outlive
        // them. Turning it once ends the shown one and keeps the waiting one from coming up.
        banner->DoCustomNotification(title, "", nullptr, -1, UINotificationController::NotificationColor::SILVER, true,
                                     false, [&] { return isOver; });
    };
    announce("shown");
    RunFrames(60);
    EXPECT_TRUE(banner->Panel()->IsVisible());
    announce("waiting");
    RunFrames();
    isOver = true;
    RunFrames(30);
    EXPECT_TRUE(ShownTitles().empty());
}

TEST_F(BannerTest, WhatIsKnownIsShownOnceMoreOnlyWithASynergy) {
    constexpr int kWhetstone = 1103, kVessel = 1104;
    auto synergy = New<AdvancedSynergyEntry>();
    synergy->NameKey = "#SPARKSTONE";
    synergy->MandatoryItemIDs = {kWhetstone, kVessel};
    EncounterTrackable* vessel = PickupObjectDatabase::GetById(kVessel)->encounterTrackable();
    banner->DoNotification(vessel, true);
    EXPECT_TRUE(ShownTitles().empty());

    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kWhetstone)->gameObject(), player);
    EXPECT_EQ(ShownTitles().size(), 1u);
    // The synergy is attached to the notification just made, so the two calls belong together,
    // with no frame between them.
    banner->DoNotification(vessel, true);
    banner->AttemptSynergyAttachment(synergy);
    // Four seconds in, the vessel's own title has given way to that of the synergy, so the log
    // that starts after this sees just one title.
    RunFrames(4 * 60);
    EXPECT_EQ(banner->NameLabel->Text(), StringTableManager::GetSynergyString("#SPARKSTONE", 0));
    EXPECT_EQ(ShownTitles().size(), 1u);
}

TEST_F(HudTest, AQuestionHoldsTheFocusUntilItIsAnswered) {
    hud->DoAreYouSure("#AREYOUSURE", false, "#OPTIONS_SAVESLOTB");
    qvPanel* panel = hud->AreYouSurePanel;
    EXPECT_TRUE(panel->IsVisible());
    EXPECT_TRUE(qvGUIManager::PeekModal(panel));
    EXPECT_TRUE(panel->Find<qvButton>("NoButton")->HasFocus());
    EXPECT_NE(panel->Find<qvLabel>("TopLabel")->Text()[0], '#');
    panel->Find<qvButton>("YesButton")->SimulateClick();
    EXPECT_TRUE(hud->HasSelectedAreYouSureOption());
    EXPECT_TRUE(hud->GetAreYouSureOption());
    EXPECT_FALSE(panel->IsVisible());
    // An answer must also give up the modal hold, or the controls behind the panel would stay
    // blocked.
    EXPECT_FALSE(qvGUIManager::GetModalControl());
}

TEST_F(HudTest, KeepingTheModifiersOfARunCostsCredits) {
    constexpr int kPrice = 10;
    GameStatsManager& stats = *GameStatsManager::Instance();
    // 25 pays 10 and leaves 15. 4 is too little: yes is disabled, no has the focus and the 4 stay.
    for (int held : {25, 4}) {
        stats.SetStat(TrackedStats::META_CURRENCY, static_cast<float>(held));
        hud->CheckKeepModifiersQuickRestart(kPrice);
        EXPECT_TRUE(hud->KeepMetasIsVisible);
        qvControl* panel = qvGUIManager::GetModalControl();
        auto *yes = panel->Find<qvButton>("YesButton"), *no = panel->Find<qvButton>("NoButton");
        const bool canPay = held >= kPrice;
        EXPECT_EQ(yes->IsEnabled(), canPay);
        EXPECT_TRUE((canPay ? yes : no)->HasFocus());
        // The later clicks reach a question that is already answered; if the second yes counted,
        // 25 would drop to 5.
        for (qvButton* button : {canPay ? yes : no, no, yes}) button->SimulateClick();  // the first one counts
        EXPECT_EQ(hud->GetAreYouSureOption(), canPay);
        EXPECT_EQ(stats.GetPlayerStatValue(TrackedStats::META_CURRENCY), canPay ? held - kPrice : held);
        EXPECT_FALSE(hud->KeepMetasIsVisible);
        EXPECT_FALSE(qvGUIManager::GetModalControl());
        RunFrames(3);
    }
}

TEST_F(HudTest, QuestionsGrowForFingers) {
    Screen::SetDotsPerInch(326);
    InputFeed::TouchDown(0, {10, 10});
    RunFrames(3);
    InputFeed::TouchUp(0);
    for (const bool isOfRestart : {false, true}) {
        isOfRestart ? hud->CheckKeepModifiersQuickRestart(1) : hud->DoAreYouSure("#AREYOUSURE");
        qvControl* question = qvGUIManager::GetModalControl();
        EXPECT_GT(question->transform()->LocalScale().x, 1.1f) << isOfRestart;
        question->Find<qvButton>("NoButton")->SimulateClick();
    }
    // The density isn't part of the fixture and could enlarge the questions in later tests.
    Screen::SetDotsPerInch(0);
}

TEST_F(HudTest, AnswersAreChosenOneAfterTheOther) {
    int answer = -1;
    auto module = New<TalkModule>();
    module->responses = {{.response = "#HUNT_COMPLETE_HEADER"}};
    ASSERT_TRUE(hud->DisplayPlayerConversationOptions(player, module, "", "No"));
    EXPECT_FALSE(hud->DisplayPlayerConversationOptions(player, {"Late"}));
    RunFrames(5);
    EXPECT_FALSE(hud->GetPlayerConversationResponse(answer));
    EXPECT_FALSE(hud->ammoControllers[0]->GunBoxSprite->IsVisible());
    // Moving to a response and confirming it are two steps. The answer started at -1, which is no
    // index, so the 1 read below must come from here.
    hud->SetConversationResponse(1);
    hud->SelectConversationResponse();
    RunFrames(5);
    EXPECT_TRUE(hud->GetPlayerConversationResponse(answer));
    EXPECT_EQ(answer, 1);
    EXPECT_FALSE(hud->DisplayingConversationBar());
    EXPECT_TRUE(hud->ammoControllers[0]->GunBoxSprite->IsVisible());
    EXPECT_TRUE(hud->ammoControllers[0]->gunSprites[0]->gameObject()->IsActive());
}

TEST_F(HudTest, ThePauseMenuOpensAndTheGameGoesOn) {
    GameManager* manager = GameManager::Instance();
    hud->TemporarilyShowItemName(true);
    RunFrames(2);
    EXPECT_TRUE(hud->itemNameLabels[0]->IsVisible());
    manager->Pause();
    RunFrames(30);
    EXPECT_FALSE(hud->itemNameLabels[0]->IsVisible());
    EXPECT_TRUE(hud->IsPausePanelOpened());
    EXPECT_FALSE(hud->IsCoreUIVisible());
    // The click ends the pause at once, but the panel and the core UI need some frames to change
    // places.
    hud->PauseMenuPanel->Find<qvButton>("Return")->SimulateClick();
    EXPECT_FALSE(manager->IsPaused());
    RunFrames(30);
    EXPECT_FALSE(hud->IsPausePanelOpened());
    EXPECT_TRUE(hud->IsCoreUIVisible());
    EXPECT_FALSE(qvGUIManager::GetModalControl());
}

namespace {
class GunventoryTest : public HudTest {
protected:
    // Four guns join the one the hero starts with, so the tests count on five slots, 0 to 4.
    // Receiving guns may change what he holds, so slot 0 is chosen again, and 30 frames let the
    // cards come to rest.
    GunventoryTest() {
        for (int id : {1001, 1002, 1003, 1004})
            LootEngine::TryGiveGunToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), player, true);
        player->ChangeToGunSlot(0);
        RunFrames(30);
    }
    Gun* GunInSlot(int slot) const { return player->inventory->AllGuns()[slot]; }
    static Vector2 MiddleOf(qvControl* control) {
        Vector2 middle = control->GetScreenRect().Center();
        // Rects count y from the top and touches from the bottom: in a window 720 high, a middle
        // at y 100 is touched at 620.
        return {middle.x, static_cast<float>(Display::Height()) - middle.y};
    }
    // The finger stays down for two frames so that the press is seen before the release, and three
    // more let the game react.
    static void Tap(Vector2 place) {
        InputFeed::TouchDown(0, place);
        RunFrames(2);
        InputFeed::TouchUp(0);
        RunFrames(3);
    }
    size_t CountUnfolded() const {
        // Indexes are tried in turn until one gives null, so folded guns count as 0.
        size_t count = 0;
        while (hud->GetSpriteForUnfoldedGun(0, static_cast<int>(count))) ++count;
        return count;
    }
};
}  // namespace

TEST_F(GunventoryTest, ACardFliesAtEachChangeButNotWhileAnotherOneFlies) {
    const GameUIAmmoController& card = *hud->ammoControllers[0];
    EXPECT_EQ(card.AdditionalGunBoxSprites.size(), 3u);
    for (int change : {1, -1}) {
        player->ChangeGun(change);
        RunFrames(2);
        EXPECT_TRUE(card.IsFlipping());
        // This change comes during the flight and starts no other, so the card is at rest twelve
        // frames after the first one. Its picture must still be of the gun now in hand, slot 2 in
        // both passes: 0 + 1 + 1, then 2 - 1 + 1.
        player->ChangeGun(1);
        RunFrames(10);
        EXPECT_FALSE(card.IsFlipping());
        EXPECT_EQ(card.gunSprites[0]->Collection(), player->CurrentGun()->sprite()->Collection());
    }
}

TEST_F(GunventoryTest, AnEmptyGunIsCrossedOut) {
    const GameUIAmmoController& card = *hud->ammoControllers[0];
    auto isCrossedOut = [&] {
        return std::ranges::any_of(card.gameObject()->GetComponentsInChildren<spkBaseSprite>(),
                                   [](const auto& sprite) { return sprite->Name().starts_with("NoAmmoIcon"); });
    };
    player->ChangeGun(1);
    RunFrames(20);
    // Empty first and then 9, so the cross has to go again and the outline has to return.
    for (int ammo : {0, 9}) {
        player->CurrentGun()->ammo = ammo;
        RunFrames(2);
        EXPECT_EQ(isCrossedOut(), ammo == 0);
        EXPECT_EQ(SpriteOutlineManager::GetOutlineSprites(card.gunSprites[0])[0]->renderer()->IsEnabled(), ammo > 0);
        EXPECT_FALSE(card.gunSprites[1]->renderer()->IsEnabled());
    }
}

TEST_F(GunventoryTest, AnEmptyGunLeavesTheSecondOneAsItIs) {
    const GameUIAmmoController& card = *hud->ammoControllers[0];
    player->inventory->SetDualWielding(true, "test");
    player->ChangeGun(1);
    player->CurrentGun()->ammo = 0;
    RunFrames(20);
    ASSERT_TRUE(card.gunSprites[1]->renderer()->IsEnabled());
    // Only the first gun is empty, so its outline goes while that of the second stays.
    for (const int i : {0, 1})
        EXPECT_EQ(SpriteOutlineManager::GetOutlineSprites(card.gunSprites[i])[0]->renderer()->IsEnabled(), i == 1);
}

// Also while they fly.
TEST_F(GunventoryTest, PicturesFadeWithTheirCards) {
    const GameUIAmmoController& card = *hud->ammoControllers[0];
    player->ChangeGun(1);
    for (int i = 0; i < 20; ++i) {
        card.GetComponent<qvPanel>()->SetOpacity(0.3f);
        RunFrames();
        // Outlines are switched off instead of fading, while the pictures take on the opacity of
        // the panel: 0.3 keeps them under 0.5.
        for (const spkBaseSprite* picture : card.gameObject()->GetComponentsInChildren<spkBaseSprite>())
            if (picture->IsOutlineSprite)
                EXPECT_FALSE(picture->renderer()->IsEnabled()) << i;
            else
                EXPECT_LT(picture->color().a, 0.5f) << i;
    }
}

TEST_F(GunventoryTest, UnfoldedGunsFollowTheOneInTheHandsAndFoldAgain) {
    player->ChangeToGunSlot(1);
    RunFrames(20);
    const float depth = hud->ammoControllers[0]->GunBoxSprite->GetCenter().z;
    hud->UnfoldGunventory();
    RunFrames(6);
    ASSERT_EQ(CountUnfolded(), 5u);
    // The fan starts with the gun in hand and wraps around: from slot 1 it shows 1, 2, 3, 4 and 0.
    for (int i = 0; i < 5; ++i) {
        spkBaseSprite* picture = hud->GetSpriteForUnfoldedGun(0, i);
        EXPECT_EQ(picture->Collection(), GunInSlot((1 + i) % 5)->sprite()->Collection());
        EXPECT_NEAR(picture->transform()->Position().z, depth, 0.01f);
    }
    hud->RefoldGunventory();  // before they are all out
    RunFrames(14);
    EXPECT_EQ(CountUnfolded(), 0u);
    EXPECT_TRUE(hud->ammoControllers[0]->GunBoxSprite->IsVisible());
}

TEST_F(GunventoryTest, TheNameOfTheNextGunIsOnTheScreen) {
    // The tap switches to touch controls for the rest of the test, so the pass without fingers
    // comes first.
    for (bool usesFingers : {false, true}) {
        if (usesFingers) Tap({1, 1});  // the box goes to its place near the thumbs
        player->ChangeGun(1);
        hud->TemporarilyShowGunName(true);
        RunFrames(20);
        qvLabel* name = hud->gunNameLabels[0];
        EXPECT_TRUE(name->IsVisible());
        const Rect place = name->GetScreenRect();
        EXPECT_GE(place.y, 0) << usesFingers;
        EXPECT_LE(place.YMax(), Display::Height()) << usesFingers;
    }
}

TEST_F(GunventoryTest, ChoosingAGunSlowsTheGameUntilItEnds) {
    // Slot 0 is in hand, so a step to the left wraps around to slot 4 and one to the right comes
    // back.
    const Gun *first = player->CurrentGun(), *last = GunInSlot(4);
    Tap({1, 1});  // with the first finger the boxes go to another place
    hud->TriggerRedorEduzGunSelect(player);
    RunFrames(20);
    EXPECT_TRUE(hud->m_redorEduzGunSelectActive);
    EXPECT_LT(Time::TimeScale(), 0.1f);
    EXPECT_TRUE(player->IsInputOverridden());
    const GameUIAmmoController& display = *hud->GetWeaponPanelController();
    Tap(MiddleOf(display.BtnLeftArrow));
    EXPECT_EQ(player->CurrentGun(), last);
    Tap(MiddleOf(display.BtnRightArrow));
    EXPECT_EQ(player->CurrentGun(), first);

    // At once a new one, as after a gun was dropped.
    hud->m_redorEduzGunSelectActive = false;
    player->ForceRedorEduzMenu = true;
    // The old choice is ended by its flag and a new one asked for before a frame runs, so one
    // closes while the other opens. Five unfolded guns show that the old one neither folded the
    // new cards nor left its own behind.
    hud->TriggerRedorEduzGunSelect(player);
    RunFrames(40);
    player->ForceRedorEduzMenu = false;
    EXPECT_TRUE(hud->m_redorEduzGunSelectActive);
    EXPECT_EQ(CountUnfolded(), 5u);
    // A tap on neither arrow nor card ends the choice, which must give back both the speed of time
    // and the player's input.
    Tap(MiddleOf(hud->p_playerCoinLabel));
    RunFrames(30);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(player->IsInputOverridden());
    EXPECT_EQ(CountUnfolded(), 0u);
    EXPECT_TRUE(hud->GunventoryFolded);
}

TEST_F(GunventoryTest, ATappedCardGivesItsGunAndEndsTheChoice) {
    Tap({1, 1});
    int slot = 0;
    for (int card : {1, 4, 0}) {  // above the one in hand, beside it, and itself
        // A card's index counts from the gun in hand: card 1 leads from slot 0 to 1, card 4 from 1
        // to 5 % 5 = 0, and card 0 keeps slot 0.
        slot = (slot + card) % 5;
        hud->TriggerRedorEduzGunSelect(player);
        RunFrames(40);
        ASSERT_TRUE(hud->m_redorEduzGunSelectActive);
        Tap(MiddleOf(hud->GetSpriteForUnfoldedGun(0, card)->transform()->Parent()->GetComponent<qvSprite>()));
        EXPECT_EQ(player->CurrentGun(), GunInSlot(slot)) << card;
        EXPECT_FALSE(hud->m_redorEduzGunSelectActive) << card;
        RunFrames(30);
    }
}

TEST_F(GunventoryTest, ATapWhereACardHasFadedAwayOnlyEndsTheChoice) {
    constexpr float kBesideButton = 30;  // for guns, which lies below it
    Tap({1, 1});
    hud->TriggerRedorEduzGunSelect(player);
    RunFrames(40);
    auto* card = hud->GetSpriteForUnfoldedGun(0, 3)->transform()->Parent()->GetComponent<qvSprite>();
    // Touches count y upwards, so this lands 30 pixels above the middle of the card.
    Tap(MiddleOf(card) + Vector2(0, kBesideButton));
    EXPECT_EQ(player->CurrentGun(), GunInSlot(0));
    EXPECT_FALSE(hud->m_redorEduzGunSelectActive);
}
