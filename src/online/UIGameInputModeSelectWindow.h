#pragma once
#include "app/UILevelWindowBase.h"
#include "input/GameInputOperationModeEnum.h"

class Button;
class CanvasGroup;
class Label;
class SettingData;
class UIGameInputModeOptionItem;
class UIGameInputModeSelectItem;
class UIToggleCustom;

// How the game is played on a touch screen. Changes hold at once in the settings; the controls follow when they are
// saved. Who goes back without having saved is asked.
class UIGameInputModeSelectWindow : public UILevelWindowBase {
public:
    Ref<Button> m_BtnBack, m_BtnSave, m_BtnInit, m_BtnEdit, joystickBtn;
    Ref<Label> m_TextBtnBack, m_TextBtnSave, m_TextBtnInit, m_TextBtnEdit, textJoystickBtn;
    Ref<UIGameInputModeOptionItem> m_Option1, m_Option2, m_Option3;  // the move stick, aiming and rolling
    Ref<UIToggleCustom> m_TogglePushAutoAim, m_ToggleShotRoll, m_ToggleSwipe, m_ToggleLeftRoll, smoothMove;
    Ref<CanvasGroup> pushAutoCanvasGroup, shotRollCanvasGroup;
    Ref<Label> miniTitle1, miniTitle2, miniTitle3, tips1, tips1_2, tips2;
    Ref<UIGameInputModeSelectItem> m_ItemDefault, m_ItemAdvance;

    UIWindowId WindowId() const override { return UIWindowId::GameInputModeSelect; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;
    void OnFocus() override;
    OverlayClaims Claims() const override { return {.heroes = true, .time = OverlayTime::StopsAlone}; }

private:
    void OnOpenUI();
    void RefreshText();
    void RefreshModeToggles(GameInputOperationModeEnum mode);
    void RefreshLeftGroup();
    void CheckShow();
    void RememberOrigin();
    bool HasChangedSettings() const;
    void TellPartner(bool isOpen);

    void OnToggleChange(int data, bool isOn);
    void OnOptionValueChange(int data, int state);
    void OnTogglesAutoAimValueChange(int data, bool isOn);
    void OnToggleSwipeShootValueChange(int data, bool isOn);
    void OnToggleSwipeValueChange(int data, bool isOn);
    void OnToggleLeftRollValueChange(int data, bool isOn);
    void OnToggleSmoothMoveValueChange(int data, bool isOn);

    void OnBtnSaveClick();
    void OnBtnInitClick();
    void OnBtnEditClick();
    void OnJoystickBtn_Click();
    void OnBtnBackClick();
    Routine DelayOneFrameAndQuit();
    void ReturnToPauseMenu();
    void RevertAndQuit();

    GameInputOperationModeEnum m_SelectMode = GameInputOperationModeEnum::Default;
    // When the window was opened or something was stored. One can look at both ways to play, and change them.
    std::map<GameInputOperationModeEnum, Ref<SettingData>> m_OriginSettingData;
    GameInputOperationModeEnum m_OriginInputMode = GameInputOperationModeEnum::Default;
};
