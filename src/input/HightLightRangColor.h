#pragma once
#include "engine/Core.h"

class RunningRoutine;
class SpriteRenderer;
class TouchStickControl;

// Shows by a green ring with a ripple that the fire stick is pushed so far that the game aims.
class HightLightRangColor : public Component {
public:
    Ref<TouchStickControl> StickControl;
    Ref<SpriteRenderer> ripple;

    void SetTransparent(float alpha) { m_spriteTransparent = alpha; }

    // Whether the thumb is pushed so far that the shots go its way.
    bool IsAiming() const;
    void EachFrame() override;

private:
    Routine ShowRipple();

    Ref<RunningRoutine> m_fade;
    bool m_isShowRipple = false;
    float m_spriteTransparent = 1;  // to which the ripple fades in
};
