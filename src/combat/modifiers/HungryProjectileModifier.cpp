/*
 * Makes a projectile swallow enemy bullets and grow in size and damage until it has had enough.
 * Bullets come to EatBullet in two ways: EachFrame looks for those close by, and
 * HandlePreCollision takes those it touches. The count of eaten bullets sets the strength, and
 * m_sated ends the eating for good.
 */
#include "combat/modifiers/HungryProjectileModifier.h"

#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/StaticReferenceManager.h"

CLASS(HungryProjectileModifier, OrvikBehaviour, DamagePercentGainPerSnack, MaxMultiplier, HungryRadius,
      MaximumBulletsEaten);

void HungryProjectileModifier::WhenCreated() {
    constexpr Color kHungry(0.45f, 0.3f, 0.87f, 1);
    projectile()->AdjustPlayerProjectileTint(kHungry, 2);
    projectile()->collidesWithProjectiles = true;
    // The mask must be rebuilt after the flag has changed, or the projectile wouldn't meet other
    // projectiles.
    projectile()->UpdateCollisionMask();
    specRigidbody()->OnPreRigidbodyCollision.Add<&HungryProjectileModifier::HandlePreCollision>(this);
}

void HungryProjectileModifier::EachFrame() {
    if (m_sated) return;
    // It goes through a copy because eating ends bullets, which may change the list itself.
    std::vector<Ref<Projectile>> bullets = StaticReferenceManager::AllProjectiles();
    for (Projectile* bullet : bullets)
        if (bullet && Is<AIActor>(bullet->Owner()) &&
            SqrDistance(bullet->transform()->Position(), transform()->Position()) < HungryRadius)
            EatBullet(bullet);
}

// It flies through all projectiles.
void HungryProjectileModifier::HandlePreCollision(SpeculativeRigidbody*, PixelCollider*,
                                                  SpeculativeRigidbody* otherRigidbody, PixelCollider*) {
    Projectile* other = otherRigidbody->projectile();
    if (!other) return;
    if (Is<AIActor>(other->Owner())) EatBullet(other);
    PhysicsEngine::SkipCollision = true;
}

float HungryProjectileModifier::Strength() const {
    return std::min(MaxMultiplier, DamagePercentGainPerSnack * static_cast<float>(m_numberOfBulletsEaten) + 1);
}

void HungryProjectileModifier::EatBullet(Projectile* other) {
    if (m_sated) return;
    other->DieInAir();
    float before = Strength();
    ++m_numberOfBulletsEaten;
    // Scale and damage already hold the earlier gains, so only the ratio is applied. With a gain
    // of 0.25, damage 10 becomes 12.5 (times 1.25) and then 15 (times 1.2). At the maximum the
    // ratio is 1 and nothing changes.
    float step = std::max(1.0f, Strength() / before);
    if (step > 1) {
        projectile()->RuntimeUpdateScale(step);
        projectile()->baseData.damage *= step;
    }
    if (m_numberOfBulletsEaten < MaximumBulletsEaten) return;
    m_sated = true;
    const bool isTinted = projectile()->HasDefaultTint;
    projectile()->AdjustPlayerProjectileTint(isTinted ? projectile()->DefaultTintColor : Color::White(), 3);
}
