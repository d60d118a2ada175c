#pragma once
#include "engine/scene/Component.h"

// Says how many units a canvas measures on screens of any size. Texts below a part of a canvas that is drawn larger
// stay sharp when the part has one with the same scaleFactor.
class CanvasScaler : public Component {
public:
    Vector2 referenceSize = {1920, 1080};
    // Which side of the reference a screen of another shape keeps: 0 the width, 1 the height; between them some of
    // both.
    float matchWidthOrHeight = 0;
    float widthUpTo = 0;    // screens of this ratio of width to height, or narrower ones, keep the width
    float scaleFactor = 0;  // pixels a unit; 0 for what follows from the reference

    float PixelsPerUnit(Vector2 pixels) const;
    // Of a part, whose texts are set anew for it.
    void SetScaleFactor(float value);
};
