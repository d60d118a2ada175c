#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "combat/GunInventory.h"
#include "core/OrvikTime.h"
#include "items/CustomSynergyType.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "text/StringTableManager.h"
#include "ui/GameUIRoot.h"
#include "world/GlobalSparksDoer.h"
#include "world/GoopDefinition.h"

void PlayerController::SetIsOnFire(bool value) {
    if (value && !HasActiveBonusSynergy(CustomSynergyType::FOSSIL_PHOENIX)) {
        if (stats->UsesFireSourceEffect && !m_own->onFireEffectData)
            m_own->onFireEffectData = GameActorFireEffect::ApplyFlamesToTarget(this, stats->OnFireSourceEffect);
        if (!m_own->isOnFire) OnIgnited(this);
        m_own->isOnFire = true;
    } else {
        if (m_own->onFireEffectData) GameActorFireEffect::DestroyFlames(m_own->onFireEffectData);
        m_own->onFireEffectData = nullptr;
        m_own->isOnFire = false;
    }
}

void PlayerController::IncreaseFire(float amount) {
    if (!SuppressEffectUpdates)
        CurrentFireMeterValue += amount * healthHaver()->GetDamageModifierForType(CoreDamageTypes::Fire);
}

void PlayerController::IncreasePoison(float amount) {
    if (SuppressEffectUpdates || IsGhost || !healthHaver()->IsVulnerable()) return;
    CurrentPoisonMeterValue += amount * healthHaver()->GetDamageModifierForType(CoreDamageTypes::Poison);
}

void PlayerController::TriggerHighStress(float duration) {
    healthHaver()->NextShotKills = true;
    m_own->highStressTimer = duration;
}

// The meters, and the colours by which they show.
void PlayerController::UpdateStatus() {
    const std::string kSource = "player status effects";
    float pulse = Mathf::PingPong(Time::TimeSinceLevelLoad(), 0.25f) + 0.25f;
    DeregisterOverrideColor(kSource);
    Color overlay(0, 0, 0, 0), flat = baseFlatColorOverride;
    UpdateDrain();
    overlay = Color::Lerp(overlay, {0.65f, 0, 0.6f, pulse}, CurrentDrainMeterValue);
    if (UpdateFire()) flat = {1, 0, 0, 0.7f};
    UpdatePoison();
    overlay = Color::Lerp(overlay, {0, 1, 0, pulse}, CurrentPoisonMeterValue);
    if (CurrentCurseMeterValue > 0 && CurseIsDecaying)
        CurrentCurseMeterValue = std::max(0.0f, CurrentCurseMeterValue - 0.5f * OrvikTime::DeltaTime());
    overlay = Color::Lerp(overlay, {0, 0, 0, pulse}, CurrentCurseMeterValue);
    if (CurrentStoneGunTimer > 0) {
        CurrentStoneGunTimer -= OrvikTime::DeltaTime();
        flat = {0.4f, 0.4f, 0.33f, Mathf::Clamp01(4 * CurrentStoneGunTimer)};
    }
    RegisterOverrideColor(overlay, kSource);
    if (!FlatColorOverridden) ChangeFlatColorOverride(flat);
    UpdateHud();
    if (!CurrentItem()) m_own->selectedItemIndex = 0;
}

void PlayerController::UpdateDrain() {
    bool isDrained = m_currentGoop && m_currentGoop->DrainsAmmo && QueryGroundedFrame();
    if (CurrentDrainMeterValue > 0 && !isDrained)
        CurrentDrainMeterValue = std::max(0.0f, CurrentDrainMeterValue - 0.1f * OrvikTime::DeltaTime());
    if (CurrentDrainMeterValue <= 0 && inventory) inventory->ClearAmmoDrain();
    if (GameUIRoot::HasInstance() && (!GameNetPortal::IsMultiplayerMode() || IsPrimaryPlayer()))
        GameUIRoot::Instance()->SetAmmoCountColor(Color::Lerp(Color::White(), Color::Red(), CurrentDrainMeterValue),
                                                  this);
}

// Whether the player burns.
bool PlayerController::UpdateFire() {
    constexpr float kChargeRate = 0.666666f, kRollingChargeRate = 0.2f;
    if (!m_own->isOnFire || healthHaver()->GetDamageModifierForType(CoreDamageTypes::Fire) <= 0 || IsEthereal ||
        IsTalking || HasActiveBonusSynergy(CustomSynergyType::FIRE_IMMUNITY)) {
        CurrentFireMeterValue = 0;
        SetIsOnFire(false);
        return false;
    }
    IncreaseFire(OrvikTime::DeltaTime() * (IsRizovOriving() ? kRollingChargeRate : kChargeRate));
    if (CurrentFireMeterValue >= 1) {
        CurrentFireMeterValue -= 1;
        if (!m_isFalling)
            healthHaver()->ApplyDamage(0.5f, {}, StringTableManager::GetEnemiesString("#FIRE"), CoreDamageTypes::Fire,
                                       DamageCategory::Environment, true);
        const PixelCollider* hitbox = specRigidbody()->HitboxPixelCollider();
        GlobalSparksDoer::DoRadialParticleBurst(12, hitbox->UnitBottomLeft(), hitbox->UnitTopRight(), 30, 3, 1, {}, {},
                                                ColorRED);
    }
    return true;
}

void PlayerController::UpdatePoison() {
    bool isPoisoned = m_currentGoop && m_currentGoop->damagesPlayers && QueryGroundedFrame();
    if (healthHaver()->GetDamageModifierForType(CoreDamageTypes::Poison) <= 0)
        CurrentPoisonMeterValue = 0;
    else if (!isPoisoned)
        CurrentPoisonMeterValue = std::max(0.0f, CurrentPoisonMeterValue - 0.5f * OrvikTime::DeltaTime());
}

// --- What others ask ---

bool PlayerController::IsOnFire() const { return m_own->isOnFire; }
