/*
 * Supplies the start and the end of a rush for the attacks derived from it. Start remembers the
 * creature's usual contacts and tiles, BeginRush replaces them, and EndRush puts them back. Each
 * BeginRush therefore needs its EndRush, even when the attack is interrupted, or the creature
 * keeps the rush's damage and goes on walking over pits.
 */
#include "ai/RushBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/SpawnManager.h"

CLASS(RushBehavior, BasicAttackBehavior, chargeAnim, hitAnim, chargeSpeed, chargeKnockback, chargeDamage, chargeDustUps,
      chargeDustUpInterval, launchVfx, trailVfx, trailVfxParent, hitVfx, nonActorHitVfx);

void RushBehavior::Start() {
    BasicAttackBehavior::Start();
    // Taken once, before a rush can have changed anything.
    m_usual = ContactSettings::Of(*m_aiActor);
    m_usualTiles = m_aiActor->PathableTiles;
}

Vector2 RushBehavior::Center() const { return m_aiActor->specRigidbody()->UnitCenter(); }

void RushBehavior::BeginRush(float direction, bool suppressHitStates) {
    // Works on a copy, so settings not replaced here keep their usual values and m_usual stays fit
    // for EndRush.
    ContactSettings contact = m_usual;
    contact.knockback = chargeKnockback;
    contact.damage = chargeDamage;
    contact.doDustUps = chargeDustUps;
    contact.dustUpInterval = chargeDustUpInterval;
    ContactSettings::Replace(contact.vfx, hitVfx);
    ContactSettings::Replace(contact.nonActorVfx, nonActorHitVfx);
    contact.ApplyTo(*m_aiActor);
    m_aiActor->PathableTiles = CellTypes::FLOOR | CellTypes::PIT;
    m_aiAnimator->PlayUntilFinished(chargeAnim, suppressHitStates);
    if (launchVfx) SpawnManager::SpawnVFX(launchVfx, Center());
    m_trail.Show(*m_aiActor, trailVfx, trailVfxParent, direction);
    m_aiActor->specRigidbody()->ForceRegenerate();
}

void RushBehavior::EndRush() {
    m_aiActor->BehaviorVelocity = {};
    m_usual.ApplyTo(*m_aiActor);
    m_aiActor->PathableTiles = m_usualTiles;
    m_trail.End();
}
