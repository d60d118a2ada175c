/*
 * Lets an enemy killed by a projectile fly on and hit others.
 * KilledEnemiesBecomeProjectileModifier listens to the hits of its projectile and, on a kill,
 * either puts a new projectile with the enemy's picture in his place or adds StrikingCorpse to his
 * body. StrikingCorpse then waits for the first enemy that the body runs into.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/Vector2Extensions.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "world/SpawnManager.h"

// A falling enemy that strikes the next one, once.
class StrikingCorpse : public OrvikBehaviour {
public:
    void WhenCreated() override {
        // Without this layer the body wouldn't collide with the hit boxes of other enemies.
        specRigidbody()->AddCollisionLayerOverride(CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox));
        specRigidbody()->OnPreRigidbodyCollision.Add<&StrikingCorpse::HandleHitEnemyHitEnemy>(this);
    }

private:
    void HandleHitEnemyHitEnemy(SpeculativeRigidbody* myRigidbody, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                PixelCollider*) {
        const AIActor* struck = otherRigidbody ? otherRigidbody->aiActor() : nullptr;
        if (!struck || !healthHaver()) return;
        // Removed before the damage, so that a body strikes only once, even if the one it meets
        // isn't a normal enemy and takes nothing.
        myRigidbody->OnPreRigidbodyCollision.Remove<&StrikingCorpse::HandleHitEnemyHitEnemy>(this);
        // The damage depends on the dead one, not on the shot: a body with a maximum health of 15
        // deals 30.
        if (struck->IsNormalEnemy && struck->healthHaver())
            struck->healthHaver()->ApplyDamage(2 * healthHaver()->GetMaxHealth(), myRigidbody->Velocity, "Pinball");
    }
};
CLASS(StrikingCorpse, OrvikBehaviour);

// What the projectile kills flies on: as a projectile, or as a body that strikes down the next one.
class KilledEnemiesBecomeProjectileModifier : public OrvikBehaviour {
public:
    bool CompletelyBecomeProjectile = false;
    Ref<Projectile> BaseProjectile;

    void WhenStarted() override {
        if (projectile()) projectile()->OnHitEnemy.Add<&KilledEnemiesBecomeProjectileModifier::HandleHitEnemy>(this);
    }

private:
    void HandleHitEnemy(Projectile* sourceProjectile, SpeculativeRigidbody* hitRigidbody, bool killedEnemy) {
        AIActor* enemy = killedEnemy && hitRigidbody ? hitRigidbody->aiActor() : nullptr;
        if (!enemy || !enemy->IsNormalEnemy || !enemy->healthHaver() || enemy->healthHaver()->IsBoss()) return;
        // Otherwise he could still explode on his death instead of flying on.
        if (auto* exploder = enemy->GetComponent<ExplodeOnDeath>()) GameObject::Destroy(exploder);
        // Without a sprite there is no picture to hand over, so such an enemy becomes a striking
        // body even if the flag is set.
        if (CompletelyBecomeProjectile && hitRigidbody->sprite())
            return BecomeProjectile(*sourceProjectile, enemy, hitRigidbody);
        hitRigidbody->gameObject()->AddComponent<StrikingCorpse>();
    }

    void BecomeProjectile(const Projectile& source, AIActor* enemy, SpeculativeRigidbody* body) const {
        // Everything needed of the enemy is read first, because he is erased before the projectile
        // appears.
        const Ref<spkSpriteCollectionData> collection = body->sprite()->Collection();
        const int spriteId = body->sprite()->spriteId();
        const Vector3 position = enemy->transform()->Position();
        const Vector2 middle = body->sprite()->WorldCenter();
        body->SetEnabled(false);
        enemy->EraseFromExistenceWithRewards();
        // It leaves in the direction in which the killing shot last flew.
        GameObject* object = SpawnManager::SpawnProjectile(BaseProjectile->gameObject(), position,
                                                           Quaternion::AroundZ(ToAngle(source.LastVelocity)), false);
        auto* flying = object ? object->GetComponent<Projectile>() : nullptr;
        if (!flying) return;
        // The sprite must be set before the shift below, which measures the middle of the new
        // picture.
        flying->sprite()->SetSprite(collection, spriteId);
        flying->shouldRotate = true;
        // He was turned about his feet, and flies from where he stood.
        flying->transform()->SetPosition(position + Vector3(middle - flying->sprite()->WorldCenter()));
        // The body has to take up the new sprite and place, since both changed after the spawn.
        flying->specRigidbody()->Reinitialize();
    }
};
CLASS(KilledEnemiesBecomeProjectileModifier, OrvikBehaviour, CompletelyBecomeProjectile, BaseProjectile);
