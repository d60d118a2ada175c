// Sends whoever is killed into the next enemy. Only content names it.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

namespace {
// Works through a chain of callbacks: a fired shot gets a hit handler, a fatal hit launches the
// victim and gives its body a collision handler, and that handler damages the enemy it runs into.
class BilliardsStickItem : public PassiveItem {
public:
    float KnockbackForce = 800;
    float AngleTolerance = 30;  // degrees to either side of the shot
    Color TintColor = Color::White();
    int TintPriority = 2;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&BilliardsStickItem::HandlePostProcessProjectile>(player->PostProcessProjectile);
    }

private:
    void HandlePostProcessProjectile(Projectile* projectile, float) {
        projectile->OnHitEnemy.Add<&BilliardsStickItem::HandleHitEnemy>(this);
        projectile->AdjustPlayerProjectileTint(TintColor, TintPriority);
    }

    void HandleHitEnemy(Projectile* projectile, SpeculativeRigidbody* hitRigidbody, bool fatal) {
        if (!fatal || !hitRigidbody) return;
        // Cleared so that the launch below sets the push. Nothing here restores it, so it also
        // stays zero for later hits of the same shot.
        projectile->baseData.force = 0;
        AIActor* enemy = hitRigidbody->aiActor();
        if (!enemy) return;
        // Taken off so that a victim that would explode on death is flung instead.
        if (auto* explosion = enemy->GetComponent<ExplodeOnDeath>()) GameObject::Destroy(explosion);
        // Lets the flung body collide with the hit boxes of other enemies; the handler added next
        // relies on such collisions.
        hitRigidbody->AddCollisionLayerOverride(CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox));
        hitRigidbody->OnPreRigidbodyCollision.Add<&BilliardsStickItem::HandleHitEnemyHitEnemy>(this);
        if (enemy->knockbackDoer())
            enemy->knockbackDoer()->ApplyKnockback(WayToNextEnemy(*enemy, projectile->Direction), KnockbackForce, true);
    }

    Vector2 WayToNextEnemy(const AIActor& enemy, Vector2 shotDirection) const {
        float distance = 0;
        Vector2 center = enemy.CenterPosition();
        const AIActor* next = enemy.parentRoom ? enemy.parentRoom->GetNearestEnemyInDirection(
                                                     center, shotDirection, AngleTolerance, distance, true, &enemy)
                                               : nullptr;
        // Without a room, or with no enemy within the angle, the victim flies on the way the shot
        // was going.
        return next ? next->CenterPosition() - center : shotDirection;
    }

    void HandleHitEnemyHitEnemy(SpeculativeRigidbody* myRigidbody, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                PixelCollider*) {
        const AIActor* other = otherRigidbody ? otherRigidbody->aiActor() : nullptr;
        // Bumping into something that is no actor leaves the handler in place, so the body can
        // still strike an enemy later.
        if (!other || !myRigidbody->healthHaver()) return;
        // Removed before the damage, so one flight strikes once. The first actor uses it up, even
        // one that isn't a normal enemy and takes no damage.
        myRigidbody->OnPreRigidbodyCollision.Remove<&BilliardsStickItem::HandleHitEnemyHitEnemy>(this);
        // Scales with the victim: a body with 30 maximum health deals 60.
        if (other->IsNormalEnemy && other->healthHaver())
            other->healthHaver()->ApplyDamage(myRigidbody->healthHaver()->GetMaxHealth() * 2, myRigidbody->Velocity,
                                              "Pinball");
    }
};
CLASS(BilliardsStickItem, PassiveItem, KnockbackForce, AngleTolerance, TintColor, TintPriority);
}  // namespace
