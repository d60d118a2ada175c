#include "input/InputManagerEx.h"

#include "engine/gfx/Camera.h"
#include "engine/input/TouchStickControl.h"
#include "input/TouchButtonExtend.h"
#include "online/SettingService.h"

CLASS(InputManagerEx, Component, TouchCamera, showSlipMark, LeftStickControl, FireStickControl, fireStickSprite,
      FireBtnControl, fireSprite, RightRollStickControl, RightRollBtnControl, RollSwipeControl, LeftRollStickControl,
      LeftRollBtnControl, BlankBtnControl, FuncBtnControl, ReloadBtnControl, PauseBtn, MapBtn, SwapWeapon, SwapItem,
      ShareItem, useItemAndShareBtn, all_TouchControls);

void InputManagerEx::RefreshJoysticks() {
    for (TouchStickControl* stick : {LeftStickControl.Get(), FireStickControl.Get(), RightRollStickControl.Get()})
        stick->SetDirty();
}

float InputManagerEx::GetBusyTransparent(float alpha) {
    return alpha <= 0.0001f ? 0 : std::clamp(alpha + 0.4f, 0.4f, 1.0f);
}

void InputManagerEx::SetPauseBtnActive(bool active) { PauseBtn->gameObject()->SetActive(active); }
void InputManagerEx::HideInputCamera() { TouchCamera->gameObject()->SetActive(false); }
void InputManagerEx::ShowInputCamera() { TouchCamera->gameObject()->SetActive(true); }

void InputManagerEx::ForceOpenFireStick() {
    FireStickControl->gameObject()->SetActive(false);
    FireStickControl->gameObject()->SetActive(true);
}

void InputManagerEx::ForceOpenFireBtn() {
    FireBtnControl->gameObject()->SetActive(false);
    FireBtnControl->gameObject()->SetActive(true);
}

void InputManagerEx::LeftStickContrlTouchEnded() { LeftStickControl->ForceTouchEnded(); }
void InputManagerEx::PauseBtnTouchEnded() { PauseBtn->ForceTouchEnded(); }
void InputManagerEx::MapBtnTouchEnded() { MapBtn->ForceTouchEnded(); }

static SettingData* Settings() { return SettingService::Instnace()->SettingData(); }
bool InputManagerEx::IsManualFire() { return Settings()->IsManualFire; }
bool InputManagerEx::IsPushAutoAim() { return Settings()->IsPushAutoAim; }
bool InputManagerEx::IsUseRollBtnMode() { return !Settings()->IsManualRoll; }
bool InputManagerEx::IsUseRollSwipeScreenMode() { return Settings()->IsSwipeRoll; }
bool InputManagerEx::IsShootRoll() { return Settings()->IsShotRoll; }
void InputManagerEx::ApplySettingKeyData() { NotBuiltYet(); }
void InputManagerEx::ApplyFireSetting(bool onlySetActive) { NotBuiltYet(); }
void InputManagerEx::ApplyUseItemButtonSetting() { NotBuiltYet(); }
void InputManagerEx::AniHideTouchControl(const std::vector<ButtonTarget>& noHideBtn,
                                         const std::vector<AnalogTarget>& noHideStick, bool isBoss) {
    NotBuiltYet();
}
void InputManagerEx::AniShowTouchControl(bool isBoss) { NotBuiltYet(); }
bool InputManagerEx::PauseBtnIsShow() const { return NotBuiltYet(); }
void InputManagerEx::SetShareItemButtonActive(bool isActive) { NotBuiltYet(); }
void InputManagerEx::ShowSlipMark(Vector2 startPos, Vector2 endPos) { NotBuiltYet(); }
void InputManagerEx::WhenStarted() { NotBuiltYet(); }
void InputManagerEx::EachFrame() { NotBuiltYet(); }
