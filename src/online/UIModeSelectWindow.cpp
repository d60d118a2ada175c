/*
 * Runs the title screen, where the player picks a way to play. The window opens and closes its
 * panel by hand; the panel turns clicks into commands, other windows or calls to the SDK. Opening
 * writes the texts, then subscribes to changes of language and hooks up the buttons, and closing
 * takes both back, so the two have to come in pairs. A change of language writes the texts again
 * and also settles anew which buttons show. The options are borrowed from the pause menu by a
 * coroutine, which brings the panel back afterwards.
 */
#include "online/UIModeSelectWindow.h"

#include "app/GameEntry.h"
#include "app/ModeCommands.h"
#include "app/ProcedureComponent.h"
#include "app/ProcedureLogin.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UIFocusManager.h"
#include "core/CoroutineComponent.h"
#include "engine/platform/Program.h"
#include "engine/platform/SystemInfo.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/PlayerService.h"
#include "online/SDKEntry.h"
#include "online/UILoginMenuCNCADPAPanel.h"
#include "run/CommonUtil.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

// The names are those of the public fields in the header, so the two lists have to be changed
// together.
CLASS(UIModeSelectCNPanel, UIElementBase, m_BtnSingle, m_BtnDouble, m_BtnWeek, m_TextBtnSingle, m_TextBtnDouble,
      m_TextBtnWeek, m_TextBtnWeekLv, m_BtnBillboard, m_BtnAchievement, m_BtnShop, cloudBtn, privacyBtn, linkBtn,
      m_BtnCADPA, m_BtnQuit, m_BtnLanguage, m_BtnOptions, mCncadpaPanel, hideList, logoCN, logoGlobal, filingAddress);
CLASS(UIModeSelectWindow, UIWindowBase, m_CNPanel, logoutBtn, logout);

using UIExtension::TextOf;

// Takes null as well: a logo or list entry that was left unset is passed over.
static void SetShown(GameObject* object, bool isShown) {
    if (object) object->SetActive(isShown);
}

// Phones have their own ways out of a program and to its language.
static bool IsOnComputer() { return !SystemInfo::IsPhone(); }

// --- The panel ---

void UIModeSelectCNPanel::OnStart() {
    // The notice reports its own closing through this event; ShowNotice then brings back what
    // OnBtnCADPAClick had hidden.
    mCncadpaPanel->BindCallback(UILoginMenuCNCADPAPanel::CLOSE_CADPA_EVENT,
                                std::function<void()>([this] { ShowNotice(false); }));
    m_BtnQuit->gameObject()->SetActive(IsOnComputer());
    m_BtnLanguage->gameObject()->SetActive(IsOnComputer());
    SetShown(logoCN, true);
    SetShown(logoGlobal, false);
}

// Each as far as there is something behind it.
void UIModeSelectCNPanel::ShowDoors() {
    // The label is written even when the button is hidden, so a key is needed in both cases.
    const auto show = [](Button* button, const char* key, bool isShown) {
        button->gameObject()->SetActive(isShown);
        button->gameObject()->GetComponentInChildren<Label>(true)->SetText(TextOf(key));
    };
    const UIComponent* ui = GameEntry::UI();
    const bool hasService = SDKEntry::HasService();
    m_BtnWeek->gameObject()->SetActive(hasService);  // which has its words, rooms and rankings
    show(m_BtnBillboard, "#T_ANNOUNCEMENTS", hasService);
    show(m_BtnAchievement, "#T_ACHIEVEMENTS", false);
    // The service alone is not enough: without a shop window in the UI component the button would
    // lead nowhere. The cloud button below follows the same rule.
    show(m_BtnShop, "#T_SHOP", hasService && ui->GetUIWindow(UIWindowId::Shop));  // only its challenge pays for looks
    show(cloudBtn, "#T_CLOUD", hasService && ui->GetUIWindow(UIWindowId::CloudSavePanel));
    // This button shows in both cases and opens the same window; only its words depend on the
    // service.
    show(privacyBtn, hasService ? "#T_ACCOUNT_MINE" : "#T_PRIVACY", true);
    linkBtn->gameObject()->SetActive(!filingAddress.empty());
}

// Runs at opening and again after a change of language. ShowDoors is part of it because it writes
// labels too.
void UIModeSelectCNPanel::ShowTexts() {
    ShowDoors();
    m_TextBtnSingle->SetText(TextOf("#T_SINGLE_MODE"));
    m_TextBtnDouble->SetText(TextOf("#T_MULTI_MODE"));
    m_TextBtnWeek->SetText(TextOf("#T_WEEK_MODE"));
    m_BtnQuit->gameObject()->GetComponentInChildren<Label>(true)->SetText(TextOf("#MENU_QUIT"));
    m_BtnLanguage->gameObject()->GetComponentInChildren<Label>(true)->SetText(TextOf("#MENU_LANGUAGE"));
    m_BtnOptions->gameObject()->GetComponentInChildren<Label>(true)->SetText(TextOf("#MENU_OPTIONS"));
    // A bare number, read afresh each time the texts are written.
    m_TextBtnWeekLv->SetText(std::to_string(PlayerService::Instnace()->GetSelfPlayerWeekChallengeLevel()));
}

