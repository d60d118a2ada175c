#pragma once
#include "ai/BasicAttackBehavior.h"

// Splits into the creature and weak images of it.
class MirrorImageBehavior : public BasicAttackBehavior {
public:
    int NumImages = 2;
    int MaxImages = 5;
    float MirrorHealth = 15;
    float SpawnDelay = 0.5f;
    float SplitDelay = 1;
    float SplitDistance = 1;
    std::string Anim;
    bool AnimRequiresTransparency = false;
    std::string MirrorDeathAnim;
    std::vector<std::string> MirroredAnims;  // that the images play too

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsReady() override;
};
