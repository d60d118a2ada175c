/*
 * Remembers which picture a sprite shows, so that a temporary object can show it later without the
 * source, and flies such a picture into a target. Appear creates the object, and FlyInto moves it
 * without removing it at the end.
 */
#include "world/effects/TossedPicture.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

using Anchor = spkBaseSprite::Anchor;

TossedPicture::TossedPicture(const spkBaseSprite& source, Vector2 start)
    : collection(source.Collection()), spriteId(source.spriteId()), start(start) {}

spkSprite* TossedPicture::Appear() const {
    constexpr float kHeight = 2;
    spkSprite* picture = spkSprite::AddComponent(GameObject::Create("cauldron temp object"), collection, spriteId);
    picture->HeightOffGround = kHeight;
    picture->PlaceAtPositionByAnchor(start, Anchor::MiddleCenter);
    picture->UpdateZDepth();
    return picture;
}

// The references are taken by value because the routine runs on after the call has returned.
Routine FlyInto(Ref<spkSprite> picture, Ref<spkBaseSprite> target, float duration, int endFrame) {
    const Vector2 start = picture->WorldCenter();
    co_await Over(duration, [&](float part) {
        // Slow at both ends: a quarter of the time covers about 0.16 of the way. The target's
        // centre is read at each step, so the picture follows a target that moves.
        const float way = Mathf::SmoothStep(0, 1, part);
        picture->PlaceAtPositionByAnchor(Vector2::Lerp(start, target->WorldCenter(), way), Anchor::MiddleCenter);
        picture->UpdateZDepth();
        const auto* animator = endFrame < 0 ? nullptr : target->GetComponent<spkSpriteAnimator>();
        if (animator && animator->CurrentFrame() == endFrame) return false;
        return true;
    });
}
