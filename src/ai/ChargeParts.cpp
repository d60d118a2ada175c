/*
 * Parts for charging attacks: one swaps an actor's colliders so that it hits as a projectile does,
 * the other shows a particle trail. Find has to run before Switch, which uses all three colliders
 * unchecked.
 */
#include "ai/ChargeParts.h"

#include "actors/AIActor.h"
#include "core/CollisionLayer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"
#include "world/effects/ParticleKiller.h"

void ChargeColliders::Find(const SpeculativeRigidbody& body) {
    for (PixelCollider* collider : body.PixelColliders) {
        if (collider->CollisionLayer == CollisionLayer::EnemyCollider) m_enemyCollider = collider;
        if (collider->CollisionLayer == CollisionLayer::EnemyHitBox) m_enemyHitbox = collider;
        // Only a projectile collider that is disabled at rest is meant for the charge; it is also
        // made to meet other projectiles.
        if (collider->CollisionLayer != CollisionLayer::Projectile || collider->Enabled) continue;
        m_projectileCollider = collider;
        collider->CollisionLayerCollidableOverride |= CollisionMask::LayerToMask(CollisionLayer::Projectile);
    }
}

void ChargeColliders::Switch(bool isCharging) const {
    // Find knows this collider by its normal layer, so it must not run during a charge.
    m_enemyCollider->CollisionLayer = isCharging ? CollisionLayer::TileBlocker : CollisionLayer::EnemyCollider;
    m_enemyHitbox->Enabled = !isCharging;
    m_projectileCollider->Enabled = isCharging;
}

void ChargeTrail::Show(const AIActor& actor, GameObject* effect, Transform* parent, float direction) {
    if (!effect) return;
    m_particles =
        SpawnManager::SpawnParticleSystem(effect, actor.sprite()->WorldCenter(), Quaternion::Euler(0, 0, direction));
    if (!m_particles) return;
    m_particles->transform()->SetParent(parent ? parent : actor.transform());
    if (auto* killer = m_particles->GetComponent<ParticleKiller>()) killer->ForceInit();
}

void ChargeTrail::End() {
    if (!m_particles) return;
    // With a killer the trail only stops emitting; without one it is despawned at once.
    if (auto* killer = m_particles->GetComponent<ParticleKiller>())
        killer->StopEmitting();
    else
        SpawnManager::Despawn(m_particles);
    m_particles = nullptr;
}
