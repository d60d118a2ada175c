/*
 * Declares the settings and steps by which a projectile gives rise to others. The flight settings
 * are read by EachFrame, which keeps its own clock, and those for collisions when other code calls
 * SpawnCollisionProjectiles. The settings for inheritance and scale apply to both.
 */
#pragma once
#include "engine/Core.h"

class Projectile;
class SpeculativeRigidbody;

ENUM(SpawnProjModifierCollisionSpawnStyle, RADIAL = 0, FLAK_BURST = 1, REVERSE_FLAK_BURST = 2);

// Fires further projectiles from a projectile: while it flies, where it ends, or both.
class SpawnProjModifier : public Component {
public:
    using CollisionSpawnStyle = SpawnProjModifierCollisionSpawnStyle;

    bool PostprocessSpawnedProjectiles = false;
    bool spawnProjectilesInFlight = false;
    Ref<Projectile> projectileToSpawnInFlight;
    // Seconds between two rounds in flight; the first comes after one full cooldown.
    float inFlightSpawnCooldown = 1;
    // The turn to either side for the simple pair, but the whole width of the fan for the complex
    // spawn.
    float inFlightSpawnAngle = 90;
    // Read only without the complex spawn, where it replaces the pair by one projectile.
    Ref<Transform> InFlightSourceTransform;
    bool usesComplexSpawnInFlight = false;
    // An upper limit when aiming at enemies, which can stop sooner.
    int numToSpawnInFlight = 2;
    bool fireRandomlyInAngle = false;
    bool inFlightAimAtEnemies = false;
    std::string inFlightSpawnAnimation;
    bool spawnProjectilesOnCollision = false;
    CollisionSpawnStyle collisionSpawnStyle = CollisionSpawnStyle::RADIAL;
    bool doOverrideObjectCollisionSpawnStyle = false;
    CollisionSpawnStyle overrideObjectSpawnStyle = CollisionSpawnStyle::RADIAL;
    bool spawnCollisionProjectilesOnBounce = false;
    Ref<Projectile> projectileToSpawnOnCollision;
    bool UsesMultipleCollisionSpawnProjectiles = false;
    std::vector<Ref<Projectile>> collisionSpawnProjectiles;
    int numberToSpawnOnCollison = 2;
    // In degrees, and for the radial style only.
    int startAngle = 90;
    bool randomRadialStartAngle = false;
    bool spawnOnObjectCollisions = true;
    bool alignToSurfaceNormal = false;
    bool spawnProjecitlesOnDieInAir = false;
    bool SpawnedProjectilesInheritData = false;
    bool SpawnedProjectilesInheritAppearance = false;
    // Multiplied with the scale that the child already has.
    float SpawnedProjectileScaleModifier = 1;
    std::string spawnAudioEvent;

    void SpawnCollisionProjectiles(Vector2 contact, Vector2 normal, SpeculativeRigidbody* collidedRigidbody,
                                   bool hitObject = false);

    void EachFrame() override;

private:
    void SpawnInFlight();
    void SpawnFan();
    void SpawnAtEnemies();
    void SpawnRadial(Vector2 contact, Vector2 normal, SpeculativeRigidbody* collidedRigidbody);
    // In a narrow cone about the angle.
    void SpawnBurst(float angle, SpeculativeRigidbody* collidedRigidbody);
    Projectile* ChooseCollisionProjectile() const;
    void SpawnProjectile(const Projectile* original, Vector2 position, float zRotation,
                         SpeculativeRigidbody* collidedRigidbody = nullptr);
    void GiveAppearance(Projectile* child) const;
    void GiveData(Projectile* child) const;

    Vector2 SpawnPos() const;
    float Facing() const;

    // Found on first use, so it can be null before.
    Ref<Projectile> p;
    // Time since the last round, including what ran over.
    float elapsed = 0;
};