void UIModeSelectCNPanel::OnOpen() {
    ShowTexts();
    // A phone gets no selection at this point, while OnFocus selects the button on either.
    if (IsOnComputer()) Selection::Select(m_BtnSingle);  // Return plays, also after the mouse
    GameEntry::Event()->Subscribe<&UIModeSelectCNPanel::OnLocalizationChange>(LocalizationChangeEvent::EvtId, this);
    m_BtnSingle->OnClick.Add<&UIModeSelectCNPanel::OnBtnSingleClick>(this);
    m_BtnDouble->OnClick.Add<&UIModeSelectCNPanel::OnBtnDoubleClick>(this);
    m_BtnWeek->OnClick.Add<&UIModeSelectCNPanel::OnBtnWeekClick>(this);
    m_BtnBillboard->OnClick.Add<&UIModeSelectCNPanel::OnBtnBillboardClick>(this);
    m_BtnAchievement->OnClick.Add<&UIModeSelectCNPanel::OnBtnAchievementClick>(this);
    m_BtnShop->OnClick.Add<&UIModeSelectCNPanel::OnBtnShopClick>(this);
    cloudBtn->OnClick.Add<&UIModeSelectCNPanel::OnClick_CloudBtn>(this);
    privacyBtn->OnClick.Add<&UIModeSelectCNPanel::OnBtnPrivacyClick>(this);
    linkBtn->OnClick.Add<&UIModeSelectCNPanel::OnClick_LinkBtn>(this);
    m_BtnCADPA->OnClick.Add<&UIModeSelectCNPanel::OnBtnCADPAClick>(this);
    m_BtnQuit->OnClick.Add<&UIModeSelectCNPanel::OnBtnQuitClick>(this);
    m_BtnLanguage->OnClick.Add<&UIModeSelectCNPanel::OnBtnLanguageClick>(this);
    m_BtnOptions->OnClick.Add<&UIModeSelectCNPanel::OnBtnOptionsClick>(this);
}

void UIModeSelectCNPanel::OnClose() {
    GameEntry::Event()->Unsubscribe<&UIModeSelectCNPanel::OnLocalizationChange>(LocalizationChangeEvent::EvtId, this);
    // Clear empties the whole list of a button, so handlers added from elsewhere go with it. A
    // button that is hooked up in OnOpen belongs in this list too.
    for (Button* button : {m_BtnSingle.Get(), m_BtnDouble.Get(), m_BtnWeek.Get(), m_BtnBillboard.Get(),
                           m_BtnAchievement.Get(), m_BtnShop.Get(), cloudBtn.Get(), privacyBtn.Get(), linkBtn.Get(),
                           m_BtnCADPA.Get(), m_BtnQuit.Get(), m_BtnLanguage.Get(), m_BtnOptions.Get()})
        button->OnClick.Clear();
}

void UIModeSelectCNPanel::OnFocus() { Selection::Select(m_BtnSingle); }

void UIModeSelectCNPanel::OnBtnSingleClick() {
    Log::Message("选择单人剧情模式！:{0}", PlayerService::SelfPlayerObjectId());
    // The window does not close itself here; it sends the command and leaves the rest to whoever
    // handles it. The other two modes work alike.
    SendCommand(CmdEnterSingleMode());
}

void UIModeSelectCNPanel::OnBtnDoubleClick() {
    Log::Message("选择双人剧情模式！:{0}", PlayerService::SelfPlayerObjectId());
    SendCommand(CmdEnterDoubleMode());
}

void UIModeSelectCNPanel::OnBtnWeekClick() {
    Log::Message("选择周常挑战模式！:{0}", PlayerService::SelfPlayerObjectId());
    SendCommand(CmdEnterWeekMode());
}

void UIModeSelectCNPanel::OnBtnBillboardClick() { SDKEntry::BillboardOpen(ProcedureCheckBillboard::ShowError); }
void UIModeSelectCNPanel::OnBtnAchievementClick() { SDKEntry::AchievementShowAchievementPage(); }
void UIModeSelectCNPanel::OnBtnShopClick() { GameEntry::UI()->OpenWindow(UIWindowId::Shop); }
void UIModeSelectCNPanel::OnClick_CloudBtn() { GameEntry::UI()->OpenWindow(UIWindowId::CloudSavePanel); }
void UIModeSelectCNPanel::OnBtnPrivacyClick() { GameEntry::UI()->OpenWindow(UIWindowId::PrivacyPanel); }
void UIModeSelectCNPanel::OnClick_LinkBtn() { SDKEntry::OpenURL(filingAddress); }

