/*
 * Takes the settings through saving, loading, resetting and the window in which they are changed.
 * Each input mode has settings of its own, and the service hands out live objects, so a change
 * through the pointer counts at once but is lost at the next Init unless it was saved. Copies made
 * with CopySelf serve for comparison. Init stands for a new start of the program, since it reads
 * the store again.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/SettingComponent.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Display.h"
#include "engine/platform/SystemInfo.h"
#include "engine/widgets/Button.h"
#include "input/SettingService.h"
#include "online/UIGameInputModeSelectItem.h"
#include "run/GameManager.h"
#include "run/SettingDataKey.h"

namespace {
using Mode = GameInputOperationModeEnum;

// The shell, as after a start of the program.
class SettingServiceTest : public testing::Test {
protected:
    SettingServiceTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
    }

    static SettingService& Service() { return *SettingService::Instnace(); }
    static SettingComponent& Store() { return *GameEntry::Setting(); }
    template <class T>
    static T* Find(UIWindowId window, std::string_view path) {
        return GameEntry::UI()->GetUIWindow(window)->transform()->Find(path)->gameObject()->GetComponent<T>();
    }
};
}  // namespace

TEST_F(SettingServiceTest, SettingsOutlastTheProgram) {
    Service().ChangeInputMode(Mode::Advance);
    SettingData* settings = Service().SettingData();
    EXPECT_TRUE(settings->IsManualFire);
    settings->IsSwipeRoll = true;
    settings->FireKeyData()->SetPosition({12.5f, 700}, {1280, 720});
    settings->FireKeyData()->KeyScaleLevel = 5;
    // A copy is needed because the live settings are changed again below.
    const Ref<SettingData> saved = settings->CopySelf();
    Service().Save();
    // CheckVersion resets settings that are stored under an older version, so the version is
    // written along with them.
    Service().SaveSettingVersion();
    Service().ApplyLanguage(SystemLanguage::ChineseTraditional);

    // Neither this change nor the switch of mode is saved, so Init must undo both.
    settings->IsSwipeRoll = false;
    Service().ChangeInputMode(Mode::Default);
    EXPECT_FALSE(Service().SettingData()->Equals(saved));
    Service().Init();
    EXPECT_TRUE(Service().SettingData()->Equals(saved));
    EXPECT_EQ(Service().CurrentLanguage(), SystemLanguage::ChineseTraditional);
}

TEST_F(SettingServiceTest, OldAndBrokenSettingsGiveWay) {
    const std::string whole = SettingService::GetDefaultSettingData(Mode::Advance)->Serialize();
    // Cuts the text at its last #, once for each flag to be left out.
    auto withoutFlags = [&](int count) {
        std::string text = whole;
        while (count-- > 0) text.resize(text.rfind('#'));
        return text;
    };
    // Up to three missing flags at the end are accepted, a fourth isn't. The x shows that text
    // before the data spoils it, too.
    const struct {
        std::string text;
        bool isRead;
    } kCases[] = {
        {whole, true}, {withoutFlags(3), true}, {withoutFlags(4), false}, {"{}#{}", false}, {"x" + whole, false}};
    for (const auto& [text, isRead] : kCases) EXPECT_EQ(New<SettingData>()->Deserialize(text), isRead) << text;

    Store().SetInt(SettingDataKey::SettingInputOperationModeKey, 1);
    // Unreadable text for the stored mode leads back to the default mode with its default
    // settings.
    Store().SetString(SettingDataKey::SettingMode1SettingData, "{}#{}");
    Service().Init();
    EXPECT_TRUE(Service().SettingData()->Equals(SettingService::GetDefaultSettingData(Mode::Default)));

    // CheckVersion resets what is stored under 64 and keeps what is stored under 65.
    for (int version : {64, 65}) {
        Service().SettingData()->IsLeftRoll = true;
        Store().SetInt(SettingDataKey::SettingVersionKey, version);
        Service().CheckVersion();
        EXPECT_EQ(Service().SettingData()->IsLeftRoll, version == 65);
    }
}

TEST_F(SettingServiceTest, ControlsKeepTheirPartOfTheScreen) {
    // Asks for a place on another screen size, then returns to 1280 by 720, the size that the rest
    // of the test counts on.
    auto placeOn = [](const SettingKeyData* key, int width, int height) {
        Display::Resize(width, height);
        const Vector2 place = SettingService::PlaceOf(*key);
        Display::Resize(1280, 720);
        return place;
    };
    SettingData* settings = Service().SettingData();
    const SettingKeyData *fire = settings->FireKeyData(), *roll = settings->RightRollKeyData();
    // Half the width and a quarter of the height, which stays true on the larger screen: 960 of
    // 1920, 270 of 1080.
    settings->FireKeyData()->SetPosition({640, 180}, {1280, 720});
    EXPECT_EQ(placeOn(fire, 1920, 1080), Vector2(960, 270));
    EXPECT_EQ(placeOn(roll, 1920, 1080), Vector2(1720, 560)) << "near its corner, as nobody has moved it";
    // Still 200 from the right edge, as 1920 - 1720 was.
    EXPECT_EQ(placeOn(roll, 2400, 1080), Vector2(2200, 560));

    // Older settings hold all places in pixels, also those that nobody has chosen.
    const Vector2 usual = SettingService::PlaceOf(*roll);
    // Without a screen size the numbers are pixels of the current display. After loading, a place
    // equal to the usual one counts as not moved, while 320, 360 becomes a quarter and a half: 640
    // of 2560, 720 of 1440.
    settings->RightRollKeyData()->SetPosition(usual, {});
    settings->FireKeyData()->SetPosition({320, 360}, {});
    Service().Save();
    Service().SaveSettingVersion();
    Service().Init();
    settings = Service().SettingData();
    EXPECT_FALSE(settings->RightRollKeyData()->IsMoved());
    EXPECT_EQ(placeOn(settings->FireKeyData(), 2560, 1440), Vector2(640, 720));
}

TEST_F(SettingServiceTest, ResetsLeaveTheOtherHalf) {
    SettingData* settings = Service().SettingData();
    settings->IsLeftRoll = true;
    settings->FireKeyData()->KeyScaleLevel = 7;
    // Puts back the controls' sizes but not the ways to play; ResetModeSetting does the reverse.
    // Both alter the object in place, so the pointer stays good.
    Service().ResetDefaultSetting();
    EXPECT_TRUE(settings->IsLeftRoll);
    EXPECT_EQ(settings->FireKeyData()->KeyScaleLevel, 1);
    settings->FireKeyData()->KeyScaleLevel = 7;
    Service().ResetModeSetting(Mode::Default);
    EXPECT_FALSE(settings->IsLeftRoll);
    EXPECT_EQ(settings->FireKeyData()->KeyScaleLevel, 7);
}

TEST_F(SettingServiceTest, WhoGoesBackIsAskedAboutChanges) {
    UIComponent* ui = GameEntry::UI();
    auto open = [&] {
        ui->OpenWindow(UIWindowId::GameInputModeSelect);
        RunFrames();
    };
    open();
    auto* back = Find<Button>(UIWindowId::GameInputModeSelect, "Panel/Back");
    auto* aiming = Find<UIGameInputModeOptionItem>(UIWindowId::GameInputModeSelect, "Panel/Aiming");
    back->Click();
    EXPECT_FALSE(ui->IsUIWindowOpened(UIWindowId::GameInputModeSelect));

    const Ref<SettingData> advanced = Service().SettingData(Mode::Advance)->CopySelf();
    // Gives both modes the same settings, so that switching between them is no change worth a
    // question. The copy taken before restores them afterwards.
    Service().RevertToOriginSetting(Mode::Advance, *Service().SettingData(Mode::Default));
    open();
    Service().ChangeInputMode(Mode::Advance);
    back->Click();
    EXPECT_FALSE(ui->IsUIWindowOpened(UIWindowId::GameInputModeSelect)) << "He plays by the same settings";
    Service().RevertToOriginSetting(Mode::Advance, *advanced);
    Service().ChangeInputMode(Mode::Default);

    open();
    Service().ChangeInputMode(Mode::Advance);
    // Changes the mode that is left again, to show that both modes are taken back and not just the
    // current one.
    Service().SettingData()->IsSwipeRoll = true;  // he looks at both ways to play
    Service().ChangeInputMode(Mode::Default);
    aiming->Flip();
    const SettingData* settings = Service().SettingData();
    EXPECT_TRUE(settings->IsManualFire && !settings->IsPushAutoAim);  // one excludes the other
    back->Click();
    ASSERT_TRUE(ui->IsUIWindowOpened(UIWindowId::CommonConfirm));
    RunFrames();
    // To confirm here means to leave without the changes.
    Find<Button>(UIWindowId::CommonConfirm, "Panel/Buttons/Confirm")->Click();
    EXPECT_FALSE(ui->IsUIWindowOpened(UIWindowId::GameInputModeSelect));
    EXPECT_FALSE(Service().SettingData()->IsManualFire);
    EXPECT_TRUE(Service().SettingData()->IsPushAutoAim);
    EXPECT_FALSE(Service().SettingData(Mode::Advance)->IsSwipeRoll);
}

// The book's button for pads closes the window, too, and a fight that the partner begins.
TEST_F(SettingServiceTest, WhatHoldsOnceTheWindowHasClosedOutlastsTheProgram) {
    UIComponent* ui = GameEntry::UI();
    ui->OpenWindow(UIWindowId::GameInputModeSelect);
    RunFrames();
    Service().SettingData()->IsSwipeRoll = true;
    ui->CloseWindow(UIWindowId::GameInputModeSelect);
    // Closing without the back button keeps the change, and the Init below finds it stored
    // already.
    EXPECT_TRUE(Service().SettingData()->IsSwipeRoll);
    Service().Init();
    EXPECT_TRUE(Service().SettingData()->IsSwipeRoll);
}
