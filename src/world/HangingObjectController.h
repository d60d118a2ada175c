/*
 * Bundles the settings of a hanging object that comes down: its sprites, its starting height, its
 * explosion and what is enabled or destroyed afterwards. Two interfaces tie it in: one configures
 * it when it is placed in a room, the other answers a player who stands near.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"
#include "render/ScreenShakeSettings.h"

// Forward declarations are enough, as this header holds these types only through Ref.
class ExplosionData;
class spkSprite;
class spkSpriteAnimator;

// A chandelier or boulder that falls when players walk below it, shoot its holder or use that.
class HangingObjectController : public DungeonPlaceableBehaviour,
                                public IPlaceConfigurable,
                                public IPlayerInteractable {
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
    // Held by value, unlike the Refs around it, so each object has shake settings of its own.
    ScreenShakeSettings TriggerShake;
    Ref<SpeculativeRigidbody> EnableRigidbodyPostFall;
    bool MakeMajorBreakableAfterwards = false;

    // Overrides nothing from the interfaces, so other code calls it directly.
    void TriggerFallInteracted();

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
