/*
 * Keeps one set of touch controls for each of the two ways to play, the usual set beside each, and
 * the language, and moves them between memory and SettingComponent. Init builds the usual sets
 * first, because later steps copy them. Changes to the controls stay in memory until Save, while a
 * language is stored as soon as it is applied. A control the player has moved remembers the screen
 * it was placed on, so PlaceOf can carry it over to another size; the others get their place from
 * figures meant for 1920 by 1080.
 */
#include "input/SettingService.h"

#include "core/CommonTool.h"
#include "core/SettingComponent.h"
#include "engine/gfx/Display.h"
#include "engine/platform/Screen.h"
#include "engine/platform/SystemInfo.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/SettingDataKey.h"
#include "text/StringTableManager.h"

// What belongs to a way to play.
struct SettingService::Mode {
    GameInputOperationModeEnum mode;
    // The key under which the set lies in the store, as text.
    const char* storedAs;
    // Pointers to members, so that one piece of code serves both ways to play: this->*mode.current
    // is the set in use, this->*mode.usual the one it is copied from.
    Ref<::SettingData> SettingService::* current;
    Ref<::SettingData> SettingService::* usual;
};

const SettingService::Mode* SettingService::FindMode(GameInputOperationModeEnum mode) const {
    // A further way to play needs a row here and a case in SettingData(mode), which chooses
    // without this table.
    static constexpr Mode kModes[] = {
        {GameInputOperationModeEnum::Default, SettingDataKey::SettingMode1SettingData,
         &SettingService::m_Mode1SettingData, &SettingService::m_Mode1DefaultSettingData},
        {GameInputOperationModeEnum::Advance, SettingDataKey::SettingMode2SettingData,
         &SettingService::m_Mode2SettingData, &SettingService::m_Mode2DefaultSettingData}};
    const auto* found = std::ranges::find(kModes, mode, &Mode::mode);
    return found == std::end(kModes) ? nullptr : found;
}

// Without a DataCenterComponent the default way to play counts as the current one.
static GameInputOperationModeEnum CurrentMode() {
    return DataCenterComponent::Instance() ? DataCenterComponent::Instance()->GameInputOperationMode
                                           : GameInputOperationModeEnum::Default;
}

// The order matters: CheckVersion and LoadSettingData both copy the usual sets, which are null
// until InitDefaultSettingData has run.
void SettingService::Init() {
    InitDefaultSettingData();
    CheckVersion();
    InitLanguage();
    InitGameInputMode();
    LoadSettingData(*FindMode(GameInputOperationModeEnum::Default));
    LoadSettingData(*FindMode(GameInputOperationModeEnum::Advance));
}

static void TellMovedKeys(const SettingData& settings);

void SettingService::LoadSettingData(const Mode& mode) {
    const std::string text = SettingComponent::Instance()->GetString(mode.storedAs);
    auto stored = New<::SettingData>();
    // An empty text counts as nothing stored and passes without a warning; only a text that fails
    // to deserialize is reported.
    const bool isRead = !text.empty() && stored->Deserialize(text);
    if (!text.empty() && !isRead) Log::Warning("The stored controls can't be read: the usual ones take their place");
    // Only what was stored can hold places in the older form, so the usual set skips this step.
    if (isRead) TellMovedKeys(*stored);
    // The usual set is copied, not shared, so that it is still there to go back to when the player
    // changes his own. An object that was only partly read is dropped here.
    this->*mode.current = isRead ? stored : (this->*mode.usual)->CopySelf();
}

void SettingService::InitGameInputMode() {
    SettingComponent* store = SettingComponent::Instance();
    // On the first start the default way is stored, so the key exists when it is read back below.
    if (!store->HasKey(SettingDataKey::SettingInputOperationModeKey)) {
        store->SetInt(SettingDataKey::SettingInputOperationModeKey,
                      static_cast<int>(GameInputOperationModeEnum::Default));
        store->Save();
    }
    // The number is cast unchecked. For one that is no way to play, FindMode gives null and
    // SettingData the first set.
    ChangeInputMode(
        static_cast<GameInputOperationModeEnum>(store->GetInt(SettingDataKey::SettingInputOperationModeKey)));
}

// Writes both sets, whichever way to play is current, so a change to the other one is stored too.
void SettingService::Save() {
    SettingComponent* store = SettingComponent::Instance();
    store->SetInt(SettingDataKey::SettingInputOperationModeKey, static_cast<int>(CurrentMode()));
    store->SetString(SettingDataKey::SettingMode1SettingData, m_Mode1SettingData->Serialize());
    store->SetString(SettingDataKey::SettingMode2SettingData, m_Mode2SettingData->Serialize());
    store->Save();
}

