/*
 * Turns clicks and key presses on the death pages into a return to the hub, a new run, a saved
 * picture or a friend request. Leaving goes through Leave, which after a passed challenge level
 * merely closes the book and otherwise calls DoMainMenu; with two peers that waits for both
 * readers and then runs a countdown on both pages. HandleMainMenu and HandleQuickRestart both
 * claim m_doingSomething, so the first to begin on a page shuts out the other, and both wait for
 * CloseBook before they go on. The list of readers and isOverSavePng are static, shared by both
 * pages.
 */
#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "core/Overlays.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "input/AimDevice.h"
#include "input/NewMove.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "modes/ChallengeManager.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "net/PlayerService.h"
#include "net/PlayerStateNbe.h"
#include "online/CaptureScreenUtil.h"
#include "online/FriendService.h"
#include "online/GameSaveService.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/SecondPlayer.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "ui/CharacterSelectController.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivDeathPageController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/GameUIRoot.h"
#include "view/Pixelator.h"

static DezavazovivController* Book() { return DezavazovivController::ForceInstance(); }
static bool IsBookMoving() { return Book()->IsOpening() || Book()->IsClosing(); }
using UIExtension::ShowTextOf;

// The right page must have both its buttons set, as they are used untested. On the left page these
// three are optional, so each is tested before it is bound.
void DezavazovivDeathPageController::WhenCreated() {
    using Self = DezavazovivDeathPageController;
    if (isRightPage) {
        rightQuitBtn->Click.Add<&Self::Leave>(this);
        rightSaveShareBtn->Click.Add<&Self::RightSaveShareBtn_OnClick>(this);
        return;
    }
    if (leftQuitBtn) leftQuitBtn->OnClick.Add<&Self::LeftQuitBtn_OnClick>(this);
    if (leftSaveShareBtn) leftSaveShareBtn->OnClick.Add<&Self::LeftSaveShareBtn_OnClick>(this);
    if (leftAddFriendBtn) leftAddFriendBtn->Click.Add<&Self::LeftAddFriendBtn_OnClick>(this);
}

// Whoever hammered his buttons to the last does so for a moment more, and would leave the page before he has seen it.
void DezavazovivDeathPageController::HearHammering() {
    // A press within 0.4 s of the last one continues a run of presses and is held back until the
    // page has been legible for 1.5 s; after a longer pause only kTimeToSee applies. With presses
    // 0.2 s apart, one at 1.2 s is ignored and one at 1.6 s counts. Between presses the flag
    // stands until 0.4 s of quiet have passed.
    constexpr float kPause = 0.4f, kLongest = 1.5f;
    const float frame = GameManager::INVARIANT_DELTA_TIME;
    m_legibleFor = IsBookMoving() ? 0 : m_legibleFor + frame;
    m_quietFor += frame;
    const bool isPressed = Presses::OfAll(OverlayPlace::Menu).HasAnyButton();
    if (isPressed || m_quietFor > kPause)
        m_isHammering = isPressed && m_legibleFor < (m_quietFor < kPause ? kLongest : NewMove::kTimeToSee);
    // Reset only after the test above, which needs the length of the pause before this press.
    if (isPressed) m_quietFor = 0;
}

void DezavazovivDeathPageController::HandleKeys() {
    // Must come first, so that a press of this very frame is judged before Leave or DoQuickRestart
    // asks for m_isHammering.
    HearHammering();
    const bool hasRestart = quickRestartButton->IsVisible();
    // Focus that has strayed from both buttons is brought back, to the restart where there is one.
    // During the countdown it is left alone, since mainMenuButton is disabled then.
    if (!quickRestartButton->HasFocus() && !mainMenuButton->HasFocus() && !m_needShowCountDown)
        (hasRestart ? quickRestartButton : mainMenuButton)->Focus();
    const bool restarts = hasRestart && !mainMenuButton->HasFocus();  // Space presses what is highlighted
    for (qvLabel* name : keyNames) name->SetIsVisible(AimDevice::UsesKeyboard() && name->IsEnabled());
    // The first key name shows only while Space would restart; keyNames must therefore hold at
    // least one entry.
    if (!restarts) keyNames.front()->SetIsVisible(false);
    if (!DezavazovivController::HasInstance() || Book()->HandlingQueuedUnlocks || IsBookMoving()) return;
    const Presses presses = Presses::OfAll(OverlayPlace::Menu);
    if (presses.HasCancel())
        Leave(nullptr, nullptr);
    else if (presses.Has(KeyCode::Space))
        restarts ? DoQuickRestart(nullptr, nullptr) : Leave(nullptr, nullptr);
}

