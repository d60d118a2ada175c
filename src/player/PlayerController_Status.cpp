/*
 * Tracks the player's ailments as meters and timers and turns them into colours, sounds and fire
 * damage. IncreaseFire and IncreasePoison raise their meters, scaled by the matching damage
 * modifier. UpdateStatus lets the meters burn or decay by the frame's time, mixes an overlay and a
 * flat colour from the results, and sounds ailments that have just begun. The meters live on the
 * player and the burning state in m_own->status, so the flag, the flames and the burn loop have to
 * change together through SetIsOnFire.
 */
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "text/StringTableManager.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/goop/GoopDefinition.h"

// May be called repeatedly with the same value: the ignition sounds and OnIgnited come only if the
// flag was off, and the loop is stopped only if it was on. Asking for fire while FOSSIL_PHOENIX is
// active takes the else branch, so it also puts out a fire already burning.
void PlayerController::SetIsOnFire(bool value) {
    if (value && !HasActiveBonusSynergy(CustomSynergyType::FOSSIL_PHOENIX)) {
        if (stats->UsesFireSourceEffect && !m_own->status.onFireEffectData)
            m_own->status.onFireEffectData = GameActorFireEffect::ApplyFlamesToTarget(this, stats->OnFireSourceEffect);
        if (!m_own->status.isOnFire) {
            Audio::Post("Play_CHR_ignite_01", gameObject());
            HeldSound::Begin(this, "Play_CHR_burn_loop_01");
            OnIgnited(this);
        }
        m_own->status.isOnFire = true;
    } else {
        if (m_own->status.onFireEffectData) GameActorFireEffect::DestroyFlames(m_own->status.onFireEffectData);
        m_own->status.onFireEffectData = nullptr;
        if (std::exchange(m_own->status.isOnFire, false)) Audio::Post("Stop_CHR_burn_loop_01", gameObject());
    }
}

void PlayerController::IncreaseFire(float amount) {
    if (!SuppressEffectUpdates)
        CurrentFireMeterValue += amount * healthHaver()->GetDamageModifierForType(CoreDamageTypes::Fire);
}

// A ghost or an invulnerable player gains no poison, but keeps what the meter already holds until
// UpdatePoison lowers it.
void PlayerController::IncreasePoison(float amount) {
    if (SuppressEffectUpdates || IsGhost || !healthHaver()->IsVulnerable()) return;
    CurrentPoisonMeterValue += amount * healthHaver()->GetDamageModifierForType(CoreDamageTypes::Poison);
}

void PlayerController::TriggerHighStress(float duration) {
    healthHaver()->NextShotKills = true;
    m_own->status.highStressTimer = duration;
}

// The meters, and the colours by which they show.
void PlayerStatus::UpdateStatus() {
    // Swings between 0.25 and 0.5 and serves as the alpha of the overlays, which makes them throb.
    float pulse = Mathf::PingPong(Time::TimeSinceLevelLoad(), 0.25f) + 0.25f;
    m_player->DeregisterOverrideColor(kColorSource);
    // The flat colour starts from the base one, so the player regains it once neither fire nor
    // stone replaces it.
    Color overlay(0, 0, 0, 0), flat = m_player->baseFlatColorOverride;
    UpdateDrain();
    overlay = Color::Lerp(overlay, {0.65f, 0, 0.6f, pulse}, m_player->CurrentDrainMeterValue);
    if (UpdateFire()) flat = {1, 0, 0, 0.7f};
    UpdatePoison();
    overlay = Color::Lerp(overlay, {0, 1, 0, pulse}, m_player->CurrentPoisonMeterValue);
    // This replaces the mix so far, hiding drain and poison, while the curse below is still
    // blended over it.
    if (highStressTimer > 0) overlay = {1, 0, 0.1f, pulse};  // the next hit kills
    // Whoever curses him says so anew in each frame.
    if (std::exchange(m_player->CurseIsDecaying, true) && m_player->CurrentCurseMeterValue > 0)
        m_player->CurrentCurseMeterValue =
            std::max(0.0f, m_player->CurrentCurseMeterValue - 0.5f * OrvikTime::DeltaTime());
    overlay = Color::Lerp(overlay, {0, 0, 0, pulse}, m_player->CurrentCurseMeterValue);
    if (m_player->CurrentStoneGunTimer > 0) {
        m_player->CurrentStoneGunTimer -= OrvikTime::DeltaTime();
        // Stone wins over the red of fire because it is set later. It stays at full strength until
        // the last quarter of a second, then fades: 0.125 seconds left give an alpha of 0.5.
        flat = {0.4f, 0.4f, 0.33f, Mathf::Clamp01(4 * m_player->CurrentStoneGunTimer)};
    }
    SoundAilments();
    m_player->RegisterOverrideColor(overlay, kColorSource);
    if (!m_player->FlatColorOverridden) m_player->ChangeFlatColorOverride(flat);
    m_own.frame.UpdateHud();
    if (!m_player->CurrentItem()) m_own.items.selectedItemIndex = 0;
}