// --- The current way to play ---

::SettingData* SettingService::SettingData() const { return SettingData(CurrentMode()); }

::SettingData* SettingService::SettingData(GameInputOperationModeEnum mode) const {
    // Whatever isn't Advance gets the first set, so even an unknown number has settings to work
    // with.
    return mode == GameInputOperationModeEnum::Advance ? m_Mode2SettingData : m_Mode1SettingData;
}

void SettingService::RevertToOriginSetting(GameInputOperationModeEnum mode, const ::SettingData& origin) {
    // Takes a copy, so the caller's origin stays its own. An unknown way to play changes nothing,
    // and nothing is stored until Save.
    if (const Mode* found = FindMode(mode)) this->*found->current = origin.CopySelf();
}

void SettingService::ChangeInputMode(GameInputOperationModeEnum mode) {
    // Both sets are in memory already, so switching is just this number; CurrentMode reads it at
    // each call.
    DataCenterComponent::Instance()->GameInputOperationMode = mode;
}

// --- The usual settings ---

void SettingService::InitDefaultSettingData() {
    m_Mode1DefaultSettingData = GetDefaultSettingData(GameInputOperationModeEnum::Default);
    m_Mode2DefaultSettingData = GetDefaultSettingData(GameInputOperationModeEnum::Advance);
}

// Makes new objects at each call, so callers may keep and change what they get. It needs no
// instance and no Init, which lets the member initializers in the header use it.
Ref<::SettingData> SettingService::GetDefaultSettingData(GameInputOperationModeEnum mode) {
    static constexpr Vector2 kButton(182, 182), kUseItem(135, 135), kBar(200, 120);
    // Places are offsets from the corner that UsualPlaceOf picks, y going upwards; a negative x
    // counts from the right edge. FireBtn at {-250, 220} lies at (1670, 220) on a screen of 1920
    // by 1080.
    static constexpr struct {
        TouchKeyType type;
        int scaleLevel;
        Vector2 size, position;
    } kKeys[] = {
        {TouchKeyType::LeftJoystick, 3, kButton, {360, 300}},  {TouchKeyType::BlankBtn, 0, kButton, {-500, 560}},
        {TouchKeyType::ReLoadBtn, 0, kButton, {-595, 230}},    {TouchKeyType::FireBtn, 1, kButton, {-250, 220}},
        {TouchKeyType::RightRollBtn, 0, kButton, {-200, 560}}, {TouchKeyType::FuncBtn, 0, kButton, {-595, 230}},
        {TouchKeyType::RollBtn, 0, kButton, {290, 182}},       {TouchKeyType::UseItemBtn, 0, kUseItem, {-410, 725}},
        {TouchKeyType::OldUseItemBtn, 0, kBar, {215, 797}},    {TouchKeyType::OldUseWeapon, 0, kBar, {-230, 772}}};

    auto settings = New<::SettingData>();
    for (const auto& key : kKeys) {
        auto keyData = New<SettingKeyData>();
        keyData->KeyType = key.type;
        keyData->KeyScaleLevel = key.scaleLevel;
        keyData->BaseSize = key.size;
        keyData->DefaultAnchorPosition = key.position;
        settings->SetSettingKeyData(key.type, keyData);
    }
    // The two ways to play share all places and differ only in these flags: Advance fires and
    // rolls by hand, Default has IsPushAutoAim instead.
    settings->IsManualFire = settings->IsManualRoll = mode == GameInputOperationModeEnum::Advance;
    settings->IsPushAutoAim = mode == GameInputOperationModeEnum::Default;
    return settings;
}

// On tablets what a fight needs lies on the bars below the picture, and the item's card below the book and the bag.
static std::optional<Vector2> PlaceOnTablet(TouchKeyType type) {
    // Offsets from the same corners as the usual ones. A control that isn't listed returns nothing
    // and keeps its DefaultAnchorPosition.
    switch (type) {
        case TouchKeyType::LeftJoystick: return Vector2(360, 190);
        case TouchKeyType::FireBtn: return Vector2(-180, 165);
        case TouchKeyType::RightRollBtn: return Vector2(-390, 270);
        case TouchKeyType::ReLoadBtn:
        case TouchKeyType::FuncBtn: return Vector2(-430, 95);
        case TouchKeyType::BlankBtn: return Vector2(-620, 185);
        case TouchKeyType::UseItemBtn: return Vector2(-800, 185);
        case TouchKeyType::OldUseItemBtn: return Vector2(125, 700);
        default: return {};
    }
}

