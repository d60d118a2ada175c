/*
 * Keeps the overlay of a run up to date: the touch buttons, the partner's display and the messages
 * between players. OnUpdate fits the canvas to the picture, chooses and places the buttons and
 * runs the countdowns. SetShowCallTeam and SetShowBeCallTeam store the text and time of a call and
 * show it; CountDown then works on those fields until the time is up or the call is closed. A
 * partner's call that nobody answers ends as accepted.
 */
#include "online/UIBattleWindow.h"

#include "app/GameEntry.h"
#include "app/JoystickBtn.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "core/OrvikCameraUtility.h"
#include "engine/math/Rect.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/LayoutRect.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/ShareItem.h"
#include "input/UseItemAndShareBtn.h"
#include "net/GameNetPortal.h"
#include "online/UIMainWindow.h"
#include "run/GameManager.h"
#include "text/TextBoxManager.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/MenuPages.h"

CLASS(UIBattleWindow, UIWindowBase, m_BtnMenuBag, bookBtn, node1, tips1Text, okBtnText, noBtnText, okBtn, noBtn, node2,
      tips2Text, node3, tips3Text, useItemAndShareBtn, partner, thisCanvas, thisGroup);

using UIExtension::TextOf;
// Cuts off the fraction: 9.7 seconds give "text[9]", and the last second reads [0].
static std::string WithSeconds(const std::string& text, float seconds) {
    return Format("{0}[{1}]", text, static_cast<int>(seconds));
}

void UIBattleWindow::OnAwake() {
    s_instance = this;
    s_shown = this;
    GameEntry::UI()->aniCanvasGroupList.emplace_back(thisGroup);
    bookBtn->OnClick.Add<&MenuPages::OpenBook>();
    m_BtnMenuBag->OnClick.Add<&UIBattleWindow::OnBtnMenuBagClick>(this);
    okBtn->OnClick.Add<&UIBattleWindow::OnClick_OK>(this);
    noBtn->OnClick.Add<&UIBattleWindow::OnClick_NO>(this);
}

void UIBattleWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    GameEntry::UI()->battlePanel = this;
    ShowButtons();
    ShowPartner();
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->JoinItemButtons();
}

// In a room for one there is nobody. While bosses enter and heroes die his name isn't there either.
void UIBattleWindow::ShowPartner() {
    const bool hasPartner =
        GameNetPortal::IsMultiplayerMode() && GameManager::HasInstance() && GameManager::Instance()->SecondaryPlayer();
    const GameUIRoot* hud = GameUIRoot::Instance();
    // Without a HUD nothing hides the partner.
    partner->SetActive(hasPartner && (!hud || hud->IsCoreUIVisible()));
}

// Beside the book, as ever. In a game for two the other window has that, below the hero's item, and the partner's
// hearts stand below both.
void UIBattleWindow::PlaceBag() {
    constexpr float kGap = 16;
    // OnUpdate runs ShowButtons first, so this sees the state of the current frame.
    if (!m_BtnMenuBag->gameObject()->IsActiveSelf()) return;
    const auto* main = As<UIMainWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Main));
    // In a game for two without a main window there is no book to go by, and the bag stays where
    // it is.
    const Button* itsBook = !GameNetPortal::IsMultiplayerMode() ? bookBtn.Get() : main ? main->bookBtn.Get() : nullptr;
    auto* bag = m_BtnMenuBag->GetComponent<LayoutRect>();
    const std::optional<Rect> from = bag->ScreenArea(),
                              book = itsBook ? itsBook->GetComponent<LayoutRect>()->ScreenArea() : std::nullopt;
    const float unitsPerPixel = InHand::InUnitsOf(*bag, 1);
    if (!from || !book || unitsPerPixel <= 0) return;
    // From the bag's left edge to the book's right edge, in pixels. With the edges at 260 and 300
    // and 0.5 units per pixel, the bag moves 40 * 0.5 + 16 = 36 units. In the next frame its edge
    // is at 332, so the move is -32 * 0.5 + 16 = 0 and it stays put.
    const Vector2 way(book->XMax() - from->x, book->Center().y - from->Center().y);
    bag->SetAnchoredPosition(bag->AnchoredPosition() + way * unitsPerPixel + Vector2(kGap, 0));
}

