/*
 * Works out how many pixels a canvas unit covers, from a fixed factor or from the view's size
 * against a reference.
 */
#include "engine/widgets/CanvasScaler.h"

#include "engine/widgets/Label.h"

CLASS(CanvasScaler, Component, referenceSize, matchWidthOrHeight, widthUpTo, scaleFactor);

float CanvasScaler::PixelsPerUnit(Vector2 pixels) const {
    if (scaleFactor > 0) return scaleFactor;
    if (pixels.x <= 0 || pixels.y <= 0 || referenceSize.x <= 0 || referenceSize.y <= 0) return 1;
    const float match = pixels.x <= pixels.y * widthUpTo ? 0 : matchWidthOrHeight;
    // Between the two, halves and doubles weigh the same.
    float byWidth = Mathf::Log2(pixels.x / referenceSize.x), byHeight = Mathf::Log2(pixels.y / referenceSize.y);
    // For a reference of 1920 x 1080, a view of 3840 x 1080 and a match of 0.5, the logarithms are
    // 1 and 0, and the result is about 1.41.
    return Mathf::Exp2(byWidth + (byHeight - byWidth) * std::clamp(match, 0.0f, 1.0f));
}

void CanvasScaler::SetScaleFactor(float value) {
    if (std::exchange(scaleFactor, value) == value) return;
    for (Label* label : gameObject()->GetComponentsInChildren<Label>()) label->WhenEnabled();
}
