#include "modes/CircleBurstChallengeModifier.h"

CLASS(CircleBurstChallengeModifier, ChallengeModifier, BulletScript, tellVFX, ChainLightningVFX, NearRadius, FarRadius,
      StartDelay, TimeBetweenWaves);

bool CircleBurstChallengeModifier::IsValid(RoomHandler* room) const { return NotBuiltYet(); }
std::optional<IntVector2> CircleBurstChallengeModifier::GetAppropriateSpawnPointForChallengeBurst(RoomHandler* room,
                                                                                                  float tooCloseRadius,
                                                                                                  float tooFarRadius) {
    return NotBuiltYet();
}
void CircleBurstChallengeModifier::SpawnBulletScriptForNet(Vector3 targetPos) { NotBuiltYet(); }
