#pragma once
#include "engine/Core.h"

// Gives a rectangle other texture coordinates; all who show the same mesh see it.
class QuadUVSetter : public Component {
public:
    Vector2 uv0, uv1, uv2, uv3;

    void WhenEnabled() override;
};
