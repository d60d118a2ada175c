/*
 * Puts a projectile into orbit by overriding its motion module, either when it starts or when it
 * bounces. For the second way it relies on a bounce modifier, which it adds if there is none, and
 * listens to its event. Only an orbit that begins with a bounce passes through walls and can show
 * an effect.
 */
#include "combat/modifiers/BecomeOrbitProjectileModifier.h"

#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(BecomeOrbitProjectileModifier, OrvikBehaviour, MinRadius, MaxRadius, OrbitGroup, SpawnVFXElapsedTimer, RespawnVFX,
      TriggerOnBounce);

void BecomeOrbitProjectileModifier::WhenStarted() {
    if (!TriggerOnBounce) {
        StartOrbit();
        return;
    }
    auto* bouncer = GetOrAddComponent<BounceProjModifier>(gameObject());
    // Without a bounce left the event might never come. A count of 0 becomes 1, while 3 stays 3.
    bouncer->numberOfBounces = std::max(bouncer->numberOfBounces, 1);
    bouncer->onlyBounceOffTiles = true;
    bouncer->OnBounceContext.Add<&BecomeOrbitProjectileModifier::HandleStartOrbit>(this);
}

Ref<OrbitProjectileMotionModule> BecomeOrbitProjectileModifier::StartOrbit() {
    auto orbit = New<OrbitProjectileMotionModule>();
    orbit->MinRadius = MinRadius;
    orbit->MaxRadius = MaxRadius;
    orbit->OrbitGroup = OrbitGroup;
    projectile()->OverrideMotionModule = orbit;
    return orbit;
}

void BecomeOrbitProjectileModifier::HandleStartOrbit(BounceProjModifier*, SpeculativeRigidbody*) {
    // The circle may lead through walls, which would otherwise stop the projectile.
    specRigidbody()->CollideWithTileMap = false;
    Ref<OrbitProjectileMotionModule> orbit = StartOrbit();
    // Only the first effect of the first group is used; without one the orbit begins with no
    // effect.
    if (RespawnVFX.effects.empty() || RespawnVFX.effects[0].effects.empty()) return;
    orbit->HasSpawnVFX = true;
    orbit->SpawnVFX = RespawnVFX.effects[0].effects[0].effect;
    orbit->CustomSpawnVFXElapsed = SpawnVFXElapsedTimer;
}