// --- Leaving ---

// The pages of the death are made anew for the next one.
static void DisposeOfPages(std::array<Ref<DezavazovivPageRenderer>, 2> pages) {
    for (const Ref<DezavazovivPageRenderer>& page : pages) {
        if (!page) continue;
        page->Disable(false);
        page->Dispose();
    }
}

static std::array<Ref<DezavazovivPageRenderer>, 2> CurrentPages() {
    return {Book()->m_CurrentLeftPageManager, Book()->m_CurrentRightPageManager};
}

// The pages are disposed of only once the book no longer reports itself open, so they last as long
// as it does. HandleMainMenu and HandleQuickRestart await this before they go on, while Leave just
// starts it.
static FreeRoutine CloseBook() {
    Book()->CloseDezavazoviv(false, false);
    while (Book()->IsOpen()) co_await NextFrame();
    DisposeOfPages(CurrentPages());
}

void DezavazovivDeathPageController::Leave(qvControl*, qvMouseEventArgs*) {
    // Tested here rather than in HandleKeys, so that it holds for clicks on the quit buttons as
    // well as for keys.
    if (m_isHammering) return;
    if (DataCenterComponent::IsWeekChallenge() && GameEntry::DataCenter()->IsPassLevel)
        GameManager::Instance()->StartRoutine(CloseBook());  // the lift leads on
    else
        DoMainMenu(nullptr, nullptr);
}

// --- Together with the partner ---

// Whose players have read their pages.
static std::vector<Ref<PlayerController>> s_readers;

// Empty player slots count as having read, or a missing player would hold up the return. A reader
// noted twice does no harm, as the list is only searched.
static bool HaveAllRead() {
    return std::ranges::all_of(GameManager::Instance()->AllPlayers(), [](const Ref<PlayerController>& player) {
        return !player || std::ranges::find(s_readers, player) != s_readers.end();
    });
}

// Tells the waiting routine to give up: the return was called off, or the hub is already reached
// or a level is loading, so a second load must not be started.
static bool IsReturnOver() {
    const GameManager* game = GameManager::Instance();
    return !PlayerStateNbe::isStartReturn || game->IsFoyer() || game->IsLoadingLevel();
}

// The partner may have read his page before this one is open. It never will be where something has closed the book.
static FreeRoutine ReturnWithPartner() {
    // Two waits, each with its own limit. After 60 s without the partner's word the return goes on
    // regardless; if both pages cannot then be found with the book at rest within 15 s, the hub is
    // loaded without a countdown. With a silent partner and open pages, the countdown starts at 60
    // s and the page is left at about 65 s.
    constexpr float kSeconds = 5, kLongest = 15, kPatience = 60;
    const float asked = Time::UnscaledTime();
    while (!HaveAllRead() && Time::UnscaledTime() - asked < kPatience) {
        co_await NextFrame();
        if (IsReturnOver()) co_return;
    }
    const float start = Time::UnscaledTime();
    DezavazovivDeathPageController *left = nullptr, *right = nullptr;
    for (;;) {
        for (auto* page : FindAll<DezavazovivDeathPageController>()) (page->isRightPage ? right : left) = page;
        if (left && right && !IsBookMoving()) break;
        // Forgotten before each wait, since a page found in this frame may be gone in the next.
        left = right = nullptr;
        co_await NextFrame();
        if (IsReturnOver()) co_return;
        if (Time::UnscaledTime() - start > kLongest)
            co_return GameManager::Instance()->LoadCharacterSelect(true, false, false);
    }
    left->SetTextShowLeft(kSeconds);
    right->SetTextShowRight(kSeconds);
    // Only the left page starts the timer for leaving, so the return is carried out once.
    left->DoMainMenuForNet(kSeconds);
}