void UIModeSelectCNPanel::OnBtnQuitClick() {
    // Program::Quit is handed over and not called here, so the program ends only after the player
    // confirms. The empty function is for cancelling, which leaves everything as it is.
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_TIPS"), TextOf("#T_NEW_WINDOW_TIPS_11"), Program::Quit, [] {}, TextOf("#T_CONFIRM"),
        TextOf("#T_CANCEL"));
}
void UIModeSelectCNPanel::OnBtnLanguageClick() { GameEntry::UI()->OpenWindow(UIWindowId::LanguageSetting); }

// They belong to the pause menu. As soon as they would give way to it, the title comes back; with another save slot it
// is a new one, which has its own menu and manager.
static FreeRoutine ShowOptions(Ref<GameObject> panel, Ref<Button> opener) {
    // Loading another save slot can destroy both during the wait, so they are held as references
    // that can be tested, and are tested before each use after it.
    const Ref<GameManager> game = GameManager::Instance();
    const Ref<GameUIRoot> hud = GameUIRoot::Instance();
    hud->ToggleUICamera(true);
    // The wait below lasts only while the game is paused; without this it would end at once and
    // put the title straight back.
    game->Pause();
    MenuPages::PauseMenu()->ShowOptions();
    // Hidden only once the options are up. The loop then looks once a frame and ends when the
    // manager or the HUD is gone, the pause is lifted, or PauseMenuPanel itself becomes visible,
    // which is the options giving way to it.
    panel->SetActive(false);
    while (game && hud && game->IsPaused() && !hud->PauseMenuPanel->IsVisible()) co_await NextFrame();
    if (game && hud) {
        // Takes away the pause menu that has just come up in place of the options, so that the
        // player lands on the title.
        MenuPages::PauseMenu()->ToggleVisibility(false);
        // The wait may have ended because the pause was lifted already, hence the test.
        if (game->IsPaused()) game->Unpause();
        CommonUtil::CloseUIs();
        hud->ToggleUICamera(false);
    }
    // After a change of slot this panel can be gone with the old title, and then there is nothing
    // to bring back.
    if (!panel) co_return;
    panel->SetActive(true);
    // Puts the selection back where the player left it, but only while a focus is being shown.
    if (UIFocusManager::IsFocusShown()) Selection::Select(opener);
}

void UIModeSelectCNPanel::OnBtnOptionsClick() {
    // Without a pause menu the click does nothing. The coroutine runs on the game's own component,
    // not on the panel it hides, and gets references instead of this, so it can tell when they are
    // gone.
    if (MenuPages::PauseMenu()) GameEntry::Coroutine()->Run(ShowOptions(gameObject(), m_BtnOptions));
}

void UIModeSelectCNPanel::ShowNotice(bool isShown) {
    mCncadpaPanel->gameObject()->SetActive(isShown);  // first, to be selected in the place of the button
    m_BtnCADPA->gameObject()->SetActive(!isShown);
    for (GameObject* object : hideList) SetShown(object, !isShown);
    // The button has just become active again, so it can take the selection back. When the notice
    // opens, nothing is selected here.
    if (!isShown && UIFocusManager::IsFocusShown()) Selection::Select(m_BtnCADPA);
}

// --- The window ---

void UIModeSelectWindow::OnStart() { logout->OnClick.Add<&UIModeSelectWindow::OnLogoutClick>(this); }

void UIModeSelectWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_CNPanel->Show();
    // Called by hand after Show, as OnClose is below; the panel's handlers live between these two
    // calls.
    m_CNPanel->OnOpen();
    // Needs a logged-in player, and besides that either the service or a phone. On a computer
    // without the service these objects stay hidden even when IsLogined is true.
    for (GameObject* object : logoutBtn)
        SetShown(object, PlayerService::Instnace()->IsLogined && (SDKEntry::HasService() || !IsOnComputer()));
    logout->gameObject()->GetComponentInChildren<Label>(true)->SetText(TextOf("#T_LOG_OUT"));
    UIComponent* ui = GameEntry::UI();
    // The title can open while windows of a run are still up; either of these two is enough to
    // have them closed.
    if (ui->IsUIWindowOpened(UIWindowId::Main) || ui->IsUIWindowOpened(UIWindowId::Battle)) {
        Log::Message("[UIModeSelectWindow] Close Main UI");
        CommonUtil::CloseUIs();
    }
    // Asked only after CloseUIs, so a panel that went with the others is not closed twice.
    if (!ui->IsUIWindowOpened(UIWindowId::TempPausePanel)) return;
    Log::Message("[UIModeSelectWindow] Close TempPausePanel");
    ui->CloseWindow(UIWindowId::TempPausePanel);
}

// Only the panel's handlers are taken back. The one on logout was added in OnStart and stays for
// the next opening.
void UIModeSelectWindow::OnClose() {
    UIWindowBase::OnClose();
    m_CNPanel->OnClose();
}

void UIModeSelectWindow::OnLogoutClick() {
    SDKEntry::Logout();
    // Reset before the procedure changes, so that whatever runs from then on finds nobody logged
    // in.
    PlayerService::Instnace()->IsLogined = false;
    Close();
    GameEntry::Procedure()->ChangeToState<ProcedureLogin>();
}
