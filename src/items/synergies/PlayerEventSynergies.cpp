// Synergies that answer what their player does or suffers.
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "combat/modifiers/RadialSlowInterface.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "items/PassiveItem.h"
#include "items/TemporaryStat.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

namespace {
void SetGlow(const PlayerController* player, bool value) {
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(player->sprite()))
        outline->SetColor("_OverrideColor", value ? Color(99, 99, 0, 1) : Color::Black());
}

bool IsStandingStill(const PlayerController& player) {
    // Measured on the length of the velocity: (0.03, 0.03) is about 0.042 and still, (0.04, 0.04)
    // about 0.057 and moving.
    constexpr float kStill = 0.05f;
    return player.specRigidbody()->Velocity.Magnitude() < kStill;
}

// --- The boost of one shot ---

// Standing still, flipping a table or turning around makes the next shot hit harder.
class MachoBraceSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    float DamageMultiplier = 1.25f;
    Ref<GameObject> DustUpVFX;
    Ref<GameObject> BurstVFX;
    Ref<GameObject> OverheadVFX;
    bool TriggersOnStandingStill = false;
    float StandStillTimer = 3;
    bool TriggersOnTableFlip = false;
    float FlipDuration = 3;  // for how long a boost waits, but for one of standing still
    bool TriggersOnAimRotation = false;

    void EachFrame() override;
    void WhenDestroyed() override { Leave(); }

private:
    void Initialize(PlayerController* player);
    void Leave();
    void UpdateStandingStill();
    void UpdateAimRotation();

    // The routine is started on the player, not on this component, so the boost belongs to the one
    // who earned it even if the gun changes hands.
    void ForceTrigger(PlayerController* target) { target->StartRoutine(HandleDamageBoost(this, target)); }
    static FreeRoutine HandleDamageBoost(Ref<MachoBraceSynergyProcessor> processor, Ref<PlayerController> target);
    bool GoesOn(const PlayerController& target, float elapsed) const;
    void EnableVFX(PlayerController* target);
    void DisableVFX(PlayerController* target);

    void HandleProjectileFired(Projectile* projectile, float effectChanceScalar);
    void HandleBeamTick(BeamController* beam, SpeculativeRigidbody* hitRigidbody, float tickRate);
    void HandleTableFlip(FlippableCover*) {
        if (TriggersOnTableFlip) ForceTrigger(m_lastOwner);
    }

    Ref<PlayerController> m_lastOwner;  // whose events it hears
    float m_lastGunAngle = 0;
    // In signed degrees, so turning back takes away from what has been gathered.
    float m_cumulativeGunRotation = 0;
    float m_zeroRotationTime = 0;  // in which he turned too slowly
    float m_standStillTimer = 0;
    int m_boosts = 0;  // that go on
    // Shared by the running boosts: one shot ends them together, and a new boost clears it for the
    // next.
    bool m_hasUsedShot = false;
    float m_beamTickElapsed = 0;
    Ref<GameObject> m_instanceVFX;
};
CLASS(MachoBraceSynergyProcessor, SynergyProcessor, RequiredSynergy, DamageMultiplier, DustUpVFX, BurstVFX, OverheadVFX,
      TriggersOnStandingStill, StandStillTimer, TriggersOnTableFlip, FlipDuration, TriggersOnAimRotation);

void MachoBraceSynergyProcessor::EachFrame() {
    if (Dungeon::IsGenerating || !PhysicsEngine::HasInstance()) return;
    PlayerController* owner = Owner();
    // Leaving only stops the listening; a boost already running ends through GoesOn.
    if (!owner || !owner->HasActiveBonusSynergy(RequiredSynergy)) return Leave();
    if (owner != m_lastOwner) {
        Leave();
        return Initialize(owner);
    }
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES) {
        // Marks the shot as used, which ends running boosts, and the return keeps standing and
        // turning from starting new ones.
        m_hasUsedShot = true;
        return;
    }
    // The timer for standing still rests while a boost goes on; otherwise boosts would pile up for
    // a player who simply waits.
    if (TriggersOnStandingStill && m_boosts == 0) UpdateStandingStill();
    if (TriggersOnAimRotation && owner->CurrentGun()) UpdateAimRotation();
}

