/*
 * Places, sizes, shows and hides the touch controls after the player's settings, the screen and
 * the game's state. ApplySettingKeyData lays out everything when the screen's size changes;
 * EachFrame then corrects what depends on the moment, such as the hub, the use of fingers and the
 * face of the function button. The settings are the source for places and sizes, so a temporary
 * layout is undone by placing the controls from them again. Cutscenes only switch the art, through
 * a pair of methods to hide and show it.
 */
#include "input/InputManagerEx.h"

#include "core/GameWindows.h"
#include "core/OrvikCameraUtility.h"
#include "core/shown/Hud.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/input/TouchStickControl.h"
#include "input/AimDevice.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputStickHighLightController.h"
#include "input/OrvikInput.h"
#include "input/SettingKeyData.h"
#include "input/SettingService.h"
#include "input/ShowSlipMark.h"
#include "input/TouchButtonExtend.h"
#include "input/UseItemAndShareBtn.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"

CLASS(InputManagerEx, Component, TouchCamera, showSlipMark, LeftStickControl, FireStickControl, fireStickSprite,
      FireBtnControl, fireSprite, RightRollStickControl, RightRollBtnControl, RollSwipeControl, LeftRollStickControl,
      LeftRollBtnControl, BlankBtnControl, FuncBtnControl, ReloadBtnControl, PauseBtn, MapBtn, SwapWeapon, SwapItem,
      ShareItem, useItemAndShareBtn, all_TouchControls);

static SettingData* Settings() { return SettingService::Instnace()->SettingData(); }
static Vector2 ScreenSize() { return Vector2(Display::Width(), Display::Height()); }

// --- How the player plays ---

bool InputManagerEx::IsManualFire() { return Settings()->IsManualFire; }
bool InputManagerEx::IsPushAutoAim() { return Settings()->IsPushAutoAim; }
bool InputManagerEx::IsUseRollBtnMode() { return !Settings()->IsManualRoll; }
bool InputManagerEx::IsUseRollSwipeScreenMode() { return Settings()->IsSwipeRoll; }
bool InputManagerEx::IsShootRoll() { return Settings()->IsShotRoll; }

static bool IsLeftHanded() {
    // Told by where the move stick lies: its place in the right half of the screen means
    // left-handed, and no key means right-handed.
    const SettingKeyData* move = Settings()->LeftJoystickKeyData();
    return move && SettingService::PlaceOf(*move).x > ScreenSize().x / 2;
}

// The hub's own places would lie in the stick then, or over each other.
static bool HasOwnPlaces() {
    const SettingData& settings = *Settings();
    return IsLeftHanded() || std::ranges::any_of(std::array{settings.RightRollKeyData(), settings.ReloadKeyData()},
                                                 [](const SettingKeyData* key) {
                                                     return key && (key->IsMoved() || key->KeyScaleLevel > 0);
                                                 });
}

// --- Life ---

void InputManagerEx::FollowScreen() {
    constexpr float kNarrow = 1.5f, kUsual = 1.7777778f;
    const Vector2 size = ScreenSize();
    // Called every frame, but goes on only when the size has changed.
    if (std::exchange(m_screenSize, size) == size) return;
    // A screen of 4:3 gives 1.333 / 1.778 = 0.75, while 16:10 is above the limit and stays at 1.
    // It is set before the layout, which multiplies sizes by it.
    screenScale = size.x / size.y <= kNarrow ? size.x / size.y / kUsual : 1;
    ApplySettingKeyData();
}

void InputManagerEx::WhenStarted() {
    FollowScreen();
    // They come with the first finger, when the window may be open already.
    if (UseItemAndShareBtn::Instance()) JoinItemButtons();
}

InputManagerEx* InputManagerEx::UsedBy(const PlayerController& player) {
    // Null for players who aren't at this screen or don't use fingers, so callers must check it.
    const bool isAtScreen = OrvikInput::PlayerAtScreen() == &player;
    return isAtScreen && AimDevice::UsesFingers() ? Instance() : nullptr;
}

