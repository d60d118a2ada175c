/*
 * Shows the touch settings of the two ways to play and writes each change straight into the live
 * SettingData. A card chooses the way to play, after which the left group is filled anew from the
 * settings of that way. RememberOrigin keeps copies of both ways and of the choice between them;
 * HasChangedSettings compares with these, and RevertAndQuit puts them back. Closing the window
 * stores whatever is set at that moment, and only the path over the back button asks first. Cards
 * fire their events from refreshes too, so the handlers have to bear being called from within each
 * other.
 */
#include "online/UIGameInputModeSelectWindow.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UIFocusManager.h"
#include "app/UIToggleCustom.h"
#include "engine/core/JsonRecords.h"
#include "engine/input/KeyCode.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/WidgetUse.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/SettingService.h"
#include "net/PlayerStateNbe.h"
#include "online/AnalyticsRecords.h"
#include "online/SDKEntry.h"
#include "online/UIGameInputModeSelectItem.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

CLASS(UIGameInputModeSelectWindow, UILevelWindowBase, m_BtnBack, m_BtnSave, m_BtnInit, m_BtnEdit, joystickBtn,
      m_TextBtnBack, m_TextBtnSave, m_TextBtnInit, m_TextBtnEdit, textJoystickBtn, m_Option1, m_Option2, m_Option3,
      m_TogglePushAutoAim, m_ToggleShotRoll, m_ToggleSwipe, m_ToggleLeftRoll, smoothMove, pushAutoCanvasGroup,
      shotRollCanvasGroup, miniTitle1, miniTitle2, miniTitle3, tips1, tips1_2, tips2, m_ItemDefault, m_ItemAdvance);

using UIExtension::TextOf;
// Fetched anew at each call, because ChangeInputMode can make other settings the current ones.
// What it returns is live: an assignment through it changes the setting itself.
static SettingData& Settings() { return *SettingService::Instnace()->SettingData(); }
static GameInputOperationModeEnum CurrentMode() { return GameEntry::DataCenter()->GameInputOperationMode; }

static void ApplyToTouchScreen() {
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->ApplySettingKeyData();
}

void UIGameInputModeSelectWindow::OnStart() {
    using Window = UIGameInputModeSelectWindow;
    m_BtnBack->OnClick.Add<&Window::OnBtnBackClick>(this);
    m_BtnSave->OnClick.Add<&Window::OnBtnSaveClick>(this);
    m_BtnInit->OnClick.Add<&Window::OnBtnInitClick>(this);
    m_BtnEdit->OnClick.Add<&Window::OnBtnEditClick>(this);
    joystickBtn->OnClick.Add<&Window::OnJoystickBtn_Click>(this);
    m_TogglePushAutoAim->onValueChange.Add<&Window::OnTogglesAutoAimValueChange>(this);
    m_ToggleShotRoll->onValueChange.Add<&Window::OnToggleSwipeShootValueChange>(this);
    m_ToggleSwipe->onValueChange.Add<&Window::OnToggleSwipeValueChange>(this);
    m_ToggleLeftRoll->onValueChange.Add<&Window::OnToggleLeftRollValueChange>(this);
    smoothMove->onValueChange.Add<&Window::OnToggleSmoothMoveValueChange>(this);
    // The three options share one handler, as do the two cards; the data that comes with the event
    // tells which one it was.
    for (UIGameInputModeOptionItem* option : {m_Option1.Get(), m_Option2.Get(), m_Option3.Get()})
        option->OnValueChange.Add<&Window::OnOptionValueChange>(this);
    for (UIGameInputModeSelectItem* card : {m_ItemDefault.Get(), m_ItemAdvance.Get()})
        card->onValueChange.Add<&Window::OnToggleChange>(this);
}

// The order matters. OnOpenUI gives the cards their data, by which RefreshModeToggles finds the
// one to switch on. The origin is remembered before the widgets are filled, since switching a card
// can fire OnToggleChange, which works on the settings.
void UIGameInputModeSelectWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    OnOpenUI();
    RefreshText();
    if (data.empty()) RememberOrigin();  // else he only has looked at the layout
    m_SelectMode = CurrentMode();
    RefreshModeToggles(CurrentMode());
    RefreshLeftGroup();
    TellPartner(true);
}