void MachoBraceSynergyProcessor::Initialize(PlayerController* player) {
    m_lastOwner = player;
    player->PostProcessProjectile.Add<&MachoBraceSynergyProcessor::HandleProjectileFired>(this);
    player->PostProcessBeamTick.Add<&MachoBraceSynergyProcessor::HandleBeamTick>(this);
    player->OnTableFlipped.Add<&MachoBraceSynergyProcessor::HandleTableFlip>(this);
    if (player->CurrentGun()) m_lastGunAngle = player->CurrentGun()->gunAngle;
}

// Takes back the three hooks of Initialize, so a hook added there needs its Remove here. Without
// an owner it returns, which lets EachFrame call it every frame.
void MachoBraceSynergyProcessor::Leave() {
    if (!m_lastOwner) return;
    m_lastOwner->PostProcessProjectile.Remove<&MachoBraceSynergyProcessor::HandleProjectileFired>(this);
    m_lastOwner->PostProcessBeamTick.Remove<&MachoBraceSynergyProcessor::HandleBeamTick>(this);
    m_lastOwner->OnTableFlipped.Remove<&MachoBraceSynergyProcessor::HandleTableFlip>(this);
    m_lastOwner = nullptr;
}

// Short pauses add up.
void MachoBraceSynergyProcessor::UpdateStandingStill() {
    if (!IsStandingStill(*m_lastOwner)) return;
    // Moving halts the timer without clearing it: with 3 s to wait, pauses of 2 s and a little
    // over 1 s make a boost.
    m_standStillTimer += OrvikTime::DeltaTime();
    if (m_standStillTimer <= StandStillTimer) return;
    m_standStillTimer = 0;
    ForceTrigger(m_lastOwner);
}

void MachoBraceSynergyProcessor::UpdateAimRotation() {
    constexpr float kSlowest = 120, kPause = 0.0333f, kMaxTurn = 90, kFullTurn = 360;
    const float angle =
        OrvikMathCollege::Atan2Degrees(XY(m_lastOwner->unadjustedAimPoint) - m_lastOwner->CenterPosition());
    // DeltaAngle takes the short way round, so between 350 and 10 degrees lies a turn of 20; a
    // jump of 170 counts as 90.
    float turn = Mathf::Clamp(Mathf::DeltaAngle(angle, m_lastGunAngle), -kMaxTurn, kMaxTurn);
    // In a frame of 0.02 s the limit is 2.4 degrees.
    if (std::abs(turn) < kSlowest * Time::DeltaTime()) {
        m_zeroRotationTime += Time::DeltaTime();
        // At 0.02 s a frame, the first slow frame returns here with m_lastGunAngle unchanged, and
        // a second one reaches 0.04 s and clears the sum.
        if (m_zeroRotationTime < kPause) return;  // what he turns meanwhile counts in the next frame
        m_cumulativeGunRotation = turn = 0;
    } else {
        m_zeroRotationTime = 0;
    }
    m_lastGunAngle = angle;
    m_cumulativeGunRotation += turn;
    // The circle must be passed, not just reached: at 10 degrees a frame the sum is 360 after 36
    // frames, and the 37th triggers.
    if (std::abs(m_cumulativeGunRotation) <= kFullTurn) return;
    m_cumulativeGunRotation = 0;
    ForceTrigger(m_lastOwner);
}

bool MachoBraceSynergyProcessor::GoesOn(const PlayerController& target, float elapsed) const {
    if (m_hasUsedShot) return false;
    // Standing still comes before the time limit: with that trigger set, FlipDuration is not
    // looked at and the first step ends the boost.
    if (TriggersOnStandingStill) return IsStandingStill(target);
    return (TriggersOnTableFlip || TriggersOnAimRotation) && elapsed < FlipDuration;
}

