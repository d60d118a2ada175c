/*
 * Leads two players through a past: arrival, talk, duel, farewell and credits. HandleIntro waits
 * for both, plays the talk and ends in BeginDuel, which raises PVP_ENABLED; EachFrame then looks
 * for a death, and EndDuel lowers the flag and starts HandleOutro. Online each peer plays the
 * scenes on its own, and events join them where they must agree: at arrival, after the talk, on
 * who has won and after the credits. Once stopCoopPast or outroCompleted is set there, waits break
 * off and the past is left through OpenDezavazoviv.
 */
#include "world/pasts/CoopPastController.h"

#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Book.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunEvents.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/ConvictPastController.h"
#include "world/pasts/CoopDuel.h"
#include "world/pasts/PastStage.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(CoopPastController, Component, Chairs);

static const WorldEvent<> s_arrived("CoopPastArrived", EventPath::ToOthers, &CoopPastController::AnswerArrival);
static const WorldEvent<> s_talkCompleted("CoopPastTalkCompleted", EventPath::ToOthers,
                                          &CoopPastController::TalkCompletedSync);
static const WorldEvent<> s_outroCompleted("CoopPastOutroCompleted", EventPath::ToOthers,
                                           &CoopPastController::OutroCompletedSync);
static const WorldEvent<bool> s_duelEnded("CoopPastDuelEnded", EventPath::FromHost, &CoopPastController::EndDuel);

static constexpr const char* kReason = "past";
static constexpr Vector2 kLeft{-1, 0}, kRight{1, 0};
static constexpr float kReturnHeight = 7;  // of the places where the outro is played, above those of the intro

static GameManager& Game() { return *GameManager::Instance(); }
static CameraController* MainCamera() { return Game().MainCameraController(); }
static bool IsOnline() { return GameNetPortal::IsMultiplayerMode(); }
// A count of 1 is this player alone. Offline the relay isn't asked at all.
static bool IsPartnerGone() { return IsOnline() && RelayService::Instnace()->GetCurrentRoomPlayerCount() <= 1; }

// What lies over the game online.
static void ShowOnlineLayer(bool isShown) {
    GameWindows::SetGroupsShown(isShown);
    GameWindows::SetShown(isShown);
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->SetPauseBtnActive(isShown);
}

Vector2 CoopPastController::Middle() const { return transform()->Position(); }

// Right is the acolyte's side: the primary player if primaryIsCoopCultist is set, otherwise the
// second one. The result is null if that player isn't there, so it has to be checked.
PlayerController* CoopPastController::Speaker(Side side) const {
    const bool isPrimary = (side == Side::Right) == primaryIsCoopCultist;
    return isPrimary ? Game().PrimaryPlayer() : Game().SecondaryPlayer();
}

// Offline this stays false whatever the flags say.
bool CoopPastController::IsOver() const { return IsOnline() && (stopCoopPast || outroCompleted); }

// --- The duel ---

// Online the host says who has won: when both fall at once, each of them sees the other one fall later.
void CoopPastController::EachFrame() {
    Game().SetIsFoyer(false);
    stopCoopPast |= IsPartnerGone();  // also when he comes back at once: his past begins anew
    if (!GameManager::PVP_ENABLED) return;
    // Leaving clears PVP_ENABLED, so from the next frame on the line above returns first.
    if (IsOver()) return OpenDezavazoviv();
    if (GameNetPortal::IsViceClient()) return;
    const PlayerController *first = Game().PrimaryPlayer(), *second = Game().SecondaryPlayer();
    const bool isFirstDead = first && first->healthHaver()->IsDead();
    if (!isFirstDead && !(second && second->healthHaver()->IsDead())) return;
    // The acolyte as second player wins when the primary one is dead; as primary player he loses
    // then. If both are found dead in one frame, the primary one counts as the fallen.
    const bool coopPlayerWon = isFirstDead != primaryIsCoopCultist;
    s_duelEnded.Tell(coopPlayerWon);
    EndDuel(coopPlayerWon);
}

void CoopPastController::EndDuel(bool coopPlayerWon) {
    // Lets one verdict through: a second call, or one after the past was left, finds the flag
    // down. CoopDuel reads the same flag and clears its fire away when it next runs.
    if (!std::exchange(GameManager::PVP_ENABLED, false)) return;
    s_winner = Speaker(coopPlayerWon ? Side::Right : Side::Left);
    StartRoutine(HandleOutro(coopPlayerWon));
}

