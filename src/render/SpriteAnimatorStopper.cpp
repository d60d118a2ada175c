/*
 * Starts a routine that waits for duration seconds, stops the animator if it still exists, then
 * destroys this component.
 */
#include "render/SpriteAnimatorHelpers.h"

#include "render/spkSpriteAnimator.h"

CLASS(SpriteAnimatorStopper, Component, duration);

void SpriteAnimatorStopper::WhenStarted() { StartRoutine(StopLater()); }

Routine SpriteAnimatorStopper::StopLater() {
    Ref<spkSpriteAnimator> animator = GetComponent<spkSpriteAnimator>();
    co_await Seconds(duration);
    if (animator) animator->Stop();
    GameObject::Destroy(this);
}
