#pragma once
#include "engine/Core.h"

class spkSprite;

// Turns its object, or the parent.
class SimpleSpriteRotator : public Component {
public:
    float angularVelocity = 0;  // in degrees a second
    float acceleration = 0;
    bool UseWorldCenter = true;  // about the sprite's centre
    bool ForceUpdateZDepth = false;
    bool RotateParent = false;
    bool RotateDuringBossIntros = false;
    bool RandomStartingAngle = false;

    void DoRotation(float degrees);

    void WhenStarted() override;
    void EachFrame() override;

private:
    Ref<Transform> m_transform;
    Ref<spkSprite> m_sprite;
};
