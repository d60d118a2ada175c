// What players' projectiles do to other projectiles in flight. Radii are squared unless they say otherwise.
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "items/passive/PassiveReflectItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "render/spkBaseSprite.h"
#include "run/StaticReferenceManager.h"
#include "world/explosions/Exploder.h"

namespace {
// Where matter meets antimatter, both end in a blank and an explosion. They pass all other projectiles.
class MatterAntimatterProjectileModifier : public OrvikBehaviour {
public:
    bool isAntimatter = false;
    // Needed on the antimatter side only, as the explosion is taken from there.
    Ref<ExplosionData> antimatterExplosion;

    void WhenCreated() override {
        projectile()->collidesWithProjectiles = true;
        // Applies the flag set just before, so that the projectile meets others at all.
        projectile()->UpdateCollisionMask();
        specRigidbody()->OnPreRigidbodyCollision.Add<&MatterAntimatterProjectileModifier::OnPreCollision>(this);
    }

private:
    void OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                        PixelCollider*) {
        constexpr float kHarmlessTime = 0.25f;
        // What is no projectile returns here, before the skip, and so collides as usual.
        if (m_hasAnnihilated || !otherRigidbody->projectile()) return;
        // Set ahead of the other tests, so all projectiles pass through, even the opposite one:
        // its end is brought about below and not by the collision.
        PhysicsEngine::SkipCollision = true;
        // Looks at the age of this projectile only, not at that of the other.
        if (projectile()->ElapsedTime < kHarmlessTime) return;
        auto* other = otherRigidbody->GetComponent<MatterAntimatterProjectileModifier>();
        if (!other || other->isAntimatter == isAntimatter) return;
        // Both are marked before either dies, so the other's own callback can't set off a second
        // explosion for the same pair.
        m_hasAnnihilated = other->m_hasAnnihilated = true;
        // The middle and the shooter are read while both projectiles still live, since they are
        // needed after the deaths.
        Vector2 middle = (myRigidbody->UnitCenter() + otherRigidbody->UnitCenter()) / 2;
        const Ref<GameActor> shooter = projectile()->Owner();
        other->projectile()->DieInAir();
        projectile()->DieInAir();
        // Either side may get the callback first, so the explosion is picked by which of the two
        // is antimatter.
        Annihilate(shooter, middle, isAntimatter ? antimatterExplosion : other->antimatterExplosion);
    }
    static void Annihilate(GameActor* shooter, Vector2 place, ExplosionData* explosion) {
        PlayerScreen(shooter).Flash(0.1f, 0.05f);
        // A shooter who is no player gets no blank, but the explosion still follows.
        if (auto* player = As<PlayerController>(shooter)) player->ForceBlank(25, 0.5f, false, false, place);
        Exploder::Explode(place, explosion, {});
    }

    bool m_hasAnnihilated = false;
};
CLASS(MatterAntimatterProjectileModifier, OrvikBehaviour, isAntimatter, antimatterExplosion);

// Turns bullets owned by enemies black when they come near. Those already black are passed over,
// so none is turned twice.
class EnemyBulletsBecomeJammedModifier : public OrvikBehaviour {
public:
    // Compared with a squared distance as it stands: 4 reaches 2 units, and 9 reaches 3.
    float EffectRadius = 1;

    void EachFrame() override {
        if (Dungeon::IsGenerating) return;
        // The middle of the sprite, or the object's position where there is no sprite.
        Vector2 center = sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
        for (Projectile* bullet : StaticReferenceManager::AllProjectiles())
            if (bullet && !bullet->IsBlackBullet && Is<AIActor>(bullet->Owner()) &&
                SqrDistance(bullet->transform()->Position(), center) < EffectRadius)
                bullet->BecomeBlackBullet();
    }
};
CLASS(EnemyBulletsBecomeJammedModifier, OrvikBehaviour, EffectRadius);

// Takes everybody else's projectiles along.
class BlackRevolverModifier : public OrvikBehaviour {
public:
    // Squared at the comparison, unlike the radius above: 3 units are tested as 9.
    float WakeRadius = 3;  // in units

    void EachFrame() override {
        // The owner is whoever holds the gun now. Without a gun or a holder nothing is taken
        // along.
        const Gun* gun = projectile()->PossibleSourceGun;
        GameActor* owner = gun ? gun->CurrentOwner() : nullptr;
        if (!owner) return;
        Vector2 center = specRigidbody()->UnitCenter();
        // Goes through a copy, so the loop holds even if redirecting a bullet changes the list.
        // Bullets that already belong to the owner are left alone.
        for (Projectile* bullet : std::vector(StaticReferenceManager::AllProjectiles()))
            if (bullet && bullet->Owner() != owner && bullet->specRigidbody() &&
                SqrDistance(bullet->SafeCenter(), center) < WakeRadius * WakeRadius)
                Redirect(bullet, owner);
    }

private:
    void Redirect(Projectile* bullet, GameActor* newOwner) const {
        constexpr float kLeastSpeed = 10, kLeastDamage = ProjectileData::FixedFallbackDamageToEnemies;
        // The bullet takes this projectile's direction. Its damage is only ever raised to the
        // least value, never lowered.
        PassiveReflectItem::TurnBullet(bullet, newOwner, projectile()->Direction, kLeastSpeed, 1,
                                       std::max(bullet->baseData.damage, kLeastDamage));
    }
};
CLASS(BlackRevolverModifier, OrvikBehaviour, WakeRadius);

// On the gun that fires them.
class BlackRevolverController : public Component {};
CLASS(BlackRevolverController, Component);
}  // namespace