// One routine runs for each boost: it raises the count, holds the stat until GoesOn says no, then
// lowers the count. The Refs are taken by value, since the coroutine goes on after its caller has
// returned.
FreeRoutine MachoBraceSynergyProcessor::HandleDamageBoost(Ref<MachoBraceSynergyProcessor> processor,
                                                          Ref<PlayerController> target) {
    constexpr int kMaxBoosts = 5;
    if (processor->m_boosts > kMaxBoosts) co_return;
    if (processor->m_boosts++ == 0) {
        processor->EnableVFX(target);
        Audio::Post("Play_ITM_Dodar_Uroza_Active_01", target->gameObject());
    }
    // Without this, the shot that used up the last boost would end the new one at once.
    processor->m_hasUsedShot = false;
    processor->m_beamTickElapsed = 0;
    TemporaryStat boost(target,
                        StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE,
                                             processor->DamageMultiplier));
    for (float elapsed = 0; processor && processor->GoesOn(*target, elapsed); elapsed += OrvikTime::DeltaTime())
        co_await NextFrame();
    boost.End();
    if (processor->m_boosts == 1) Audio::Post("Play_ITM_Dodar_Uroza_Fade_01", target->gameObject());
    // After a shot the count drops to 0 for all boosts together, and those that end next stay at 0
    // through the max. Without a shot, one of three ending leaves 2.
    processor->m_boosts = processor->m_hasUsedShot ? 0 : std::max(0, processor->m_boosts - 1);
    if (processor->m_boosts == 0) processor->DisableVFX(target);
}

void MachoBraceSynergyProcessor::EnableVFX(PlayerController* target) {
    SetGlow(target, true);
    if (OverheadVFX && !m_instanceVFX) m_instanceVFX = target->PlayEffectOnActor(OverheadVFX, {0, 1.375f}, true, true);
}

void MachoBraceSynergyProcessor::DisableVFX(PlayerController* target) {
    SetGlow(target, false);
    if (m_instanceVFX) SpawnManager::Despawn(m_instanceVFX);
    m_instanceVFX = nullptr;
}

void MachoBraceSynergyProcessor::HandleProjectileFired(Projectile* projectile, float) {
    constexpr int kTintPriority = 50;
    // The extra damage itself comes from the stat; this handler adds the look and marks the shot
    // as used.
    if (m_boosts == 0) return;
    projectile->AdjustPlayerProjectileTint({1, 0.9f, 0}, kTintPriority);
    // Further projectiles fired before the boost ends are tinted too, but the effects and the
    // sound come with the first only.
    if (std::exchange(m_hasUsedShot, true)) return;
    if (DustUpVFX) {
        m_lastOwner->PlayEffectOnActor(DustUpVFX, {0, -0.625f}, false);
        Audio::Post("Play_ITM_Dodar_Uroza_Trigger_01", m_lastOwner->gameObject());
    }
    if (BurstVFX) m_lastOwner->PlayEffectOnActor(BurstVFX, {0, 0.375f}, false);
}

void MachoBraceSynergyProcessor::HandleBeamTick(BeamController*, SpeculativeRigidbody*, float) {
    constexpr float kBeamTime = 1;
    if (m_hasUsedShot) return;
    // A beam has no single shot to count, so it uses up the boost after more than 1 s of ticks;
    // every new boost sets this time back to 0.
    m_beamTickElapsed += OrvikTime::DeltaTime();
    if (m_beamTickElapsed > kBeamTime) m_hasUsedShot = true;
}

// --- Being hurt ---

class OnDamagedSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    bool OnlyArmorDamage = false;
    bool DoesRadialBurst = false;
    RadialBurstInterface RadialBurst;
    bool DoesRadialSlow = false;
    RadialSlowInterface RadialSlow;
    std::string OnTriggeredAudioEvent;

    void EachFrame() override {
        PlayerController* owner = Owner();
        if (owner != m_cachedLinkedPlayer) {
            Unlink();
            m_cachedLinkedPlayer = owner;
            if (owner) owner->OnReceivedDamage.Add<&OnDamagedSynergyProcessor::HandleOwnerDamaged>(this);
        }
        // Stored each frame for the handler to compare with. With 2 stored, a hit that leaves 1
        // counts as armor damage; one that takes health alone leaves 2 and does not.
        if (owner) m_cachedArmor = owner->healthHaver()->Armor();
    }
    void WhenDestroyed() override { Unlink(); }