// As each begins.
void PlayerStatus::SoundAilments() {
    // The position in this list is also the index into isAiling, which holds the state of the
    // previous call. A meter that empties and rises again therefore sounds again.
    const std::pair<float, const char*> kinds[] = {{m_player->CurrentPoisonMeterValue, "Play_CHR_poisoned_01"},
                                                   {m_player->CurrentCurseMeterValue, "Play_CHR_cursed_01"},
                                                   {m_player->CurrentDrainMeterValue, "Play_CHR_drained_01"},
                                                   {m_player->CurrentStoneGunTimer, "Play_CHR_petrified_01"}};
    for (size_t i = 0; i < std::size(kinds); ++i) {
        const auto [amount, event] = kinds[i];
        if (!std::exchange(isAiling[i], amount > 0) && amount > 0) Audio::Post(event, gameObject());
    }
}

void PlayerStatus::UpdateDrain() {
    bool isDrained = m_player->m_currentGoop && m_player->m_currentGoop->DrainsAmmo && m_player->QueryGroundedFrame();
    // A full meter takes ten seconds to empty off the goop, and the ammo drain is lifted only when
    // it reaches zero.
    if (m_player->CurrentDrainMeterValue > 0 && !isDrained)
        m_player->CurrentDrainMeterValue =
            std::max(0.0f, m_player->CurrentDrainMeterValue - 0.1f * OrvikTime::DeltaTime());
    if (m_player->CurrentDrainMeterValue <= 0 && m_player->inventory) m_player->inventory->ClearAmmoDrain();
}

// Whether the player burns.
bool PlayerStatus::UpdateFire() {
    constexpr float kChargeRate = 0.666666f, kRollingChargeRate = 0.2f;
    if (!isOnFire || healthHaver()->GetDamageModifierForType(CoreDamageTypes::Fire) <= 0 ||
        m_player->IsEthereal.Value() || m_player->IsTalking ||
        m_player->HasActiveBonusSynergy(CustomSynergyType::FIRE_IMMUNITY)) {
        m_player->CurrentFireMeterValue = 0;
        m_player->SetIsOnFire(false);
        return false;
    }
    if (onFireEffectData && m_player->stats->OnFireSourceEffect)
        m_player->stats->OnFireSourceEffect->EmitFlames(m_player, *specRigidbody()->HitboxPixelCollider());
    // The meter fills in about 1.5 seconds, or in five while rolling. IncreaseFire applies the
    // fire modifier, so a modifier of 0.5 doubles these times.
    m_player->IncreaseFire(OrvikTime::DeltaTime() * (m_player->IsRizovOriving() ? kRollingChargeRate : kChargeRate));
    if (m_player->CurrentFireMeterValue >= 1) {
        // Subtracting one keeps the surplus for the next round, so 1.02 leaves 0.02. While
        // falling, the charge is spent without damage.
        m_player->CurrentFireMeterValue -= 1;
        if (!m_player->m_isFalling)
            healthHaver()->ApplyDamage(0.5f, {}, StringTableManager::GetEnemiesString("#FIRE"), CoreDamageTypes::Fire,
                                       DamageCategory::Environment, true);
        const PixelCollider* hitbox = specRigidbody()->HitboxPixelCollider();
        GlobalSparksDoer::DoRadialParticleBurst(12, hitbox->UnitBottomLeft(), hitbox->UnitTopRight(), 30, 3, 1, {}, {},
                                                PlayerController::ColorRED);
    }
    return true;
}

void PlayerStatus::UpdatePoison() {
    bool isPoisoned =
        m_player->m_currentGoop && m_player->m_currentGoop->damagesPlayers && m_player->QueryGroundedFrame();
    // Standing in harmful goop merely stops the decay here. Away from it a full meter empties in
    // two seconds.
    if (healthHaver()->GetDamageModifierForType(CoreDamageTypes::Poison) <= 0)
        m_player->CurrentPoisonMeterValue = 0;
    else if (!isPoisoned)
        m_player->CurrentPoisonMeterValue =
            std::max(0.0f, m_player->CurrentPoisonMeterValue - 0.5f * OrvikTime::DeltaTime());
}

// --- What others ask ---

bool PlayerController::IsOnFire() const { return m_own->status.isOnFire; }
