/*
 * Shows lessons page by page, each with a film, titles and a message, either with tabs to choose
 * from or as a single lesson that opened by itself. Tabs and arrows don't turn the page
 * themselves: they leave a request in goToIndex, which OnUpdate takes up once the running change
 * of pages is over. The change slides the old page out, fills in the new one with Display and
 * slides it in. Closing fades the window out first and then runs the action it was opened with.
 * The tweens use unscaled time, so they go on while the game stands still.
 */
#include "online/UITutorial.h"

#include "app/FilmPlayer.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/anim/Tween.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/Texture.h"
#include "engine/input/KeyCode.h"
#include "engine/scene/Routines.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Toggle.h"
#include "guikit/qvLanguageManager.h"
#include "input/AimDevice.h"
#include "input/BindingNames.h"
#include "input/NewMove.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

RECORD(NestedPack, videos, bigTitles);
CLASS(UITutorial, UIWindowBase, totalCanvas, centerArea, centerAreaTransform, thisToggleGroup, toggles, nextedPacks,
      bigTitle, title, autoPopTitle, message, leftButton, rightButton, closeButton, defaultBackground,
      autoPopBackground, backgroundImage, activePageDot, inactivePageDot, pageDots, player);
CLASS(UITutorialToggle, Component, text);

using UIExtension::TextOf;

void UITutorial::OnStart() {
    for (Toggle* toggle : toggles) toggle->OnValueChanged.Add<&UITutorial::OnToggleValueChanged>(this);
    leftButton->OnClick.Add<&UITutorial::OnLeftClicked>(this);
    rightButton->OnClick.Add<&UITutorial::OnRightClicked>(this);
    closeButton->OnClick.Add<&UITutorial::DelayedClose>(this);
}

// --- Opening ---

void UITutorial::OnOpen(const UIWindowData& data) {
    EndPause();
    UIWindowBase::OnOpen(data);

    // Left at true, it would make DelayedClose do nothing.
    isClosing = false;
    m_openedAt = Time::UnscaledTime();
    // The action is the third entry and may be missing or of another type; callback is then empty
    // and nothing runs after closing.
    const auto* action = data.size() > 2 ? data[2].Get<std::function<void()>>() : nullptr;
    callback = action ? *action : nullptr;
    // Takes at least two entries: {true, 3} opens tab 3 by itself, while {true} alone opens the
    // usual window with its tabs.
    isAutoPopMode = data.size() > 1 && data[0].To<bool>().value_or(false);
    if (isAutoPopMode) Audio::Post("Play_UI_card_open_01", gameObject());
    // Display uses this tab as it is, without the clamping that FollowRequest does, so a caller
    // has to name one that has a pack.
    currentIndex = {isAutoPopMode ? data[1].To<int>().value_or(0) : FindTab(), 0};
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::LookWiki);
    ShowMode();
    Display(currentIndex);
    ShowOpening();
}

void UITutorial::EndPause() {
    // With neither the main window nor the pause panel open, nothing is changed.
    if (!GameManager::HasInstance()) return;
    if (GameEntry::UI()->IsUIWindowOpened(UIWindowId::Main)) {
        GameManager::Instance()->ForceUnpause();
    } else if (GameUIRoot::Instance() && GameUIRoot::Instance()->IsPausePanelOpened()) {
        Log::Message("强制关闭暂停界面");
        GameManager::Instance()->Unpause();
    }
}

