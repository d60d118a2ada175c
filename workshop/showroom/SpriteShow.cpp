/*
 * Runs the steps in an endless circle, each with its own clip, mirroring and movement for its
 * time. The path goes on from step to step and jumps back to the start with the first.
 */
#include "showroom/SpriteShow.h"

#include "core/Over.h"
#include "engine/gfx/Renderer.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

RECORD(SpriteShowStep, clip, seconds, velocity, isFlipped);
CLASS(SpriteShow, OrvikBehaviour, steps, hasOutline);

void SpriteShow::WhenStarted() {
    if (hasOutline) SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black());
    // Without steps, the remainder in Act would divide by zero.
    if (!steps.empty()) StartRoutine(Act());
}

Routine SpriteShow::Act() {
    // Sprites may be mirrored about their left edge; they stay in their place nevertheless.
    float width = sprite()->GetUntrimmedBounds().Size().x;
    float left = sprite()->GetUntrimmedBounds().Min().x;
    Vector3 start = transform()->Position(), place;
    for (size_t i = 0;; i = (i + 1) % steps.size()) {
        if (i == 0) place = start;
        const SpriteShowStep& step = steps[i];
        renderer()->SetEnabled(!step.clip.empty());
        spriteAnimator()->Stop();
        if (!step.clip.empty()) spriteAnimator()->Play(step.clip);
        sprite()->SetFlipX(step.isFlipped);
        co_await During(step.seconds, &Time::DeltaTime, [&] {
            place += step.velocity * Time::DeltaTime();
            // Bounds from -0.5 to 1.5 mirror to -1.5 to 0.5; the shift of 2 - 1 = 1 puts them
            // back. It never enters place, so it doesn't add up.
            transform()->SetPosition({place.x + (step.isFlipped ? width + 2 * left : 0), place.y, place.z});
            sprite()->UpdateZDepth();
        });
    }
}