private:
    void Unlink() {
        if (m_cachedLinkedPlayer)
            m_cachedLinkedPlayer->OnReceivedDamage.Remove<&OnDamagedSynergyProcessor::HandleOwnerDamaged>(this);
        m_cachedLinkedPlayer = nullptr;
    }
    void HandleOwnerDamaged(PlayerController* player) {
        if (!player->HasActiveBonusSynergy(RequiredSynergy) ||
            (OnlyArmorDamage && player->healthHaver()->Armor() == m_cachedArmor))
            return;
        if (!OnTriggeredAudioEvent.empty()) Audio::Post(OnTriggeredAudioEvent, player->gameObject());
        if (DoesRadialBurst) RadialBurst.DoBurst(player);
        if (DoesRadialSlow) RadialSlow.DoRadialSlow(player->CenterPosition(), player->CurrentRoom());
    }

    Ref<PlayerController> m_cachedLinkedPlayer;
    float m_cachedArmor = 0;  // before the hit
};
CLASS(OnDamagedSynergyProcessor, SynergyProcessor, RequiredSynergy, OnlyArmorDamage, DoesRadialBurst, RadialBurst,
      DoesRadialSlow, RadialSlow, OnTriggeredAudioEvent);

// --- Killing: on a projectile ---

class OnKilledEnemySynergyProcessor : public OrvikBehaviour {
public:
    CustomSynergyType SynergyToCheck{};
    bool DoesRadialBurst = false;
    RadialBurstInterface RadialBurst;
    bool DoesRadialSlow = false;
    RadialSlowInterface RadialSlow;
    bool UsesCooldown = false;  // one for all such projectiles
    float Cooldown = 0;
    bool AddsDroppedCurrency = false;
    int MinCurrency = 0;
    int MaxCurrency = 5;
    bool TriggersEvenOnJustDamagedEnemy = false;
    bool SpawnsObject = false;
    Ref<GameObject> ObjectToSpawn;

    // Static because each projectile carries its own processor, and the cooldown has to hold
    // across them.
    static inline float LastActiveTime = 0;

    void WhenCreated() override { projectile()->OnHitEnemy.Add<&OnKilledEnemySynergyProcessor::HandleHitEnemy>(this); }

private:
    void HandleHitEnemy(Projectile* source, SpeculativeRigidbody* enemy, bool killed) {
        // Still blocked when exactly Cooldown has passed: with 2 s and the last time at 10, a hit
        // at 12 does nothing and one at 12.1 may.
        if (UsesCooldown && Time::GameTime() - LastActiveTime <= Cooldown) return;
        const Gun* gun = source->PossibleSourceGun;
        if ((!killed && !TriggersEvenOnJustDamagedEnemy) || !enemy || !gun || !gun->OwnerHasSynergy(SynergyToCheck))
            return;
        // Noted only after the other tests, so a hit that does not qualify does not start the
        // cooldown.
        if (UsesCooldown) LastActiveTime = Time::GameTime();
        // Taken once, ahead of the effects, so that all of them share the same spot.
        const Vector2 place = enemy->UnitCenter();
        if (DoesRadialBurst) RadialBurst.DoBurst(As<PlayerController>(gun->CurrentOwner()), place);
        if (DoesRadialSlow) RadialSlow.DoRadialSlow(place, GetAbsoluteRoom(place));
        const auto* owner = As<PlayerController>(gun->CurrentOwner());
        // The upper bound of Range is exclusive for integers, hence the + 1: by default 0 to 5 can
        // fall. An owner who is not a player does not hold the coins back.
        if (AddsDroppedCurrency && !(owner && owner->IsRemotePlayer()))  // whose coins lie where he plays
            LootEngine::SpawnCurrency(place, Random::Range(MinCurrency, MaxCurrency + 1));
        if (SpawnsObject) GameObject::Instantiate(ObjectToSpawn, place);
    }
};
CLASS(OnKilledEnemySynergyProcessor, OrvikBehaviour, SynergyToCheck, DoesRadialBurst, RadialBurst, DoesRadialSlow,
      RadialSlow, UsesCooldown, Cooldown, AddsDroppedCurrency, MinCurrency, MaxCurrency, TriggersEvenOnJustDamagedEnemy,
      SpawnsObject, ObjectToSpawn);
