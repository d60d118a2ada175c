#pragma once
#include "core/OrvikBehaviour.h"

// A ring that catches bullets, reflects beams and keeps goop away, while it is enabled.
class UltraFortunesFavor : public OrvikBehaviour {
public:
    Ref<GameObject> sparkOctantVFX;
    float vfxOffset = 0.625f;
    float bulletRadius = 2;  // 0 for none, as the next two
    float bulletSpeedModifier = 0.8f;
    float beamRadius = 2;
    float goopRadius = 2;

    // Shows a hit from there.
    void HitFromPoint(Vector2 point);
    // Away from the middle.
    Vector2 GetBeamNormal(Vector2 point) const;
};
