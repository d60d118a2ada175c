/*
 * Drives a reaper that follows one player and shoots on a timer. Each frame sets its velocity,
 * then runs the timer, then gives off smoke. The timer only starts the attack animation; the
 * bullets come from the "fire" event in a clip, which checks anew whether shooting is allowed. One
 * static instance is set at the start and cleared at the end, and the shared PreventShooting stops
 * the shots but not the motion.
 */
#include "bosses/enemies/SuperReaperController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "core/Listen.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterDatabase.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/RunEvents.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(SuperReaperController, OrvikBehaviour, BulletScript, ShootPoint, ShootTimer, MinSpeed, MaxSpeed, MinSpeedDistance,
      MaxSpeedDistance);

// What held it on the floor before, such as the end of the rat's machine, is over.
LISTEN(RunEvents::LevelBegun, [](bool) { SuperReaperController::PreventShooting = false; });

void SuperReaperController::WhenStarted() {
    s_instance = this;
    m_shootTimer = ShootTimer;
    specRigidbody()->OnEnterTrigger.Add<&SuperReaperController::HandleTriggerEntered>(this);
    // Idle is set first to last until cancelled, and the intro is played over it. Motion, timer
    // and smoke all wait while the intro plays.
    aiAnimator()->PlayUntilCancelled("idle");
    aiAnimator()->PlayUntilFinished("intro");
    spriteAnimator()->AnimationEventTriggered.Add<&SuperReaperController::HandleAnimationEvent>(this);
    CountEncounter();
    m_currentTargetPlayer = GameManager::Instance()->GetRandomActivePlayer();
}

void SuperReaperController::CountEncounter() const {
    GameStatsManager* stats = GameStatsManager::Instance();
    // Looks up the journal entry by its name and counts each match by guid, apart from the
    // object's own trackable, which may be absent.
    for (const EncounterDatabaseEntry* entry : EncounterDatabase::Instance()->Entries)
        if (entry->journalData && entry->journalData->PrimaryDisplayName == "#SREAPER_ENCNAME")
            stats->HandleEncounteredObjectRaw(entry->myGuid);
    if (encounterTrackable()) stats->HandleEncounteredObject(encounterTrackable());
}

void SuperReaperController::WhenDestroyed() {
    OrvikBehaviour::WhenDestroyed();
    s_instance = nullptr;
}

bool SuperReaperController::MayAct() {
    return !BossKillCam::BossDeathCamRunning && !GameManager::Instance()->PreventPausing();
}

void SuperReaperController::EachFrame() {
    using State = GameManager::LevelOverrideState;
    State state = GameManager::Instance()->CurrentLevelOverrideState();
    if (state == State::FOYER || state == State::END_TIMES || state == State::CHARACTER_PAST || !MayAct()) return;
    // During the credits it switches its whole object off instead of just skipping the frame.
    if (TimeTubeCreditsController::IsTimeTubing) return gameObject()->SetActive(false);
    HandleMotion();
    // While shooting is prevented the timer stands still too, so the wait goes on from where it
    // was.
    if (!PreventShooting) HandleAttacks();
    UpdateBlackPhantomParticles();
}

void SuperReaperController::HandleMotion() {
    // Cleared first, so that each early return below leaves it standing still.
    specRigidbody()->Velocity = {};
    if (aiAnimator()->IsPlaying("intro") || !m_currentTargetPlayer) return;
    // A dead player or a ghost is replaced by a new draw, which may give nobody.
    if (m_currentTargetPlayer->healthHaver()->IsDead() || m_currentTargetPlayer->IsGhost)
        m_currentTargetPlayer = GameManager::Instance()->GetRandomActivePlayer();
    if (!m_currentTargetPlayer) return;
    Vector2 way = m_currentTargetPlayer->CenterPosition() - specRigidbody()->UnitCenter();
    // The two distances must differ, or this divides by zero. With the defaults, a distance of 30
    // gives (30 - 10) / 40 = 0.5 and so a speed of 6.5. The knockback is added afterwards and
    // isn't bound by MaxSpeed.
    float share = (way.Magnitude() - MinSpeedDistance) / (MaxSpeedDistance - MinSpeedDistance);
    specRigidbody()->Velocity = way.Normalized() * Mathf::Lerp(MinSpeed, MaxSpeed, share) + knockbackComponent;
}

void SuperReaperController::HandleAttacks() {
    // The timer runs only in the open, so time spent in walls doesn't bring the next shot nearer.
    if (aiAnimator()->IsPlaying("intro") || !IsInOpen()) return;
    m_shootTimer -= OrvikTime::DeltaTime();
    if (m_shootTimer > 0) return;
    aiAnimator()->PlayUntilFinished("attack");
    // Starts from the full value, so what the last frame ran over is dropped.
    m_shootTimer = ShootTimer;
}

bool SuperReaperController::IsInOpen() const {
    // It is the muzzle that counts, not the body. A place without a cell is treated like a wall.
    const CellData* cell = GetCell(ShootPoint->Position());
    return cell && cell->type != CellType::WALL;
}

void SuperReaperController::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frameIndex) {
    if (clip->GetFrame(frameIndex).eventInfo == "fire") SpawnProjectiles();
}

void SuperReaperController::SpawnProjectiles() {
    // Asked again, since between the start of the animation and this frame it may have entered a
    // wall or a kill camera may have begun.
    if (MayAct() && !PreventShooting && IsInOpen())
        BulletScriptSource::Run(ShootPoint->gameObject(), bulletBank(), BulletScript);
}

// Shots push it, and fly on.
void SuperReaperController::HandleTriggerEntered(SpeculativeRigidbody* targetRigidbody, SpeculativeRigidbody*,
                                                 CollisionData*) {
    if (Projectile* shot = targetRigidbody->projectile())
        shot->HandleKnockback(specRigidbody(), targetRigidbody->GetComponent<PlayerController>());
}

void SuperReaperController::UpdateBlackPhantomParticles() {
    constexpr float kParticlesPerSecond = 50;  // and square unit
    if (!AIActor::ShowsSmoke() || aiAnimator()->IsPlaying("intro")) return;
    Vector3 min = ToVector3ZisY(specRigidbody()->UnitBottomLeft());
    Vector3 max = ToVector3ZisY(specRigidbody()->UnitTopRight());
    // Scales with area and time: a body of 2 by 3 gives 300 a second, or 6 in a frame of 0.02
    // seconds. The burst below rounds up and makes at least one each frame.
    float amount = (max.x - min.x) * (max.y - min.y) * kParticlesPerSecond * OrvikTime::DeltaTime();
    GlobalSparksDoer::DoRandomParticleBurst(Mathf::CeilToInt(std::max(1.0f, amount)), min, max, Vector3::Up(), 120,
                                            0.5f, {}, Random::Range(1.0f, 1.65f), {},
                                            GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
}
