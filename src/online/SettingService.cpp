/*
 * Makes the default touch controls for both ways to play, picks the set in use, and turns usual
 * places into pixels of the actual screen. Default controls start with both KeyPos values at 0,
 * and PlaceKeys takes this as the sign that it has to place them.
 */
#include "online/SettingService.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "engine/gfx/Display.h"

::SettingData* SettingService::SettingData() const {
    DataCenterComponent* center = GameEntry::DataCenter();
    // Without a data center the set of the default mode is used.
    bool isAdvanced = center && center->GameInputOperationMode == GameInputOperationModeEnum::Advance;
    return isAdvanced ? m_Mode2SettingData : m_Mode1SettingData;
}

Ref<::SettingData> SettingService::GetDefaultSettingData(GameInputOperationModeEnum mode) {
    static constexpr Vector2 kButton(182, 182), kUseItem(135, 135), kBar(200, 120);
    // Positions are offsets from a corner, for a screen of 1920 by 1080. A negative x goes left
    // from the right edge: FireBtn with -250 is at 1670.
    static constexpr struct {
        TouchKeyType type;
        int scaleLevel;
        Vector2 size, position;
    } kKeys[] = {
        {TouchKeyType::LeftJoystick, 3, kButton, {360, 300}},  {TouchKeyType::BlankBtn, 0, kButton, {-500, 560}},
        {TouchKeyType::ReLoadBtn, 0, kButton, {-595, 230}},    {TouchKeyType::FireBtn, 1, kButton, {-250, 220}},
        {TouchKeyType::RightRollBtn, 0, kButton, {-200, 560}}, {TouchKeyType::FuncBtn, 0, kButton, {-595, 230}},
        {TouchKeyType::RollBtn, 0, kButton, {290, 182}},       {TouchKeyType::UseItemBtn, 0, kUseItem, {-350, 700}},
        {TouchKeyType::OldUseItemBtn, 0, kBar, {780, 100}},    {TouchKeyType::OldUseWeapon, 0, kBar, {-780, 100}}};

    auto settings = New<::SettingData>();
    for (const auto& key : kKeys) {
        auto keyData = New<SettingKeyData>();
        keyData->KeyType = key.type;
        keyData->KeyScaleLevel = key.scaleLevel;
        keyData->BaseSize = key.size;
        keyData->DefaultAnchorPosition = key.position;
        settings->SetSettingKeyData(key.type, keyData);
    }
    // The mode changes only these flags; the controls are the same in both.
    settings->IsManualFire = settings->IsManualRoll = mode == GameInputOperationModeEnum::Advance;
    settings->IsPushAutoAim = mode == GameInputOperationModeEnum::Default;
    return settings;
}

void SettingService::PlaceKeys(::SettingData& settings) {
    constexpr Vector2 kReference(1920, 1080);  // for which usual places are given
    const Vector2 screen(Display::Width(), Display::Height());
    // The smaller ratio keeps distances in proportion. At 2400 by 1080 it is 1, and FireBtn comes
    // to 2150, 220. At 1280 by 720 it is two thirds, and LeftJoystick comes to 240, 200.
    const float scale = std::min(screen.x / kReference.x, screen.y / kReference.y);
    // Walks the enum by number, so a new type is only reached if it comes before OldUseWeapon.
    for (int number = 1; number <= static_cast<int>(TouchKeyType::OldUseWeapon); ++number) {
        const auto type = static_cast<TouchKeyType>(number);
        SettingKeyData* key = settings.GetSettingKeyData(type);
        // Leaves alone what has a place already, be it from the player or from an earlier call.
        if (!key || key->KeyPosX != 0 || key->KeyPosY != 0) continue;
        const bool isLeft = type == TouchKeyType::LeftJoystick || type == TouchKeyType::OldUseItemBtn;
        // RollBtn starts from the middle of the left edge: at 1920 by 1080 its y is 540 + 182 =
        // 722.
        const Vector2 corner = type == TouchKeyType::RollBtn ? Vector2(0, screen.y / 2)
                               : isLeft                      ? Vector2()
                                                             : Vector2(screen.x, 0);
        key->SetPosition(corner + key->DefaultAnchorPosition * scale);
    }
}

void SettingService::Init() { NotBuiltYet(); }
void SettingService::InitDefaultSettingData() { NotBuiltYet(); }
void SettingService::ResetAllDefaultSetting() { NotBuiltYet(); }
void SettingService::CheckVersion() { NotBuiltYet(); }
void SettingService::SaveSettingVersion() { NotBuiltYet(); }
void SettingService::Save() { NotBuiltYet(); }
void SettingService::ApplyLanguage(SystemLanguage language) { NotBuiltYet(); }
