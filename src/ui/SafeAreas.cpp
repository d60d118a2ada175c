#include "engine/Core.h"

// What windows and panels name for screens with cut-outs. This edition leaves them where they are laid out.

class CorvaneSafeArea : public Component {
public:
    bool ignoreHorizontalBottom = true;
    bool ignoreBottom = true;
    std::vector<Ref<Transform>> ignoreTransforms;
};
CLASS(CorvaneSafeArea, Component, ignoreHorizontalBottom, ignoreBottom, ignoreTransforms);

class PS4UISafeZoneAdjustment : public Component {
public:
    Vector3 XY{1, 1, 0};
};
CLASS(PS4UISafeZoneAdjustment, Component, XY);