void CoopPastController::BeginDuel() {
    PastCameraUtility::UnlockConversation();
    // Must be up before CoopDuel has its next frame, or the duel would end at once.
    GameManager::PVP_ENABLED = true;
    Game().DungeonMusicController()->SwitchToBossMusic("Play_MUS_Boss_Theme_Zezidurav", Game().Dungeon()->gameObject());
    gameObject()->GetComponent<CoopDuel>()->Begin(Speaker(Side::Right), Speaker(Side::Left));
}

const PlayerController* CoopPastController::Winner() { return s_winner; }

// --- A line ---

Routine CoopPastController::Say(Line line) {
    constexpr float kUntilCleared = -1;
    const PlayerController* player = Speaker(line.speaker);
    const Ref<Transform> speaker = player ? player->transform() : nullptr;
    if (!speaker) {
        // Online a missing speaker ends the past; offline his line is left out.
        stopCoopPast |= IsOnline();
        co_return;
    }
    const std::string text = line.variant < 0 ? StringTableManager::GetString(line.key)
                                              : StringTableManager::GetExactString(line.key, line.variant);
    TextBoxManager::ShowTextBox(speaker->Position() + Vector3(0.5f, 1.5f, 0), speaker, kUntilCleared, text, {}, false,
                                TextBoxManager::BoxSlideOrientation::NO_ADJUSTMENT, true);
    if (IsOnline()) {
        co_await Seconds(PastStage::TimeToRead(text));
        stopCoopPast |= !speaker;
    } else {
        const int who = player->PlayerIDX;
        // A frame passes before the button is asked for the first time, and another one after the
        // press, so that one press doesn't close two lines.
        do co_await NextFrame();
        while (speaker && !OrvikInput::GetInstanceForPlayer(who)->MenuInteractPressed());
        co_await NextFrame();
    }
    if (speaker) TextBoxManager::ClearTextBox(speaker);
}

// --- The intro ---

void CoopPastController::AnswerArrival() const {
    // Whoever comes back to a partner who has already given up gets the same message as at the end
    // of an outro.
    if (stopCoopPast) s_outroCompleted.Tell();
}

// Whose device is slower may still be on his way. Whoever comes back sees his partner before he is there himself.
Routine CoopPastController::PlayersArrived() {
    // The primary player is awaited without limit, the partner only online and for 20 seconds at
    // most. If he is still missing then, the talk begins, and Say ends the past at the first line
    // that would be his.
    constexpr float kPatience = 20;
    while (!Game().PrimaryPlayer()) co_await NextFrame();
    s_arrived.Tell();
    co_await During(kPatience, [this] { return IsOnline() && !Game().SecondaryPlayer() && !IsOver(); });
}

// Online both may have come as he, or neither: then the guest is the second one.
static bool IsPrimaryOnTheRight() {
    const auto isAcolyte = [](const PlayerController* player) {
        return player && player->characterIdentity == PlayableCharacters::CoopCultist;
    };
    const bool isPrimary = isAcolyte(Game().PrimaryPlayer());
    // If just one is the acolyte, he stands on the right. Otherwise the host gets false and the
    // guest true, so both peers put the guest there.
    return isPrimary == isAcolyte(Game().SecondaryPlayer()) ? GameNetPortal::IsViceClient() : isPrimary;
}

// The directions are kept because GatherPlayers turns both this way again. Offline the primary
// player looks to the right whoever he is.
void CoopPastController::FaceEachOther() {
    const bool isFirstOnTheRight = IsOnline() && primaryIsCoopCultist;
    startingP1Face = isFirstOnTheRight ? kLeft : kRight;
    startingP2Face = -startingP1Face;
    Game().PrimaryPlayer()->ForceIdleFacePoint(startingP1Face);
    if (PlayerController* second = Game().SecondaryPlayer()) second->ForceIdleFacePoint(startingP2Face);
}

static void ShowHud(bool isShown) {
    if (Hud* hud = Hud::Instance()) isShown ? hud->ShowCoreUI() : hud->HideCoreUI();
}

// Online, where the two may have arrived anywhere.
void CoopPastController::TakePlaces() {
    constexpr float kApart = 1.45f;
    if (!IsOnline()) return;
    FaceEachOther();
    for (Side side : {Side::Left, Side::Right})
        if (PlayerController* player = Speaker(side))
            player->WarpToPoint(Middle() + (side == Side::Left ? kLeft : kRight) * kApart);
}