static Vector2 ScreenSize() { return Vector2(Display::Width(), Display::Height()); }

static constexpr Vector2 kReference(1920, 1080);  // for which usual places are given

// The smaller ratio wins, so that the whole reference area fits: 2048 by 1536 gives min(1.067,
// 1.422) = 1.067, and 2400 by 1080 gives 1.
static float ScaleOf(Vector2 screen) { return std::min(screen.x / kReference.x, screen.y / kReference.y); }

// Below the picture, as on tablets.
static bool HasBars(Vector2 screen, float scale) {
    constexpr float kBars = 350;
    // Measured in reference units, from 1430 upwards. A screen of 2048 by 1536 is 1440 units high
    // and has bars; 1280 by 800 is 1200 high and has none.
    return screen.y / scale >= kReference.y + kBars;
}

// Where a control usually is, in pixels.
static Vector2 UsualPlaceOf(const SettingKeyData& key, Vector2 screen) {
    const float scale = ScaleOf(screen);
    // These two are measured from the left edge, the others from the right, except RollBtn, which
    // gets its own corner below.
    const bool isLeft = key.KeyType == TouchKeyType::LeftJoystick || key.KeyType == TouchKeyType::OldUseItemBtn;
    Vector2 corner(isLeft ? 0 : screen.x, 0);
    if (key.KeyType == TouchKeyType::RollBtn) corner = {0, screen.y / 2};
    // Both cards hang from the upper edge, as they do for keys.
    if (key.KeyType == TouchKeyType::OldUseWeapon || key.KeyType == TouchKeyType::OldUseItemBtn)
        corner.y = screen.y - kReference.y * scale;
    // The offset is scaled, the corner is in pixels already. On 2048 by 1536 FireBtn takes its
    // tablet place (-180, 165) and ends near (1856, 176).
    return corner +
           (HasBars(screen, scale) ? PlaceOnTablet(key.KeyType) : std::nullopt).value_or(key.DefaultAnchorPosition) *
               scale;
}

// Beside the stick. Where its settings would have it lie the book, the bag and the item's card.
static Vector2 UsualPlaceOfLeftRoll(Vector2 screen) {
    const float scale = ScaleOf(screen);
    // Both places are 166 to the right of the stick and 146 above it, as the stick itself rests at
    // (360, 190) with bars and at (360, 300) without. Whoever moves the stick should move these
    // along.
    return (HasBars(screen, scale) ? Vector2(526, 336) : Vector2(526, 446)) * scale;
}

Vector2 SettingService::PlaceOf(const SettingKeyData& key) {
    const Vector2 screen = ScreenSize();
    // Has to come before the general case, which would answer with the place from the settings.
    if (!key.IsMoved() && key.KeyType == TouchKeyType::RollBtn) return UsualPlaceOfLeftRoll(screen);
    if (!key.IsMoved()) return UsualPlaceOf(key, screen);
    // The place is kept as a part of the screen: x 640 on a width of 1280 becomes 960 on 1920. A
    // moved control therefore needs a Screen that isn't zero; TellMovedKeys fills it in for older
    // settings.
    return {key.KeyPosX / key.Screen.x * screen.x, key.KeyPosY / key.Screen.y * screen.y};
}

// Older settings hold the places of all controls in pixels, those of the window with which the game began as well.
static void TellMovedKeys(const SettingData& settings) {
    constexpr Vector2 kFirstWindow(1280, 720);
    const Resolution full = Screen::CurrentResolution();
    const Vector2 window = ScreenSize(), fullScreen(full.width, full.height);
    std::vector<SettingKeyData*> keys;
    // Goes through the types by number, so OldUseWeapon has to stay the last of the controls.
    // Types the settings don't hold are skipped.
    for (int number = 1; number <= static_cast<int>(TouchKeyType::OldUseWeapon); ++number) {
        SettingKeyData* key = settings.GetSettingKeyData(static_cast<TouchKeyType>(number));
        // A control with a Screen is in the newer form already, so running this at every load
        // leaves it alone.
        if (key && key->IsMoved() && key->Screen == Vector2()) keys.push_back(key);
    }
    // Nothing says which screen the pixels belonged to, so it is inferred for all controls at
    // once: a single place outside the window means they were set on the full screen.
    const bool isInWindow = std::ranges::all_of(
        keys, [&](const SettingKeyData* key) { return key->KeyPosX <= window.x && key->KeyPosY <= window.y; });
    const Vector2 screen = isInWindow ? window : fullScreen;
    for (SettingKeyData* key : keys) {
        const Vector2 place(key->KeyPosX, key->KeyPosY);
        const bool isUsual = std::ranges::any_of(std::array{kFirstWindow, window, fullScreen}, [&](Vector2 size) {
            // Two pixels of tolerance allow for rounding. In the first window FireBtn usually lies
            // at (1113.3, 146.7), so a stored (1113, 147) counts as not moved.
            return Vector2::Distance(place, UsualPlaceOf(*key, size)) < 2;
        });
        // A usual place is cleared instead of being kept as the player's choice. Any other is
        // clamped to the screen, so that the part PlaceOf works out lies between 0 and 1.
        if (isUsual)
            key->SetPosition({}, {});
        else
            key->SetPosition({std::clamp(place.x, 0.0f, screen.x), std::clamp(place.y, 0.0f, screen.y)}, screen);
    }
}

