/*
 * Registers the chunk with its settings for puffs, forces and sliding.
 */
#include "world/BreakableChunk.h"

CLASS(BreakableChunk, OrvikBehaviour, subchunks, puff, puffCount, puffAreaWidth, puffAreaHeight, puffSpawnDuration,
      startingHeight, minForce, maxForce, upwardForce, angleVariance, angularVelocity, gravityOverride,
      minDirectionalForce, maxDirectionalForce, directionalAngleVariance, randomDeletions, slideMode,
      useOverrideVelocityDir, overrideVelocityDir);

// An empty directionalOrigin means that none was given, which is not the same as an origin at
// zero.
void BreakableChunk::Trigger(bool destroyAfterTrigger, std::optional<Vector3> directionalOrigin) { NotBuiltYet(); }
