/*
 * Declares the window that holds a picked language until it is confirmed.
 */
#pragma once
#include "app/UIWindowBase.h"

class Button;
class Label;
class Toggle;
// The underlying type is named so that m_SelectLanguage can be a member by value without the full
// enum being included here.
enum class SystemLanguage : int;

// The choice of a language.
class UILanguageSettingWindow : public UIWindowBase {
public:
    Ref<Label> m_TextTitle, m_TextBtnConfirm, m_TextBtnCancel;
    Ref<Toggle> m_ToggleEnglish, m_ToggleChinese;
    Ref<Button> m_BtnConfirm, m_BtnCancel;

    UIWindowId WindowId() const override { return UIWindowId::LanguageSetting; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override;

private:
    void OnToggleEnglishChange(bool value);
    void OnToggleChineseChange(bool value);
    void OnBtnConfirmClick();
    void ApplyLanguage();

    // The pick so far, set from the current language at each opening and not in force until
    // ApplyLanguage.
    SystemLanguage m_SelectLanguage{};
};
