/*
 * Moves a trail from the start of a swipe to its end, then raises a global shader value to wipe it
 * out. StartShowMark converts pixels to world places and runs Draw as a routine.
 */
#include "input/ShowSlipMark.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Shader.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"

CLASS(ShowSlipMark, Component, touchCamera, parentNode, trailRender);

void ShowSlipMark::WhenDisabled() { trailRender->SetEnabled(false); }

void ShowSlipMark::StartShowMark(Vector2 startPos, Vector2 endPos) {
    // Strokes share one trail and one shader value, so the earlier one must stop first.
    StopRoutine(m_mark);
    const Vector2 start = touchCamera->ScreenToWorld(startPos), end = touchCamera->ScreenToWorld(endPos);
    parentNode->transform()->SetPosition(start);
    m_mark = StartRoutine(Draw(start, end));
}

// The stroke is drawn in a few frames, however long they are, and vanishes from its beginning.
Routine ShowSlipMark::Draw(Vector2 start, Vector2 end) {
    static const ShaderProperty kClipRange = "_clipRange";
    constexpr float kStep = 0.02f, kFirstRange = 0.5f, kLastRange = 0.99f, kFading = 0.3f;
    trailRender->SetEnabled(false);
    // Otherwise the trail would join the last stroke to this one.
    trailRender->Clear();
    trailRender->SetEnabled(true);
    trailRender->transform()->SetPosition(start);
    float range = kFirstRange;
    GlobalShaderValues().SetFloat(kClipRange, range);
    // With steps of 0.02 that makes about six frames for a long stroke and three for a short one.
    const float duration = Vector2::Distance(start, end) >= 3 ? 0.12f : 0.06f;
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += kStep;
        trailRender->transform()->SetPosition(start + (end - start) * Mathf::Clamp01(elapsed / duration));
        co_await NextFrame();
    }
    trailRender->transform()->SetPosition(end);
    // From 0.5 to 0.99 at 0.3 a second takes about 1.6 seconds.
    while (range < kLastRange) {
        co_await NextFrame();
        range += Time::DeltaTime() * kFading;
        GlobalShaderValues().SetFloat(kClipRange, range);
    }
    trailRender->SetEnabled(false);
}
