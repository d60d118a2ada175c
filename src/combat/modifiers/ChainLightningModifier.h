/*
 * Declares a component that ties its projectile to another one by a link sprite and hurts actors
 * along the line between the two. The public fields are settings; the private ones hold the link
 * of the moment, its sprite and particles, and the enemies that are spared for a while.
 */
#pragma once
#include "actors/CoreDamageTypes.h"
#include "core/OrvikBehaviour.h"

class spkTiledSprite;

// Links projectiles by lightning that hurts who is in the way.
class ChainLightningModifier : public OrvikBehaviour {
public:
    Ref<GameObject> LinkVFXPrefab;
    CoreDamageTypes damageTypes = CoreDamageTypes::None;
    bool RequiresSameProjectileClass = false;
    float maximumLinkDistance = 8;
    float damagePerHit = 5;
    float damageCooldown = 1;
    bool CanChainToAnyProjectile = false;
    bool UseForcedLinkProjectile = false;
    Ref<Projectile> ForcedLinkProjectile;
    Ref<Projectile> BackLinkProjectile;
    bool DamagesPlayers = false;
    bool DamagesEnemies = true;
    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;
    void OnDespawned() override;

private:
    void LeaveChain();
    void PostRigidbodyUpdate();
    // Const, so finding a partner can't store it in m_frameLinkProjectile; that is left to the
    // non-const methods.
    Projectile* GetLinkProjectile() const;
    bool IsAlike(const Projectile& other) const;
    void UpdateLinkToProjectile(Projectile* targetProjectile);
    void ShowLink();
    void ClearLink();
    bool ApplyLinearDamage(Vector2 p1, Vector2 p2);
    bool HurtEnemies(Vector2 p1, Vector2 p2);
    // Const, unlike HurtEnemies, so it can't note anybody in m_damagedEnemies. That list takes
    // AIActor only, which means players have no entry there.
    bool HurtPlayers(Vector2 p1, Vector2 p2) const;
    void DoDispersalParticles(Vector2 posStart, Vector2 posEnd);

    Ref<Projectile> m_frameLinkProjectile;  // whom it is linked to in this frame
    Ref<spkTiledSprite> m_extantLink;
    bool m_hasSetBlackBullet = false;
    Ref<ParticleSystem> m_dispersalParticles;
    std::vector<std::pair<Ref<AIActor>, float>> m_damagedEnemies;  // and for how long they are spared
};