WORLD_STATIC(OnKilledEnemySynergyProcessor::LastActiveTime);

// --- Rolling ---

class RizovOrivSynergyProcessor : public SynergyProcessor {
public:
    bool LeavesGoopTrail = false;
    CustomSynergyType GoopTrailRequiredSynergy{};
    Ref<GoopDefinition> GoopTrailGoop;
    float GoopTrailRadius = 0;

    void WhenCreated() override {
        SynergyProcessor::WhenCreated();
        // Without an item nothing is hooked and the trail stays off.
        if (m_item) m_item->OnPickedUp.Add<&RizovOrivSynergyProcessor::HandlePickedUp>(this);
    }
    void WhenDestroyed() override { Leave(); }

private:
    void HandlePickedUp(PlayerController* player) {
        // Unhooks first, so that a second pickup does not hook the handler twice and lay double
        // circles.
        Leave();
        m_player = player;
        player->OnIsRolling.Add<&RizovOrivSynergyProcessor::HandleRollFrame>(this);
    }
    void Leave() {
        if (m_player) m_player->OnIsRolling.Remove<&RizovOrivSynergyProcessor::HandleRollFrame>(this);
        m_player = nullptr;
    }
    void HandleRollFrame(PlayerController* player) {
        // A lost item is noticed here, in the next roll of the former owner.
        if (Owner() != player) return Leave();
        if (LeavesGoopTrail && player->HasActiveBonusSynergy(GoopTrailRequiredSynergy))
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(GoopTrailGoop)
                ->AddGoopCircle(player->specRigidbody()->UnitCenter(), GoopTrailRadius);
    }

    Ref<PlayerController> m_player;
};
CLASS(RizovOrivSynergyProcessor, SynergyProcessor, LeavesGoopTrail, GoopTrailRequiredSynergy, GoopTrailGoop,
      GoopTrailRadius);

// --- Running ---

class MotionTriggeredStatSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    Ref<StatModifier> Stat;
    float TimeRequiredMoving = 2;

    void EachFrame() override {
        PlayerController* owner = Owner();
        // Counted without a break: one frame of standing still sets the time back to 0.
        m_elapsedMoving = owner && !IsStandingStill(*owner) ? m_elapsedMoving + OrvikTime::DeltaTime() : 0;
        // TimeRequiredMoving must not be negative: without an owner the time is 0, and the
        // comparison has to fail before the owner is used.
        bool isDue = m_elapsedMoving > TimeRequiredMoving && owner->HasActiveBonusSynergy(RequiredSynergy);
        if (!isDue) return Deactivate();
        // Without this, each frame of running on would begin the stat and the glow again.
        if (m_boost) return;
        m_cachedPlayer = owner;
        m_boost.emplace(owner, Stat);
        SetGlow(owner, true);
    }
    void WhenDisabled() override { Deactivate(); }
    void WhenDestroyed() override { Deactivate(); }

private:
    void Deactivate() {
        // The boost doubles as the sign that the effect is on, so the calls from EachFrame,
        // disabling and destruction may repeat.
        if (!m_boost) return;
        m_boost->End();
        m_boost.reset();
        // The glow goes off on the remembered player, who may no longer be the owner.
        if (m_cachedPlayer) SetGlow(m_cachedPlayer, false);
        m_cachedPlayer = nullptr;
    }

    std::optional<TemporaryStat> m_boost;
    Ref<PlayerController> m_cachedPlayer;
    float m_elapsedMoving = 0;
};
CLASS(MotionTriggeredStatSynergyProcessor, SynergyProcessor, RequiredSynergy, Stat, TimeRequiredMoving);
}  // namespace
