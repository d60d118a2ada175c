#pragma once
#include "actors/AIAnimator.h"

// Effects of a thing, by their names.
class VfxController : public OrvikBehaviour {
public:
    std::vector<AIAnimatorNamedVFXPool> OtherVfx;

    // The first one of that name, or null.
    VFXPool* GetVfx(const std::string& name);
    // All of that name: at their anchors, or at the middle of the body.
    void PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal = {},
                 std::optional<Vector2> sourceVelocity = {});
    void StopVfx(const std::string& name);

    void WhenDestroyed() override;
};