// However he leaves it, also because a fight begins: what he sees is what holds, and is stored.
void UIGameInputModeSelectWindow::OnClose() {
    SettingService::Instnace()->Save();
    ApplyToTouchScreen();
    // Lets go of the back button, which OnFocus has selected.
    Selection::Select(nullptr);
    UIWindowBase::OnClose();
    TellPartner(false);
}

void UIGameInputModeSelectWindow::OnFocus() { Selection::Select(m_BtnBack); }

void UIGameInputModeSelectWindow::TellPartner(bool isOpen) {
    PlayerStateNbe::SetRemotePlayerHandleState(isOpen ? RemotePlayerHandleState::OpenSetting
                                                      : RemotePlayerHandleState::None);
}

void UIGameInputModeSelectWindow::RememberOrigin() {
    // Copies, because the handlers write into the live objects: a mere reference would change
    // along with them, and no difference could ever be found.
    for (auto mode : {GameInputOperationModeEnum::Default, GameInputOperationModeEnum::Advance})
        m_OriginSettingData[mode] = SettingService::Instnace()->SettingData(mode)->CopySelf();
    m_OriginInputMode = CurrentMode();
}

// Those of either way to play, or those by which one plays because one has chosen the other way.
bool UIGameInputModeSelectWindow::HasChangedSettings() const {
    const SettingService* service = SettingService::Instnace();
    // Opened with Default and switched to Advance with nothing else touched, both copies still
    // match. The first comparison then holds the settings of Advance against those of Default and
    // reports a change if they differ.
    return !Settings().Equals(service->SettingData(m_OriginInputMode)) ||
           std::ranges::any_of(m_OriginSettingData, [&](const auto& origin) {
               return !service->SettingData(origin.first)->Equals(origin.second);
           });
}

// --- Texts ---

void UIGameInputModeSelectWindow::OnOpenUI() {
    m_ItemDefault->SetData(static_cast<int>(GameInputOperationModeEnum::Default), TextOf("#T_PRESET_RECOM"));
    m_ItemAdvance->SetData(static_cast<int>(GameInputOperationModeEnum::Advance), TextOf("#T_PRESET_ADVAN"));
    const struct {
        UIGameInputModeOptionItem* option;
        const char *left, *right;
    } kOptions[] = {{m_Option1, "#T_FIXED_LEFT_JOY", "#T_FLOATING_LEFT_JOY"},
                    {m_Option2, "#T_AUTO_AIM", "#T_MANUAL_AIM"},
                    {m_Option3, "#T_DODGE_BUTTON", "#T_DODGE_JOY"}};
    // The options get 1, 2 and 3 in the order of the table, and OnOptionValueChange switches on
    // these numbers. A row that is moved or put in between needs its case changed as well.
    int number = 0;
    for (const auto& [option, left, right] : kOptions) {
        option->SetData(++number);
        option->SetText(TextOf(left), TextOf(right));
    }
}

void UIGameInputModeSelectWindow::RefreshText() {
    const std::pair<Label*, const char*> kLabels[] = {{m_TextBtnBack, "#T_RETURN"},
                                                      {m_TextBtnSave, "#T_SAVE"},
                                                      {m_TextBtnInit, "#T_RESET"},
                                                      {m_TextBtnEdit, "#T_CONTROL_LAYOUT_CUS"},
                                                      {textJoystickBtn, "#T_PAD_CONTROLS"},
                                                      {miniTitle1, "#T_SETTING_MINITITLE1"},
                                                      {miniTitle2, "#T_SETTING_MINITITLE2"},
                                                      {miniTitle3, "#T_SETTING_MINITITLE3"},
                                                      {tips1, "#T_SETTING_TIPS1"},
                                                      {tips1_2, "#T_SETTING_TIPS1_2"},
                                                      {tips2, "#T_SETTING_TIPS2"}};
    for (const auto& [label, key] : kLabels) label->SetText(TextOf(key));
    m_TogglePushAutoAim->SetText(TextOf("#T_SETTING_PUSHAUTO"));
    m_ToggleShotRoll->SetText(TextOf("#T_SWIPE_SHOOT_DODGE"));
    m_ToggleSwipe->SetText(TextOf("#T_SWIPE_BLANK_DODGE"));
    m_ToggleLeftRoll->SetText(TextOf("#T_EXTRA_LEFT_DODGE"));
    smoothMove->SetText(TextOf("#T_SETTING_TOGGLE4"));
}

