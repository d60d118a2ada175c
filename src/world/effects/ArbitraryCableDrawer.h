#pragma once
#include "engine/Core.h"

class CurveRibbon;

// A cable that hangs between two things.
class ArbitraryCableDrawer : public Component {
public:
    Ref<Transform> Attach1;
    Vector2 Attach1Offset;
    Ref<Transform> Attach2;
    Vector2 Attach2Offset;
    Color CableColor = Color::Black();
    float CableWidth = 1 / 16.0f;

    // After the offsets and the colour are set.
    void Initialize(Transform* t1, Transform* t2);

    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    Ref<CurveRibbon> m_cable;
};
