/*
 * Restarts the effect's default clip whenever it isn't playing, then copies the gun's vertical
 * flip and visibility onto it and moves it to the matching side. Follow has to come before the
 * placing, which reads the flip it has just set.
 */
#include "combat/modifiers/GunIdleVFX.h"

#include "combat/guns/Gun.h"
#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(GunIdleVFX, Component, idleVFX);

void GunIdleVFX::Follow(const Gun& gun, spkSpriteAnimator& effect) {
    effect.sprite()->SetFlipY(gun.GetSprite()->FlipY());
    effect.renderer()->SetEnabled(gun.renderer()->IsEnabled());
}

void GunIdleVFX::EachFrame() {
    const auto* gun = GetComponent<Gun>();
    if (!idleVFX || !idleVFX->gameObject()->IsActive() || !gun || !gun->GetSprite()) return;
    if (const spkSpriteAnimationClip* clip = idleVFX->DefaultClip(); clip && !idleVFX->IsPlaying(clip))
        idleVFX->Play(clip->name);
    Follow(*gun, *idleVFX);
    Vector3 place = idleVFX->transform()->LocalPosition();
    // The absolute value keeps the offset from changing sides every frame: 0.5 becomes -0.5 under
    // a flip and stays there.
    place.y = idleVFX->sprite()->FlipY() ? -std::abs(place.y) : std::abs(place.y);
    idleVFX->transform()->SetLocalPosition(place);
}
