/*
 * Lists the torch's fields and its base in CLASS, while BeamCollision() goes to NotBuiltYet()
 * without reading the projectile.
 */
#include "world/TorchController.h"

CLASS(TorchController, OrvikBehaviour, sparkVfx, douseVfx, douseOffset, flameAnimator, flameAnim, dousedAnim, renderers,
      canBeRelit, anyProjectileBreaks, disappearAfterDouse, igniteGoop, igniteRadius, deployGoop, goopToDeploy,
      goopRadius, createsShardsOnDouse, douseShards);

void TorchController::BeamCollision(Projectile* projectile) { NotBuiltYet(); }
