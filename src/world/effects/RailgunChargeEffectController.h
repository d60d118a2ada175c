#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/Gradient.h"

class Gun;
class spkTiledSprite;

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

    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override { UpdateAngleAndLength(); }
    void OnSpawned() override;
    void OnDespawned() override;

private:
    struct ChildLine {
        Ref<spkTiledSprite> sprite;
        std::optional<float> completion;  // of a line that grows on its way
    };

    // A group of guide lines, from its beginning until they lie on the main line.
    Routine Converge(float traversalTime);
    void CreateDuplicate(bool forceVisible);
    void PlaceChildLine(ChildLine& line, int number, float elapsed, float t) const;
    float Ease(float t) const;

    void UpdateAngleAndLength();
    void FindOwner();
    float FindLengthInPixels();
    void SetImpactParticlesPlaying(bool isPlaying);
    void SetDimensions(Vector2 dimensions);
    void LayFlat(spkTiledSprite* line) const;

    Ref<Gun> m_ownerGun;
    Ref<spkTiledSprite> m_sprite;
    Ref<Transform> m_cachedParentTransform;
    std::vector<ChildLine> m_childLines;
    float m_lineTimer = 0;
    float m_totalTimer = 0;
    float m_modTraversalTime = 0;
    bool m_hasConverged = false;
};
