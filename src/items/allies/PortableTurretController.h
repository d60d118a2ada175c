#pragma once
#include "engine/Core.h"

class AIActor;
class PlayerController;
class Projectile;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// A turret that shoots for the player who set it down, until its time is over or the room is cleared.
class PortableTurretController : public Component {
public:
    Ref<PlayerController> sourcePlayer;
    float maxDuration = 20;  // seconds

    void NotifyDropped() { HandleRoomCleared(); }

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    Routine HandleTimedDestroy();
    void HandleRoomCleared();
    void Disappear(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void PostProcessProjectile(Projectile* obj);

    Ref<AIActor> actor;
    Ref<GameObject> m_fallbackProjectile;  // its own, once it fires others
};
