#pragma once
#include "core/OrvikBehaviour.h"

class CustomTrailRenderer;
class TrailRenderer;

// Keeps the trail of a projectile as long as it should be.
class ProjectileTrailRendererController : public OrvikBehaviour {
public:
    Ref<TrailRenderer> trailRenderer;
    Ref<::CustomTrailRenderer> customTrailRenderer;
    float desiredLength = 0;

    // Lets the trail fade.
    void Stop();

    void WhenCreated() override;
    void WhenStarted() override { TryUpdateTrailLength(); }
    void EachFrameLate() override { TryUpdateTrailLength(); }
    void OnSpawned() override;
    void OnDespawned() override;

private:
    Routine StopGracefully();
    void TryUpdateTrailLength();
    std::optional<float> Speed() const;

    std::optional<float> m_previousTrailSpeed;
    bool isStopping = false;
};
