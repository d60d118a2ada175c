/*
 * Deals one blow to the actors that overlap a body: damage first, then a push, and at the end an
 * exception so that those inside are not held by it.
 */
#include "world/traps/CrushingBlow.h"

#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

void CrushingBlow::Strike(SpeculativeRigidbody* body) const {
    constexpr float kDamageToPlayers = 0.5f;
    for (SpeculativeRigidbody* other : PhysicsEngine::Instance()->GetOverlappingRigidbodies(body)) {
        if (!other->gameActor()) continue;
        const auto* player = As<PlayerController>(other->gameActor());
        // A spared player is neither hurt nor pushed, but the exception below is registered for
        // the whole body and does not ask who was spared.
        if (player && sparesPlayer && sparesPlayer(*player)) continue;
        const Vector2 direction = other->UnitCenter() - body->UnitCenter();
        if (HealthHaver* health = other->healthHaver())
            health->ApplyDamage(player ? kDamageToPlayers : damageToEnemies, direction, sourceName);
        if (KnockbackDoer* knockback = other->knockbackDoer())
            knockback->ApplyKnockback(direction, player ? knockbackForcePlayers : knockbackForceEnemies);
    }
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}
