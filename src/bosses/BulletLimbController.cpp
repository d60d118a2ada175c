/*
 * Registers the limb with its name prefixes and overrides, its height, and its switches for
 * collision, rotation and warping. HideBullets is left out of the list, as is the tell, which has
 * a setter of its own.
 */
#include "bosses/BulletLimbController.h"

CLASS(BulletLimbController, OrvikBehaviour, LimitPrefix, OverrideHeightOffGround, HeightOffGround, OverrideLimbName,
      OverrideFinalLimbName, CollideWithOthers, DisableTileMapCollisions, RotateToMatchTransforms, WarpBullets);

void BulletLimbController::SetDoingTell(bool value) { NotBuiltYet(); }
void BulletLimbController::DestroyProjectiles() { NotBuiltYet(); }
void BulletLimbController::WhenStarted() { NotBuiltYet(); }
void BulletLimbController::EachFrameLate() { NotBuiltYet(); }
void BulletLimbController::WhenDisabled() { NotBuiltYet(); }
void BulletLimbController::WhenDestroyed() { NotBuiltYet(); }