// --- Showing the settings ---

void UIGameInputModeSelectWindow::RefreshModeToggles(GameInputOperationModeEnum mode) {
    for (UIGameInputModeSelectItem* card : {m_ItemDefault.Get(), m_ItemAdvance.Get()})
        card->SetIsOn(card->Data() == static_cast<int>(mode));
}

void UIGameInputModeSelectWindow::RefreshLeftGroup() {
    const SettingData& settings = Settings();
    // Turned round, because the fixed stick is written on the left, which is state 0. For the next
    // two the left text stands for false, so the flag itself serves as the state: IsManualFire
    // true gives 1, the right side.
    m_Option1->SetSelectState(settings.IsLeftJoystickFixed ? 0 : 1);
    m_Option2->SetSelectState(settings.IsManualFire);
    m_Option3->SetSelectState(settings.IsManualRoll);
    m_TogglePushAutoAim->SetIsOn(settings.IsPushAutoAim);
    m_ToggleShotRoll->SetIsOn(settings.IsShotRoll);
    m_ToggleSwipe->SetIsOn(settings.IsSwipeRoll);
    m_ToggleLeftRoll->SetIsOn(settings.IsLeftRoll);
    smoothMove->SetIsOn(settings.IsSmoothMove);
    CheckShow();
}

// Some ways to aim exclude others.
void UIGameInputModeSelectWindow::CheckShow() {
    constexpr float kExcludedAlpha = 0.56f;
    auto show = [](CanvasGroup& group, bool isExcluded) {
        group.SetAlpha(isExcluded ? kExcludedAlpha : 1);
        group.SetBlocksPointers(!isExcluded);
    };
    // With manual fire off and push auto-aim on, the first group stays at full alpha and the
    // second goes to 0.56 and lets no pointer reach it. Manual fire alone shuts both.
    show(*pushAutoCanvasGroup, Settings().IsManualFire);
    show(*shotRollCanvasGroup, Settings().IsManualFire || Settings().IsPushAutoAim);
}

// --- Changes ---

void UIGameInputModeSelectWindow::OnToggleChange(int data, bool isOn) {
    // On a change from Default to Advance the Advance card reports true, and RefreshModeToggles
    // below switches Default off. That card's report of false ends here, and Advance, being on
    // already, reports nothing more, so the calls come to an end.
    if (!isOn) return;
    m_SelectMode = static_cast<GameInputOperationModeEnum>(data);
    SettingService::Instnace()->ChangeInputMode(m_SelectMode);
    RefreshModeToggles(m_SelectMode);
    RefreshLeftGroup();
}

void UIGameInputModeSelectWindow::OnOptionValueChange(int data, int state) {
    const bool isRight = state == 1;
    switch (data) {
        case 1: Settings().IsLeftJoystickFixed = !isRight; break;
        case 2:
            Settings().IsManualFire = isRight;
            // Manual fire excludes both toggles, so they go off with it. Flipping back to the left
            // side only makes them usable again; it does not switch them on.
            if (isRight) {
                m_TogglePushAutoAim->SetIsOn(false);
                m_ToggleShotRoll->SetIsOn(false);
            }
            break;
        case 3: Settings().IsManualRoll = isRight; break;
        default: break;
    }
    CheckShow();
}

void UIGameInputModeSelectWindow::OnTogglesAutoAimValueChange(int, bool isOn) {
    Settings().IsPushAutoAim = isOn;
    // The shot roll toggle needs no such line in return: while push auto-aim is on, CheckShow
    // keeps pointers away from it.
    if (isOn) m_ToggleShotRoll->SetIsOn(false);
    CheckShow();
}

void UIGameInputModeSelectWindow::OnToggleSwipeShootValueChange(int, bool isOn) { Settings().IsShotRoll = isOn; }
void UIGameInputModeSelectWindow::OnToggleSwipeValueChange(int, bool isOn) { Settings().IsSwipeRoll = isOn; }
void UIGameInputModeSelectWindow::OnToggleLeftRollValueChange(int, bool isOn) { Settings().IsLeftRoll = isOn; }
void UIGameInputModeSelectWindow::OnToggleSmoothMoveValueChange(int, bool isOn) { Settings().IsSmoothMove = isOn; }

