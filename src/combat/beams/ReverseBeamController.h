#pragma once
#include "combat/beams/RibbonBeamController.h"

// A beam that holds on to one enemy. It grows from there to the gun for a second, and hurts from then on.
class ReverseBeamController : public RibbonBeamController {
public:
    bool UsesDispersalParticles = false;
    bool OnlyParticlesOnDestruction = false;  // bursts when it loses its target and when it ends
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;
    float DispersalExtraImpactFactor = 1;
    int ParticleSkipCount = 20;  // bones between particles

    void DestroyBeam() override;
    void WhenStarted() override;

protected:
    void HandleBeamFrame(Vector2 barrelPosition, Vector2 direction) override;
    bool IsHarmful() const override { return m_elapsed >= 1; }

private:
    AIActor* FindTarget(Vector2 barrelPosition) const;
    void BurstAlongRibbon();
    void EmitAlongRibbon();
    void DoDispersalParticles(size_t bone);

    float m_elapsed = 0;  // since it has the target
    Ref<AIActor> m_lastTarget;
    Ref<ParticleSystem> m_dispersalParticles;
};
