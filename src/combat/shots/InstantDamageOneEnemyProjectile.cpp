/*
 * Strikes a single enemy within one call of Move: the flash comes first, then the optional
 * friction, then the hit, and the shot ends whether or not an enemy was found. The room is looked
 * up by the shot's own place, but nearness is measured from the owner's aim, so a strike can land
 * far from where the shot appeared.
 */
#include "combat/shots/InstantDamageOneEnemyProjectile.h"

#include "actors/AIActor.h"
#include "actors/TargetOfAllies.h"
#include "combat/StickyFrictionManager.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"

CLASS(InstantDamageOneEnemyProjectile, InstantProjectile, DoesStickyFriction, StickyFrictionDuration);

void InstantDamageOneEnemyProjectile::Move() {
    ShowStrike({1, 1, 1, 0.25f});
    if (DoesStickyFriction)
        StickyFrictionManager::Instance()->RegisterCustomStickyFriction(StickyFrictionDuration, 0, true);
    if (AIActor* enemy = ChooseEnemy()) ProcessEnemy(enemy);
    DieInAir();
}

AIActor* InstantDamageOneEnemyProjectile::ChooseEnemy() const {
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    if (!room) return nullptr;
    const auto* player = As<PlayerController>(Owner());
    // An owner that isn't a player has no aim point, so its centre is used, and a shot without an
    // owner measures from itself.
    Vector2 aim = player    ? Vector2(player->unadjustedAimPoint)
                  : Owner() ? Owner()->CenterPosition()
                            : Vector2(transform()->Position());
    AIActor* nearest = nullptr;
    float least = Mathf::Infinity;
    for (AIActor* enemy : room->ActiveEnemies()) {
        bool isThere = enemy && enemy->IsEnabled() && enemy->gameObject()->IsActive();
        if (!isThere || !enemy->IsNormalEnemy || !enemy->healthHaver() || !IsTargetOfAllies(*enemy)) continue;
        float distance = Vector2::Distance(enemy->CenterPosition(), aim);
        // An equal distance doesn't replace the earlier find: of 4, 2.5 and 2.5 the second enemy
        // is kept.
        if (distance >= least) continue;
        least = distance;
        nearest = enemy;
    }
    return nearest;
}

void InstantDamageOneEnemyProjectile::ProcessEnemy(AIActor* enemy) {
    Hurt(enemy);
    if (Owner()) {
        // The shot hasn't flown, so the way from owner to enemy stands in for its velocity before
        // the knockback is handled.
        LastVelocity = (enemy->CenterPosition() - Owner()->CenterPosition()).Normalized();
        HandleKnockback(enemy->specRigidbody(), As<PlayerController>(Owner()), true);
    }
    ShowDamage(enemy);
}
