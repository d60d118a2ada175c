/*
 * Slows time after an explosion and, with the MEN_IN_BLACK synergy, also reloads and boosts the
 * holder's gun. OnExplosion sets the timers; EachFrame then applies the slow and counts them down
 * one after the other, so the cooldown starts only when the slow is over.
 */
#include "items/passive/SunglassesItem.h"

#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/scene/WorldStatic.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

CLASS(SunglassesItem, PassiveItem, timeScaleMultiplier, Duration, InternalCooldown, MIBSynergyScale, MIBSynergyDamage);
WORLD_STATIC(SunglassesItem::SunglassesActive);

void SunglassesItem::EnableEffect(PlayerController*) {
    Subscribe<&SunglassesItem::OnExplosion>(Exploder::OnExplosionTriggered);
}

void SunglassesItem::DisableEffect(PlayerController* disablingPlayer) {
    EndSlow();
    FlagItem::DisableEffect(disablingPlayer);
}

void SunglassesItem::EndSlow() {
    // EachFrame calls this on all idle frames too; the exchange lets only an item that was slowing
    // time clear the multiplier and the shared flag.
    if (!std::exchange(m_isSlow, false)) return;
    OrvikTime::ClearMultiplier(gameObject());
    SunglassesActive = false;
}

void SunglassesItem::OnExplosion() {
    if (m_internalCooldown > 0) return;
    if (m_owner && !m_owner->IsRemotePlayer()) m_remainingSlowTime = Duration;  // his time is his own
    m_internalCooldown = InternalCooldown;
    Gun* gun = m_owner ? m_owner->CurrentGun() : nullptr;
    if (!gun || !m_owner->HasActiveBonusSynergy(CustomSynergyType::MEN_IN_BLACK)) return;
    Audio::Post("Play_WPN_active_reload_01", gameObject());
    gun->ForceImmediateReload();
    gun->TriggerTemporaryBoost(MIBSynergyDamage, MIBSynergyScale, Duration, true);
}

void SunglassesItem::EachFrame() {
    FlagItem::EachFrame();
    if (!m_owner) return;
    if (m_remainingSlowTime > 0) {
        SunglassesActive = m_isSlow = true;
        // Real time: counted in time slowed to 0.25, 3 seconds would last 12.
        m_remainingSlowTime -= GameManager::INVARIANT_DELTA_TIME;
        OrvikTime::SetTimeScaleMultiplier(timeScaleMultiplier, gameObject());
    } else {
        m_internalCooldown -= OrvikTime::DeltaTime();
        EndSlow();
    }
}