// Called for the own player directly and for the partner through s_return. The old value of
// isStartReturn tells whether a return is already under way: the first reader empties the list of
// the last return and starts the wait, the second is merely added. With false nothing is noted,
// but the cleared flag ends ReturnWithPartner at its next check.
static void NoteReader(PlayerController* reader, bool isStart) {
    const bool isFirst = !std::exchange(PlayerStateNbe::isStartReturn, isStart);
    if (!isStart) return;
    if (isFirst) s_readers.clear();
    s_readers.emplace_back(reader);
    if (isFirst) GameManager::Instance()->StartRoutine(ReturnWithPartner());
}
static const PlayerEvent<bool> s_return({1510641544, 2443602431}, &NoteReader);

void DezavazovivDeathPageController::ReturnWhenBothHaveRead() {
    // Each page gives its word once; further presses end here.
    if (std::exchange(m_isRead, true)) return;
    s_return.Tell(true);
    NoteReader(OwnPlayer(), true);  // at once: a host who has just gone passes on no word
    qvButton* button = isRightPage ? rightQuitBtn : mainMenuButton;
    button->Disable();
    button->SetText(UIExtension::TextOf("#T_PARTNER_READS"));
}

// --- Alone ---

void DezavazovivDeathPageController::DoMainMenu(qvControl*, qvMouseEventArgs*) {
    if (IsBookMoving()) return;
    // With two peers nothing is deleted yet. LeaveAfter does that when the countdown has run out.
    if (GameNetPortal::IsMultiplayerMode()) return ReturnWhenBothHaveRead();
    GameManager::Instance()->DeleteMidGameData();
    GameManager::Instance()->StartRoutine(this, HandleMainMenu());
}

static constexpr float kFadeTime = 0.4f;

static void FadeOut() {
    if (GameUIRoot::HasInstance()) GameUIRoot::Instance()->ToggleUICamera(false);
    if (!Pixelator::HasInstance()) return;
    Pixelator::Instance()->DoFinalNonFadedLayer = false;
    Pixelator::Instance()->FadeToBlack(kFadeTime);
}

Routine DezavazovivDeathPageController::HandleMainMenu() {
    // Tests and sets in one step, so a second press while the book closes ends here. The flag
    // stays set until OrvikOnLevelWasLoaded clears it.
    if (std::exchange(m_doingSomething, true)) co_return;
    Log::Message("[执行返回裂隙]");
    if (Pixelator::HasInstance()) Pixelator::Instance()->ClearCachedFrame();
    ReleasePhoto();
    FadeOut();
    Audio::Post("Play_UI_menu_cancel_01", gameObject());
    co_await CloseBook();
    co_await NextFrame();
    if (GameManager::Instance()->IsLoadingLevel()) co_return;  // the partner's game was quicker
    GameManager::Instance()->LoadCharacterSelect(true, false, false);
}

// --- The countdown for two ---

static std::string CountdownText(int seconds) {
    // The pattern is looked up at run time, hence fmt::runtime: whether its placeholder suits a
    // whole number shows only when it is formatted, not when the code is built.
    return Format(fmt::runtime(UIExtension::TextOf("#T_MAINMENU_TEXT_2")), seconds);
}

// Starts the countdown that CountDown goes on with, and disables the buttons for leaving, since
// the timer now leads on. leftQuitBtn may be missing, but where it exists it needs a Label among
// its children.
void DezavazovivDeathPageController::SetTextShowLeft(float time) {
    m_needShowCountDown = true;
    m_countDownTimer = time;
    const std::string text = CountdownText(static_cast<int>(time));
    mainMenuButton->Disable();
    mainMenuButton->SetText(text);
    if (!leftQuitBtn) return;
    leftQuitBtn->SetInteractable(false);
    leftQuitBtn->gameObject()->GetComponentInChildren<Label>()->SetText(text);
}

void DezavazovivDeathPageController::SetTextShowRight(float time) {
    rightQuitBtn->Disable();
    rightQuitBtn->SetText(CountdownText(static_cast<int>(time)));
}

// Only changes the text; the leaving itself hangs on LeaveAfter, which keeps its own time. The
// cast cuts off fractions, so 4.98 s left reads 4 and the last second reads 0.
void DezavazovivDeathPageController::CountDown() {
    if (!m_needShowCountDown || m_countDownTimer <= 0 || !GameNetPortal::IsMultiplayerMode()) return;
    m_countDownTimer -= GameManager::INVARIANT_DELTA_TIME;
    m_needShowCountDown = m_countDownTimer > 0;
    mainMenuButton->SetText(CountdownText(static_cast<int>(std::max(m_countDownTimer, 0.0f))));
}

