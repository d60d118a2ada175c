/*
 * Turns a gun's cooldown into shots and pellets per second, and a wanted rate of activations into
 * a chance for each shot.
 */
#include "items/FireRate.h"

#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "engine/math/Mathf.h"

float FireRate::ShotsPerSecond(const Gun& gun) { return 1 / gun.DefaultModule()->cooldownTime; }

float FireRate::PelletsPerSecond(const Gun& gun) {
    const ProjectileVolleyData* volley = gun.Volley();
    bool isShotgun = volley && volley->UsesShotgunStyleVelocityRandomizer;
    // An empty shotgun volley still counts as one pellet. Five modules at 4 shots per second make
    // 20.
    size_t pellets = isShotgun ? std::max<size_t>(1, volley->projectiles.size()) : 1;
    return ShotsPerSecond(gun) * static_cast<float>(pellets);
}

float FireRate::ChancePerShot(float activationsPerSecond, float shotsPerSecond, float minimum) {
    // One activation per second at 4 shots per second gives 0.25. The minimum comes after the
    // clamp, so very fast guns keep at least that chance.
    return std::max(minimum, Mathf::Clamp01(activationsPerSecond / shotsPerSecond));
}
