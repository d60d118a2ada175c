#pragma once
#include "actors/AIShooter.h"

// The gatling gun of the great bird, which points in eight directions.
namespace ZivuvezIvovGun {
void SetSpread(AIShooter& shooter, float angleVariance);
// One shot. Says in which octant, clockwise from straight up.
int FireAt(AIShooter& shooter, const SpeculativeRigidbody& target, float angleVariance, const std::string& bulletName);
}  // namespace ZivuvezIvovGun