// A lesson that opens by itself has no tabs.
void UITutorial::ShowMode() {
    for (int i = 0; i < std::ssize(toggles); ++i)
        if (auto* button = toggles[i]->GetComponent<UITutorialToggle>())
            button->text->SetText(TextOf(Format("#T_TUTORIAL_TAG_{0}", i)));
    // Hidden by alpha and closed to pointers, but not deactivated: Display still switches these
    // toggles and FindTab still reads them.
    auto* tabs = thisToggleGroup->GetComponent<CanvasGroup>();
    tabs->SetInteractable(!isAutoPopMode);
    tabs->SetBlocksPointers(!isAutoPopMode);
    tabs->SetAlpha(isAutoPopMode ? 0.0f : 1.0f);
    title->transform()->Parent()->gameObject()->SetActive(!isAutoPopMode);
    autoPopTitle->transform()->Parent()->gameObject()->SetActive(isAutoPopMode);
    backgroundImage->SetSprite(isAutoPopMode ? autoPopBackground : defaultBackground);
    auto* panel = backgroundImage->transform()->Parent()->gameObject()->GetComponent<LayoutRect>();
    panel->SetAnchoredPosition({isAutoPopMode ? 0.0f : 290.0f, 0});
    message->SetMargins({50, isAutoPopMode ? 54.0f : 36.0f, 50, 0});
    auto* dots = pageDots.front()->transform()->Parent()->gameObject()->GetComponent<LayoutRect>();
    dots->SetAnchoredPosition({0, isAutoPopMode ? 66.0f : 100.0f});
}

void UITutorial::ShowOpening() {
    // Tweens left from an earlier opening or closing would pull at the same alpha, place and
    // scale.
    Tween::StopAllOf(this);
    totalCanvas->SetInteractable(true);
    totalCanvas->SetAlpha(0);
    centerArea->SetAlpha(0);
    centerAreaTransform->SetAnchoredPosition({});
    transform()->SetLocalScale(Vector3());
    Tween::FadeTo(centerArea, 1, 0.25f)->SetUnscaled()->SetOwner(this);
    Tween::FadeTo(totalCanvas, 1, 0.15f)->SetUnscaled()->SetOwner(this);
    Tween::ScaleTo(transform(), Vector3::One(), 0.35f)->SetEase(Ease::OutQuad)->SetUnscaled()->SetOwner(this);
    // A transition left from the last time would hold up OnUpdate, which waits until it is done.
    currentTransition = nullptr;
}

// --- The pages ---

// How it is done with keys and mouse.
static std::string KeyOf(PlayerAction TombrelActions::* action) {
    TombrelActions* actions = OrvikInput::GetInstanceForPlayer(0)->ActiveActions();
    if (!actions) return "-";
    // The first binding to a key or the mouse counts and others are skipped: with a pad button, a
    // mouse button and a key in this order, the mouse button is named.
    for (const BindingSource& binding : (actions->*action).Bindings())
        if (binding.type == BindingSourceType::KeyBindingSource ||
            binding.type == BindingSourceType::MouseBindingSource)
            return NameForPlayers(binding);
    return "-";
}

// Some say it in other words to two who meet online, for whom time never stands still, and some to fingers, or with the
// names of the keys.
static std::string MessageOf(int tab, int page) {
    // The order is the rank. For tab 2, page 1, a player online with a keyboard gets
    // #T_TUTORIAL_TOGETHER_2_1 if there is such a text, otherwise #T_TUTORIAL_KEYS_2_1, otherwise
    // the common message.
    const std::pair<const char*, bool> kinds[] = {{"TOGETHER", GameNetPortal::IsMultiplayerMode()},
                                                  {"FINGERS", AimDevice::UsesFingers()},
                                                  {"KEYS", AimDevice::UsesKeyboard()}};
    if (qvLanguageManager* texts = GameEntry::UI() ? GameEntry::UI()->GetLanguageManager() : nullptr)
        for (const auto& [kind, isMeant] : kinds) {
            const std::string key = Format("#T_TUTORIAL_{0}_{1}_{2}", kind, tab, page);
            // A text equal to its key counts as missing. In the others {0} stands for the key of
            // GunDownAction and {1} for that of GunQuickEquipAction.
            if (const std::string text = texts->GetValue(key); isMeant && text != key)
                return Format(fmt::runtime(text), KeyOf(&TombrelActions::GunDownAction),
                              KeyOf(&TombrelActions::GunQuickEquipAction));
        }
    return TextOf(Format("#T_TUTORIAL_MESSAGE_{0}_{1}", tab, page));
}

