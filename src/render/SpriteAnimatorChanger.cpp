/*
 * Adds up OrvikTime's frame times, plays newAnimation once they exceed time, then disables itself
 * until OnSpawned resets the timer and enables it again.
 */
#include "render/SpriteAnimatorHelpers.h"

#include "core/OrvikTime.h"
#include "render/spkSpriteAnimator.h"

CLASS(SpriteAnimatorChanger, Component, time, newAnimation);

void SpriteAnimatorChanger::EachFrame() {
    m_timer += OrvikTime::DeltaTime();
    if (m_timer <= time) return;
    if (auto* animator = GetComponent<spkSpriteAnimator>()) animator->Play(newAnimation);
    SetEnabled(false);
}

void SpriteAnimatorChanger::OnSpawned() {
    m_timer = 0;
    SetEnabled(true);
}