void SettingService::ResetDefaultSetting() {
    Log::Message("按键还原默认设置并保存！");
    // Takes only the keys from the defaults; the flags for firing, rolling and aiming stay as the
    // player set them.
    if (const Mode* mode = FindMode(CurrentMode()))
        (this->*mode->current)->TakeKeysOf(*GetDefaultSettingData(mode->mode));
    Save();
}

void SettingService::ResetModeSetting(GameInputOperationModeEnum mode) {
    Log::Message("操作模式还原默认设置并保存！");
    // The counterpart to ResetDefaultSetting: only the flags go back and moved controls stay where
    // they are. The way to play is the given one, which needn't be the current one.
    if (const Mode* found = FindMode(mode)) (this->*found->current)->TakeFlagsOf(*GetDefaultSettingData(mode));
    Save();
}

// Needs InitDefaultSettingData to have run. Pointers that SettingData gave out earlier don't lead
// to the new sets.
void SettingService::ResetAllDefaultSetting() {
    m_Mode1SettingData = m_Mode1DefaultSettingData->CopySelf();
    m_Mode2SettingData = m_Mode2DefaultSettingData->CopySelf();
}

void SettingService::CheckVersion() {
    if (SettingComponent::Instance()->GetInt(SettingDataKey::SettingVersionKey) < SettingVersion)
        ResetAllDefaultSetting();
}

// A step of its own, since CheckVersion reads the number but never writes it.
void SettingService::SaveSettingVersion() {
    SettingComponent::Instance()->SetInt(SettingDataKey::SettingVersionKey, SettingVersion);
    SettingComponent::Instance()->Save();
}

// --- The language ---

// What the player has chosen, else that of the phone, if the game speaks it.
void SettingService::InitLanguage() {
    const SettingComponent* store = SettingComponent::Instance();
    if (store->HasKey(SettingDataKey::SettingCurrentLanguageKey))
        return ApplyLanguage(static_cast<SystemLanguage>(store->GetInt(SettingDataKey::SettingCurrentLanguageKey)));
    // ApplyLanguage stores the result, so the phone's language is asked only once; from the next
    // start on it counts as chosen.
    const SystemLanguage language = SystemInfo::Language();
    ApplyLanguage(CommonTool::GetCurrentLanguageIsChinese(language) ? language : SystemLanguage::English);
}

static StringTableManagerTombrelSupportedLanguages TextsOf(SystemLanguage language) {
    using Languages = StringTableManagerTombrelSupportedLanguages;
    // There are two sets of texts to choose from here, so every language that isn't Chinese gets
    // the English one.
    return CommonTool::GetCurrentLanguageIsChinese(language) ? Languages::CHINESE : Languages::ENGLISH;
}

void SettingService::ApplyLanguage(SystemLanguage language) {
    // Set first, because ApplyLanguageToOptions at the end reads it.
    m_CurrentLanguage = language;
    SettingComponent::Instance()->SetInt(SettingDataKey::SettingCurrentLanguageKey, static_cast<int>(language));
    SettingComponent::Instance()->Save();
    Log::Message("设置当前语言为：{0}", ToText(language));
    StringTableManager::SetCurrentLanguage(TextsOf(language));
    ApplyLanguageToOptions();
}

void SettingService::ApplyLanguageToOptions() const {
    if (SettingComponent::Instance())
        GameManager::Options()->SetCurrentLanguage(TextsOf(m_CurrentLanguage));
    else if (!SystemInfo::languageCode.empty())
        GameManager::Options()->SetCurrentLanguage(TextsOf(SystemInfo::Language()));
}
