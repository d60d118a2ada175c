/*
 * Spawns further projectiles from the one it sits on, along two paths that meet in
 * SpawnProjectile. In flight, EachFrame runs a cooldown and then fires a pair, a fan, aimed shots
 * or a single one from a given transform. On a collision, the caller enters through
 * SpawnCollisionProjectiles, which chooses a ring or a cone by style. SpawnProjectile then creates
 * each child and hands on looks, damage, owner and shooter before it deals with the child's
 * collisions.
 */
#include "combat/modifiers/SpawnProjModifier.h"

#include "actors/AIActor.h"
#include "combat/shots/HelixProjectile.h"
#include "combat/shots/RobotechProjectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(SpawnProjModifier, Component, PostprocessSpawnedProjectiles, spawnProjectilesInFlight, projectileToSpawnInFlight,
      inFlightSpawnCooldown, inFlightSpawnAngle, InFlightSourceTransform, usesComplexSpawnInFlight, numToSpawnInFlight,
      fireRandomlyInAngle, inFlightAimAtEnemies, inFlightSpawnAnimation, spawnProjectilesOnCollision,
      collisionSpawnStyle, doOverrideObjectCollisionSpawnStyle, overrideObjectSpawnStyle,
      spawnCollisionProjectilesOnBounce, projectileToSpawnOnCollision, UsesMultipleCollisionSpawnProjectiles,
      collisionSpawnProjectiles, numberToSpawnOnCollison, startAngle, randomRadialStartAngle, spawnOnObjectCollisions,
      alignToSurfaceNormal, spawnProjecitlesOnDieInAir, SpawnedProjectilesInheritData,
      SpawnedProjectilesInheritAppearance, SpawnedProjectileScaleModifier, spawnAudioEvent);

// The centre of the body where there is one, else the transform's position. It copes with a
// missing projectile, as p is looked up only when first needed.
Vector2 SpawnProjModifier::SpawnPos() const {
    const SpeculativeRigidbody* body = p ? p->specRigidbody() : nullptr;
    return body ? body->UnitCenter() : Vector2(transform()->Position());
}
float SpawnProjModifier::Facing() const { return transform()->EulerAngles().z; }

// --- In flight ---

void SpawnProjModifier::EachFrame() {
    // Sought again each frame until found, since nothing sets it at creation.
    if (!p) p = GetComponent<Projectile>();
    if (!spawnProjectilesInFlight || !p) return;
    elapsed += OrvikTime::DeltaTime();
    if (elapsed <= inFlightSpawnCooldown) return;
    // Keeps the surplus, so the rhythm doesn't drift with the frame rate: 1.02 seconds at a
    // cooldown of 1 leave 0.02. After a long frame the backlog is worked off at one round a frame.
    elapsed -= inFlightSpawnCooldown;
    SpawnInFlight();
    if (!inFlightSpawnAnimation.empty() && p->spriteAnimator()) {
        const spkSpriteAnimationClip* clip = p->spriteAnimator()->currentClip;
        // Names the clip that was playing as the one to follow, so it has to be read before the
        // new animation starts.
        p->spriteAnimator()->PlayForDuration(inFlightSpawnAnimation, -1, clip ? clip->name : "", true);
    }
    if (!spawnAudioEvent.empty()) Audio::Post(spawnAudioEvent, gameObject());
}

// In the simple case a source transform gives one projectile along its own direction. Without it
// there are two, one to each side: facing 30 with an angle of 90 gives 120 and -60.
void SpawnProjModifier::SpawnInFlight() {
    if (usesComplexSpawnInFlight) return inFlightAimAtEnemies ? SpawnAtEnemies() : SpawnFan();
    if (InFlightSourceTransform)
        return SpawnProjectile(projectileToSpawnInFlight, InFlightSourceTransform->Position(),
                               InFlightSourceTransform->EulerAngles().z);
    for (float side : {inFlightSpawnAngle, -inFlightSpawnAngle})
        SpawnProjectile(projectileToSpawnInFlight, SpawnPos(), Facing() + side);
}

// Spreads the shots over inFlightSpawnAngle, centred on the facing. Three shots over 90 degrees go
// to -45, 0 and 45. A single one takes the middle, which also avoids a division by zero, and
// random ones fall anywhere within the spread.
void SpawnProjModifier::SpawnFan() {
    for (int i = 0; i < numToSpawnInFlight; ++i) {
        float share = fireRandomlyInAngle      ? Random::Value()
                      : numToSpawnInFlight > 1 ? static_cast<float>(i) / static_cast<float>(numToSpawnInFlight - 1)
                                               : 0.5f;
        SpawnProjectile(projectileToSpawnInFlight, SpawnPos(), (share - 0.5f) * inFlightSpawnAngle + Facing());
    }
}

