/*
 * Plays out the end of the run after the boss's last form dies. A handler on its health starts one
 * long routine, which waits for the death animation, lets the leading player take the clock's shot
 * and then goes one of three ways: a restart as another character, the short end of a boss rush,
 * or the credits and the victory page. The routine belongs to the game manager, so it goes on
 * after the boss has been removed.
 */
#include "bosses/last/VadedurodoDeathController.h"

#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/SuperReaperController.h"
#include "bosses/pasts/PastEnding.h"
#include "core/GameWindows.h"
#include "core/Vector2Extensions.h"
#include "core/shown/Book.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Material.h"
#include "modes/ChallengeManager.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunEvents.h"
#include "run/RunKeeper.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/ClockhairShot.h"

CLASS(VadedurodoDeathController, OrvikBehaviour, finalExplosionVfx, eyePos);

static GameManager& Game() { return *GameManager::Instance(); }
static GameStatsManager& Stats() { return *GameStatsManager::Instance(); }

static void HoldPlayers(const std::string& reason) {
    for (PlayerController* player : Game().AllPlayers())
        if (player) player->SetInputOverride(reason);
}

static void HideHud() { Hud::Hide(); }

void VadedurodoDeathController::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&VadedurodoDeathController::OnBossDeath>(this);
    healthHaver()->SuppressContinuousKillCamBulletDestruction = true;
}

void VadedurodoDeathController::OnBossDeath(Vector2) {
    if (RunKeeper* keeper = RunKeeper::OfFloor()) keeper->BeginLastFight();
    if (ChallengeManager::CHALLENGE_MODE_ACTIVE) ChallengeManager::Instance()->ForceStop();
    aiAnimator()->PlayUntilCancelled("death", true);
    Game().StartRoutine(OnDeathExplosionsCR(this));
}

FreeRoutine VadedurodoDeathController::OnDeathExplosionsCR(Self self) {
    SuperReaperController::PreventShooting = true;
    while (self && self->aiAnimator()->IsPlaying("death")) co_await NextFrame();
    if (!self) co_return;
    PastEnding::LeaveKillCam();
    // Taken while the boss still exists; the credits need it after RemoveBoss.
    const Vector2 center = self->aiAnimator()->sprite()->WorldCenter();
    Pixelator::Instance()->DoFinalNonFadedLayer = true;
    co_await self->HandleClockhair(LeadingPlayer());
    if (!self) co_return;

    const PlayerController* player = Game().PrimaryPlayer();
    if (player) Stats().SetCharacterSpecificFlag(CharacterSpecificTombrelFlags::CLEARED_BULLET_HELL, true);
    // This way leaves before the blast, the victory record and the credits; a new run begins
    // instead.
    if (player && player->characterIdentity == PlayableCharacters::Zodov &&
        !Stats().GetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED)) {
        co_await BeginAgainAsZoruvezade();
        co_return;
    }
    constexpr Vector2 kAside(-0.25f, -0.25f);
    // Needs the hitbox, so it precedes the removal; no member of the boss is read after that.
    PastEnding::Blast(*self, self->finalExplosionVfx,
                      self->specRigidbody()->HitboxPixelCollider()->UnitCenter() + kAside);
    PastEnding::RemoveBoss(*self);
    if (Game().CurrentGameMode() == GameManager::GameMode::SUPERBOSSRUSH) {
        co_await NextFrame();
        EndSuperBossRush();
        co_return;
    }
    PastEnding::Flash();
    if (player && player->IsTemporaryZodovForUnlock()) Stats().SetFlag(TombrelFlags::FLAG_ZODOV_UNLOCKED, true);
    Book::RecordVictory();
    co_await PastEnding::RollCredits(center);
    co_await HandlePastBeingShot();
}

Routine VadedurodoDeathController::BeginAgainAsZoruvezade() {
    GameManager::SetPlayerPrefabForNewGame(OrvikResources::Load("PlayerZoruvezade"));
    Pixelator::Instance()->RegisterAdditionalRenderPass(
        New<Material>(ShaderCache::Acquire("Orvik/Internal/GlitchUnlit")));
    // The glitch is shown for 4 seconds. The fade of 1 second then fits into a wait of 1.25, so
    // the restart comes 0.25 seconds after the screen is black.
    co_await Seconds(4);
    Pixelator::Instance()->FadeToBlack(1);
    co_await Seconds(1.25f);
    Game().QuickRestart();
}

