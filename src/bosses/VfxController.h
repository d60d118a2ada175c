#pragma once
#include "actors/AIAnimator.h"

// Effects of a thing, by their names.
class VfxController : public OrvikBehaviour {
public:
    std::vector<AIAnimatorNamedVFXPool> OtherVfx;

    void PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal = {},
                 std::optional<Vector2> sourceVelocity = {});
    void StopVfx(const std::string& name);
};
