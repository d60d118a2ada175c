#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "view/ScreenShakeSettings.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;
struct CollisionData;

// A press that slams shut on whoever enters it. Its body's second collider blocks the way while it is shut.
class ForgeCrushDoorController : public DungeonPlaceableBehaviour {
public:
    float DamageToEnemies = 30;
    float KnockbackForcePlayers = 50;
    float KnockbackForceEnemies = 50;
    bool DoScreenShake = false;
    ScreenShakeSettings ScreenShake;
    std::string CloseAnimName;
    std::string OpenAnimName;
    Ref<spkSpriteAnimator> SubsidiaryAnimator;  // of a part that moves with it
    std::string SubsidiaryCloseAnimName;
    std::string SubsidiaryOpenAnimName;
    Ref<spkSpriteAnimator> vfxAnimator;
    float DelayTime = 0.25f;  // before it shuts
    float TimeClosed = 1;
    float CooldownTime = 3;  // before it can shut again

    void WhenStarted() override;
    void WhenDisabled() override;

private:
    spkBaseSprite* DoorSprite() const;
    void HandleTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    Routine HandleCrush();
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    bool m_isCrushing = false;
};
