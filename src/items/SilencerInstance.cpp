/*
 * Registers SilencerInstance as a component and defines its two methods, each a single call to
 * NotBuiltYet(). CLASS names no fields here: the centre, radii, forces and user all come in as
 * arguments, so a caller has to hand over the whole setting with each call.
 */
#include "items/SilencerInstance.h"

CLASS(SilencerInstance, Component);

void SilencerInstance::TriggerSilencer(Vector2 centerPoint, float expandSpeed, float maxRadius, GameObject* silencerVFX,
                                       float distIntensity, float distRadius, float pushForce, float pushRadius,
                                       float knockbackForce, float knockbackRadius, float additionalTimeAtMaxRadius,
                                       PlayerController* user, bool breaksWalls, bool skipBreakables) {
    NotBuiltYet();
}
void SilencerInstance::DestroyBulletsInRange(Vector2 centerPoint, float radius, bool destroysEnemyBullets,
                                             bool destroysPlayerBullets, PlayerController* user, bool reflectsBullets,
                                             std::optional<float> previousRadius,
                                             const std::function<void(Projectile*)>& callback) {
    NotBuiltYet();
}
