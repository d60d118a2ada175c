/*
 * Binds the pause menu's buttons to their actions and settles which of them are offered.
 * ChooseButtons takes away what can't be used, while ShowSettings and ShowExits offer the rest by
 * the state of the run and then place the rows by what is visible at that moment. Pages opened
 * from here first make the menu or its panel give way. The ways out of a run, and out of the
 * program, put a question first and pass the leaving itself on as a callback.
 */
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/shown/HeroNotice.h"
#include "engine/platform/Program.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "online/FriendService.h"
#include "online/UILumenpane.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/LostSession.h"
#include "run/RunKeeper.h"
#include "run/SavedRun.h"
#include "run/SecondPlayer.h"
#include "run/WhoPlays.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"
#include "ui/menus/PreOptionsMenuController.h"
#include "view/Pixelator.h"

// Needs a game manager, whereas IsHub does without one and then answers no.
static bool IsLoading() { return GameManager::Instance()->IsLoadingLevel(); }
static bool IsHub() { return GameManager::HasInstance() && GameManager::Instance()->IsFoyer(); }

// The quick restart button gets no handler, as ChooseButtons withdraws it in every case.
void PauseMenuController::ListenToButtons() {
    ReturnToGameButton->Click.Add<&PauseMenuController::DoReturnToGame>(this);
    WikiButton->Click.Add<&PauseMenuController::WikiBtn_OnClick>(this);
    BestiaryButton->Click.Add<&PauseMenuController::DoShowBestiary>(this);
    QuitGameButton->Click.Add<&PauseMenuController::DoQuitGameEntirely>(this);
    SettingButton->Click.Add<&PauseMenuController::DoShowSetting>(this);
    OptionsButton->Click.Add<&PauseMenuController::DoShowOptions>(this);
    VideoButton->Click.Add<&PauseMenuController::VideoBtn_OnClick>(this);
    AudioButton->Click.Add<&PauseMenuController::AudioBtn_OnClick>(this);
    LanguageButton->Click.Add<&PauseMenuController::DoShowLanguage>(this);
    ExitToMainMenuButton->Click.Add<&PauseMenuController::DoExitToMainMenu>(this);
    GameShowButton->Click.Add<&PauseMenuController::DoShowGameShow>(this);
    ExitToModeSelectButton->Click.Add<&PauseMenuController::ExitToModeSelectBtn>(this);
    PartWaysButton->Click.Add<&PauseMenuController::DoPartWays>(this);
}

// --- Which buttons there are ---

static void Offer(qvButton* button, bool isOffered) {
    // Both flags are set together, so a button that was disabled by itself, as in OfferParting, is
    // enabled again when it is next offered.
    button->SetIsEnabled(isOffered);
    button->SetIsVisible(isOffered);
}

static void Withdraw(qvButton* button) { Offer(button, false); }

// Also false when there is no UI at all, so a button that depends on a window goes away then, too.
static bool HasWindow(UIWindowId id) { return GameEntry::UI() && GameEntry::UI()->GetUIWindow(id); }

// Those that are left of a row stand in its middle.
static void Center(std::initializer_list<qvButton*> row, float width) {
    constexpr float kGap = 60;  // two flames fit in
    std::vector<qvButton*> shown;
    std::ranges::copy_if(row, std::back_inserter(shown), &qvControl::GetIsVisibleRaw);
    // The width is read from the first button shown, so there must be one.
    if (shown.empty()) return;
    const float step = shown[0]->Width() + kGap;
    // The last button has no gap behind it, so one gap is added back. With a width of 1000 and
    // three buttons of 200, a step is 260 and the row starts at (1000 - 780 + 60) / 2 = 140. The
    // buttons stand at 140, 400 and 660, and the last one ends at 860, again 140 from the edge.
    // All buttons of a row are taken to be as wide as the first.
    float left = (width - step * static_cast<float>(shown.size()) + kGap) / 2;
    for (qvButton* button : shown) {
        button->SetRelativePosition({left, button->RelativePosition().y, 0});
        left += step;
    }
}

// Only takes buttons away and offers none. Outside the hub it leaves the exit button alone, since
// ShowExits offers and names it there. In the hub that button parts two players on one device, so
// it goes when there is no local co-op.
void PauseMenuController::ChooseButtons() {
    Withdraw(QuickRestartButton);
    if (!HasWindow(UIWindowId::LanguageSetting)) Withdraw(LanguageButton);
    if (UILumenpane::wikiUrl.empty()) Withdraw(WikiButton);
    if (!IsHub()) {
        Withdraw(ExitToModeSelectButton);
        return;
    }
    ExitToMainMenuButton->SetText("#EXIT_COOP");
    if (!GameManager::IsLocalCoop()) Withdraw(ExitToMainMenuButton);
}

