#include "modes/FloorShockwaveChallengeModifier.h"

CLASS(FloorShockwaveChallengeModifier, ChallengeModifier, EyesVFX, NearRadius, FarRadius, StoneDuration,
      TimeBetweenGaze);

void FloorShockwaveChallengeModifier::LaunchWaveForNet(Vector2 pos) { NotBuiltYet(); }
