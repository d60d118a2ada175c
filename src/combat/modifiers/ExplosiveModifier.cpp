/*
 * Sets off an explosion, a distortion wave or both where a projectile ends. Explode first writes
 * the attacker and the bodies to be spared into the explosion data, then settles the position and
 * hands over to Exploder. DamageTypesOf derives what is left on the floor from the bullet's
 * effects. The order matters, since Exploder is given the same data object that was just filled
 * in.
 */
#include "combat/modifiers/ExplosiveModifier.h"

#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

CLASS(ExplosiveModifier, OrvikBehaviour, doExplosion, explosionData, doDistortionWave, distortionIntensity,
      distortionRadius, maxDistortionRadius, distortionDuration, IgnoreQueues);

// What explodes leaves the same on the floor as it does to whom it hits.
static CoreDamageTypes DamageTypesOf(const Projectile& bullet) {
    CoreDamageTypes types = CoreDamageTypes::None;
    if (bullet.AppliesFire) types |= CoreDamageTypes::Fire;
    if (bullet.AppliesFreeze) types |= CoreDamageTypes::Ice;
    if (bullet.AppliesPoison) types |= CoreDamageTypes::Poison;
    // Adds to the flags above, so a bullet may leave several types at once. Each effect counts for
    // the first class that it matches, and a GameActorHealthEffect counts as poison.
    for (const Ref<GameActorEffect>& effect : bullet.statusEffectsToApply) {
        if (Is<GameActorFreezeEffect>(effect.Get()))
            types |= CoreDamageTypes::Ice;
        else if (Is<GameActorFireEffect>(effect.Get()))
            types |= CoreDamageTypes::Fire;
        else if (Is<GameActorHealthEffect>(effect.Get()))
            types |= CoreDamageTypes::Poison;
    }
    return types;
}

// The data may be that of all bullets of the kind, so that the list would grow with each.
static void Ignore(ExplosionData& data, SpeculativeRigidbody* body) {
    // Removes dead entries and this body before it is added, so the body is listed once however
    // often this runs. With a null body it only tidies the list.
    std::erase_if(data.ignoreList, [body](const auto& ignored) { return !ignored || ignored == body; });
    if (body) data.ignoreList.emplace_back(body);
}

void ExplosiveModifier::Explode(Vector2 sourceNormal, bool ignoreDamageCaps, CollisionData* cd) {
    constexpr float kTooWideForGoop = 10;
    const Projectile* bullet = projectile();
    // Written even if there is no owner; otherwise the attacker of an earlier bullet would stay in
    // shared data.
    if (explosionData) explosionData->attacker = bullet ? bullet->Owner() : nullptr;
    if (bullet && bullet->Owner() && explosionData) {
        // A shot of one player spares all players, a shot of anyone else only its owner.
        if (Is<PlayerController>(bullet->Owner()))
            for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers())
                Ignore(*explosionData, player ? player->specRigidbody() : nullptr);
        else
            Ignore(*explosionData, bullet->Owner()->specRigidbody());
    }
    // Without collision data the component needs a body to take the position from.
    Vector2 position = cd ? cd->Contact : specRigidbody()->UnitCenter();
    if (doExplosion && explosionData) {
        // Goop needs an explosion that does damage within a radius below 10; at exactly 10 there
        // is none. The test for the bullet also guards the dereference in the call below.
        bool leavesGoop = explosionData->doDamage && explosionData->damageRadius < kTooWideForGoop && bullet;
        Exploder::Explode(position, explosionData, sourceNormal, nullptr, IgnoreQueues,
                          leavesGoop ? DamageTypesOf(*bullet) : CoreDamageTypes::None, ignoreDamageCaps);
    }
    // Doesn't depend on doExplosion or on the explosion data, so a projectile can have the wave
    // alone.
    if (doDistortionWave)
        Exploder::DoDistortionWave(position, distortionIntensity, distortionRadius, maxDistortionRadius,
                                   distortionDuration);
}
