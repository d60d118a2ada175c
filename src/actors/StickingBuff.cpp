/*
 * Shared part of buffs that ride on a shot and are copied onto its target. The buff on the shot is
 * the source; the one on the target calls TakeExplosion, then Stick, and later ExplodeOnTarget and
 * End. All of them point to the same explosion data, and whoever sets it off first uses up its
 * force.
 */
#include "actors/StickingBuff.h"

#include "actors/BuffVFXAnimator.h"
#include "actors/GameActor.h"
#include "actors/GunTrigger.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "render/spkBaseSprite.h"
#include "world/explosions/Exploder.h"

CLASS(StickingBuff, AppliedEffectBase, explosionData, vfx);

float StickingBuff::Explode(ExplosionData* data, Vector2 position) {
    // The force is zeroed before the blast, so the blast itself does not push. If it was 40, the
    // first target gets 40 back and a knockback of 10 in ExplodeOnTarget; the next one gets 0.
    float force = std::exchange(data->force, 0.0f);
    Exploder::Explode(position, data, {}, nullptr, true);
    return force;
}

Vector2 StickingBuff::PlaceOf(const GameObject* object) {
    const auto* sprite = object->GetComponent<spkBaseSprite>();
    return sprite ? sprite->WorldCenter() : Vector2(object->transform()->Position());
}

// Those who still bear the marks of its last flight keep the explosion of that one.
void StickingBuff::OnSpawned() {
    // Kept from the first spawn on and never exploded itself, so its force survives for later
    // flights.
    if (!m_authoredExplosion) m_authoredExplosion = explosionData;
    explosionData = static_cast<ExplosionData*>(CopyOf(m_authoredExplosion).Get());
}

void StickingBuff::WhenDestroyed() {
    if (m_trigger) m_trigger->Disconnect();
}

bool StickingBuff::TakeExplosion(const StickingBuff* source) {
    // Shares the data instead of copying it, as the push must be spent only once per shot.
    explosionData = source->explosionData;
    hh = GetComponent<HealthHaver>();
    if (hh) return true;
    // Removes just this component, not the target; callers must stop when they get false.
    GameObject::Destroy(this);
    return false;
}

void StickingBuff::Stick(const StickingBuff* source) {
    instantiatedVFX = SpawnVFXOnTarget(source->vfx);
    auto* animator = instantiatedVFX ? instantiatedVFX->GetComponent<BuffVFXAnimator>() : nullptr;
    // Without an animator no flight direction is stored, and ExplodeOnTarget then gives no
    // knockback.
    if (!animator) return;
    const auto* projectile = source->GetComponent<Projectile>();
    if (projectile && projectile->LastVelocity != Vector2()) {
        m_cachedSourceVector = projectile->LastVelocity;
        animator->InitializePierce(GetComponent<GameActor>(), m_cachedSourceVector);
    } else {
        animator->Initialize(GetComponent<GameActor>());
    }
}

Vector2 StickingBuff::BurstPosition() const {
    // Half a unit back along the flight, towards where the shot came from.
    if (instantiatedVFX) return PlaceOf(instantiatedVFX) - ShotDirection() * 0.5f;
    const auto* actor = GetComponent<GameActor>();
    return actor ? actor->CenterPosition() : PlaceOf(gameObject());
}

void StickingBuff::ExplodeOnTarget() {
    float force = Explode(explosionData, BurstPosition());
    auto* knockback = GetComponent<KnockbackDoer>();
    if (knockback && m_cachedSourceVector != Vector2()) knockback->ApplyKnockback(ShotDirection(), force * 0.25f);
}

void StickingBuff::End() {
    if (instantiatedVFX) instantiatedVFX->Destroy();
    GameObject::Destroy(this);
}
