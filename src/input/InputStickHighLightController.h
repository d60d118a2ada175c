#pragma once
#include "engine/Core.h"

class HightLightRangColor;
class SpriteRenderer;
class TouchStickControl;

// Lights the part of a touch stick's ring to which it is pushed.
class InputStickHighLightController : public Component {
public:
    Ref<TouchStickControl> StickControl;
    Ref<GameObject> HighLightGo;
    Ref<HightLightRangColor> hightlightRange;

    void SetTransparent(float alpha);

    void WhenCreated() override;
    void EachFrame() override;

private:
    Ref<SpriteRenderer> m_spriteRenderer;
    float m_startScale = 1;
};
