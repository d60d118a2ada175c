#pragma once
#include "engine/Core.h"

class AIActor;
class PickupObject;
class PixelCollider;
class PlayerController;
class Projectile;
class ShopItemController;
class SpeculativeRigidbody;
struct CollisionData;

// A hook on a chain, which pulls the player to walls, and other things to the player.
class GrappleModule : public Object {
public:
    Ref<GameObject> GrapplePrefab;
    float GrappleSpeed = 10;
    float GrappleRetractSpeed = 10;
    float DamageToEnemies = 10;
    float EnemyKnockbackForce = 10;

    Ref<GameObject> sourceGameObject;  // where it is heard
    Event<void()> FinishedCallback;

    void Trigger(PlayerController* user);
    void MarkDone() { m_isDone = true; }  // ends with the next step
    // Gives the player back his freedom. The first leaves the hook where it is, until the next step.
    void ForceEndGrapple();
    void ForceEndGrappleImmediate();
    void ClearExtantGrapple();

private:
    enum class Caught { Nothing, Enemy, Item, ShopItem, Wall };

    Routine HandleGrapple(Ref<GrappleModule> self, Ref<PlayerController> user);
    void Launch(PlayerController* user);
    void StretchChain(const PlayerController* user);
    void CatchItem(PlayerController* user);
    bool IsOver(PlayerController* user);
    void StrikeEnemy(const PlayerController* user) const;
    bool ReelIn(const PlayerController* user);
    bool PullItem(const PlayerController* user);
    bool PullShopItem(const PlayerController* user);
    bool PullUser(PlayerController* user);
    void Release(PlayerController* user);
    void PutWareBack();
    void Finish();
    SpeculativeRigidbody* Hook() const;

    void HandleNinjaToolsSynergy(Projectile* sourceProjectile, float effectChanceScale);
    void OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myCollider,
                        SpeculativeRigidbody* otherRigidbody, PixelCollider* otherCollider);
    void ImpactedRigidbody(CollisionData* rigidbodyCollision);
    void ImpactedTile(CollisionData* tileCollision);
    void PostMovementUpdate();

    Ref<GameObject> m_extantGrapple;
    Caught m_caught = Caught::Nothing;
    Ref<AIActor> m_impactedEnemy;
    Ref<PickupObject> m_impactedItem;
    Ref<ShopItemController> m_impactedShopItem;
    Vector3 m_shelf;  // where that stood
    bool m_isDone = true;
    float m_distance = -1;  // of the pull, once that has begun
    float m_traveled = 0;
    Ref<PlayerController> m_lastUser;
    Ref<RunningRoutine> m_lastCoroutine;
};