void UIBattleWindow::OnUpdate() {
    // Turns off the canvas only; the rest of the update, countdowns included, goes on.
    const bool isShown = !GameManager::HasInstance() || !GameManager::Instance()->IsTouchHidden();
    thisCanvas->SetEnabled(isShown);
    // As the hearts above it: inside the game's picture, and gone while bosses enter and heroes die.
    const Rect picture = OrvikCameraUtility::GetRect();
    thisCanvas->GetComponent<LayoutRect>()->SetAnchors(picture.Min(), picture.Max());
    ShowButtons();
    PlaceBag();
    ShowPartner();
    CountDown();
}

void UIBattleWindow::ShowButtons() {
    const GameUIRoot* hud = GameUIRoot::Instance();
    const bool isHudShown = !hud || hud->IsCoreUIVisible();
    // Both buttons stay off until there is a GameManager, and for players who don't use their
    // fingers.
    const bool needsButtons = isHudShown && GameManager::HasInstance() && AimDevice::UsesFingers();
    bookBtn->gameObject()->SetActive(!GameNetPortal::IsMultiplayerMode() && needsButtons);
    m_BtnMenuBag->gameObject()->SetActive(needsButtons && !TextBoxManager::ExtantTextBoxVisible());
}

// --- Calling each other ---

void UIBattleWindow::CountDown() {
    // Only a time above 0 runs down, so a call set up with 0 stays until something closes it.
    // Unscaled time keeps counting while the game's time stands still.
    if (tips2time > 0 && CallTeamIsShow()) {
        tips2time -= Time::UnscaledDeltaTime();
        tips2Text->SetText(WithSeconds(tips2str, tips2time));
        if (tips2time <= 0) CloseCallTeam();
    }
    const OrvikInput* own = OrvikInput::PrimaryPlayerInstance();
    // A pad has one button for answers and for finds that are offered.
    if (BeCallTeamIsShow() && own && AimDevice::IsPad(*own)) useItemAndShareBtn->shareBtn->ForgetPress();
    const bool isCovered = GameEntry::UI()->IsUIWindowOpened(UIWindowId::Tutorial);  // so that he can't answer
    // While the tutorial covers the question, the time stops and later goes on from the same
    // value.
    if (beCallTeamTime > 0 && BeCallTeamIsShow() && !isCovered) {
        beCallTeamTime -= Time::UnscaledDeltaTime();
        okBtnText->SetText(WithSeconds(okBtnTextStr, beCallTeamTime));
        if (beCallTeamTime <= 0) OnClick_OK();
    }
}

void UIBattleWindow::SetShowCallTeam(const std::string& str, int time) {
    tips2str = str;
    tips2time = static_cast<float>(time);
    tips2Text->SetText(WithSeconds(str, tips2time));
    node2->SetActive(true);
}

void UIBattleWindow::SetShowBeCallTeam(const std::string& str, float time, std::function<void()> newOkAction,
                                       std::function<void()> newNoAction) {
    // Kept with its key but without the seconds, which CountDown appends anew each time.
    okBtnTextStr = okBtn->GetComponent<JoystickBtn>()->WithKey(TextOf("#T_NEW_WINDOW_TIPS_14"));
    okBtnText->SetText(WithSeconds(okBtnTextStr, time));
    noBtnText->SetText(noBtn->GetComponent<JoystickBtn>()->WithKey(TextOf("#T_NEW_WINDOW_TIPS_10")));
    // A call that is still open is replaced, and its actions are dropped without being run.
    okAction = std::move(newOkAction);
    noAction = std::move(newNoAction);
    tips1Text->SetText(str);
    beCallTeamTime = time;
    node1->SetActive(true);
}

void UIBattleWindow::OnClick_OK() {
    // Closed before the action runs, so the action finds the call already answered and CountDown
    // no longer counts it.
    CloseBeCallTeam();
    if (okAction) okAction();
}

void UIBattleWindow::OnClick_NO() {
    CloseBeCallTeam();
    if (noAction) noAction();
}

void UIBattleWindow::ShowTips(const std::string& str) {
    tips3Text->SetText(str);
    node3->SetActive(true);
    GameEntry::Coroutine()->Run(this, TipsAni(), "tips of the battle window");
}

Routine UIBattleWindow::TipsAni() {
    // Unscaled, so the line goes away even while the game's time is stopped.
    co_await UnscaledSeconds(1.2f);
    node3->SetActive(false);
}

// --- The buttons ---

void UIBattleWindow::OnBtnMenuBagClick() {
    // In the foyer a press does nothing.
    if (!GameManager::Instance()->IsFoyer()) GameEntry::UI()->OpenWindow(UIWindowId::Bag);
}
