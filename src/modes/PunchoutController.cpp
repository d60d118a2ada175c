/*
 * Runs a match from its start to its end, with its ring, its clock and the statics that others
 * read. Begin waits for Init, sets up the ring, fills the clock and only then publishes instance
 * and IsActive. EachFrame updates the player and the rat before it places the camera and runs the
 * clock. EnterRing and LeaveRing form a pair: the holds on map, HUD, camera and players taken in
 * one are released in the other. With two peers both clocks run, and the host's corrects the
 * other.
 */
#include "modes/PunchoutController.h"

#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorReactions.h"
#include "modes/PunchoutPlayerController.h"
#include "net/GameNetPortal.h"
#include "net/ServerBaseNbe.h"
#include "net/SharedEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "text/spkTextMesh.h"
#include "view/camera/CameraController.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(PunchoutController, Component, Player, Opponent, CoopCultist, TimerAnimator, TimerTextMin1, TimerTextMin2,
      TimerColon, TimerTextSec1, TimerTextSec2, UiManager, UiPanel, PlayerHealthBarBase, RatHealthBarBase,
      ControlsLabel, TutorialLabel, NormalHitRewardChance, NormalHitRewards, MaxGlassWardStones, PlayerLostNotePrefab,
      PlayerWonRatNPC, TimerStartTime, animation);
WORLD_STATIC(PunchoutController::InTutorial);
WORLD_STATIC(PunchoutController::TutorialControls);
WORLD_STATIC(PunchoutController::OverrideControlsButton);
WORLD_STATIC(PunchoutController::Turn);
METHODS(PunchoutController, FaceChangeAniOver);

static constexpr const char* kReason = "punchout";

// --- Beginning ---

void PunchoutController::Init() {
    GameManager* game = GameManager::Instance();
    Player->SwapPlayer(PunchoutPlayerController::LookOf(game->PrimaryPlayer()->characterIdentity), false);
    GameWindows::Close(UIWindowId::Main);
    GameWindows::Close(UIWindowId::Battle);
    GameWindows::Open(UIWindowId::MouseFight, {});
    m_overlay.Open(this, OverlayPlace::Game, {.presses = false});
    const bool hasPartner = GameNetPortal::IsNet_2_Player_Game();
    const bool isCoop = GameManager::IsLocalCoop();
    // Over the net the cultist shows only if CheackHaveHeretic finds one; otherwise, whenever
    // there is local co-op.
    if (CoopCultist) CoopCultist->gameObject()->SetActive(hasPartner ? CheackHaveHeretic() : isCoop);
    StartRoutine(FadeInHealthBars());
    // Begin waits for this flag, and TeardownPunchout reads it to choose between leaving the ring
    // and a new match in it.
    m_isInitialized = true;
    if (GameNetPortal::IsMultiplayerMode() && !GameNetPortal::IsViceClient()) AnnounceTurn();
}

void PunchoutController::WhenStarted() { StartRoutine(Begin()); }

Routine PunchoutController::Begin() {
    // Gives Init up to five frames; after that the match begins even without it.
    for (int i = 0; i < 5 && !m_isInitialized; ++i) co_await NextFrame();
    InitPunchout();
    if (CoopCultist) SpriteOutlineManager::AddOutlineToSprite(CoopCultist, Color::Black(), 0.1f);
    Timer = TimerStartTime;
    // Until here Instance() does not give this match, so messages about drops and time pass it by.
    instance = this;
    IsActive = true;
    if (GameNetPortal::IsMultiplayerMode()) ChangePlayerForNet(Turn, false);
}

void PunchoutController::InitPunchout() {
    HeldSound::Begin(this, "Play_BOSS_Punchout_Crowd_loop_01");
    // Without a floor map there is no floor to leave, so the ring stays where it is and only its
    // music starts.
    if (FloorMap::HasInstance())
        EnterRing();
    else
        Audio::Post("Play_MUS_VazEreze_Intro_01", gameObject());
    StartTutorial();
}

// Used on the way in and on the way out, so that no fire or poison from before the match goes on
// after it.
static void CalmDown(PlayerController* player) {
    player->SetIsOnFire(false);
    player->CurrentFireMeterValue = 0;
    player->CurrentPoisonMeterValue = 0;
}