void InputManagerEx::EachFrame() {
    if (!GameManager::HasInstance()) return;
    const bool isHub = GameManager::Instance()->IsFoyer(), isUsed = AimDevice::UsesFingers();
    FollowScreen();
    if (std::exchange(m_isUsed, isUsed) != isUsed) GameManager::Instance()->CheckTouch();
    PlacePicture(!isHub && isUsed);
    for (TouchControl* control :
         std::initializer_list<TouchControl*>{ReloadBtnControl, FireStickControl, FireBtnControl, BlankBtnControl})
        control->SetEnabled(!isHub);
    fireStickSprite->gameObject()->SetActive(!isHub);
    // Settings decide whether the button's object is active and the hub whether it is enabled, so
    // its picture needs both.
    fireSprite->gameObject()->SetActive(FireBtnControl->gameObject()->IsActive() && FireBtnControl->IsEnabled());
    ShowReloadOrFunction();
    // The hub's places are set again every frame, so they also survive a new layout from
    // FollowScreen above. On leaving, the flag brings the player's own places back once.
    if (isHub && !HasOwnPlaces())
        PlaceForHub();
    else if (std::exchange(m_needRestore, false))
        PlaceRollAndFunction();
}

// The flag is static and would outlive this object.
void InputManagerEx::WhenDestroyed() { OrvikCameraUtility::IsAboveControls = false; }

void InputManagerEx::PlacePicture(bool isAboveControls) {
    // The exchange changes the flag first, so the two calls below already work with the new
    // picture.
    if (std::exchange(OrvikCameraUtility::IsAboveControls, isAboveControls) == isAboveControls) return;
    ApplyUseItemButtonSetting();
    Hud::PlaceCards();
}

// The two share one place.
void InputManagerEx::ShowReloadOrFunction() {
    const auto* key = InputFunctionInteractKeyController::Instance();
    const bool isIdle = !key || key->CurrentKeyType() == InputFunctionInteractKeyType::Default;
    const bool isSetting = GameWindows::IsOpen(UIWindowId::Setting);
    // Both keep their size with the default face. Another face shrinks the reload button to
    // nothing, and the settings window shrinks the function button instead.
    ReloadBtnControl->transform()->SetLocalScale(Vector3::One() * (isIdle || isSetting ? 1.0f : 0.0f));
    FuncBtnControl->transform()->SetLocalScale(Vector3::One() * (isSetting ? 0.0f : 1.0f));
}

// Nothing is fired there, so that a thumb needs to reach less far.
void InputManagerEx::PlaceForHub() {
    constexpr Vector2 kRoll(-0.13f, 0.3f), kFunction(-0.22f, 0.18f);
    // Only offsets change here, and PlaceRollAndFunction sets them back.
    m_needRestore = true;
    // From the bottom right corner: on 1920 by 1080 this is about 250 pixels to the left and 324
    // up.
    RightRollStickControl->SetOffset(kRoll * ScreenSize());
    RightRollBtnControl->SetOffset(kRoll * ScreenSize());
    FuncBtnControl->SetOffset(kFunction * ScreenSize());
}

// --- Places and sizes ---

