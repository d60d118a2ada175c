/*
 * Plays the camera sequence around a boss's death, as a component added to the camera's object and
 * driven by real time. Show decides whether it runs, TriggerSequence takes hold of players, time
 * and camera, and InvariantUpdate then moves through the phases. A phase ends when its last motion
 * arrives or its countdown runs out; NextPhase marks the following one, and StartPhase sets it up.
 * Both ways to end go through Finish, which gives back time and camera.
 */
#include "bosses/common/BossKillCam.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/common/CutsceneMotion.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/enemies/SpawnEnemyOnDeath.h"
#include "bosses/gull/ZivuvezIvovOutroDoer.h"
#include "combat/StickyFrictionManager.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "input/OrvikInput.h"
#include "modes/PunchoutController.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(BossKillCam, TimeInvariantBehaviour, trackToBossTime, returnToPlayerTime);
WORLD_STATIC(BossKillCam::BossDeathCamRunning);

static constexpr const char* kInputOverride = "bossKillCam";

// The reference is static and would otherwise carry one floor's outro over to the next.
void BossKillCam::ClearPerLevelData() { hackZivuvezIvovOutroDoer = nullptr; }

static void ForEachPlayer(void (*action)(PlayerController* player)) {
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) action(player);
}

HealthHaver* BossKillCam::Boss() const { return m_bossRigidbody ? m_bossRigidbody->healthHaver() : nullptr; }

void BossKillCam::LookAt(Vector2 place) { m_camera->OverridePosition = place; }

// --- The players can neither act nor be hurt ---

void BossKillCam::Cleanse(PlayerController* player) {
    // Done while the players are held and once more at the end, so that nobody is set free still
    // burning, poisoned or standing in goop.
    player->SetIsOnFire(false);
    player->CurrentFireMeterValue = player->CurrentPoisonMeterValue = 0;
    DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(player->specRigidbody()->UnitCenter(), 1);
}

// Called every frame but undone by a single ReleasePlayer, so nothing set here may add up from
// call to call.
void BossKillCam::HoldPlayer(PlayerController* player) {
    player->healthHaver()->SetIsVulnerable(false, kInputOverride);
    player->SuppressEffectUpdates = true;
    player->SetInputOverride(kInputOverride);
    Cleanse(player);
}

void BossKillCam::ReleasePlayer(PlayerController* player) {
    player->healthHaver()->SetIsVulnerable(true, kInputOverride);
    player->SuppressEffectUpdates = false;
    player->ClearInputOverride(kInputOverride);
}

// --- The beginning and the end ---

void BossKillCam::Show(Projectile* killerProjectile, SpeculativeRigidbody* boss) {
    // After a miss, only a call without a shot can start the camera for that boss.
    if (BossDeathCamRunning || (killerProjectile && HasMissed(boss))) return;
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    if (GameManager::Instance()->InTutorial) return;
    // Without a camera the end is reported at once. A waiting outro needs the camera all the same,
    // because EndSequence is what starts it.
    if (IsFightElsewhere() && !hackZivuvezIvovOutroDoer) return OnOver();
    GameObject* camera = GameManager::Instance()->MainCameraController()->gameObject();
    camera->AddComponent<BossKillCam>()->TriggerSequence(killerProjectile, boss);
}

// With a shot, the phase stays at FollowShot and the camera goes after it. Without one, the glide
// to the boss is set up right here, since StartPhase has no case for it.
void BossKillCam::TriggerSequence(Projectile* p, SpeculativeRigidbody* bossSRB) {
    constexpr float kSlowness = 0.2f;
    m_projectile = p;
    m_bossRigidbody = bossSRB;
    m_room = RoomOfPlayer();
    ForEachPlayer([](PlayerController* player) {
        HoldPlayer(player);
        player->knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(5);
    });
    m_targetTimeScale = kSlowness;
    StickyFrictionManager::Instance()->FrictionEnabled = false;

    m_camera = GameManager::Instance()->MainCameraController();
    m_camera->SetManualControl(this, true, false);
    // The override begins where the camera already is, so taking control doesn't make it jump.
    m_camera->OverridePosition = m_camera->transform()->Position();
    auto* intro = bossSRB ? bossSRB->GetComponent<GenericIntroDoer>() : nullptr;
    if (intro && intro->cameraFocus) m_camera->RemoveFocusPoint(intro->cameraFocus);
    m_isRunning = BossDeathCamRunning = true;
    if (p) return;

    m_currentPhase = GlideToBoss;
    m_phaseComplete = false;
    const HealthHaver* boss = Boss();
    // The boss's own choice of place comes first, then the middle of its body; with no body the
    // camera stays where it is.
    Vector2 place = boss && boss->OverrideKillCamPos ? *boss->OverrideKillCamPos
                    : bossSRB                        ? bossSRB->UnitCenter()
                                                     : Vector2(m_camera->transform()->Position());
    m_suppressContinuousBulletDestruction = boss && boss->SuppressContinuousKillCamBulletDestruction;
    float distance = Vector2::Distance(place, m_camera->transform()->Position());
    // Distance over time gives the speed, so any glide takes equally long: 6 units in 0.75 seconds
    // make 8 per second.
    activeMotions = {CutsceneMotion::Of(m_camera, place, distance / trackToBossTime)};
}