void UITutorial::Display(Index index) {
    const auto& [tab, page] = index;
    if (tab < std::ssize(toggles) && !toggles[tab]->isOn) {
        // Switching the toggle calls OnToggleValueChanged, which without this flag would take it
        // for a player's click and request page 0 of the tab.
        ignoreClick = true;
        toggles[tab]->SetIsOn(true);
        ignoreClick = false;
    }
    const NestedPack& pack = nextedPacks[tab];
    const std::string pageTitle = TextOf(Format("#T_TUTORIAL_TITLE_{0}_{1}", tab, page));
    title->SetText(pageTitle);
    autoPopTitle->SetText(pageTitle);
    message->SetText(MessageOf(tab, page));
    // The entry in bigTitles only says whether the page has a large title of its own; its words
    // come from the language table under a key made of tab and page.
    const bool hasBigTitle = page < std::ssize(pack.bigTitles) && !pack.bigTitles[page].empty();
    bigTitle->SetText(
        TextOf(hasBigTitle ? Format("#T_TUTORIAL_TITLE_BIG_{0}_{1}", tab, page) : "#T_TUTORIAL_TITLE_BIG"));

    // The arrows vanish at both ends of a tab, so they don't lead from one tab into the next.
    leftButton->gameObject()->SetActive(page > 0);
    rightButton->gameObject()->SetActive(page < PageCount(tab) - 1);
    ShowPageDots(page, PageCount(tab));
    // There is no check here: the page has to be below PageCount, which also means that a tab
    // needs at least one film.
    player->Play(pack.videos[page]);
}

void UITutorial::ShowPageDots(int page, int count) {
    for (int i = 0; i < std::ssize(pageDots); ++i) {
        // A single page gets no dots. With three pages and page 1 shown, dots 0 to 2 appear and
        // the middle one is active.
        pageDots[i]->gameObject()->SetActive(count > 1 && i < count);
        pageDots[i]->SetSprite(i == page ? activePageDot : inactivePageDot);
    }
}

int UITutorial::FindTab() const {
    // Stays with the tab shown last if no toggle is on.
    int tab = currentIndex.tab;
    for (int i = 0; i < std::ssize(toggles); ++i)
        if (toggles[i]->isOn) tab = i;
    return tab;
}

void UITutorial::OnToggleValueChanged(bool isOn) {
    // A change of tabs also reports the toggle that goes off; only the one that goes on is a
    // request.
    if (ignoreClick || !isOn) return;
    const auto found = std::ranges::find_if(toggles, [](const Toggle* toggle) { return toggle->isOn; });
    goToIndex = {static_cast<int>(found - toggles.begin()), 0};
}

void UITutorial::OnArrowClicked(bool forward) {
    // During a transition currentIndex is already its target, so a click while page 1 gives way to
    // page 2 asks for page 3. A second click in that time asks for the same page again.
    goToIndex = {currentIndex.tab, currentIndex.page + (forward ? 1 : -1)};
}

void UITutorial::OnUpdate() {
    // Closing waits for the change of pages too, as nothing below is reached until it is done.
    if (currentTransition && !currentTransition->IsDone()) return;
    FollowRequest();
    const bool isMove = isAutoPopMode && NewMove::IsMadeBy(*OrvikInput::GetInstanceForPlayer(0));
    // Moving ends a lesson that opened by itself, but only after kTimeToSee, so that a player
    // already on the run doesn't lose it at once. Without a move, cancel works in both modes.
    const bool isLeaving =
        isMove ? Time::UnscaledTime() - m_openedAt > NewMove::kTimeToSee : Presses::OfAll(Place()).HasCancel();
    // Asked again because FollowRequest may just have started a transition.
    if (!isLeaving || !Place().Hears() || isClosing || (currentTransition && !currentTransition->IsDone())) return;
    Audio::Post("Play_UI_menu_back_01", gameObject());
    DelayedClose();
}

// A request that came during a change of pages has waited for its end.
void UITutorial::FollowRequest() {
    if (!goToIndex) return;
    Index to = *std::exchange(goToIndex, std::nullopt);
    // The tab comes first, since PageCount needs a valid one. With five tabs, 9 becomes 4; with
    // three pages, page 3 becomes 2.
    to.tab = std::clamp(to.tab, 0, static_cast<int>(nextedPacks.size()) - 1);
    to.page = std::clamp(to.page, 0, PageCount(to.tab) - 1);
    if (to == currentIndex) return;
    // Set before the routine starts, so that later requests count from the new page.
    const Index from = std::exchange(currentIndex, to);
    currentTransition = StartRoutine(TransitionToIndex(from, to));
}

