/*
 * Ends a run on record and carries the book from opening to closing. The two public openers claim
 * m_isOpen and hand over to OpenInternal, which loads the first two pages at once and leaves the
 * animation, the focus and the unlock cards to routines. m_isOpening stays up until the cards are
 * through, and CloseDezavazoviv lowers it to stop an opening that is still under way. At the end
 * of a run the statistics are reported before they are saved, because the report reads the session
 * values that saving moves.
 */
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/CoroutineComponent.h"
#include "core/Listen.h"
#include "core/Over.h"
#include "core/UIWindowId.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/content/Preferences.h"
#include "engine/core/JsonRecords.h"
#include "engine/gfx/Camera.h"
#include "engine/platform/DateTime.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "input/CommonHelper.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/PlayerDetailStatisticsService.h"
#include "online/AnalyticsRecords.h"
#include "online/SDKEntry.h"
#include "render/spkClippedSprite.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/Lessons.h"
#include "run/OrvikResources.h"
#include "run/RunEvents.h"
#include "run/TrackedStats.h"
#include "ui/AppearedInTheTombrelController.h"
#include "ui/DezavazovivBookmarkController.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivDeathPageController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/DezavazovivPokedexEntry.h"

// --- The end of a run ---

// What is recorded before the last page isn't reported there again.
static bool s_isVictoryRecorded = false;
WORLD_STATIC(s_isVictoryRecorded);
// A victory can be recorded without the last page ever opening. Clearing the flag on a level load
// keeps that victory from silencing the report of a later run.
LISTEN(RunEvents::LevelLoaded, [] { s_isVictoryRecorded = false; });

// May be called more than once: the first call reports, later ones just save again while the flag
// is up. The flag is then used up by OpenDezavazoviv, which finds it true, skips its own report
// and lowers it for the next run.
void DezavazovivController::RecordVictory() {
    if (!std::exchange(s_isVictoryRecorded, true)) ReportEndOfRun(true);
    SaveEndOfRun(true);
}

// Has to run before SaveEndOfRun, as it reads TIME_PLAYED from the session. The cast drops the
// fraction, so 754.9 seconds are reported as 754.
void DezavazovivController::ReportEndOfRun(bool isVictory) {
    const auto seconds = static_cast<int>(GameStatsManager::Instance()->GetSessionStatValue(TrackedStats::TIME_PLAYED));
    // A defeat isn't sent to this service, while the two calls below get both outcomes. Without a
    // data center the mode counts as SingleStory.
    if (isVictory)
        PlayerDetailStatisticsService::Instnace()->SendClearGame(
            seconds, GameEntry::DataCenter() ? GameEntry::DataCenter()->NetGameMode() : NetGameModeEnum::SingleStory);
    SDKEntry::TrackEvent("#GameOverInfo", WriteJson(GameOverInfo{GameNetPortal::IsMultiplayerMode(), seconds, isVictory,
                                                                 DateTime::Now().ToText("%Y-%m-%d %H:%M:%S")}));
    SDKEntry::GameBattleTimeStatistics(seconds);
}

void DezavazovivController::SaveEndOfRun(bool isVictory) {
    Log::Message("结算存档,货币储存");
    GameStatsManager::RemoveSaveFlag();
    GameStatsManager::Instance()->MoveSessionStatsToSavedSessionStats();
    // Who ends the program now has still won, and doesn't win again.
    if (isVictory && !GameNetPortal::IsMultiplayerMode()) {
        GameStatsManager::Save();
        // Deleted after the first save, so that a stop between the two steps leaves the win on
        // record.
        GameManager::Instance()->DeleteMidGameData();
    }
    GameStatsManager::Save();
}

// Called for a victory too, in spite of its name: the first event marks any end of a run, and what
// follows is for deaths alone. The killer's text comes from the same function that fills the death
// page, so the event and the page agree.
void DezavazovivController::ReportDeath(bool isDeath) const {
    SDKEntry::TrackEvent(GameNetPortal::IsMultiplayerMode() ? "#PlayerGameOver_Online" : "#PlayerGameOver", "");
    if (!isDeath) return;
    const auto tileset = GameManager::Instance()->Dungeon()->tileIndices.tilesetId;
    SDKEntry::TrackEvent("#DieInfo", WriteJson(DieInfo{std::string(ToText(tileset)),
                                                       DezavazovivDeathPageController::GetKilledBy().text}));
}

// --- Opening ---