// The run isn't his to end.
static bool IsGuestOfRun() { return !IsHub() && GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient(); }

// The controls on the screen are settled only where fingers have used them.
void PauseMenuController::ShowSettings() {
    Offer(SettingButton, InputManagerEx::Instance() && HasWindow(UIWindowId::GameInputModeSelect));
    // Must follow the offer, because Center leaves out the buttons that are hidden at that moment.
    Center({SettingButton, LanguageButton, WikiButton}, m_panel->Width());
}

// A past is the story of its hero, or of both; that of the wanderer lies on the common last floor.
static bool MayPartWays() {
    // Whoever gets a yes from here may use RunKeeper::OfFloor() without a check, as it is part of
    // the condition.
    return GameManager::IsLocalCoop() && !IsHub() && RunKeeper::OfFloor() && !GameManager::IsZoruvezadePast &&
           GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::CHARACTER_PAST;
}

// During a fight the button stays in sight but can't be pressed, and its text gives the reason in
// smaller letters. Scale and text are set on each call, so they change back once the fight is
// over.
void PauseMenuController::OfferParting() {
    constexpr float kLetters = 3, kLettersOfReason = 2.2f;
    Offer(PartWaysButton, MayPartWays());
    // MayPartWays comes first, because it makes sure that there is a keeper of the floor to ask.
    const bool isTooEarly = MayPartWays() && RunKeeper::OfFloor()->IsInFight();
    // Has to come after the offer, which would enable the button again.
    if (isTooEarly) PartWaysButton->Disable();
    PartWaysButton->SetTextScale(isTooEarly ? kLettersOfReason : kLetters);
    PartWaysButton->SetText(isTooEarly ? "#EXIT_COOP_LATER" : "#EXIT_COOP");
}

// In the hub the exit button is left as ChooseButtons or ToggleExitCoopButtonOnCoopChange has set
// it. MakeRoomForParting comes last, because it measures by whether the parting button is visible.
void PauseMenuController::ShowExits() {
    Offer(ExitToModeSelectButton, IsHub() && !GameManager::IsLocalCoop());
    if (!IsHub()) {
        Offer(ExitToMainMenuButton, true);
        ExitToMainMenuButton->SetText(IsGuestOfRun() ? "#EXIT_COOP" : "#MENU_EXIT");
    }
    OfferParting();
    MakeRoomForParting();
}

void PauseMenuController::MakeRoomForParting() {
    const float exits = ExitToMainMenuButton->RelativePosition().y;
    const float step = exits - OptionsButton->RelativePosition().y;
    const float rows = PartWaysButton->GetIsVisibleRaw() ? 2 : 1;
    // How far the quit button is from the row it belongs in, right below the last exit. With
    // options at 300, exit at 360 and quit at 420, a step is 60: one row gives 360 + 60 - 420 = 0,
    // two rows give 60. Since it starts from where the button is now, a second call moves nothing,
    // and without the parting button the way is -60 and all goes back.
    const float way = exits + rows * step - QuitGameButton->RelativePosition().y;
    for (qvButton* button : {QuitGameButton.Get(), SettingButton.Get(), LanguageButton.Get(), WikiButton.Get()})
        button->SetRelativePosition(button->RelativePosition() + Vector3(0, way, 0));
    // Frame and panel grow or shrink by the same way as the buttons, so they still fit around
    // them.
    Frame->SetHeight(Frame->Height() + way);
    m_panel->SetHeight(m_panel->Height() + way);
}

// Exactly one of the two is offered. It doesn't ask whether this is the hub; outside of it, this
// would undo the choice of ShowExits.
void PauseMenuController::ToggleExitCoopButtonOnCoopChange() {
    Offer(ExitToMainMenuButton, GameManager::IsLocalCoop());
    Offer(ExitToModeSelectButton, !GameManager::IsLocalCoop());
}

// --- Back to the game, and other pages ---

void PauseMenuController::DoReturnToGame(qvControl*, qvMouseEventArgs*) {
    GameManager& manager = *GameManager::Instance();
    if (manager.IsLoadingLevel() || !manager.IsPaused()) return;
    manager.Unpause();
    if (InputManagerEx::Instance()) InputManagerEx::Instance()->PauseBtnTouchEnded();
}

void PauseMenuController::WikiBtn_OnClick(qvControl*, qvMouseEventArgs*) {
    if (GameEntry::UI()) GameEntry::UI()->OpenH5Url(UILumenpane::wikiUrl);
}

// Null while it opens or closes.
static DezavazovivController* BookToOpen() {
    DezavazovivController* book = DezavazovivController::Instance();
    return book && !book->IsOpening() && !book->IsClosing() ? book : nullptr;
}