namespace {
enum class Corner { BottomRight, BottomLeft, CenterLeft };

// Of a key, from its corner of the screen.
Vector2 OffsetOf(const SettingKeyData& key, Corner corner) {
    const Vector2 screen = ScreenSize();
    const Vector2 place = SettingService::PlaceOf(key);
    // On 1920 by 1080 a place of (1700, 200) becomes (-220, 200) from the bottom right, and (100,
    // 700) becomes (100, 160) from the centre left.
    if (corner == Corner::BottomRight) return {place.x - screen.x, place.y};
    return {place.x, corner == Corner::BottomLeft ? place.y : place.y - std::floor(screen.y / 2)};
}

float SizeOf(const SettingKeyData& key) {
    const auto& scales = SettingKeyData::ScaleList;
    // The level is an index into the list, so a value outside it takes the nearest end.
    const int level = std::clamp(key.KeyScaleLevel, 0, static_cast<int>(scales.size()) - 1);
    return scales[level] * key.BaseSize.x * InputManagerEx::screenScale;
}

void Fade(TouchSprite& sprite, float alpha) {
    auto with = [](Color color, float changed) { return Color(color.r, color.g, color.b, changed); };
    sprite.SetIdleColor(with(sprite.idleColor, alpha));
    // The touched colour is derived from the same alpha, so that both change together.
    sprite.SetBusyColor(with(sprite.busyColor, InputManagerEx::GetBusyTransparent(alpha)));
}

void Place(TouchButtonControl& control, const SettingKeyData* key, Corner corner) {
    // Without a key the control keeps its place, size and colours.
    if (!key) return;
    const float size = SizeOf(*key);
    control.button.SetWordSize({size, size});
    control.SetOffset(OffsetOf(*key, corner));
    Fade(control.button, key->Transparent);
    control.SetDirty();
}

void Place(TouchStickControl& control, const SettingKeyData* key, Corner corner) {
    constexpr float kKnobSize = 0.4f;
    if (!key) return;
    const float size = SizeOf(*key);
    control.ring.SetWordSize({size, size});
    control.knob.SetWordSize(Vector2(size, size) * kKnobSize);
    // A stick at the bottom right lets its knob go by the whole size of the ring, others by half:
    // a size of 10 gives 10 or 5.
    control.knobRange = control.ring.size.x * (corner == Corner::BottomRight ? 1.0f : 0.5f);
    control.SetOffset(OffsetOf(*key, corner));
    Fade(control.ring, key->Transparent);
    Fade(control.knob, key->Transparent);
    if (auto* light = control.GetComponent<InputStickHighLightController>())
        light->SetTransparent(InputManagerEx::GetBusyTransparent(key->Transparent));
    control.SetDirty();
}

// Left-handers have the stick on the right: it waits for their thumb there, and swipes are for the other one.
void PlaceArea(TouchStickControl& stick, bool isOnRight) {
    Rect& area = stick.activeArea;
    // The area is in hundredths of the screen and is mirrored about 50: one from 10 to 40 becomes
    // 60 to 90. One that is already on the wanted side stays, so repeated calls are harmless.
    if ((area.Center().x > 50) != isOnRight) area.x = 100 - area.XMax();
}

// It can't be seen; the HUD's box stands below it.
void PlaceOverBox(TouchButtonControl& control, SettingKeyData* key, Corner corner) {
    if (!key) return;
    // This writes to the settings' own key, not to a copy. With 0, Place makes the idle and the
    // touched colour invisible.
    key->Transparent = 0;
    Place(control, key, corner);
    Hud::PlaceCards();
}
}  // namespace

float InputManagerEx::GetBusyTransparent(float alpha) {
    // An alpha of 0.3 becomes 0.7, and 0.8 becomes 1. Nearly 0 stays 0, so that a hidden control
    // doesn't light up when touched.
    return alpha <= 0.0001f ? 0 : std::clamp(alpha + 0.4f, 0.4f, 1.0f);
}