void DezavazovivController::OpenDezavazoviv(bool isDeath, bool isVictory) {
    const bool isEnd = isDeath || isVictory;
    // Just a book opened as a menu is replaced by the last page. If the last page itself is up,
    // m_isMenuOpen is false and the request ends at the next check, so a second death or victory
    // changes nothing. The routine runs on the GameManager and finds the book through s_instance,
    // so it doesn't lean on this object.
    if (isEnd && m_isMenuOpen && (m_isOpen || m_isOpening)) {
        GameManager::Instance()->StartRoutine(OpenLastPageOnceClosed(isDeath, isVictory));
        return;
    }
    if (m_isOpen || m_isOpening) return;
    if (isEnd) GameManager::Instance()->LeaveMenus();
    m_isOpen = true;
    Book::lastOpenIsVictory = isVictory;
    m_isMenuOpen = !isEnd;
    // Nothing lies over the last page.
    if (isEnd || GameManager::Instance()->CurrentGameMode() == GameManager::GameMode::BOSSRUSH) CommonUtil::CloseUIs();
    // Must be set before OpenInternal, since the death pages read IsPassLevel for their headline,
    // button text and reward.
    if (isEnd && DataCenterComponent::IsWeekChallenge()) GameEntry::DataCenter()->IsPassLevel = isVictory;
    if (isVictory) GameManager::Instance()->IsGameOver = true;
    // The flag is exchanged at the end of a run alone, because isEnd is tested first. Opening the
    // book as a menu after RecordVictory therefore leaves it up.
    if (isEnd && !std::exchange(s_isVictoryRecorded, false)) ReportEndOfRun(isVictory);
    if (isEnd) SaveEndOfRun(isVictory);
    OpenInternal(isDeath, isVictory, nullptr);
}

// Whoever still reads the book when the run ends gets its last page all the same.
FreeRoutine DezavazovivController::OpenLastPageOnceClosed(bool isDeath, bool isVictory) {
    GameManager::Instance()->LeaveMenus();
    // An opening is left to finish, unlock cards included, before the book is told to close. After
    // that the call is repeated each frame, which does no harm because CloseDezavazoviv returns
    // while it is closing. The instance is looked up again after each wait, as the book may be
    // gone by then.
    while (s_instance && (s_instance->m_isOpen || s_instance->m_isOpening)) {
        if (!s_instance->m_isOpening) s_instance->CloseDezavazoviv();
        co_await NextFrame();
    }
    if (s_instance) s_instance->OpenDezavazoviv(isDeath, isVictory);
}

// Opens as a menu. The target is handed through to the opening routine, which can't focus it until
// the animation is over.
void DezavazovivController::OpenDezavazovivToTrackable(EncounterTrackable* targetTrackable) {
    if (m_isOpen || m_isOpening) return;
    m_isOpen = true;
    m_isMenuOpen = true;
    OpenInternal(false, false, targetTrackable);
}

void DezavazovivController::OpenInternal(bool isDeath, bool isVictory, EncounterTrackable* target) {
    // Comes first because the rest of the method works on m_dezavazovivInstance and its bookmarks.
    if (!m_dezavazovivBase) PrecacheAllData();
    m_isOpening = true;
    m_overlay.Open(this, OverlayPlace::Menu, {.heroes = true});
    if (isDeath || isVictory) ReportDeath(isDeath);
    while (const qvControl* modal = qvGUIManager::GetModalControl()) {
        Log::Error("{0} was modal, popping...", modal->Name());
        qvGUIManager::PopModal();
    }
    // Stays up until HandleOpenDezavazoviv has shown the pages, or until a close that came first
    // has finished.
    m_isPageTransitioning = true;
    qvGUIManager* manager = m_dezavazovivInstance->GuiManager();
    manager->SetEnabled(true);
    manager->renderCamera->SetEnabled(true);

    const auto& bookmarks = m_dezavazovivInstance->bookmarks;
    // isDeath alone picks the section: the last bookmark for a death, the first for anything else.
    // isVictory is merely passed on to the pages.
    const DezavazovivBookmarkController* section = isDeath ? bookmarks.back() : bookmarks.front();
    m_CurrentLeftPageManager = LoadPageUIAtPath(
        section->TargetNewPageLeft, isDeath ? PageType::DEATH_LEFT : PageType::EQUIPMENT_LEFT, false, isVictory);
    m_CurrentRightPageManager = LoadPageUIAtPath(
        section->TargetNewPageRight, isDeath ? PageType::DEATH_RIGHT : PageType::EQUIPMENT_RIGHT, false, isVictory);
    m_CurrentLeftPageManager->ForceUpdateLanguageFonts();
    m_CurrentRightPageManager->ForceUpdateLanguageFonts();
    if (m_CurrentRightPageManager->pageType == PageType::EQUIPMENT_RIGHT) ShowLastEntry();
    m_CurrentRightPageManager->SetPageShader("Custom/DezavazovivPageShader");

    GameOptions* options = GameManager::Options();
    // The exchange returns the old value, so the very first opening passes false and gets the long
    // animation, and later ones pass true and get the short one.
    StartRoutine(HandleOpenDezavazoviv(isDeath, std::exchange(options->HasEverSeenDezavazoviv, true), target));
    if (m_closeButton) m_closeButton->SetIsVisible(!isDeath);
}