void PunchoutController::EnterRing() {
    FloorMap::Instance()->TemporarilyPreventMinimap.Hold(this);
    Hud::Hide(kReason);

    GameManager* game = GameManager::Instance();
    // The view is centred 25 units below the active player's hitbox; EachFrame adds the boxers'
    // offsets to this point.
    m_cameraCenterPos =
        game->BestActivePlayer()->specRigidbody()->HitboxPixelCollider()->UnitCenter() + Vector2(0, -25);
    Log::Message("[老鼠关卡]m_cameraCenterPos:{0}", Format("({0}, {1})", m_cameraCenterPos.x, m_cameraCenterPos.y));
    // The transform goes to the lower left of that centre, 240 by 130 pixels away.
    transform()->SetPosition(m_cameraCenterPos - PhysicsEngine::PixelToUnit(IntVector2(240, 130)));
    // The depth depends on the place, so it is worked out anew after the move.
    for (spkBaseSprite* sprite : gameObject()->GetComponentsInChildren<spkBaseSprite>()) sprite->UpdateZDepth();

    CameraController* camera = game->MainCameraController();
    camera->SetManualControl(this, true, false);
    camera->OverridePosition = m_cameraCenterPos;
    camera->HoldZoom(this, 1.6f);
    camera->SetZoomScaleImmediate();
    for (PlayerController* player : game->AllPlayers()) {
        // LeaveRing has to use the same key to lift the input override and the invulnerability
        // again.
        player->SetInputOverride(kReason);
        player->healthHaver()->SetIsVulnerable(false, kReason);
        player->SuppressEffectUpdates = true;
        CalmDown(player);
        DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(player->specRigidbody()->UnitCenter(), 1);
    }
    if (DungeonFloorMusicController* music = game->DungeonMusicController())
        music->SwitchToBossMusic("Play_MUS_VazEreze_Intro_01", gameObject());

    Transform* arena = transform()->Find("arena");
    if (!arena) return;
    // Depth follows y: at y 10 particles get z 10, and lights, with -18, get z -8.
    const auto setDepth = [](Transform* thing, float offset) {
        const Vector3 place = thing->Position();
        thing->SetPosition({place.x, place.y, place.y + offset});
    };
    for (auto* particles : arena->gameObject()->GetComponentsInChildren<ParticleSystem>())
        setDepth(particles->transform(), 0);
    for (auto* light : arena->gameObject()->GetComponentsInChildren<Light>()) setDepth(light->transform(), -18);
}

void PunchoutController::LeaveRing() {
    if (FloorMap::HasInstance()) FloorMap::Instance()->TemporarilyPreventMinimap.LetGo(this);
    Hud::Show(kReason);
    Hud::Show();  // the death of its machine has hidden it, too
    GameManager* game = GameManager::Instance();
    CameraController* camera = game->MainCameraController();
    camera->SetManualControl(this, false, false);
    camera->HoldZoom(this, 1);
    camera->SetZoomScaleImmediate();
    for (PlayerController* player : game->AllPlayers()) {
        player->ClearInputOverride(kReason);
        player->healthHaver()->SetIsVulnerable(true, kReason);
        player->SuppressEffectUpdates = false;
        CalmDown(player);
    }
    // WinFade sets m_isWon before it comes here; after a loss or the bomb the music ends without
    // the victory.
    if (DungeonFloorMusicController* music = game->DungeonMusicController())
        m_isWon ? music->EndBossMusic() : music->EndBossMusicNoVictory();
}

// --- Each frame ---

bool PunchoutController::IsIntro() const { return As<PunchoutAIActorIntroState>(Opponent->State()) != nullptr; }

void PunchoutController::EachFrame() {
    if (UiManager) UiManager->RenderCamera()->SetEnabled(!GameManager::Instance()->IsPaused());
    WatchTurn();
    Player->ManualUpdate();
    Opponent->ManualUpdate();
    if (HideControlsUiAmount <= 0 && !m_isFadingControlsUi && !IsIntro()) StartRoutine(FadeOutControls());
    // Read after both updates, so that the camera uses this frame's offsets.
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->OverridePosition = m_cameraCenterPos + Player->CameraOffset + Opponent->CameraOffset;
    RunTimer();
    UpdateTimer();
    if (GameNetPortal::IsMultiplayerMode()) InTutorial = false;
    if (InTutorial) UpdateTutorial();
    // Timer is 0 until Begin fills it, and IsActive keeps that from passing for the end of the
    // time.
    if (IsActive && Timer <= 0) EndTime();
    UpdateUI();
}

