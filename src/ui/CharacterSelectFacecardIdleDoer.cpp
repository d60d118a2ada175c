/*
 * Plays the animations of a face card from the moment it is enabled until it is disabled. The
 * appear clip runs first, and a routine waits for its end before it starts the idle part: either
 * one core clip, or clips picked at random from a list. Disabling stops both the animator and the
 * routine, so the next enabling begins again with the appear clip.
 */
#include "ui/CharacterSelectFacecardIdleDoer.h"

#include "core/OrvikTime.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimator.h"
#include "world/CharacterSelectIdleDoer.h"

CLASS(CharacterSelectFacecardIdleDoer, OrvikBehaviour, appearAnimation, coreIdleAnimation, idleMin, idleMax,
      usesMultipleIdleAnimations, multipleIdleAnimations, ZodovTex);

void CharacterSelectFacecardIdleDoer::WhenEnabled() {
    if (ZodovTex) CharacterSelectIdleDoer::ShowZodovLook(sprite(), ZodovTex, "Orvik/Internal/GlitchZodov");
    spriteAnimator()->Play(appearAnimation);
    StartRoutine(HandleCoreIdle());
}

void CharacterSelectFacecardIdleDoer::WhenDisabled() {
    spriteAnimator()->StopAndResetFrame();
    StopAllRoutines();
}

Routine CharacterSelectFacecardIdleDoer::HandleCoreIdle() {
    while (spriteAnimator()->IsPlaying(appearAnimation)) co_await NextFrame();
    if (!usesMultipleIdleAnimations) {
        spriteAnimator()->Play(coreIdleAnimation);
        co_return;
    }
    while (!multipleIdleAnimations.empty()) {
        const float duration = Random::Range(idleMin, idleMax);
        spriteAnimator()->Play(
            multipleIdleAnimations[Random::Range(0, static_cast<int>(multipleIdleAnimations.size()))]);
        float elapsed = 0;
        // The wait comes before the test, so each clip gets at least one frame. Even with idleMin
        // and idleMax at 0 the outer loop still yields.
        do {
            elapsed += OrvikTime::DeltaTime();
            co_await NextFrame();
        } while (elapsed < duration);
    }
}
