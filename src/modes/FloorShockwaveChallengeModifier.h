#pragma once
#include "modes/ChallengeModifier.h"

// Eyes appear near the players. Who doesn't look away when their wave passes turns to stone.
class FloorShockwaveChallengeModifier : public ChallengeModifier {
public:
    Ref<GameObject> EyesVFX;
    float NearRadius = 5;  // the least and the greatest distance from every player
    float FarRadius = 9;
    float StoneDuration = 3.5f;
    float TimeBetweenGaze = 8;

    bool Preprocessed = false;  // its pace goes with that of the circle bursts
    void LaunchWaveForNet(Vector2 pos);

    bool BelongsToFight() const override { return true; }
    void WhenStarted() override;
    void EachFrame() override;

private:
    Routine PairWithBursts();
    static FreeRoutine LaunchWave(Vector2 startPoint, Ref<GameObject> eyesTemplate, float stoneDuration);

    float m_waveTimer = 5;
};
