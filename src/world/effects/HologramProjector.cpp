/*
 * Moves the arc and the lamp for the classes derived from it. Each of the two has one handle to
 * its running routine, and a new motion stops the old one first, so that two never write the same
 * value in turn.
 */
#include "world/effects/HologramProjector.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "view/lights/AdditionalOrvikLight.h"

CLASS(HologramProjector, OrvikBehaviour, ArcRenderer, AttachedOrvikLight);

void HologramProjector::HideArc() {
    // Comes first, since a motion still under way would enable the renderer again.
    StopRoutine(m_arcMotion);
    if (ArcRenderer) ArcRenderer->SetEnabled(false);
}

void HologramProjector::MoveArc(bool isRevealing) {
    StopRoutine(m_arcMotion);
    if (ArcRenderer) m_arcMotion = StartRoutine(ArcMotion(isRevealing));
}

void HologramProjector::FadeLight(bool isFadingIn, float intensity) {
    StopRoutine(m_lightFade);
    if (AttachedOrvikLight) m_lightFade = StartRoutine(LightFade(isFadingIn, intensity));
}

Routine HologramProjector::ArcMotion(bool isRevealing) {
    constexpr float kSeconds = 0.2f;
    co_await Over(kSeconds, [&](float part) {
        // Hiding runs the same curve backwards: at part 0.25 it reads the curve at 0.75.
        ArcRenderer->OwnMaterial()->SetFloat("_RevealAmount", Mathf::SmoothStep(0, 1, isRevealing ? part : 1 - part));
        ArcRenderer->SetEnabled(true);
    });
    while (isRevealing) {
        // Brightness swings between 1 and 1.1; at 1.5 seconds it is 1.05. Unscaled time keeps it
        // going while the game's time stands still.
        const float warble = Mathf::PingPong(Time::UnscaledTime(), 1) / 10;
        ArcRenderer->OwnMaterial()->SetFloat("_BrightnessWarble", 1 + warble);
        co_await NextFrame();
    }
}

Routine HologramProjector::LightFade(bool isFadingIn, float intensity) {
    constexpr float kSeconds = 0.25f;
    co_await Over(kSeconds, [&](float part) {
        AttachedOrvikLight->LightIntensity = Mathf::Lerp(0, intensity, isFadingIn ? part : 1 - part);
    });
}
