/*
 * Holds how many bounces a projectile has left, and what each costs and sets off. A bounce lowers
 * the count, scales the damage and then tells the listeners; choosing a new direction and the
 * chance to die are separate calls for whoever handles the collision. Deflect goes the whole way
 * by itself: it slows the projectile, turns it and then counts a bounce. As projectiles are used
 * again, the count is saved at spawn and put back at despawn.
 */
#include "combat/modifiers/BounceProjModifier.h"

#include "actors/AIActor.h"
#include "actors/TargetOfAllies.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileTrailRendererController.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

CLASS(BounceProjModifier, OrvikBehaviour, numberOfBounces, chanceToDieOnBounce, percentVelocityToLoseOnBounce,
      damageMultiplierOnBounce, usesAdditionalScreenShake, additionalScreenShake, useLayerLimit, layerLimit,
      removeBulletScriptControl, suppressHitEffectsOnBounce, onlyBounceOffTiles, bouncesTrackEnemies, bounceTrackRadius,
      TrackEnemyChance);

void BounceProjModifier::OnSpawned() {
    m_cachedNumberOfBounces = numberOfBounces;
    m_lastBouncePos = {};
}
void BounceProjModifier::OnDespawned() { numberOfBounces = m_cachedNumberOfBounces; }

void BounceProjModifier::HandleChanceToDie() {
    if (chanceToDieOnBounce > 0 && Random::Value() < chanceToDieOnBounce) numberOfBounces = 0;
}

Vector2 BounceProjModifier::AdjustBounceVector(Projectile* source, Vector2 inVec, SpeculativeRigidbody* hitRigidbody) {
    constexpr float kSight = 50;
    // The draw is made anew for each bounce: with a chance of 0.25, about one in four looks for an
    // enemy.
    if (!bouncesTrackEnemies || Random::Value() >= TrackEnemyChance) return inVec;
    Vector2 center = source->specRigidbody()->UnitCenter();
    const RoomHandler* room = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(
        {Mathf::RoundToInt(center.x), Mathf::RoundToInt(center.y)});
    if (!room) return inVec;
    // Enemies are measured by their distance from this line along the bounce, not from the
    // projectile. One 30 units ahead but 1 beside the line is preferred to one that is 3 units
    // away at its side.
    Vector2 end = center + inVec.Normalized() * kSight;
    float nearest = bounceTrackRadius;
    AIActor* target = nullptr;
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        // Leaving out the last target and the body just hit keeps the projectile from going
        // straight back to the same enemy.
        if (!enemy || enemy == m_lastSmartBounceTarget || enemy->specRigidbody() == hitRigidbody ||
            !IsTargetOfAllies(*enemy))
            continue;
        Vector2 place = enemy->CenterPosition();
        float distance = Vector2::Distance(place, OrvikMathCollege::ClosestPointOnLineSegment(place, center, end));
        if (distance < nearest) nearest = distance, target = enemy;
    }
    // Also set to null when nobody was found, so the earlier target can be chosen again at the
    // next bounce.
    m_lastSmartBounceTarget = target;
    // Only the direction changes; the length, and so the speed, stays that of the incoming vector.
    return target ? (target->CenterPosition() - center).Normalized() * inVec.Magnitude() : inVec;
}

void BounceProjModifier::Deflect(Projectile* p, float angle) {
    auto* bouncer = p->GetComponent<BounceProjModifier>();
    // A loss of 0.2 leaves 0.8, so a speed of 10 becomes 8.
    float rest = bouncer ? 1 - bouncer->percentVelocityToLoseOnBounce : 1;
    p->Speed *= rest;
    // A scripted bullet holds a direction and speed of its own, so both must change along with the
    // projectile's.
    if (p->orvikBulletScript && p->orvikBulletScript->bullet) {
        p->orvikBulletScript->bullet->Direction = angle;
        p->orvikBulletScript->bullet->Speed *= rest;
    }
    p->SendInDirection(OrvikMathCollege::DegreesToVector(angle), false);
    if (bouncer) bouncer->Bounce(p, p->specRigidbody()->UnitCenter());
}

bool BounceProjModifier::FarFromPreviousBounce(Vector2 pos) const {
    return Vector2::Distance(pos, m_lastBouncePos) > 0.25f;
}

void BounceProjModifier::Bounce(Projectile* p, Vector2 bouncePos, SpeculativeRigidbody* otherRigidbody) {
    m_lastBouncePos = bouncePos;
    // Only the overload with a position moves the point that FarFromPreviousBounce measures from.
    Bounce(p, otherRigidbody);
}

void BounceProjModifier::Bounce(Projectile* p, SpeculativeRigidbody* otherRigidbody) {
    if (!p) return;
    const auto* piercing =
        otherRigidbody && otherRigidbody->projectile() ? otherRigidbody->GetComponent<PierceProjModifier>() : nullptr;
    bool isBeast = piercing && piercing->BeastModeLevel == PierceProjModifier::BeastModeStatus::BEAST_MODE_LEVEL_ONE;
    // The double cost can take the count below zero, as from 1 to -1, so tests for the last bounce
    // must ask for less than 1 and not for 0.
    numberOfBounces -= isBeast ? 2 : 1;
    // Builds up over the bounces: with 1.5, a damage of 10 becomes 15 and then 22.5.
    p->baseData.damage *= damageMultiplierOnBounce;
    if (usesAdditionalScreenShake)
        GameManager::Instance()->MainCameraController()->DoScreenShake(additionalScreenShake,
                                                                       p->specRigidbody()->UnitCenter());
    if (numberOfBounces < 1 && p->TrailRendererController) p->TrailRendererController->Stop();
    // The listeners come last, and so see the lowered count and the new damage.
    OnBounce();
    OnBounceContext(this, otherRigidbody);
}
