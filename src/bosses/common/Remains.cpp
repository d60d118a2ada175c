#include "bosses/common/Remains.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "core/CollisionLayer.h"
#include "physics/BecomeSolid.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/carts/PathBlocker.h"

using enum CollisionLayer;

// Whoever was just hurt passes through enemies, and would be caught in one who never moves again. So his feet are in
// everybody's way, and the rest of him stops shots alone.
static void BecomeThing(PixelCollider& collider) {
    if (collider.CollisionLayer == EnemyCollider) collider.CollisionLayer = LowObstacle;
    if (collider.CollisionLayer == EnemyHitBox)
        collider.CollisionLayerIgnoreOverride |= CollisionMask::LayerToMask(PlayerHitBox, PlayerCollider);
}

void BecomeRemains(OrvikBehaviour& boss) {
    for (Component* part :
         std::initializer_list<Component*>{boss.aiActor(), boss.healthHaver(), boss.behaviorSpeculator()})
        if (part) GameObject::Destroy(part);
    boss.RegenerateCache();
    SpeculativeRigidbody* body = boss.specRigidbody();
    for (PixelCollider* collider : body->PixelColliders)
        if (collider->Enabled) BecomeThing(*collider);
    body->CollideWithOthers = true;
    body->CanBePushed = false;
    body->Reinitialize();
    BecomeSolid(body);
    boss.gameObject()->AddComponent<PathBlocker>();
}
