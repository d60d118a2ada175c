#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/PlacedObjects.h"
#include "items/UsualInteractable.h"
#include "view/ScreenShakeSettings.h"

class ExplosionData;
class RoomEventTriggerArea;
class spkSprite;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// A chandelier or boulder that falls when players walk below it, shoot its holder or use that.
class HangingObjectController : public DungeonPlaceableBehaviour,
                                public IEventTriggerable,
                                public IPlaceConfigurable,
                                public UsualInteractable {
public:
    Ref<spkSprite> objectSprite;
    Ref<spkSpriteAnimator> AdditionalChainDownAnimator;
    bool destroyOnFinish = true;
    std::vector<Ref<GameObject>> additionalDestroyObjects;
    bool hasSubSprites = false;
    std::vector<Ref<spkSprite>> subSprites;  // pieces that fall on their own
    float startingHeight = 5;
    bool DoExplosion = true;
    Ref<ExplosionData> explosionData;
    Vector3 explosionOffset;
    Ref<GameObject> replacementRangeEffect;
    Ref<GameObject> triggerObjectPrefab;  // the holder
    bool DoesTriggerShake = false;
    ScreenShakeSettings TriggerShake;
    Ref<SpeculativeRigidbody> EnableRigidbodyPostFall;
    bool MakeMajorBreakableAfterwards = false;

    // Let it fall, once: when its holder broke, or was used.
    void TriggerFallBroken();
    void TriggerFallInteracted();

    void Trigger(int index) override;

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void Interact(PlayerController* interactor) override;
    void WhenStarted() override;

private:
    spkBaseSprite* Picture() const override;
    // --- Its holder, which several may share ---

    void FindHolder();
    void MakeHolder(RoomEventTriggerArea* area);
    void FollowSharedHolder(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    bool BeginFall();

    // --- The fall ---

    Routine Fall();
    void ReleaseChains() const;
    void StopEmitting();
    void SetHeight(float height);
    void Explode();
    void LeaveRemainder();
    Routine HandleSubSpriteFall(Ref<spkSprite> piece, float adjustedStartHeight);
    void HandleSubspritesLaunch();

    Vector3 m_cachedStartingPosition;  // where it will lie
    float m_currentHeight = 0;
    bool m_hasFallen = false;
    Ref<RoomHandler> m_room;
    Ref<MinorBreakable> m_holder;
    Ref<spkSpriteAnimator> m_holderAnimator, m_holderChainAnimator;
    bool m_subsidiary = false;  // another one made the holder
    int m_subspritesFalling = 0;
    std::vector<float> m_usedDepths;  // twice the place of a piece less its height
};