// Pops whatever is modal on top at this moment, so it is called before the book opens.
void PauseMenuController::GiveWayToBook() {
    ToggleVisibility(false);
    metaCurrencyPanel->SetIsVisible(false);
    if (qvGUIManager::GetModalControl()) qvGUIManager::PopModal();
}

void PauseMenuController::DoShowBestiary(qvControl*, qvMouseEventArgs*) {
    // Asked before the menu gives way, so that a press while the book is opening or closing leaves
    // the menu as it is.
    DezavazovivController* book = BookToOpen();
    if (!book) return;
    GiveWayToBook();
    book->OpenDezavazoviv(false, false);
}

void PauseMenuController::DoShowBestiaryToTarget(EncounterTrackable* target) {
    DezavazovivController* book = BookToOpen();
    if (!book) return;
    GiveWayToBook();
    book->OpenDezavazovivToTrackable(target);
}

void PauseMenuController::DoShowSetting(qvControl*, qvMouseEventArgs*) {
    if (IsLoading()) return;
    // This window belongs to the running game, so the pause ends first. DoShowLanguage only hides
    // the menu and doesn't unpause. Neither checks for the UI, as their buttons are withdrawn
    // where their window isn't found.
    GameManager::Instance()->Unpause();
    GameEntry::UI()->OpenWindow(UIWindowId::GameInputModeSelect);
}

void PauseMenuController::DoShowLanguage(qvControl*, qvMouseEventArgs*) {
    if (IsLoading()) return;
    ToggleVisibility(false);
    if (qvGUIManager::GetModalControl()) qvGUIManager::PopModal();
    GameEntry::UI()->OpenWindow(UIWindowId::LanguageSetting);
}

// They lie over the wall, as the menu does.
void PauseMenuController::GiveWayToOptions() {
    m_panel->SetIsVisible(false);
    metaCurrencyPanel->SetIsVisible(false);
}

void PauseMenuController::ShowOptions() {
    if (IsLoading()) return;
    GiveWayToOptions();
    OptionsMenu->PreOptionsMenu->SetIsVisible(true);
}

// Goes straight to one page of the options and passes over the page of choices that ShowOptions
// brings up.
void PauseMenuController::ShowTab(qvScrollPanel* tab) {
    if (IsLoading()) return;
    GiveWayToOptions();
    OptionsMenu->PreOptionsMenu->FullOptionsMenu->ToggleToPanel(tab, false);
    OptionsMenu->CloneOptions();
}

void PauseMenuController::VideoBtn_OnClick(qvControl*, qvMouseEventArgs*) { ShowTab(OptionsMenu->TabVideo); }
void PauseMenuController::AudioBtn_OnClick(qvControl*, qvMouseEventArgs*) { ShowTab(OptionsMenu->TabAudio); }
void PauseMenuController::DoShowGameShow(qvControl*, qvMouseEventArgs*) { ShowTab(OptionsMenu->TabGameplay); }

void PauseMenuController::ControlBtn_OnClick() {
    // ShowTab asks this as well, but by then the game would already have been paused in the middle
    // of loading.
    if (IsLoading()) return;
    GameManager::Instance()->Pause();
    ShowTab(OptionsMenu->TabControls);
}

// --- Leaving ---

// Nobody comes back to a level of the week.
static const char* WayBack() { return DataCenterComponent::IsWeekChallenge() ? "" : "#AYS_PARTNERPLAYSON"; }

// Stands outside the class because it serves twice: at once for the button to mode select, and as
// the callback after a guest has agreed to leave the run.
static void LeaveHost() {
    GameManager::Instance()->Unpause();
    GameManager::LeaveToModeSelect(true, true, false);
    FriendService::Instnace()->UpdateMyDisplayState(1);
}

void PauseMenuController::ExitToModeSelectBtn(qvControl*, qvMouseEventArgs*) {
    if (!IsLoading()) LeaveHost();
}

// The question has to be up before the wait for its answer begins. What is given as more is passed
// to the question to tell of the consequences.
void PauseMenuController::AskBefore(const char* questionKey, std::function<void()> leave, qvButton* asking,
                                    const char* more) {
    GameUIRoot::Instance()->DoAreYouSure(questionKey, false, more);
    WaitForAnswer(std::move(leave), asking);
}

// Hides the menu while the question is up. One callback does the leaving; the other brings the
// menu back with the focus on the button that asked, so the player is where he was. It doesn't put
// the question itself, so DoPartWays can use it with one of its own.
void PauseMenuController::WaitForAnswer(std::function<void()> leave, qvButton* asking) {
    ToggleVisibility(false);
    // The answer comes long after this call has returned, so the routine owns the callback and the
    // lambda holds its own Ref to the button.
    StartRoutine(MenuPages::WaitForAreYouSure(std::move(leave), [this, asking = Ref<qvButton>(asking)] {
        ToggleVisibility(true);
        asking->Focus();
    }));
}

