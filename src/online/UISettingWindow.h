#pragma once
#include "app/UILevelWindowBase.h"
#include "input/GameInputOperationModeEnum.h"
#include "input/TouchKeyType.h"

class Button;
class Label;
class LayoutRect;
class SettingData;
class Slider;
class UISettingDragObject;
struct SettingKeyData;

// Where players move, size and fade the controls of the touch screen. It is opened with the way to play; without one it
// is only shown.
class UISettingWindow : public UILevelWindowBase {
public:
    Ref<UISettingDragObject> m_BtnLeftJoystick, m_BtnBlank, m_BtnReload, m_BtnFire, m_BtnRightRoll, m_BtnFunc,
        m_BtnLeftRoll, m_UseItemBtn, m_OldUseItem, m_OldUseWeapon;
    Ref<LayoutRect> joystickCenter;
    Ref<LayoutRect> m_SelectCover;  // around the selected one
    Ref<Button> m_BtnMinus, m_BtnPlus, m_BtnInit, m_BtnCancel, m_BtnSave;
    Ref<GameObject> addAndMinusparent;
    Ref<Label> m_TextBtnInit, m_TextBtnCancel, m_TextBtnSave, m_SliderText;
    Ref<Slider> m_Slider;                          // how well they can be seen
    std::vector<Ref<LayoutRect>> m_LimitAreaList;  // where none can be put

    UIWindowId WindowId() const override { return UIWindowId::Setting; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    OverlayClaims Claims() const override { return {.heroes = true, .time = OverlayTime::StopsAlone}; }
    void OnFocus() override;

private:
    std::array<UISettingDragObject*, 10> Controls() const;
    void OnOpenUI();
    void RefreshUI();
    void UpdateBtnViewBySetting(UISettingDragObject& btn, const SettingKeyData& keyData);
    void SelectBtn(UISettingDragObject* btn);
    void PlaceCover();
    void SetScaleIndex(int scaleIndex);
    void OnBtnPlusClick();
    void OnBtnMinusClick();
    void OnBtnInitClick();
    void OnBtnCancelClick();
    void OnBtnSaveClick();
    void OnSlider_ValueChange(float value);
    void CollectObjectStates();

    Ref<UISettingDragObject> m_Selected;
    Ref<SettingData> m_SettingData;  // written only when the player saves
};
