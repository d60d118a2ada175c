#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "core/IntVector2.h"
#include "modes/ChallengeModifier.h"

// Fires a pattern near the players time and again. Lightning links its bullets.
class CircleBurstChallengeModifier : public ChallengeModifier {
public:
    BulletScriptSelector BulletScript;
    Ref<GameObject> tellVFX;
    Ref<GameObject> ChainLightningVFX;
    float NearRadius = 5;  // the least and the greatest distance from every player
    float FarRadius = 9;
    float StartDelay = 3;
    float TimeBetweenWaves = 10;

    bool IsValid(RoomHandler* room) const override;
    // A cell at such distances from every player, if there is one.
    static std::optional<IntVector2> GetAppropriateSpawnPointForChallengeBurst(RoomHandler* room, float tooCloseRadius,
                                                                               float tooFarRadius);
    void SpawnBulletScriptForNet(Vector3 targetPos);
};