// --- The buttons ---

void UIGameInputModeSelectWindow::OnBtnSaveClick() {
    // The mode is compared on its own, because both ways can hold equal settings, and then
    // HasChangedSettings does not notice that the other one was chosen.
    if (!HasChangedSettings() && CurrentMode() == m_OriginInputMode) return;
    Log::Message("保存新的设置！");
    SettingService::Instnace()->Save();
    ApplyToTouchScreen();
    // What was just stored becomes the new origin, so that going back from here neither asks nor
    // reverts it.
    RememberOrigin();
    UIExtension::ShowTextOf("#T_NEW_FLY_TIPS_32");
}

void UIGameInputModeSelectWindow::OnBtnInitClick() {
    Log::Message("初始化操作模式设置！");
    // Only the chosen way is reset. The origin is then taken anew for both, so a later revert
    // leads back to this state and not to the one before the reset.
    SettingService::Instnace()->ResetModeSetting(m_SelectMode);
    ApplyToTouchScreen();
    RememberOrigin();
    RefreshModeToggles(CurrentMode());
    RefreshLeftGroup();
}

// Closing stores the changes without a question. The chosen mode goes along, so that the layout is
// opened for the way to play that was selected here.
void UIGameInputModeSelectWindow::OnBtnEditClick() {
    Close();
    GameEntry::UI()->OpenWindow(UIWindowId::Setting, {static_cast<int>(m_SelectMode)});
}

void UIGameInputModeSelectWindow::OnJoystickBtn_Click() {
    // Without a joystick there is only a tip, and the window stays open.
    if (!UIFocusManager::HaveJoystickInput()) return UIExtension::ShowTextOf("#T_NEW_FLY_TIPS_46");
    Close();
    if (PauseMenuController* menu = MenuPages::PauseMenu()) menu->ControlBtn_OnClick();
}

// --- Going back ---

void UIGameInputModeSelectWindow::OnUpdate() {
    if (Presses::OfAll(Place()).HasCancel()) StartRoutine(DelayOneFrameAndQuit());
}

// Cancel takes the same path as a click on the back button, including the question about unsaved
// changes. After the frame has passed the window must still be one that hears input; if something
// else has taken over by then, the press is dropped.
Routine UIGameInputModeSelectWindow::DelayOneFrameAndQuit() {
    co_await NextFrame();
    if (!Place().Hears()) co_return;
    WidgetUse::OnPressed(m_BtnBack->gameObject());
    m_BtnBack->Click();
}

void UIGameInputModeSelectWindow::ReturnToPauseMenu() {
    Close();
    if (GameManager::HasInstance()) GameManager::Instance()->Pause();
}

// Reads the settings at the moment of the call, so whoever has something to revert must do that
// first.
static void ReportSettings() {
    const SettingData& settings = Settings();
    SDKEntry::TrackEvent(
        "#KeypressSettingInfo",
        WriteJson(KeypressSettingInfo{settings.IsLeftJoystickFixed, settings.IsManualRoll, settings.IsManualFire,
                                      settings.IsSwipeRoll, settings.IsShotRoll, settings.IsLeftRoll}));
}

void UIGameInputModeSelectWindow::OnBtnBackClick() {
    if (!HasChangedSettings()) return ReturnToPauseMenu();
    // The first callback reverts and leaves. The second only reports the settings; it neither
    // reverts them nor closes this window.
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_TIPS"), TextOf("#T_TIPS_SAVE_SETTING"), [this] { RevertAndQuit(); }, ReportSettings,
        TextOf("#T_YES"), TextOf("#T_NO"));
}

void UIGameInputModeSelectWindow::RevertAndQuit() {
    Log::Message("还原未修改的设置！");
    SettingService* service = SettingService::Instnace();
    // First the mode, then the settings of both ways, and only then Save, so that the restored
    // state is what gets stored. Closing comes last, because OnClose stores and applies whatever
    // holds by then.
    service->ChangeInputMode(m_OriginInputMode);
    for (const auto& [mode, settings] : m_OriginSettingData) service->RevertToOriginSetting(mode, *settings);
    service->Save();
    ApplyToTouchScreen();
    ReportSettings();
    ReturnToPauseMenu();
}
