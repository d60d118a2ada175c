#pragma once
#include "combat/BeamController.h"

// Where a beam looks for its targets: on the whole screen, or in the room of the barrel.
ENUM(RaidenBeamControllerTargetType, Screen = 10, Room = 20);

// A beam that leaps from enemy to enemy in curves.
class RaidenBeamController : public BeamController {
public:
    using TargetType = RaidenBeamControllerTargetType;

    std::string beamAnimation;
    bool usesStartAnimation = false;
    std::string startAnimation;
    Ref<spkBaseSprite> ImpactRenderer;
    std::string EnemyImpactAnimation;
    std::string BossImpactAnimation;
    std::string OtherImpactAnimation;
    TargetType targetType = TargetType::Screen;
    int maxTargets = -1;  // below 1: any number
    float endRampHeight = 0;
    int endRampSteps = 0;
    bool FlipUvsY = false;
    bool SelectRandomTarget = false;  // in the room, not the nearest first

    bool ShouldUseAmmo() const override { return true; }
    void LateUpdatePosition(Vector3 origin) override {}
    void CeaseAttack() override { DestroyBeam(); }
    void DestroyBeam() override;
    void AdjustPlayerBeamTint(Color targetTintColor, int priority, float lerpTime = 0) override {}

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
};