// The host takes the partner along to the hall.
static const char* WhomRunEndsFor() {
    return GameNetPortal::IsMultiplayerMode() && GameManager::Instance()->SecondaryPlayer() ? "#AYS_ENDSFORPARTNER"
                                                                                            : "";
}

// One button with three meanings: in the hub the second player leaves, a guest leaves the host's
// run, and anybody else ends the run. The texts set by ChooseButtons and ShowExits follow the same
// cases.
void PauseMenuController::DoExitToMainMenu(qvControl*, qvMouseEventArgs*) {
    Log::Message("点击回到裂隙");
    if (IsLoading()) return;
    const auto partWays = [] {  // who stays keeps his hero
        GameManager::Instance()->Unpause();
        SecondPlayer::Leave();
    };
    if (IsHub())
        AskBefore("#AYS_PARTWAYS", partWays, ExitToMainMenuButton);
    else if (IsGuestOfRun())
        AskBefore("#AYS_LEAVEPARTNER", &LeaveHost, ExitToMainMenuButton, WayBack());
    else
        AskBefore("#AREYOUSURE", [this] { LeaveRun(); }, ExitToMainMenuButton, WhomRunEndsFor());
}

// Whoever presses it may be on his way home, or left alone with a pad that is off: he says who goes on.
void PauseMenuController::DoPartWays(qvControl*, qvMouseEventArgs*) {
    const Ref first = GameManager::Instance()->PrimaryPlayer(), second = GameManager::Instance()->SecondaryPlayer();
    // Both players are needed, since the question names each of them.
    if (IsLoading() || !first || !second) return;
    GameUIRoot::Instance()->AskWhich("#AYS_PARTWAYS_RUN", "#AYS_OTHERLEAVES", HeroNotice::Text("#AYS_GOESON", *first),
                                     HeroNotice::Text("#AYS_GOESON", *second));
    // The question is who goes on, but GoHome takes the one who leaves, so the choice is turned
    // round: if the second player is chosen to go on, the first goes home. The lambda keeps copies
    // of both, as the answer comes later.
    WaitForAnswer([=] { SecondPlayer::GoHome(GameUIRoot::Instance()->IsOtherOneChosen() ? first : second); },
                  PartWaysButton);
}

// Picks what the question about quitting adds. Playing alone, it depends on whether the saved run
// is of this floor. In a network game without a partner, LostSession decides; with one, the way
// back is mentioned only while the partner is alive.
static const char* WhatBecomesOfRun() {
    if (IsHub()) return "";
    if (!GameNetPortal::IsMultiplayerMode()) return SavedRun::IsOfThisFloor() ? "#AYS_RUNISKEPT" : "";
    const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    if (!partner) return LostSession::LeavesRunToPlayer() ? "#AYS_RUNISKEPTBELOW" : "#AYS_RUNENDS";
    return partner->healthHaver()->IsAlive() ? WayBack() : "";
}

void PauseMenuController::DoQuitGameEntirely(qvControl*, qvMouseEventArgs*) {
    AskBefore("#AYS_QUITTODESKTOP", [] { Program::Quit(); }, QuitGameButton, WhatBecomesOfRun());
}

// Where it leads the other player, too.
static const WorldEvent<> s_runGivenUp("HostGivesUpRun", EventPath::FromHost, [] {
    constexpr float kFade = 0.3f, kStay = 4;  // also while the hall is loaded
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), UIExtension::TextOf("#T_HOST_ENDS_RUN"), {}, kFade, kStay);
});

void PauseMenuController::LeaveRun() {
    constexpr float kFadeTime = 0.15f;
    GameUIRoot::Instance()->ToggleUICamera(false);
    if (GameEntry::UI() && GameEntry::UI()->IsUIWindowOpened(UIWindowId::SetselectBtnPanel))
        GameEntry::UI()->CloseWindow(UIWindowId::SetselectBtnPanel);
    GameManager& manager = *GameManager::Instance();
    // Told before the fade and the loading start, so that the other player learns why he is taken
    // along.
    s_runGivenUp.Tell();
    if (!manager.InTutorial) manager.DeleteMidGameData();  // a lesson is no run: one that was put on ice is still there
    Pixelator::Instance()->FadeToBlack(kFadeTime);
    // Waits as long as the fade takes, so that the screen is black when the level goes.
    manager.DelayedLoadCharacterSelect(kFadeTime, true, false);
}