void DezavazovivDeathPageController::DoMainMenuForNet(float time) {
    GameManager::Instance()->StartRoutine(this, LeaveAfter(time));
}

Routine DezavazovivDeathPageController::LeaveAfter(float time) {
    co_await UnscaledSeconds(time);
    // Asked again after the wait, because the hub may have been reached or a load begun meanwhile.
    if (GameManager::Instance()->IsFoyer() || GameManager::Instance()->IsLoadingLevel()) co_return;
    GameManager::Instance()->DeleteMidGameData();
    GameManager::Instance()->StartRoutine(this, HandleMainMenu());
}

// --- Once more ---

QuickRestartOptions DezavazovivDeathPageController::GetNumMetasToQuickRestart() {
    // Prices add up over the players: Zodov and an unlocked Zoruvezade make 5 + 7 = 12, and a boss
    // rush brings that to 15. A player with random guns adds 6 and ends the loop, so players after
    // him are not charged, while those before him are.
    GameStatsManager* stats = GameStatsManager::Instance();
    QuickRestartOptions options;
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        if (player->CharacterUsesRandomGuns) {
            options.NumMetas += 6;
            options.GunGame = true;
            break;
        }
        if (player->characterIdentity == PlayableCharacters::Zodov) options.NumMetas += 5;
        if (player->characterIdentity == PlayableCharacters::Zoruvezade)
            options.NumMetas += stats->GetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED) ? 7 : 5;
    }
    if (GameManager::Instance()->CurrentGameMode() == GameManager::GameMode::BOSSRUSH) {
        options.BossRush = true;
        options.NumMetas += 3;
    }
    // These cost nothing in the hub either.
    if (ChallengeManager::CHALLENGE_MODE_ACTIVE) options.ChallengeMode = ChallengeManager::ChallengeModeType();
    return options;
}

void DezavazovivDeathPageController::DoQuickRestart(qvControl*, qvMouseEventArgs*) {
    if (IsBookMoving() || m_isHammering) return;
    if (GameManager::Instance()->CurrentGameMode() == GameManager::GameMode::SUPERBOSSRUSH) return;
    // Can be dropped before the price is asked, because either answer leads to a new run.
    GameManager::Instance()->DeleteMidGameData();
    GameManager::Instance()->StartRoutine(this, HandleQuickRestart());
}

// A missing prefab, or one without a PlayerController, is no hero at all and so has no price.
static bool IsHero(const GameObject* original, PlayableCharacters hero) {
    const auto* player = original ? original->GetComponent<PlayerController>() : nullptr;
    return player && player->characterIdentity == hero;
}
static bool HasPrice(const GameObject* original) {
    return IsHero(original, PlayableCharacters::Zodov) || IsHero(original, PlayableCharacters::Zoruvezade);
}

static void BeginNextAs(const std::string& heroPath) {
    GameManager::LastUsedPlayerPrefab = OrvikResources::Load(heroPath);
}

Routine DezavazovivDeathPageController::HandleQuickRestart() {
    if (GameManager::Instance()->IsLoadingLevel() || std::exchange(m_doingSomething, true)) co_return;
    Audio::Post("Play_UI_menu_characterselect_01", gameObject());
    if (Pixelator::HasInstance()) Pixelator::Instance()->ClearCachedFrame();
    ReleasePhoto();
    co_await CloseBook();
    co_await NextFrame();

    // A locked Zoruvezade cannot be begun with again, so Zodov takes the place. The price below is
    // still reckoned from the players of the ended run, but a locked Zoruvezade costs 5 there,
    // just as Zodov does.
    if (IsHero(GameManager::LastUsedPlayerPrefab, PlayableCharacters::Zoruvezade) &&
        !GameStatsManager::Instance()->GetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED))
        BeginNextAs("PlayerZodov");
    QuickRestartOptions options = GetNumMetasToQuickRestart();
    if (options.NumMetas >= 1) {
        GameUIRoot* hud = GameUIRoot::Instance();
        hud->CheckKeepModifiersQuickRestart(options.NumMetas);
        while (!hud->HasSelectedAreYouSureOption()) co_await NextFrame();
        // Refusing still restarts, but with plain options: boss rush, gun game and challenge mode
        // are dropped along with the price, and heroes who cost something are exchanged for
        // others.
        if (!hud->GetAreYouSureOption()) {
            options = {};
            if (HasPrice(GameManager::LastUsedPlayerPrefab))
                BeginNextAs(CharacterSelectController::GetCharacterPathFromQuickStart());
            if (HasPrice(GameManager::LastUsedCoopPlayerPrefab)) SecondPlayer::BeUsualHero();
        }
    }
    // Comes after the question, since it switches off the UI camera. The fade takes 0.4 s and the
    // restart is given 0.5, so the screen is black first.
    FadeOut();
    GameManager::Instance()->DelayedQuickRestart(0.5f, options);
}