// Aims each shot at a randomly drawn enemy of the room and stops when the same one is drawn twice
// running. A lone enemy thus gets one shot, whatever the number asked for. Outside a room nothing
// is fired.
void SpawnProjModifier::SpawnAtEnemies() {
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    const AIActor* previous = nullptr;
    for (int i = 0; room && i < numToSpawnInFlight; ++i) {
        const AIActor* enemy = room->GetRandomActiveEnemy(false);
        if (!enemy || enemy == previous) return;
        previous = enemy;
        SpawnProjectile(projectileToSpawnInFlight, SpawnPos(), ToAngle(enemy->CenterPosition() - SpawnPos()));
    }
}

// --- Where it ends ---

void SpawnProjModifier::SpawnCollisionProjectiles(Vector2 contact, Vector2 normal,
                                                  SpeculativeRigidbody* collidedRigidbody, bool hitObject) {
    // This can be called before the first frame has looked the projectile up. The body is required
    // because a burst takes its positions from it.
    if (!p) p = GetComponent<Projectile>();
    if (!p || !p->specRigidbody()) return;
    // The style for objects applies only if the caller says that an object was hit. The switches
    // for collision, bounce and death in the air aren't read here, so whether to spawn at all is
    // the caller's decision.
    bool isOverridden = hitObject && doOverrideObjectCollisionSpawnStyle;
    switch (isOverridden ? overrideObjectSpawnStyle : collisionSpawnStyle) {
        case CollisionSpawnStyle::RADIAL: SpawnRadial(contact, normal, collidedRigidbody); break;
        case CollisionSpawnStyle::FLAK_BURST: SpawnBurst(ToAngle(normal), collidedRigidbody); break;
        // With a normal that points up, at 90 degrees, the burst goes to 270. With
        // alignToSurfaceNormal the normal is turned first, and the burst goes to 90.
        case CollisionSpawnStyle::REVERSE_FLAK_BURST:
            SpawnBurst(ToAngle(alignToSurfaceNormal ? -normal : normal) + 180, collidedRigidbody);
            break;
    }
    if (!spawnAudioEvent.empty()) Audio::Post(spawnAudioEvent, gameObject());
}

// Asked once for each projectile, so one burst can mix several kinds. An empty list falls back on
// the single projectile.
Projectile* SpawnProjModifier::ChooseCollisionProjectile() const {
    if (!UsesMultipleCollisionSpawnProjectiles || collisionSpawnProjectiles.empty())
        return projectileToSpawnOnCollision;
    return collisionSpawnProjectiles[Random::Range(0, static_cast<int>(collisionSpawnProjectiles.size()))];
}

// Shares the full circle evenly: four projectiles stand 90 degrees apart, all turned by the facing
// and startAngle. They start a little off the surface, along the normal, so as not to begin inside
// what was hit.
void SpawnProjModifier::SpawnRadial(Vector2 contact, Vector2 normal, SpeculativeRigidbody* collidedRigidbody) {
    constexpr float kFromSurface = 0.5f;
    float facing = alignToSurfaceNormal ? ToAngle(normal) : Facing();
    for (int i = 0; i < numberToSpawnOnCollison; ++i) {
        // The random angle is drawn anew for each projectile, so it scatters them instead of
        // turning the ring as a whole.
        float base = randomRadialStartAngle ? static_cast<float>(Random::Range(0, 360)) : 0.5f;
        float angle = 360.0f / static_cast<float>(numberToSpawnOnCollison) * static_cast<float>(i);
        SpawnProjectile(ChooseCollisionProjectile(), contact + normal * kFromSurface,
                        angle + base + facing + static_cast<float>(startAngle), collidedRigidbody);
    }
}

// Each projectile starts at a random point within the parent's box, not at the point of contact.
void SpawnProjModifier::SpawnBurst(float angle, SpeculativeRigidbody* collidedRigidbody) {
    constexpr float kVariance = 15;
    Vector2 least = p->specRigidbody()->UnitBottomLeft(), greatest = p->specRigidbody()->UnitTopRight();
    int start = Random::Range(0, 20);
    for (int i = 0; i < numberToSpawnOnCollison; ++i) {
        // Maps 0 to 1 onto 15 to -15 degrees, so 0.5 goes straight on. Successive members of a
        // low-discrepancy sequence fill the cone without clumps, and the random start varies the
        // pattern from burst to burst.
        float turn = kVariance - 2 * kVariance * OrvikMathCollege::GetLowDiscrepancyRandom(start + i);
        Vector2 position(Random::Range(least.x, greatest.x), Random::Range(least.y, greatest.y));
        SpawnProjectile(ChooseCollisionProjectile(), position, angle + turn, collidedRigidbody);
    }
}

