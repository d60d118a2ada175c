/*
 * Blows up a mine and removes its object, either at once or, if an animation is named, 0.05
 * seconds after that has begun.
 */
#include "items/active/RemoteMineController.h"

#include "combat/shots/ExplosionData.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/explosions/Exploder.h"

CLASS(RemoteMineController, OrvikBehaviour, explosionData, explodeAnimName);

void RemoteMineController::Detonate() {
    if (!explodeAnimName.empty()) {
        StartRoutine(DelayDetonateFrame());
        return;
    }
    Exploder::Explode(transform()->Position(), explosionData, {});
    gameObject()->Destroy();
}

Routine RemoteMineController::DelayDetonateFrame() {
    spriteAnimator()->Play(explodeAnimName);
    co_await Seconds(0.05f);
    // Caps the damage to players at 0: 1 becomes 0, while a negative value stays. The immediate
    // way doesn't do this.
    explosionData->damageToPlayer = std::min(explosionData->damageToPlayer, 0.0f);
    Exploder::Explode(sprite()->WorldCenter(), explosionData, {});
    gameObject()->Destroy();
}