Routine UITutorial::TransitionToIndex(Index from, Index to) {
    constexpr float kDistance = 30;
    // Forward, the old page moves from 0 to 30 and the new one comes from -30 to 0; backward, the
    // signs are reversed.
    const bool isForward = from.tab < to.tab || from.page < to.page;
    const float exit = isForward ? kDistance : -kDistance;
    centerArea->SetAlpha(1);
    co_await Slide(0, exit, 0);
    // The contents change between the two slides, when the old page has faded out.
    Display(to);
    centerArea->SetAlpha(0);
    co_await Slide(-exit, 0, 1);
}

Routine UITutorial::Slide(float from, float to, float alpha) {
    constexpr float kSeconds = 0.1f;
    Tween::StopAllOf(this, true);
    Tween::FadeTo(centerArea, alpha, kSeconds)->SetUnscaled()->SetOwner(this);
    centerAreaTransform->SetAnchoredPosition({from, 0});
    // Fade and move last equally long, so waiting for the move covers both; a whole change takes
    // about 0.2 seconds.
    co_await Tween::MoveTo(centerAreaTransform, {to, 0}, kSeconds)->SetUnscaled()->SetOwner(this);
}

// --- Closing ---

void UITutorial::DelayedClose() {
    // Further presses during the fade find the flag set and start no second routine.
    if (!std::exchange(isClosing, true)) StartRoutine(CloseAfterFade());
}

Routine UITutorial::CloseAfterFade() {
    totalCanvas->SetInteractable(false);
    co_await Tween::FadeTo(totalCanvas, 0, 0.2f)->SetUnscaled()->SetOwner(this);
    // Taken out before Close, because OnClose empties callback.
    const std::function<void()> action = std::exchange(callback, nullptr);
    Close();
    if (action) action();
}

void UITutorial::OnClose() {
    Log::Message("[关闭Tutorial]");
    // If the window is closed without CloseAfterFade, the action is dropped here and doesn't run.
    callback = nullptr;
    isClosing = false;
    UIWindowBase::OnClose();
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::None);
}

// Hidden with all windows while it still opened or closed, it comes back whole, and can be closed again.
void UITutorial::WhenDisabled() {
    goToIndex.reset();
    // A fade that was broken off would otherwise leave the flag set and block DelayedClose. The
    // callback isn't touched, so an action still waiting there runs with the next closing.
    isClosing = false;
    Tween::StopAllOf(this);
    totalCanvas->SetInteractable(true);
    for (CanvasGroup* group : {totalCanvas.Get(), centerArea.Get()}) group->SetAlpha(1);
    centerAreaTransform->SetAnchoredPosition({});
    transform()->SetLocalScale(Vector3::One());
}

// --- The buttons of the tabs ---

void UITutorialToggle::EachFrame() {
    if (GetComponent<Toggle>()->isOn != prevValue) Show();
}

void UITutorialToggle::Show() {
    constexpr float kOnPlace = 93, kOffPlace = 108, kOffSize = 0.8f;
    static constexpr Color kOn = {1, 192 / 255.0f, 88 / 255.0f, 1}, kOff = {0.78f, 0.77f, 0.83f, 1};
    prevValue = GetComponent<Toggle>()->isOn;
    text->SetColor(prevValue ? kOn : kOff);
    transform()->SetLocalScale(Vector3::One() * (prevValue ? 1 : kOffSize));
    // The label undoes the scale of its button: 0.8 times 1.25 is 1, so the letters keep their
    // size.
    text->transform()->SetLocalScale(Vector3::One() * (prevValue ? 1 : 1 / kOffSize));  // can be read in any case
    auto* rect = GetComponent<LayoutRect>();
    rect->SetAnchoredPosition({prevValue ? kOnPlace : kOffPlace, rect->AnchoredPosition().y});
}
