/*
 * Declares a placeable pedestal that is configured, interacted with and shared through three
 * separate interfaces. Its first group of public fields holds the settings for the item, the
 * landing and the mimic, while contents, pickedUp and m_isMimic carry the state of one pedestal in
 * play. Other code can read the mimic state through IsMimic but can't set it.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"
#include "items/IShareItem.h"
#include "items/LootData.h"

// Presents one item to be taken: a boss's reward, or a chosen one.
class RewardPedestal : public DungeonPlaceableBehaviour,
                       public IPlaceConfigurable,
                       public IPlayerInteractable,
                       public IShareItem {
public:
    bool UsesSpecificItem = false;
    // Goes with UsesSpecificItem; the two defaults belong together, off and -1.
    int SpecificItemId = -1;
    LootData lootTable;
    bool UsesDelayedConfiguration = false;  // waits for ForceConfiguration
    Ref<Transform> spawnTransform;
    bool SpawnsTertiarySet = true;
    std::string spawnAnimName;
    Ref<GameObject> VFX_PreSpawn;
    Ref<GameObject> VFX_GroundHit;
    float groundHitDelay = 0.73f;
    bool ReturnCoopPlayerOnLand = false;
    bool IsBossRewardPedestal = false;
    std::string MimicGuid;  // empty when it never is one
    IntVector2 mimicOffset;
    std::string preMimicIdleAnim;
    float preMimicIdleAnimDelay = 3;
    // -1 lies outside the range of a chance, so it can't be mistaken for a real chance of 0.
    float overrideMimicChance = -1;

    // Null until an item is set, so test it before use.
    Ref<PickupObject> contents;
    bool OffsetTertiarySet = false;  // to the right
    bool pickedUp = false;
    bool IsMimic() const { return m_isMimic; }

    // Comes down at the cell. Null without a template.
    static RewardPedestal* Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition);
    static RewardPedestal* Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition, RoomHandler* room);
    void ConfigureOnPlacement(RoomHandler* room) override;
    void ForceConfiguration();
    void RegisterChestOnMinimap(RoomHandler* room);
    void MaybeBecomeMimic();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
    bool IsCanShare(PlayerController* interactor) override;
    void Share(PlayerController* interactor) override;

private:
    bool m_isMimic = false;
};