// --- One of them ---

void SpawnProjModifier::SpawnProjectile(const Projectile* original, Vector2 position, float zRotation,
                                        SpeculativeRigidbody* collidedRigidbody) {
    constexpr float kLeastPass = 0.25f, kLongestPass = 0.5f, kWayOut = 10;
    if (!original) return;
    GameObject* object =
        SpawnManager::SpawnProjectile(original->gameObject(), ToVector3ZUp(position, transform()->Position().z),
                                      Quaternion::Euler(0, 0, zRotation), true);
    auto* child = object ? object->GetComponent<Projectile>() : nullptr;
    if (!child) return;
    // Set before the player's post-processing, so that its handlers can already tell such a child
    // from a shot of the gun.
    child->SpawnedFromOtherPlayerProjectile = true;
    // Half of the helix shots wind the other way.
    if (Is<HelixProjectile>(child)) child->Inverted = Random::Value() < 0.5f;
    if (auto* player = PostprocessSpawnedProjectiles ? As<PlayerController>(p->Owner()) : nullptr)
        player->DoPostProcessProjectile(child);
    if (SpawnedProjectilesInheritAppearance && child->sprite() && p->sprite()) GiveAppearance(child);
    child->AdditionalScaleMultiplier *= SpawnedProjectileScaleModifier;
    // Follows the post-processing, so the damage that is weakened or raised here already includes
    // the player's bonuses.
    GiveData(child);
    // A missile is first sent to a point 10 units ahead, so that it leaves along its given angle.
    if (auto* missile = As<RobotechProjectile>(child))
        missile->initialOverrideTargetPoint = position + OrvikMathCollege::DegreesToVector(zRotation, kWayOut);
    SpeculativeRigidbody* body = child->specRigidbody();
    if (!body) return;
    // For a short time the children pass through what the parent has just struck, or they could
    // end on it as soon as they appear.
    if (collidedRigidbody) body->RegisterTemporaryCollisionException(collidedRigidbody, kLeastPass, kLongestPass);
    // They don't hit what they are born inside.
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}

// The caller has made sure that both have a sprite. The new sprite may have its centre elsewhere,
// so the child is shifted until that centre lies on its old position: at 10 with the centre at
// 10.4, it moves to 9.6. The body is set up again last, as it has to follow both changes.
void SpawnProjModifier::GiveAppearance(Projectile* child) const {
    child->shouldRotate = p->shouldRotate;
    child->shouldFlipHorizontally = p->shouldFlipHorizontally;
    child->shouldFlipVertically = p->shouldFlipVertically;
    child->sprite()->SetSprite(p->sprite()->Collection(), p->sprite()->spriteId());
    Transform* place = child->transform();
    place->SetPosition(place->Position() + ToVector3ZUp(Vector2(place->Position()) - child->sprite()->WorldCenter()));
    if (child->specRigidbody()) child->specRigidbody()->Reinitialize();
}

// A parent down from 20 damage to 10 halves its children's damage. One that has grown changes
// nothing, since the ratio stops at 1, and a base of 0 is left out to avoid the division.
void SpawnProjModifier::GiveData(Projectile* child) const {
    // What weakened the projectile in its flight weakens them too.
    if (float before = p->GetCachedBaseDamage(); before > 0)
        child->baseData.damage *= std::min(p->baseData.damage / before, 1.0f);
    child->SetOwner(p->Owner());
    child->SetShooter(p->Shooter());
    // Inherited data are a lower limit and never weaken a child. With a count of 4, a parent of
    // damage 12 and speed 20 assures each child of damage 3 and speed 10. The count is the one for
    // collisions, for children spawned in flight as well.
    if (!SpawnedProjectilesInheritData) return;
    auto count = static_cast<float>(numberToSpawnOnCollison);
    child->baseData.damage = std::max(child->baseData.damage, p->baseData.damage / count);
    child->baseData.speed = std::max(child->baseData.speed, p->baseData.speed / (count * 0.5f));
    child->baseData.force = std::max(child->baseData.force, p->baseData.force / count);
}