void InputManagerEx::ApplySettingKeyData() {
    SettingData& settings = *Settings();
    Place(*LeftStickControl, settings.LeftJoystickKeyData(), Corner::BottomLeft);
    PlaceArea(*LeftStickControl, IsLeftHanded());
    // The swipe area takes the half opposite the move stick, or one thumb would start both.
    PlaceArea(*RollSwipeControl, !IsLeftHanded());
    // A fixed stick neither jumps to the thumb nor follows it.
    LeftStickControl->snapToInitialTouch = LeftStickControl->allowDragging = !settings.IsLeftJoystickFixed;
    Place(*BlankBtnControl, settings.BlankKeyData(), Corner::BottomRight);
    Place(*ReloadBtnControl, settings.ReloadKeyData(), Corner::BottomRight);
    ApplyFireSetting();

    Place(*LeftRollBtnControl, settings.LeftRollKeyData(), Corner::CenterLeft);
    Place(*LeftRollStickControl, settings.LeftRollKeyData(), Corner::CenterLeft);
    PlaceRollAndFunction();
    // On the right either the stick or the button is active. The left side follows the same choice
    // but only when it is switched on, and swipes are independent of both.
    RightRollStickControl->gameObject()->SetActive(settings.IsManualRoll);
    RightRollBtnControl->gameObject()->SetActive(!settings.IsManualRoll);
    RollSwipeControl->gameObject()->SetActive(settings.IsSwipeRoll);
    LeftRollBtnControl->gameObject()->SetActive(settings.IsLeftRoll && !settings.IsManualRoll);
    LeftRollStickControl->gameObject()->SetActive(settings.IsLeftRoll && settings.IsManualRoll);

    Log::Message("[设置道具按钮位置]ApplySettingKeyData");
    ApplyUseItemButtonSetting();
    PlaceOverBox(*SwapWeapon, settings.OldUseWeaponData(), Corner::BottomRight);
    PlaceOverBox(*SwapItem, settings.OldUseItemBtnData(), Corner::BottomLeft);
}

void InputManagerEx::PlaceRollAndFunction() {
    const SettingData& settings = *Settings();
    Place(*RightRollBtnControl, settings.RightRollKeyData(), Corner::BottomRight);
    Place(*RightRollStickControl, settings.RightRollKeyData(), Corner::BottomRight);
    // The function button has no key of its own and takes the reload button's place and size.
    Place(*FuncBtnControl, settings.ReloadKeyData(), Corner::BottomRight);
}

void InputManagerEx::ApplyFireSetting(bool onlySetActive) {
    constexpr float kManualDeadZone = 0.05f;
    const SettingData& settings = *Settings();
    // With onlySetActive the places stay, but the dead zone and the choice of control below are
    // still brought up to date.
    if (!onlySetActive) {
        Place(*FireBtnControl, settings.FireKeyData(), Corner::BottomRight);
        Place(*FireStickControl, settings.FireKeyData(), Corner::BottomRight);
    }
    // Either manual fire or aiming by pushing needs a direction, so the stick is active then;
    // otherwise the plain button is. The two are never both active after this.
    const bool usesStick = settings.IsManualFire || settings.IsPushAutoAim;
    FireStickControl->lowerDeadZone = settings.IsManualFire ? kManualDeadZone : 0;
    FireStickControl->gameObject()->SetActive(usesStick);
    FireBtnControl->gameObject()->SetActive(!usesStick);
}

void InputManagerEx::JoinItemButtons() {
    // Set first, because ApplyUseItemButtonSetting returns without it.
    useItemAndShareBtn = UseItemAndShareBtn::Instance();
    ApplyUseItemButtonSetting();
    SetShareItemButtonActive(false);  // until there is something to give
}

void InputManagerEx::ApplyUseItemButtonSetting() {
    const SettingKeyData* key = Settings()->UseItemBtnData();
    if (!key || !useItemAndShareBtn) return;
    // The key's place is in pixels of the whole screen and must be converted to the picture's,
    // which moves with IsAboveControls; that is why PlacePicture calls this too.
    const Vector2 place = OrvikCameraUtility::ConvertScreenToGameViewport(SettingService::PlaceOf(*key));
    useItemAndShareBtn->SetUseItemBtnPos(place.x, place.y);  // its window is as large as the picture
}

void InputManagerEx::RefreshJoysticks() {
    for (TouchStickControl* stick : {LeftStickControl.Get(), FireStickControl.Get(), RightRollStickControl.Get()})
        stick->SetDirty();
}

// --- Showing and hiding ---