// --- To be shown to others ---

void DezavazovivDeathPageController::RightSaveShareBtn_OnClick(qvControl*, qvMouseEventArgs*) {
    // One picture at a time: a second request while one is being saved only shows a tip.
    if (!isOverSavePng) return ShowTextOf("#T_NEW_FLY_TIPS_9");
    Component* runner = GameEntry::Coroutine() ? static_cast<Component*>(GameEntry::Coroutine()) : this;
    runner->StartRoutine(SavePicture());
}

std::vector<Component*> DezavazovivDeathPageController::Buttons() const {
    std::vector<Component*> buttons = {leftQuitBtn,    leftSaveShareBtn, quickRestartButton,
                                       mainMenuButton, rightQuitBtn,     rightSaveShareBtn};
    // Each page has only some of these buttons, and callers use the entries untested.
    std::erase(buttons, nullptr);
    return buttons;
}

FreeRoutine DezavazovivDeathPageController::SavePicture() {
    constexpr int kCodeSize = 200;
    isOverSavePng = false;
    Camera* camera = Book()->DezavazovivInstance() ? Book()->DezavazovivInstance()->rootCamera : nullptr;
    if (!camera) {
        Log::Message("截图失败,相机未找到.");
        // Every way out must set this again, or all later requests would be turned away.
        isOverSavePng = true;
        co_return;
    }
    std::vector<Ref<GameObject>> hidden;
    Ref<SpriteRenderer> code;
    std::string link;
    for (DezavazovivDeathPageController* page : FindAll<DezavazovivDeathPageController>()) {
        if (page->isRightPage) {
            code = page->spriteRender;
            link = page->shareLink;
        }
        // Only buttons now active are noted, so that showing them again later does not reveal one
        // that was hidden before.
        for (Component* button : page->Buttons())
            if (button->gameObject()->IsActive()) hidden.emplace_back(button->gameObject());
    }
    for (const Ref<GameObject>& button : hidden) button->SetActive(false);
    if (code) {
        code->gameObject()->SetActive(true);
        code->sprite = New<Sprite>(CaptureScreenUtil::EncodeQRCode(link, {kCodeSize, kCodeSize}));
    }
    // The buttons are hidden and the code is shown by now; the picture is taken at the end of the
    // frame, when it has been drawn that way.
    co_await FrameEnd();
    const std::string path = GameSaveService::Instnace()->GetSaveFilePath();
    const bool isSaved = CaptureScreenUtil::CaptureScreenAndSave(camera, {0, 0, 1920, 1080}, path) != nullptr;
    if (isSaved) PlatformNativeUtil::ScanFile({path});
    Log::Message("截图保存完成！");
    if (code) code->gameObject()->SetActive(false);
    for (const Ref<GameObject>& button : hidden) button->SetActive(true);
    isOverSavePng = true;
    ShowTextOf(isSaved ? "#T_NEW_FLY_TIPS_2" : "#T_NEW_FLY_TIPS_10");
}

// The task is not awaited, so AddFriend turns every failure of the request into a tip itself.
// Without a partner it ends silently.
void DezavazovivDeathPageController::LeftAddFriendBtn_OnClick(qvControl*, qvMouseEventArgs*) { AddFriend(); }

Task<> DezavazovivDeathPageController::AddFriend() {
    const std::optional<PlayerData> other = PlayerService::Instnace()->GetOtherPlayerData();
    if (!other) co_return;
    try {
        co_await FriendService::Instnace()->SendAddFriendRequest(other->ObjectId);
    } catch (...) {
        co_return ShowTextOf("#T_NEW_FLY_TIPS_51");
    }
    ShowTextOf("#T_NEW_FLY_TIPS_8");
}