void BossKillCam::EndSequence() {
    ForEachPlayer([](PlayerController* player) {
        ReleasePlayer(player);
        Cleanse(player);
    });
    const HealthHaver* boss = Boss();
    Finish();
    // A living boss means that the shot missed. The outro then stays in its place for the real
    // death.
    if (boss && boss->IsAlive()) return;
    // The exchange empties the reference first, so the outro can't be started twice.
    if (Ref<ZivuvezIvovOutroDoer> outro = std::exchange(hackZivuvezIvovOutroDoer, nullptr)) outro->TriggerSequence();
}

// Unlike EndSequence, this neither cleanses the players nor starts the outro.
void BossKillCam::ForceCancelSequence() {
    Log::Message("force ending sequence");
    ForEachPlayer(ReleasePlayer);
    Finish();
}

// The running flags fall before OnOver is raised, so a listener may call Show again, and
// WhenDestroyed won't release the players a second time. OnOver is left out while the boss lives.
void BossKillCam::Finish() {
    m_targetTimeScale = 1;
    // The multiplier is kept under this component, so it has to be cleared before the component
    // goes, or the slowness would stay.
    OrvikTime::ClearMultiplier(this);
    StickyFrictionManager::Instance()->FrictionEnabled = true;
    m_isRunning = BossDeathCamRunning = false;
    if (m_camera) m_camera->SetManualControl(this, false);
    if (!Boss() || !Boss()->IsAlive()) OnOver();
    GameObject::Destroy(this);
}

// It goes with its floor, but the players don't.
void BossKillCam::WhenDestroyed() {
    // Still running here means that Finish was never reached, so the players are still held.
    if (m_isRunning && GameManager::HasInstance()) ForEachPlayer(ReleasePlayer);
    TimeInvariantBehaviour::WhenDestroyed();
}

// --- Frame ---

void BossKillCam::InvariantUpdate(float realDeltaTime) {
    if (!m_isRunning) return;
    if (!m_suppressContinuousBulletDestruction) StaticReferenceManager::DestroyAllEnemyProjectiles();
    KillAllEnemies();
    ForEachPlayer(HoldPlayer);
    UpdateTimeScale(realDeltaTime);
    AdvanceMotions(realDeltaTime);

    const HealthHaver* boss = Boss();
    if (m_currentPhase == HoldOnBoss && boss && boss->TrackDuringDeath)
        LookAt(m_bossRigidbody->HitboxPixelCollider()->UnitCenter());
    if (m_currentPhase == FollowShot) FollowTheShot(realDeltaTime);
    // Following the shot can end the whole sequence by a miss; no further phase may start after
    // that.
    if (!m_isRunning) return;
    // Relies on the order of the enum: this covers FollowShot and GlideToBoss.
    if (m_currentPhase <= GlideToBoss) OrvikInput::DoSustainedScreenShakeVibration(1);
    // Full strength until the last second of the hold, then fading with it: 0.4 seconds left give
    // 0.4.
    if (m_currentPhase == HoldOnBoss) OrvikInput::DoSustainedScreenShakeVibration(Mathf::Clamp01(m_phaseCountdown));
    if (m_phaseComplete) StartPhase();
    if (m_phaseCountdown <= 0) return;
    m_phaseCountdown -= realDeltaTime;
    if (m_phaseCountdown <= 0) NextPhase();
}

// Each frame covers a part of the gap to the target. From 1 towards 0.2, a frame of 0.02 seconds
// covers a fifth of it and gives 0.84. A frame of 0.2 seconds would give -0.6, which the clamp
// turns into 0.2.
void BossKillCam::UpdateTimeScale(float realDeltaTime) {
    constexpr float kTerm = 0.1f;
    const float scale = Time::TimeScale(), target = m_targetTimeScale;
    if (scale == target) return;
    float next = scale + realDeltaTime / kTerm * (target - scale);
    next = target > scale ? Mathf::Clamp(next, 0.0f, target) : Mathf::Clamp(next, target, 1.0f);
    OrvikTime::SetTimeScaleMultiplier(next, this);
}

