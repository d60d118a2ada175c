#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IShareItem.h"
#include "items/MapIcon.h"
#include "items/UsualInteractable.h"
#include "items/loot/LootData.h"
#include "state/IUsableOnce.h"

struct TertiaryBossRewardSet;

// Presents one item to be taken: a boss's reward, or a chosen one.
class RewardPedestal : public DungeonPlaceableBehaviour,
                       public IPlaceConfigurable,
                       public UsualInteractable,
                       public IUsableOnce,
                       public IShareItem {
public:
    bool UsesSpecificItem = false;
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
    float overrideMimicChance = -1;

    static inline std::vector<Ref<RewardPedestal>> All;  // in the world

    Ref<PickupObject> contents;
    bool OffsetTertiarySet = false;  // to the right
    bool pickedUp = false;
    bool IsMimic() const { return m_isMimic; }

    // Comes down at the cell. Null without a template.
    static RewardPedestal* Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition);
    static RewardPedestal* Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition, RoomHandler* room);
    void HandleSpawnBehavior();
    void ConfigureOnPlacement(RoomHandler* room) override;
    void ForceConfiguration();
    // Chooses the item, once, and shows it.
    void DetermineContents(PlayerController* player);
    PickupObject* GetPickupObjectConfig() const { return contents; }
    // What a player will get who takes it, though it may still be coming down.
    PickupObject* PromisedItem();
    // What it brings besides, until it has landed.
    std::vector<PickupObject*> PromisedTertiarySet();
    bool IsUsedUp() const override { return pickedUp; }
    void UseUp() override;
    void RegisterChestOnMinimap(RoomHandler* room);
    void MaybeBecomeMimic();

    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    bool IsCanShare(PlayerController* interactor) override;
    void Share(PlayerController* interactor) override;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    static FreeRoutine SpawnBehavior(Ref<RewardPedestal> pedestal);
    void ClearGround();
    static void GiveCoopPartnerBack();
    void DropTertiarySet();
    Vector2 TertiaryPlace(size_t number, size_t count) const;
    bool HoldsOnlyNote() const;  // in place of a boss's reward
    PickupObject* ChooseItem(PlayerController* player);
    PickupObject* ChooseBossReward(PlayerController* player);
    void ShowItem();
    void ShowDisplayOutline(Color color, float luminanceCutoff = 0);
    void LeaveRoom();
    void DoPickup(PlayerController* player);

    void OnDamaged(float damage);
    Routine MimicIdleAnimCR();
    void DoMimicTransformation(PickupObject* reward);

    Ref<RoomHandler> m_room;
    MapIcon m_mapIcon;
    bool m_isSpawning = false;  // or has been
    bool m_isComingDown = false;
    const TertiaryBossRewardSet* m_tertiarySet = nullptr;  // once it is chosen
    Ref<spkBaseSprite> m_itemDisplaySprite;
    bool m_isMimic = false;
    bool m_isMimicBreathing = false;
};
