/*
 * Copies the other sprite's collection and id at the start, then only the id at each
 * SpriteChanged; the other's animator is set to update offscreen too.
 */
#include "render/SpriteAnimatorHelpers.h"

#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

CLASS(SpriteAnimatorSync, OrvikBehaviour, otherSprite);

void SpriteAnimatorSync::WhenStarted() {
    if (spkSpriteAnimator* animator = otherSprite->spriteAnimator()) animator->alwaysUpdateOffscreen = true;
    otherSprite->SpriteChanged.Add<&SpriteAnimatorSync::OtherSpriteChanged>(this);
    sprite()->SetSprite(otherSprite->Collection(), otherSprite->spriteId());
}

void SpriteAnimatorSync::OtherSpriteChanged(spkBaseSprite* source) { sprite()->SetSprite(source->spriteId()); }
