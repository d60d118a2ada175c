#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "engine/math/AnimationCurve.h"
#include "items/IPlayerInteractable.h"
#include "items/LootData.h"

class ChestFuseController;
class FloorRewardManifest;

ENUM(ChestGeneralChestType, UNSPECIFIED = 0, WEAPON = 1, ITEM = 2);
ENUM(ChestSpecialChestIdentifier, NORMAL = 0, RAT = 1, SECRET_RAINBOW = 2);

// A chest: locked or not, it gives what its loot says to who opens it, and less to who breaks it. Some are more, or
// other than they look: mimics, rainbow and glitch chests. When a co-op player is dead, every chest gives that one
// back.
class Chest : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IPlayerInteractable {
public:
    using GeneralChestType = ChestGeneralChestType;
    using SpecialChestIdentifier = ChestSpecialChestIdentifier;

    SpecialChestIdentifier ChestIdentifier = SpecialChestIdentifier::NORMAL;
    std::vector<int> forceContentIds;  // instead of a draw
    LootData lootTable;
    LootData breakertronLootTable;  // of a chest that was broken
    Ref<spkBaseSprite> ShadowSprite;
    std::string spawnAnimName;
    std::string openAnimName;
    std::string breakAnimName;
    int overrideJunkId = -1;
    Ref<GameObject> VFX_PreSpawn;
    Ref<GameObject> VFX_GroundHit;
    float groundHitDelay = 0.73f;
    Ref<Transform> spawnTransform;  // where items rise from, along the curve
    AnimationCurve spawnCurve;
    Ref<spkSpriteAnimator> LockAnimator;
    std::string LockOpenAnim = "lock_open";
    std::string LockBreakAnim = "lock_break";
    std::string LockNoKeyAnim = "lock_nokey";
    std::vector<Ref<spkSpriteAnimator>> SubAnimators;
    bool IsLocked = false;
    bool IsSealed = false;
    bool AlwaysBroadcastsOpenEvent = false;
    bool IsRainbowChest = false;
    bool IsMirrorChest = false;
    bool isBeeBeeChest = false;
    bool ForceGlitchChest = false;
    std::string MimicGuid;  // empty when it never is one
    IntVector2 mimicOffset;
    std::string preMimicIdleAnim;
    float preMimicIdleAnimDelay = 3;
    float overrideMimicChance = -1;
    Ref<GameObject> MinimapIconPrefab;
    bool PreventFuse = false;

    // Since the program began.
    static inline bool HasDroppedRedudizaruzIvuNoteThisSession = false;
    static inline bool DoneRedudizaruzIvuMimicThisSession = false;
    static inline bool HasDroppedSerDezizaThisSession = false;

    // --- Making ---

    // Comes down at the cell. Null without a template.
    static Chest* Spawn(Chest* chestPrefab, IntVector2 basePosition);
    static Chest* Spawn(Chest* chestPrefab, IntVector2 basePosition, RoomHandler* room, bool ForceNoMimic = false);
    static Chest* Spawn(Chest* chestPrefab, Vector3 basePosition, RoomHandler* room, bool ForceNoMimic = false);
    void ConfigureOnPlacement(RoomHandler* room) override;
    void RegisterChestOnMinimap(RoomHandler* room);
    void DeregisterChestOnMinimap();
    // Counted for the floor, so that it gets some of each.
    GeneralChestType ChestType() const { return m_chestType; }
    void SetChestType(GeneralChestType value);
    float GeneratedMagnificence = 0;  // what it added to the floor's

    // --- Locks and opening ---

    bool IsLockBroken = false;
    bool IsOpen = false;
    bool IsBroken = false;
    bool pickedUp = false;
    bool TemporarilyUnopenable() const { return m_temporarilyUnopenable; }  // while it comes down
    void Unlock();
    void ForceUnlock();
    void BreakLock();
    // With onlyShow the items stay where they are.
    void Open(PlayerController* player, bool onlyShow = false);
    void ForceOpen(PlayerController* player) { Open(player); }

    std::vector<Ref<PickupObject>> contents;
    // Decides them, once.
    const std::vector<Ref<PickupObject>>& PredictContents(PlayerController* player);
    void GenerationDetermineContents(FloorRewardManifest* manifest, RandomGenerator* safeRandom);

    // --- Special chests ---

    bool IsTruthChest() const;
    bool IsMimic() const { return m_isMimic; }
    void MaybeBecomeMimic();
    void BecomeRainbowChest();
    void RevealSecretRainbow();
    bool IsGlitched() const { return m_isGlitchChest; }
    void BecomeGlitchChest();

    // Makes all chests give the dead player back, or ordinary ones again.
    static void ToggleCoopChests(bool coopDead);
    void BecomeCoopChest(std::function<void()> overCallback = {});
    void UnbecomeCoopChest();
    Routine GiveCoopPartnerBack(bool doDelay = true);
    // Whether it was locked before.
    bool CachedLockedState() const { return m_cachedLockedState; }
    void SetCachedLockedState(bool value) { m_cachedLockedState = value; }

    // --- The fuse that some chests light when a player enters ---

    void ForceKillFuse();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    GeneralChestType m_chestType = GeneralChestType::UNSPECIFIED;
    bool m_temporarilyUnopenable = false;
    bool m_isMimic = false;
    bool m_isGlitchChest = false;
    bool m_cachedLockedState = false;
};