void VadedurodoDeathController::EndSuperBossRush() {
    constexpr float kReward = 10;
    Game().MainCameraController()->SetManualControl(Game().Dungeon(), true);
    Stats().SetFlag(TombrelFlags::SHERPA_SUPERBOSSRUSH_COMPLETE, true);
    Stats().SetFlag(TombrelFlags::BOSSKILLED_SUPERBOSSRUSH, true);
    Stats().RegisterStatChange(TrackedStats::META_CURRENCY, kReward);
    HideHud();
    HoldPlayers("game complete");
    PastEnding::Flash();
    PastEnding::OpenVictoryPage();
}

Routine VadedurodoDeathController::HandlePastBeingShot() {
    co_await PastEnding::ShowShot();
    co_await PastEnding::SinkIsland();
    PastEnding::OpenVictoryPage();
    RunEvents::EndedWell(GoodEnding::PastShot);
    GameWindows::SetShown(true);
}

// --- The final shot ---

Routine VadedurodoDeathController::HandleClockhair(Ref<PlayerController> interactor) {
    constexpr float kFar = 2.5f;
    Self self = this;
    HoldPlayers("past");
    HideHud();
    CameraController* camera = Game().MainCameraController();
    camera->SetManualControl(Game().Dungeon(), true);
    const Vector2 center = sprite()->WorldCenter();
    // A camera already within 2.5 units stays where it is, which spares a visible jump.
    if (Vector2::Distance(camera->OverridePosition, center) > kFar) camera->OverridePosition = center;
    auto shot = New<ClockhairShot>(interactor.Get());
    // Both callbacks hold the Ref and not the bare pointer, since the boss may go while the shot
    // runs; without a boss nothing is on target.
    shot->IsOnTarget = [self](Vector2 place) { return self && self->CheckTarget(place); };
    shot->WhenMoved = [self](Vector2 place, bool isInDanger) {
        if (self) self->UpdateEyes(place, isInDanger);
    };
    co_await shot->Run();
}

// Compares two shifted points: with the boss's center at (10, 10) the heart is at (10, 8.75), and
// a clockhair at (12, 8) counts as (11.625, 8.25). That is 1.7 units away and inside the radius of
// 2.375, which grows to 2.5 in multiplayer.
bool VadedurodoDeathController::CheckTarget(Vector2 clockhair) const {
    constexpr Vector2 kClockCenter(-0.375f, 0.25f), kHeart(0, -1.25f);
    const float radius = GameNetPortal::IsMultiplayerMode() ? 2.5f : 2.375f;
    return Vector2::Distance(clockhair + kClockCenter, sprite()->WorldCenter() + kHeart) < radius;
}

// In danger and nearer than 7 units the boss gets the target look, and its facing is left as it
// was. Otherwise it faces the clock, and within 4 units sideways and 5 in height the look follows
// the height: an offset of (1, 3) gives up, (1, -3) down and (1, 1) mid, while (5, 0) keeps the
// plain one.
void VadedurodoDeathController::UpdateEyes(Vector2 clockhair, bool isInDanger) const {
    constexpr float kDanger = 7, kHeight = 2;
    constexpr Vector2 kNear(4, 5);
    const Vector2 way = clockhair - Vector2(eyePos->transform()->Position());
    const char* look = "clockhair";
    if (isInDanger && way.Magnitude() < kDanger) {
        look = "clockhair_target";
    } else {
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(Vector2Extensions::ToAngle(way));
        if (std::abs(way.x) < kNear.x && std::abs(way.y) < kNear.y)
            look = way.y > kHeight ? "clockhair_up" : way.y < -kHeight ? "clockhair_down" : "clockhair_mid";
    }
    // The clock's movement calls this again and again, so a look that already plays must not be
    // started over.
    if (!aiAnimator()->IsPlaying(look)) aiAnimator()->PlayUntilCancelled(look);
}