static const SharedEvent<ServerBaseNbe, float> s_time({0, 1266461207}, EventPath::FromHost,
                                                      [](ServerBaseNbe*, float timer) {
                                                          PunchoutController* match = PunchoutController::Instance();
                                                          // The host keeps its own clock, and a peer without a
                                                          // match has none to set.
                                                          if (Network::IsHost() || !match) return;
                                                          match->Timer = std::clamp(timer, 0.0f, match->TimerStartTime);
                                                          match->UpdateTimer();
                                                      });

void PunchoutController::RunTimer() {
    if (IsIntro()) {
        // The clock stands full during the intro. The other peer does not fill its own, so a time
        // already received stays.
        if (!GameNetPortal::IsViceClient()) Timer = TimerStartTime;
        return;
    }
    // Once the rat is dead or has won, the clock stands still and nothing more is sent.
    if (Opponent->IsDead() || As<PunchoutAIActorWinState>(Opponent->State())) return;
    Timer = std::max(0.0f, Timer - OrvikTime::DeltaTime());
    if (!GameNetPortal::IsMultiplayerMode() || GameNetPortal::IsViceClient()) return;
    // Counts real time, so slow motion does not stretch the 0.2 seconds between two messages.
    synctime -= Time::UnscaledDeltaTime();
    if (synctime > 0) return;
    synctime = syncinterval;
    s_time.Tell(ServerBaseNbe::Instance(), Timer);
}

void PunchoutController::UpdateTimer() {
    // Rounding up keeps 00 00 for the true end: 61.5 becomes 62 and shows 01 02, while 0.3 still
    // shows one second.
    const int time = static_cast<int>(std::ceil(Timer)), minutes = time / 60, seconds = time - 60 * minutes;
    const std::pair<spkTextMesh*, int> digits[] = {{TimerTextMin1, minutes / 10},
                                                   {TimerTextMin2, minutes % 10},
                                                   {TimerTextSec1, seconds / 10},
                                                   {TimerTextSec2, seconds % 10}};
    for (const auto& [text, digit] : digits)
        if (text) text->SetText(Format("{0}", digit));
}

void PunchoutController::ShowTimer(bool isShown) {
    for (spkTextMesh* text :
         {TimerTextMin1.Get(), TimerTextMin2.Get(), TimerColon.Get(), TimerTextSec1.Get(), TimerTextSec2.Get()})
        if (text) text->gameObject()->SetActive(isShown);
}

// Called each frame while the clock is at 0. The explosion starts only from an idle animator, so
// it is not restarted while it plays. The escape waits until the rat has no state of its own, and
// needs a player who is alive.
void PunchoutController::EndTime() {
    if (TimerAnimator && TimerAnimator->IsIdle()) {
        TimerAnimator->PlayUntilCancelled("explode");
        ShowTimer(false);
    }
    if (Opponent->State() || Player->IsDead()) return;
    Opponent->SetState(New<PunchoutAIActorEscapeState>());
    Player->Exhaust(4);
}

void PunchoutController::Reset() {
    Timer = TimerStartTime;
    if (TimerAnimator) TimerAnimator->EndAnimation();
    ShowTimer(true);
    // Picks one of the looks 0 to 7; the upper bound is exclusive.
    Player->SwapPlayer(Random::Range(0, 8), false);
    OrvikTime::ClearMultiplier(Player->gameObject());
    StartRoutine(FadeInHealthBars());
    HideControlsUiAmount = 0;
    StartTutorial();
    if (UiManager) UiManager->Invalidate();
    Opponent->Reset();
}

void PunchoutController::WhenDestroyed() {
    // Another match may have put itself here already, and its entry has to stay.
    if (instance.Identity() == this) instance = nullptr;
    IsActive = false;
    OverrideControlsButton = false;
    Turn = 0;
    GameWindows::Close(UIWindowId::MouseFight);
    if (GameNetPortal::IsMultiplayerMode()) {
        GameManager* game = GameManager::Instance();
        PlayerController* first = game->PrimaryPlayer();
        PlayerController* second = game->SecondaryPlayer();
        const auto isDead = [](PlayerController* player) { return player && player->healthHaver()->IsDead(); };
        PlayerController* dead = isDead(first) ? first : isDead(second) ? second : nullptr;
        // Revives a teammate only when exactly one of the two is dead; with both dead nobody comes
        // back.
        if (GameNetPortal::IsNet_2_Player_Game() && dead && !(isDead(first) && isDead(second))) {
            dead->specRigidbody()->SetEnabled(true);
            dead->gameObject()->SetActive(true);
            dead->ResurrectFromBossKill();
            Log::Message("复活队友");
        }
    }
}
