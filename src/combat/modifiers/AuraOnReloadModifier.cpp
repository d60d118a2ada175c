/*
 * Hurts, and if so set ignites, enemies around a player for as long as his gun reloads. Each frame
 * first decides whether the aura is on, then deals that frame's share of the damage, then makes
 * sure that the ring exists if one is wanted. The ring is the only state kept between frames, and
 * it ends with the reload, with a change to a holder who is no player, or when the component is
 * disabled.
 */
#include "combat/modifiers/AuraOnReloadModifier.h"

#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/ResourceCache.h"
#include "world/pasts/HeatIndicatorController.h"

CLASS(AuraOnReloadModifier, Component, AuraRadius, damageTypes, DamagePerSecond, IgnitesEnemies, IgniteEffect,
      DoRadialIndicatorAnyway, HasRadiusSynergy, RadiusSynergy, RadiusSynergyRadius);

// Each frame uses the gun without a test, so the component must sit on a gun's object.
void AuraOnReloadModifier::WhenCreated() { m_gun = GetComponent<Gun>(); }

void AuraOnReloadModifier::EachFrame() {
    auto* player = m_gun->IsReloading() ? As<PlayerController>(m_gun->CurrentOwner()) : nullptr;
    if (!player) return UnhandleRadialIndicator();
    DoAura(player);
    if (IgnitesEnemies || DoRadialIndicatorAnyway) HandleRadialIndicator(player);
}

void AuraOnReloadModifier::DoAura(PlayerController* player) {
    const RoomHandler* room = player->CurrentRoom();
    if (!room) return;
    float radius = HasRadiusSynergy && player->HasActiveBonusSynergy(RadiusSynergy) ? RadiusSynergyRadius : AuraRadius;
    // Set in each frame of the aura, so the ring follows when the synergy comes or goes during a
    // reload.
    if (m_radialIndicator) m_radialIndicator->CurrentRadius = radius;
    // Scaled by the frame's length: 5 per second makes 0.1 in a frame of 0.02 seconds, and 5 over
    // a full second at any frame rate.
    float damage = DamagePerSecond * OrvikTime::DeltaTime();
    bool hasHit = false;
    room->ApplyActionToNearbyEnemies(player->CenterPosition(), radius, [&](AIActor* enemy, float) {
        // An aura that neither hurts nor burns doesn't count as a hit, and so doesn't end the
        // player's stealth below.
        hasHit |= damage > 0 || IgnitesEnemies;
        if (IgnitesEnemies) enemy->ApplyEffect(IgniteEffect);
        if (enemy->healthHaver()) enemy->healthHaver()->ApplyDamage(damage, {}, "Aura", damageTypes);
    });
    if (hasHit) player->DidUnstealthyAction();
}

void AuraOnReloadModifier::HandleRadialIndicator(PlayerController* player) {
    if (m_radialIndicator) return;
    GameObject* ring = GameObject::Instantiate(ResourceCache::Acquire("Global VFX/HeatIndicator"),
                                               ToVector3ZisY(player->CenterPosition()), {}, player->transform());
    m_radialIndicator = ring->GetComponent<HeatIndicatorController>();
    if (IgnitesEnemies) return;
    m_radialIndicator->CurrentColor = {0, 0, 1, 1};
    m_radialIndicator->IsFire = false;
}

void AuraOnReloadModifier::UnhandleRadialIndicator() {
    if (m_radialIndicator) m_radialIndicator->EndEffect();
    // Forgotten at once, so that the next reload makes a new ring.
    m_radialIndicator = nullptr;
}