// What had the focus last is described again.
void DezavazovivController::ShowLastEntry() {
    // Each link may be missing: nothing had the focus, it wasn't a button, or the button has no
    // entry. All of these end in the "unknown" page.
    const auto* button = dynamic_cast<qvButton*>(m_CurrentLeftPageManager->LastFocusTarget());
    const auto* entry = button ? button->GetComponent<DezavazovivPokedexEntry>() : nullptr;
    if (!entry) return m_CurrentRightPageManager->SetRightDataPageUnknown(false);
    m_CurrentRightPageManager->ClearFirstTape();
    m_CurrentRightPageManager->SetRightDataPageTexts(entry->ChildSprite(), entry->linkedEncounterTrackable);
}

Routine DezavazovivController::HandleOpenDezavazoviv(bool isDeath, bool isShortAnimation,
                                                     Ref<EncounterTrackable> target) {
    if (m_dezavazovivInstance->closeBtn) m_dezavazovivInstance->closeBtn->Hide();
    // A copy, so that the cut below doesn't shorten OpenAnimationFrames for later openings.
    Frames frames = OpenAnimationFrames;
    if (isShortAnimation) {
        constexpr size_t kShortFrom = 9, kShortTo = 23;  // the ceremony of the first time
        // Removes frames 9 to 22, as the end is exclusive: of 30 frames 16 remain. The bounds are
        // capped by the size, so a list of 12 loses its last three and one of 9 or fewer loses
        // none.
        frames.erase(frames.begin() + static_cast<ptrdiff_t>(std::min(kShortFrom, frames.size())),
                     frames.begin() + static_cast<ptrdiff_t>(std::min(kShortTo, frames.size())));
    }
    Audio::Post(isShortAnimation ? "Play_UI_dezavazoviv_open_01" : "Play_UI_dezavazoviv_intro_01", gameObject());
    Component* runner = GameEntry::Coroutine() ? static_cast<Component*>(GameEntry::Coroutine()) : this;
    // Timed on the frames as cut, so the button comes when the animation that really plays is
    // over.
    runner->StartRoutine(ShowCloseButtonAfter(GetAnimationLength(frames)));
    co_await PlayFrames(frames, true);
    if (!m_isOpening) co_return;  // something stronger has closed it meanwhile
    // Needs at least one frame to be left after the cut.
    SetFrame(frames.back());
    if (isDeath)
        m_dezavazovivInstance->OpenDeath();
    else
        m_dezavazovivInstance->Open();
    // Looked up on the left page alone. If the target has gone during the animation or has no
    // entry there, the book simply opens without a new focus.
    if (target)
        if (DezavazovivPokedexEntry* entry = m_CurrentLeftPageManager->GetPokedexEntry(target)) {
            Log::Message("GET INFO SUCCESS");
            entry->ForceFocus();
        }
    // Pages may turn from here on, yet m_isOpening stays up until the unlock cards are done.
    m_isPageTransitioning = false;
    HandleQueuedUnlocks();
}

// A free routine that may outlive the book, so it looks everything up again after the wait. The
// time is unscaled and runs on in a paused game. The button is shown for a menu opening and stays
// hidden on the last page.
FreeRoutine DezavazovivController::ShowCloseButtonAfter(float seconds) {
    co_await UnscaledSeconds(seconds);
    if (!s_instance || !s_instance->m_dezavazovivInstance) co_return;
    if (qvButton* button = s_instance->m_dezavazovivInstance->closeBtn) button->SetIsVisible(s_instance->m_isMenuOpen);
}

// --- What the account has gained ---

void DezavazovivController::HandleQueuedUnlocks() {
    // With nothing to show, or online, the opening ends here, and online the queued entries aren't
    // acknowledged. Otherwise they are copied into Refs, because the routine holds them over many
    // frames.
    std::vector<EncounterDatabaseEntry*> unlocks = GameManager::Instance()->GetQueuedTrackables();
    if (unlocks.empty() || GameNetPortal::IsMultiplayerMode())
        m_isOpening = false;
    else
        StartRoutine(HandleQueuedUnlocks_CR({unlocks.begin(), unlocks.end()}));
}

// Counts a press just while the menu layer is the one that hears input. The second player is asked
// in local co-op alone, and a click of mouse button 0 counts as well.
static bool WasAnythingPressed() {
    if (!Overlays::Hears(OverlayPlace::Menu)) return false;
    auto hasPressed = [](int playerId) {
        const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(playerId)->ActiveActions();
        return actions && actions->AnyActionPressed();
    };
    return hasPressed(0) || (GameManager::IsLocalCoop() && hasPressed(1)) || CommonHelper::GetMouseButtonDown(0);
}