void BossKillCam::AdvanceMotions(float realDeltaTime) {
    if (activeMotions.empty()) return;
    // Advance returns true for a motion that has arrived. The phase moves on only in the frame in
    // which the last one goes; an already empty list has returned above.
    std::erase_if(activeMotions, [&](const Ref<CutsceneMotion>& motion) { return motion->Advance(realDeltaTime); });
    if (activeMotions.empty()) NextPhase();
}

void BossKillCam::FollowTheShot(float realDeltaTime) {
    constexpr float kLongest = 6;  // a bubble would float for a minute
    m_followed += realDeltaTime;
    if (m_followed > kLongest) return Miss();
    const HealthHaver* boss = Boss();
    if (!boss || boss->IsDead()) {
        // GlideToBoss is skipped, because the camera has come along with the shot. The mark makes
        // StartPhase run in this same frame.
        m_currentPhase = HoldOnBoss;
        m_phaseComplete = true;
    } else if (m_projectile && m_projectile->gameObject()->IsActive()) {  // else it is back in its pool
        constexpr float kMissed = 2;
        const Vector2 shot = m_projectile->specRigidbody()->UnitCenter();
        const float distance = Vector2::Distance(shot, m_bossRigidbody->UnitCenter());
        m_leastDistance = std::min(m_leastDistance, distance);
        // A shot may sway a little: if it came as near as 1.5 units, it counts as missed only
        // beyond 3.5.
        if (distance > m_leastDistance + kMissed) return Miss();
        LookAt(shot);
    } else {
        Miss();
    }
}

// The first check matters when no miss is stored: an empty reference would otherwise equal a null
// boss.
bool BossKillCam::HasMissed(const SpeculativeRigidbody* boss) { return s_missedBoss && s_missedBoss.Get() == boss; }

// Who goes on firing shots that sway past a boss would never be free to move again.
void BossKillCam::Miss() {
    s_missedBoss = m_bossRigidbody;
    EndSequence();
}

void BossKillCam::NextPhase() {
    m_phaseCountdown = 0;
    m_phaseComplete = true;
    // The enum's values must stay in the order in which the phases are shown.
    m_currentPhase = static_cast<Phase>(m_currentPhase + 1);
}

void BossKillCam::StartPhase() {
    constexpr float kHoldTime = 3;
    m_phaseComplete = false;
    if (m_currentPhase == HoldOnBoss) {
        m_targetTimeScale = 1;
        // An override has to be above 0, since a phase is left only when a positive countdown runs
        // out.
        m_phaseCountdown = Boss() ? Boss()->OverrideKillCamTime.value_or(kHoldTime) : kHoldTime;
    } else if (m_currentPhase == GlideBack) {
        // Comes before the distance is measured, so that the base position is already the one that
        // follows the players.
        m_camera->ForceUpdateControllerCameraState(CameraController::ControllerCameraState::FollowPlayer);
        float distance = Vector2::Distance(m_camera->transform()->Position(), m_camera->GetCoreCurrentBasePosition());
        activeMotions = {CutsceneMotion::Of(m_camera, std::nullopt, distance / returnToPlayerTime)};
    } else if (m_currentPhase == Finished) {
        EndSequence();
    }
}

RoomHandler* BossKillCam::RoomOfPlayer() {
    const PlayerController* player = LeadingPlayer();
    return player ? player->CurrentRoom() : nullptr;
}

// The boss itself dies of the shot. Before the camera is done, the players may already stand before the next boss.
void BossKillCam::KillAllEnemies() {
    RoomHandler* room = RoomOfPlayer();
    if (!room || room != m_room) return;
    // Otherwise the deaths below could call in the next wave.
    room->ClearReinforcementLayers();
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || enemy->PreventAutoKillOnBossDeath || enemy->specRigidbody() == m_bossRigidbody) continue;
        // Goes before the damage, because the death would bring new enemies.
        if (auto* spawner = enemy->GetComponent<SpawnEnemyOnDeath>()) GameObject::Destroy(spawner);
        // A minimum above 0 would keep the enemy alive through any damage.
        enemy->healthHaver()->minimumHealth = 0;
        enemy->healthHaver()->ApplyDamage(10000, {}, "Boss Kill", CoreDamageTypes::None, DamageCategory::Unstoppable,
                                          true);
    }
}
