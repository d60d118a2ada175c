/*
 * Lets the player pick English or Chinese and applies the pick only on confirming. The toggles
 * merely note the choice in m_SelectLanguage; cancelling closes the window and leaves the language
 * as it was. A new language is announced by an event, on which other windows renew their texts.
 */
#include "online/UILanguageSettingWindow.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "core/CommonTool.h"
#include "engine/platform/SystemInfo.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Toggle.h"
#include "input/SettingService.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "run/GameManager.h"
#include "ui/menus/MenuPages.h"

CLASS(UILanguageSettingWindow, UIWindowBase, m_TextTitle, m_TextBtnConfirm, m_TextBtnCancel, m_ToggleEnglish,
      m_ToggleChinese, m_BtnConfirm, m_BtnCancel);

void UILanguageSettingWindow::OnStart() {
    m_BtnConfirm->OnClick.Add<&UILanguageSettingWindow::OnBtnConfirmClick>(this);
    m_BtnCancel->OnClick.Add<&UIWindowBase::Close>(this);
    m_ToggleEnglish->OnValueChanged.Add<&UILanguageSettingWindow::OnToggleEnglishChange>(this);
    m_ToggleChinese->OnValueChanged.Add<&UILanguageSettingWindow::OnToggleChineseChange>(this);
}

void UILanguageSettingWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_TextTitle->SetText(UIExtension::TextOf("#T_LANGUAGE_SETTING"));
    m_TextBtnConfirm->SetText(UIExtension::TextOf("#T_CONFIRM"));
    m_TextBtnCancel->SetText(UIExtension::TextOf("#T_CANCEL"));
    const SystemLanguage language = SettingService::Instnace()->CurrentLanguage();
    // Set directly as well, so that confirming without touching a toggle keeps the current
    // language. One that does not count as Chinese is shown as English.
    m_SelectLanguage = language;
    (CommonTool::GetCurrentLanguageIsChinese(language) ? m_ToggleChinese : m_ToggleEnglish)->SetIsOn(true);
}

void UILanguageSettingWindow::OnClose() {
    UIWindowBase::OnClose();
    // Both ways out pass here, so the pause menu comes back after confirming and after cancelling,
    // but only if the game is paused.
    if (GameManager::HasInstance() && GameManager::Instance()->IsPaused()) MenuPages::ReturnToPauseMenu();
}

void UILanguageSettingWindow::OnFocus() { Selection::Select(m_BtnConfirm); }

void UILanguageSettingWindow::OnToggleEnglishChange(bool value) {
    // The toggle that goes off reports too; only the one that goes on may decide.
    if (value) m_SelectLanguage = SystemLanguage::English;
}
void UILanguageSettingWindow::OnToggleChineseChange(bool value) {
    if (value) m_SelectLanguage = SystemLanguage::Chinese;
}

void UILanguageSettingWindow::OnBtnConfirmClick() {
    ApplyLanguage();
    Close();
}

void UILanguageSettingWindow::ApplyLanguage() {
    Log::Message("应用语言：{0}", ToText(m_SelectLanguage));
    SettingService::Instnace()->ApplyLanguage(m_SelectLanguage);
    // Fired after the language is applied, because listeners fetch their texts again at once and
    // would otherwise get the old ones.
    GameEntry::Event()->Fire(this, New<LocalizationChangeEvent>());
}