Routine DezavazovivController::HandleQueuedUnlocks_CR(std::vector<Ref<EncounterDatabaseEntry>> unlocks) {
    constexpr float kPause = 0.2f;
    HandlingQueuedUnlocks = true;
    for (const Ref<EncounterDatabaseEntry>& unlock : unlocks) {
        // Lets a frame pass before each card, so the press that dismissed the last one can't
        // dismiss the next.
        co_await NextFrame();
        // The book was closed meanwhile. The cards not yet shown stay unacknowledged.
        if (!m_isOpening) break;
        GameObject* root = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/AppearedInTheTombrelRoot"),
                                                   Vector3(-1200, 300, 0));
        auto* panel = root->GetComponentInChildren<qvPanel>();
        panel->BringToFront();
        Ref<AppearedInTheTombrelController> card = panel->GetComponent<AppearedInTheTombrelController>();
        card->Appear(unlock);
        while (m_isOpening && !WasAnythingPressed()) co_await NextFrame();
        // The card is held by a Ref because it may be destroyed while the routine waits. The
        // unlock is acknowledged either way, since it has been on screen.
        if (card) card->ShwoopClosed();
        GameManager::Instance()->AcknowledgeKnownTrackable(unlock);
        // Counts in time that ignores the game's scale. At 0.03 seconds a frame it waits six
        // frames, from 0.03 to 0.18, and stops at 0.21.
        for (float elapsed = GameManager::INVARIANT_DELTA_TIME; elapsed < kPause;
             elapsed += GameManager::INVARIANT_DELTA_TIME)
            co_await NextFrame();
    }
    HandlingQueuedUnlocks = false;
    m_isOpening = false;
}

// --- Closing ---

void DezavazovivController::CloseDezavazoviv(bool, bool isClickCloseButton) {
    // Keeps a second call from starting a second closing routine. That is what lets
    // OpenLastPageOnceClosed call this every frame.
    if (m_isClosing) return;
    Audio::Post("Stop_UI_dezavazoviv_open_01", gameObject());
    Audio::Post("Play_UI_menu_back_01", gameObject());
    // HandleOpenDezavazoviv and the card loop both test this after their waits and give up when it
    // is down.
    m_isOpening = false;
    m_isClosing = m_isPageTransitioning = true;
    m_overlay.Close();
    StartRoutine(HandleCloseDezavazoviv(isClickCloseButton));
    // OpenDezavazoviv closed the windows for the last page, so a weekly challenge needs these two
    // back.
    if (!m_isMenuOpen && DataCenterComponent::IsWeekChallenge()) {
        GameEntry::UI()->OpenWindow(UIWindowId::Main);
        GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    }
    // Works once: the exchange clears the request even when there is no UI to show.
    if (std::exchange(needShowUI, false) && GameEntry::UI()) GameEntry::UI()->SetAniGroupShow(true);
}

Routine DezavazovivController::HandleCloseDezavazoviv(bool isClickCloseButton) {
    constexpr const char* kWasTutorialShown = "Wir_Tut_4";
    SetFrame(CloseAnimationFrames.front());
    StartRoutine(HandleCloseMotion());
    const float length = GetAnimationLength(CloseAnimationFrames);
    co_await During(length, InvariantTime, [&] { return m_isClosing; });

    // The pages stay up during the closing animation and are put away after it.
    for (DezavazovivPageRenderer* page : ShownPages()) page->Disable(false);
    m_CurrentLeftPageManager = m_CurrentRightPageManager = nullptr;
    m_ImpendingLeftPageManager = m_ImpendingRightPageManager = nullptr;  // of a turn that began meanwhile
    m_dezavazovivInstance->Close();
    qvGUIManager* manager = m_dezavazovivInstance->GuiManager();
    manager->renderCamera->SetEnabled(false);
    manager->SetEnabled(false);
    // Lowered last, because m_isOpen is what turns new openings away and what
    // OpenLastPageOnceClosed waits for. Earlier, a new opening could have its pages cleared by
    // this routine.
    m_isClosing = m_isOpen = m_isPageTransitioning = false;

    // The tutorial follows a click on the close button, and just until it has been shown once.
    // Leaving at either check keeps the preference at 0, so a later click tries again.
    if (!isClickCloseButton || Preferences::GetInt(kWasTutorialShown) != 0 || !GameEntry::UI()) co_return;
    const PlayerController* reader = GameManager::Instance()->PrimaryPlayer();
    if (reader && IsFightingWithPartner(*reader)) co_return;  // the next time, then
    GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {true, 5});
    Preferences::SetInt(kWasTutorialShown, 1);
    Preferences::Save();
}
