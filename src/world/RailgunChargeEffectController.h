#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/Gradient.h"

ENUM(RailgunChargeEffectControllerLineChargeMode, SEQUENTIAL_PARALLEL = 0, TRIANGULAR_CONVERGE = 1,
     PYRAMIDAL_CONVERGE = 2, VERTICAL_CONVERGE = 3, SCALING_PARALLEL = 4);

// Aims a charging beam: a thin line from the barrel, on which guide lines converge until it fires.
class RailgunChargeEffectController : public OrvikBehaviour {
public:
    using LineChargeMode = RailgunChargeEffectControllerLineChargeMode;

    LineChargeMode lineMode = LineChargeMode::SEQUENTIAL_PARALLEL;
    Ref<GameObject> childLinePrefab;
    float Width = 1;  // in pixels
    float NewLineFrequency = 0.5f;
    float LineTraversalTime = 0.5f;
    float StopCreatingLinesTime = 3;  // seconds of charging in all
    bool SequentialLinesReduceTraversalTime = false;
    float DistanceStart = 1;
    float AngleStart = 90;
    float SolidAngleStart = 60;
    float SolidRotationSpeed = 180;
    float ScalingDistanceDepth = 0.25f;
    float ScalingDistanceStart = 1;
    float ScalingPower = 3;
    bool SmoothLerpIn = false;
    bool SmoothLerpOut = false;
    bool UseRaycast = false;
    bool DestroyedOnCompletion = false;
    float TargetHeightOffGround = -0.5f;
    Gradient ColorGradient;
    Ref<ParticleSystem> ImpactParticles;

    // The lines converge as the percentage says (0 to 1), not by themselves.
    bool IsManuallyControlled = false;
    float ManualCompletionPercentage = 0;
};
