#pragma once
#include "ai/BasicAttackBehavior.h"

// A hand that comes down on a player and carries them some rooms back.
class GraspMasterBehavior : public BasicAttackBehavior {
public:
    float TrackTime = 0;
    float TellTime = 0;
    int RoomsToSendBackward = 1;
    std::string TellAnim;
    std::string GrabAnim;
    std::string MissAnim;
    std::string ShadowAnim;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
};