Routine CoopPastController::HandleIntro() {
    static constexpr Line kTalk[] = {{Side::Right, "#COOPPAST_COOP_01"},  {Side::Right, "#COOPPAST_COOP_02"},
                                     {Side::Left, "#COOPPAST_PLAYER_01"}, {Side::Right, "#COOPPAST_COOP_03"},
                                     {Side::Left, "#COOPPAST_PLAYER_02"}, {Side::Right, "#COOPPAST_COOP_04"}};
    co_await PastStage::FloorReady();
    if (IsOnline()) {
        ShowOnlineLayer(false);
        GameManager::ToggleUICamera(false);
    }
    co_await NextFrame();
    co_await PlayersArrived();
    Pixelator::Instance()->TriggerPastFadeIn();
    GameStatsManager::Instance()->SetFlag(TombrelFlags::COOP_PAST_REACHED, true);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_SUNLIGHT_SPEAR_UNLOCK, true);
    co_await NextFrame();
    // The partner's answer to s_arrived may have come during the wait.
    if (IsOver()) co_return OpenDezavazoviv();

    // Needs both players, so it follows PlayersArrived, and it must be known before anything asks
    // for a Speaker.
    primaryIsCoopCultist = IsPrimaryOnTheRight();
    FaceEachOther();
    TakePlaces();
    // Noted after TakePlaces, as GatherPlayers later works out the places of the outro from these.
    startingP1Position = Game().PrimaryPlayer()->transform()->Position();
    if (const PlayerController* second = Game().SecondaryPlayer()) startingP2Position = second->transform()->Position();
    co_await ShowChairs();
    co_await HoldView();
    for (const Line& line : kTalk) {
        if (IsOver()) co_return OpenDezavazoviv();
        // Again before each line, for a partner who has come late or moved away.
        TakePlaces();
        if (IsOnline()) ShowHud(false);
        co_await Say(line);
    }
    if (IsOnline()) {
        co_await WaitForPartner();
        // The wait was broken off by the end of the past, so no duel begins.
        if (!talkCompleted) co_return OpenDezavazoviv();
    }
    BeginDuel();
}

Routine CoopPastController::ShowChairs() {
    constexpr float kTime = 2.5f;
    if (!Chairs) co_return;
    PastCameraUtility::LockConversation(Chairs->Position());
    PastCameraUtility::HoldCamera(true, false);
    co_await Seconds(kTime);
}

// Online the picture stays on the middle, where TakePlaces puts both. Offline it is centred
// between the two and follows them for a second; without a second player it is centred on the
// first.
Routine CoopPastController::HoldView() {
    auto middleOfPlayers = [] {
        const PlayerController* second = Game().SecondaryPlayer();
        const Vector2 first = Game().PrimaryPlayer()->CenterPosition();
        return second ? (first + second->CenterPosition()) / 2 : first;
    };
    PastCameraUtility::LockConversation(IsOnline() ? Middle() : middleOfPlayers());
    co_await During(1, [&] {
        if (!IsOnline()) PastStage::LookAt(middleOfPlayers());
    });
}

// Each peer reports and then waits, so the slower one sets the start of the duel. What HandleIntro
// has hidden comes back here only if the duel is about to begin.
Routine CoopPastController::WaitForPartner() {
    s_talkCompleted.Tell();
    while (!talkCompleted && !IsOver()) co_await NextFrame();
    if (!talkCompleted) co_return;
    ShowOnlineLayer(true);
    ShowHud(true);
    GameManager::ToggleUICamera(true);
}

// --- The outro ---

Routine CoopPastController::HandleOutro(bool coopPlayerWon) {
    if (IsOnline()) {
        // Lowered so that EndOnline waits for news from this outro and not for an older message.
        outroCompleted = false;
        ShowOnlineLayer(false);
        ShowHud(false);
    }
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player) continue;
        player->SetInputOverride(kReason);
        player->healthHaver()->SetIsVulnerable(false, kReason);
    }
    PastCameraUtility::HoldCamera(true);
    // Looking at its own position keeps the held camera where the duel has left it.
    PastStage::LookAt(MainCamera()->transform()->Position());
    Game().DungeonMusicController()->EndBossMusic();
    co_await GatherPlayers();
    co_await Seconds(1);
    co_await SayFarewell(coopPlayerWon);

    GameStatsManager::Instance()->SetCharacterSpecificFlag(PlayableCharacters::CoopCultist,
                                                           CharacterSpecificTombrelFlags::KILLED_PAST, true);
    Book::RecordVictory();
    // The wait for the frozen picture counts unscaled time, as game time stands still at 0. The
    // multiplier is taken off again before the credits.
    OrvikTime::RegisterTimeScaleMultiplier(0, gameObject());
    Pixelator::Instance()->FreezeFrame();
    co_await InvariantSeconds(ConvictPastController::FREEZE_FRAME_DURATION);
    OrvikTime::ClearMultiplier(gameObject());
    co_await RollCredits(coopPlayerWon);
    if (IsOnline()) co_return co_await EndOnline();
    Book::ShowEndOfRun(true);
    RunEvents::EndedWell(GoodEnding::PastWon);
}

