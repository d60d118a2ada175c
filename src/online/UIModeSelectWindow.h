/*
 * Splits the title screen into a window, which the UI knows by its id, and a panel inside it,
 * which holds the buttons. The window passes opening, closing and focus on to the panel by calling
 * its methods directly. The panel's click handlers can stay private, since it hooks them up
 * itself.
 */
#pragma once
#include "app/UIElementBase.h"
#include "app/UIWindowBase.h"

class Button;
class EventBase;
class Label;
class UILoginMenuCNCADPAPanel;

// The ways to play, and the doors to all that surrounds the game.
class UIModeSelectCNPanel : public UIElementBase {
public:
    Ref<Button> m_BtnSingle, m_BtnDouble, m_BtnWeek;
    Ref<Label> m_TextBtnSingle, m_TextBtnDouble, m_TextBtnWeek;
    Ref<Label> m_TextBtnWeekLv;
    Ref<Button> m_BtnBillboard, m_BtnAchievement, m_BtnShop, cloudBtn, privacyBtn, linkBtn, m_BtnCADPA, m_BtnQuit,
        m_BtnLanguage, m_BtnOptions;
    Ref<UILoginMenuCNCADPAPanel> mCncadpaPanel;
    std::vector<Ref<GameObject>> hideList;  // behind the notice of age
    Ref<GameObject> logoCN, logoGlobal;
    // Left empty, it hides linkBtn.
    std::string filingAddress;  // of the register of web sites

    void OnStart() override;
    void OnOpen() override;
    void OnClose() override;
    void OnFocus();

private:
    void ShowDoors();
    void ShowTexts();
    // Neither argument is looked at, since all the texts are written anew anyway.
    void OnLocalizationChange(Object* sender, EventBase* event) { ShowTexts(); }
    void OnBtnSingleClick();
    void OnBtnDoubleClick();
    void OnBtnWeekClick();
    void OnBtnBillboardClick();
    void OnBtnAchievementClick();
    void OnBtnShopClick();
    void OnClick_CloudBtn();
    void OnBtnPrivacyClick();
    void OnClick_LinkBtn();
    void OnBtnCADPAClick() { ShowNotice(true); }
    void OnBtnQuitClick();
    void OnBtnLanguageClick();
    void OnBtnOptionsClick();
    // True shows the notice and hides its button and hideList; false does the reverse.
    void ShowNotice(bool isShown);
};

class UIModeSelectWindow : public UIWindowBase {
public:
    Ref<UIModeSelectCNPanel> m_CNPanel;
    // Shown or hidden together at each opening, while logout is the button that takes the click.
    std::vector<Ref<GameObject>> logoutBtn;  // and what belongs to it
    Ref<Button> logout;

    UIWindowId WindowId() const override { return UIWindowId::ModeSelect; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override { m_CNPanel->OnFocus(); }

private:
    void OnLogoutClick();
};
