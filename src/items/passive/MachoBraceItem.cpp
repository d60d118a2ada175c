/*
 * Starts a damage boost on each roll and notes when shots have used it up. The first projectile
 * fired during the boost does so at once, a beam after more than a second of ticks; both set
 * m_hasUsedBoost.
 */
#include "items/passive/MachoBraceItem.h"

#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "player/PlayerController.h"

CLASS(MachoBraceItem, WaitingBoostItem, DamageMultiplier, DamageBoostDuration, DustUpVFX, BurstVFX);

void MachoBraceItem::EnableEffect(PlayerController* player) {
    Subscribe<&MachoBraceItem::HandleRollStarted>(player->OnRollStarted);
    Subscribe<&MachoBraceItem::HandleProjectileFired>(player->PostProcessProjectile);
    Subscribe<&MachoBraceItem::HandleBeamTick>(player->PostProcessBeamTick);
}

Ref<StatModifier> MachoBraceItem::CreateBoost() const {
    return StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE,
                                DamageMultiplier);
}

void MachoBraceItem::HandleProjectileFired(Projectile* projectile, float) {
    constexpr int kTintPriority = 50;
    if (!IsBoosting()) return;
    projectile->AdjustPlayerProjectileTint({1, 0.9f, 0}, kTintPriority);
    // Each shot of the boost is tinted, but the effects play for the first alone, as exchange sets
    // the flag and returns what it was.
    if (std::exchange(m_hasUsedBoost, true)) return;
    if (DustUpVFX) {
        m_owner->PlayEffectOnActor(DustUpVFX, {0, -0.625f}, false);
        Audio::Post("Play_ITM_Dodar_Uroza_Trigger_01", gameObject());
    }
    if (BurstVFX) m_owner->PlayEffectOnActor(BurstVFX, {0, 0.375f}, false);
}

void MachoBraceItem::HandleBeamTick(BeamController*, SpeculativeRigidbody*, float) {
    constexpr float kBeamTime = 1;
    if (m_hasUsedBoost) return;
    // Adds up over many ticks; WhenBoosted sets the sum back to zero.
    m_beamTickElapsed += OrvikTime::DeltaTime();
    if (m_beamTickElapsed > kBeamTime) m_hasUsedBoost = true;
}
