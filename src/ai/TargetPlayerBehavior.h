#pragma once
#include "ai/TargetBehaviorBase.h"

// Fights the nearest player.
class TargetPlayerBehavior : public TargetBehaviorBase {
public:
    static constexpr float PLAYER_REFRESH_TIMER = 1;

    // Wishes that the search doesn't heed.
    float Radius = 10;
    bool LineOfSight = true;

    bool ObjectPermanence = true;  // keeps its target between searches
    float SearchInterval = 0.25f;
    bool PauseOnTargetSwitch = false;
    float PauseTime = 0.25f;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void Upkeep() override;
    BehaviorResult Update() override;
};