// With room for what they say, and between the bars.
static bool FitIntoPicture(Vector2 one, Vector2 other) {
    constexpr Vector2 kPart(0.7f, 0.4f);
    const CameraController& camera = *MainCamera();
    // Takes the duel's zoom out again: at 0.8 a view usually 30 wide shows 37.5, and 37.5 * 0.8 is
    // 30. The two then fit if they are less than 21 apart sideways and less than 0.4 of the height
    // up and down.
    const Vector2 usual = (camera.MaxVisiblePoint() - camera.MinVisiblePoint()) * camera.CurrentZoomScale;
    return std::abs(one.x - other.x) < usual.x * kPart.x && std::abs(one.y - other.y) < usual.y * kPart.y;
}

// They stay where they are if one picture has room for both.
Routine CoopPastController::GatherPlayers() {
    constexpr float kFadeTime = 1;
    const Ref first = Game().PrimaryPlayer(), second = Game().SecondaryPlayer();
    if (second && FitIntoPicture(first->CenterPosition(), second->CenterPosition())) {
        PastCameraUtility::LockConversation((first->CenterPosition() + second->CenterPosition()) / 2);
        co_return;
    }
    while (first->IsFalling() || (second && second->IsFalling())) co_await NextFrame();
    co_await Seconds(3);
    Pixelator::Instance()->FadeToBlack(kFadeTime);
    co_await Seconds(kFadeTime);
    // Moved while the picture is black. A start at (10, 4) becomes (10, 11), and the camera goes
    // to the middle between both at the first one's height.
    first->WarpToPoint(startingP1Position + Vector2(0, kReturnHeight));
    if (second) second->WarpToPoint(startingP2Position + Vector2(0, kReturnHeight));
    co_await NextFrame();
    PastCameraUtility::LockConversation(
        {(startingP1Position.x + startingP2Position.x) / 2, startingP1Position.y + kReturnHeight});
    first->ForceIdleFacePoint(startingP1Face);
    if (second) second->ForceIdleFacePoint(startingP2Face);
    Pixelator::Instance()->FadeToBlack(kFadeTime, true);
    co_await Seconds(kFadeTime);
}

// The acolyte speaks first in both cases. If he has won he speaks alone, and his second key is
// said in variants 0 and 1, unless the past is stopped in between.
Routine CoopPastController::SayFarewell(bool coopPlayerWon) {
    if (!coopPlayerWon) {
        co_await Say({Side::Right, "#COOPPAST_PLAYER_WIN_02"});
        co_await Seconds(1);
        co_await Say({Side::Left, "#COOPPAST_PLAYER_WIN_01"});
        co_await Seconds(0.5f);
        co_return;
    }
    co_await Say({Side::Right, "#COOPPAST_COOP_WIN_01"});
    for (int variant = 0; variant < 2 && !stopCoopPast; ++variant) {
        co_await Say({Side::Right, "#COOPPAST_COOP_WIN_02", variant});
        co_await Seconds(0.5f);
    }
}

Routine CoopPastController::RollCredits(bool coopPlayerWon) {
    constexpr float kBelow = 5;
    Ref credits = New<TimeTubeCreditsController>();
    credits->ClearDebris();
    if (const GameObject* borders = FindObject("Foyer_Floor_Borders")) {
        auto* picture = borders->GetComponent<spkBaseSprite>();
        picture->HeightOffGround -= kBelow;
        picture->UpdateZDepth();
    }
    // The winner, or the primary player if the winner has left in the meantime.
    const PlayerController* shooter = Speaker(coopPlayerWon ? Side::Right : Side::Left);
    if (!shooter) shooter = Game().PrimaryPlayer();
    co_await credits->HandleTimeTubeCredits(shooter->sprite()->WorldCenter(), IsOnline(), nullptr, shooter->PlayerIDX);
}

// Whoever finishes first waits here for the other one. IsOver also becomes true when the partner
// leaves, so the wait doesn't hang on somebody who is gone.
Routine CoopPastController::EndOnline() {
    s_outroCompleted.Tell();
    while (!IsOver()) co_await NextFrame();
    ShowOnlineLayer(true);
    InputManagerEx::AniShowTouchControl();
    OpenDezavazoviv();
}

// The way out of an online past, early or after the credits. With the flag down EachFrame doesn't
// come here again. If there is no client of its own, a log line is written and no end of the run
// is shown.
void CoopPastController::OpenDezavazoviv() {
    GameManager::PVP_ENABLED = false;
    if (!ClientBaseNbe::Own()) return Log::Message("[断线或者被踢出房间]");
    Book::ShowEndOfRun(true);
    GameWindows::SetShown(false);
}
