#include "render/SimpleSpriteRotator.h"

CLASS(SimpleSpriteRotator, Component, angularVelocity, acceleration, UseWorldCenter, ForceUpdateZDepth, RotateParent,
      RotateDuringBossIntros, RandomStartingAngle);

void SimpleSpriteRotator::DoRotation(float degrees) { NotBuiltYet(); }