static void ShowArt(const TouchControl& control, bool isShown) {
    // Inactive children are included. Only renderers are switched, so which objects are active
    // stays as the settings chose.
    for (SpriteRenderer* sprite : control.gameObject()->GetComponentsInChildren<SpriteRenderer>(true))
        sprite->SetEnabled(isShown);
}

static std::vector<Ref<TouchControl>> HiddenControls() {
    const InputManagerEx* controls = InputManagerEx::Instance();
    // An empty list without an instance lets both cutscene methods still do their work on the
    // windows.
    return controls ? controls->all_TouchControls : std::vector<Ref<TouchControl>>();
}

void InputManagerEx::AniHideTouchControl(const std::vector<ButtonTarget>& noHideBtn,
                                         const std::vector<AnalogTarget>& noHideStick, bool isBoss) {
    for (const TouchControl* control : HiddenControls()) {
        const auto* button = As<TouchButtonControl>(control);
        const auto* stick = As<TouchStickControl>(control);
        // A control stays visible when its target is in the list for its own kind; one that is
        // neither a button nor a stick is hidden.
        const bool isKept = (button && std::ranges::count(noHideBtn, button->target) > 0) ||
                            (stick && std::ranges::count(noHideStick, stick->target) > 0);
        if (!isKept) ShowArt(*control, false);
    }
    if (isBoss) {
        const std::function<void()> skip = [] {
            // Whoever plays the scene finds the wish to skip in this flag; the panel closes at
            // once, so it can be pressed only once.
            isNeedSkip = true;
            GameWindows::Close(UIWindowId::SkipAniPanel);
        };
        GameWindows::Open(UIWindowId::SkipAniPanel, {skip});
    }
    GameWindows::SetGroupsShown(false);
}

void InputManagerEx::AniShowTouchControl(bool isBoss) {
    for (const TouchControl* control : HiddenControls()) ShowArt(*control, true);
    // The panel may be gone already, as skipping closes it.
    if (isBoss && GameWindows::IsOpen(UIWindowId::SkipAniPanel)) GameWindows::Close(UIWindowId::SkipAniPanel);
    GameWindows::SetGroupsShown(true);
}

void InputManagerEx::SetPauseBtnActive(bool active) { PauseBtn->gameObject()->SetActive(active); }

bool InputManagerEx::PauseBtnIsShow() const {
    const auto* sprite = PauseBtn->gameObject()->GetComponentInChildren<SpriteRenderer>();
    // Hiding for a cutscene switches off the sprite but leaves the object active, so both are
    // asked.
    return PauseBtn->gameObject()->IsActive() && sprite && sprite->IsEnabled();
}

void InputManagerEx::SetShareItemButtonActive(bool isActive) {
    // Alone there is nobody to share with, so a request to show it is turned into hiding. The
    // window's button follows the touch control, once it has joined.
    const bool isShown = isActive && GameNetPortal::IsMultiplayerMode();
    ShareItem->gameObject()->SetActive(isShown);
    if (useItemAndShareBtn) useItemAndShareBtn->SetShareBtnShow(isShown);
}

void InputManagerEx::ForceOpenFireStick() {
    // Switching it off first makes the object start anew even if it was active. It ends up active
    // whatever the settings say.
    FireStickControl->gameObject()->SetActive(false);
    FireStickControl->gameObject()->SetActive(true);
}

void InputManagerEx::ForceOpenFireBtn() {
    FireBtnControl->gameObject()->SetActive(false);
    FireBtnControl->gameObject()->SetActive(true);
}

void InputManagerEx::ShowSlipMark(Vector2 startPos, Vector2 endPos) { showSlipMark->StartShowMark(startPos, endPos); }

void InputManagerEx::LeftStickContrlTouchEnded() { LeftStickControl->ForceTouchEnded(); }
void InputManagerEx::PauseBtnTouchEnded() { PauseBtn->ForceTouchEnded(); }
void InputManagerEx::MapBtnTouchEnded() { MapBtn->ForceTouchEnded(); }
