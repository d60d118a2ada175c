/*
 * Strikes the normal enemies near the shot in its room, then deals with bullets that have a bounce
 * modifier, and ends itself. Move passes the enemies one by one to ProcessEnemy, which hurts,
 * slows and stuns according to the fields; RepelProjectiles then runs even if the place lies in no
 * room.
 */
#include "combat/shots/InstantlyDamageAllProjectile.h"

#include <ranges>

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/RadialSlowInterface.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "run/StaticReferenceManager.h"

CLASS(InstantlyDamageAllProjectile, InstantProjectile, DoesRadialSlow, RadialSlowInTime, RadialSlowHoldTime,
      RadialSlowOutTime, RadialSlowTimeModifier);

void InstantlyDamageAllProjectile::Move() {
    constexpr float kRadius = 100;
    ShowStrike(Color::White());
    Vector2 place = transform()->Position();
    if (const RoomHandler* room = GetAbsoluteRoom(place))
        room->ApplyActionToNearbyEnemies(place, kRadius, [this](AIActor* enemy, float) { ProcessEnemy(enemy); });
    RepelProjectiles();
    DieInAir();
}

void InstantlyDamageAllProjectile::ProcessEnemy(AIActor* enemy) const {
    if (!enemy->IsNormalEnemy || !enemy->healthHaver() || enemy->IsGone) return;
    Hurt(enemy);
    if (DoesRadialSlow) {
        RadialSlowInterface slow;
        slow.RadialSlowInTime = RadialSlowInTime;
        slow.RadialSlowHoldTime = RadialSlowHoldTime;
        slow.RadialSlowOutTime = RadialSlowOutTime;
        slow.RadialSlowTimeModifier = RadialSlowTimeModifier;
        slow.Slow(enemy, transform()->Position());
    }
    // This is asked after Hurt, since the damage may have killed the enemy, and a dead one isn't
    // stunned.
    if (AppliesStun && enemy->healthHaver()->IsAlive() && enemy->behaviorSpeculator() &&
        Random::Value() < StunApplyChance)
        enemy->behaviorSpeculator()->Stun(AppliedStunDuration);
    ShowDamage(enemy);
}

void InstantlyDamageAllProjectile::RepelProjectiles() const {
    bool isPlayers = Is<PlayerController>(Owner());
    // The loop works on a copy, because a shot that ends takes itself out of the shared list.
    std::vector<Ref<Projectile>> shots = StaticReferenceManager::AllProjectiles();
    for (Projectile* shot : shots | std::views::reverse) {
        // Shots that meet player projectiles alone are left as they are unless a player owns this
        // strike.
        if (!shot || !shot->collidesWithProjectiles || (shot->collidesOnlyWithPlayerProjectiles && !isPlayers))
            continue;
        const auto* bouncer = shot->GetComponent<BounceProjModifier>();
        if (!bouncer) continue;
        // A bullet with no bounce left ends here. One with a bounce left is sent back the way it
        // came: flying at 0 degrees, it is deflected towards 180.
        if (bouncer->numberOfBounces < 1)
            shot->DieInAir();
        else
            BounceProjModifier::Deflect(shot, ToAngle(-shot->Direction));
    }
}
