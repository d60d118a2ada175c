/*
 * Lays an image around the selected control late in each frame and makes it transparent when that
 * control is missing or on another root canvas. The target is compared with the frame's present
 * rectangle, and SetArea covers a part of the way, so the only state kept is whether it was shown.
 */
#include "engine/widgets/SelectionFrame.h"

#include "engine/widgets/Canvas.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/Selection.h"

CLASS(SelectionFrame, Image, margin);

void SelectionFrame::WhenCreated() {
    Image::WhenCreated();
    SetTakesPointers(false);
    SetAlpha(0);
}

void SelectionFrame::EachFrameLate() {
    const Control* selected = Selection::Current();
    const auto* rect = selected ? selected->GetComponent<LayoutRect>() : nullptr;
    const Canvas* canvas = RootCanvas();
    // The state before this frame is kept as well: a frame that has just appeared jumps to its
    // control, and only one already shown glides.
    bool wasShown = std::exchange(m_isShown, rect && canvas && rect->RootCanvas() == canvas);
    SetAlpha(m_isShown ? 1 : 0);
    if (!m_isShown) return;
    Rect around = canvas->AreaOf(*rect), present(Vector2(transform()->LocalPosition()) + LocalRect().Min(), Size());
    around = {around.Min() - Vector2(margin, margin), around.Size() + Vector2(margin, margin) * 2};
    float left = std::abs(around.x - present.x) + std::abs(around.y - present.y) +
                 std::abs(around.width - present.width) + std::abs(around.height - present.height);
    constexpr float kSpeed = 25;
    // At 60 frames a second a step covers 1 - e^(-25/60), about a third of what is left, at any
    // frame rate the same way per second. The last unit is jumped, as the curve alone would never
    // arrive.
    float part = wasShown && left > 1 ? 1 - Mathf::Exp(-kSpeed * Time::UnscaledDeltaTime()) : 1;
    if (left > 0)
        SetArea({Vector2::Lerp(present.Min(), around.Min(), part), Vector2::Lerp(present.Size(), around.Size(), part)});
}
