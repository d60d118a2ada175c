#pragma once
#include "core/Tribool.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "engine/math/AnimationCurve.h"
#include "engine/scene/Routines.h"
#include "items/MapIcon.h"
#include "items/UsualInteractable.h"
#include "items/loot/LootData.h"
#include "state/IRemembers.h"
#include "state/IUsableOnce.h"

class ChestFuseController;
class FloorRewardManifest;
class PixelCollider;
class Projectile;
class spkSpriteAnimationClip;
struct CollisionData;

ENUM(ChestGeneralChestType, UNSPECIFIED = 0, WEAPON = 1, ITEM = 2);
ENUM(ChestSpecialChestIdentifier, NORMAL = 0, RAT = 1, SECRET_RAINBOW = 2);

// A chest: locked or not, it gives what its loot says to who opens it, and less to who breaks it. Some are more, or
// other than they look: mimics, rainbow and glitch chests. When a co-op player is dead, every chest gives that one
// back.
class Chest : public DungeonPlaceableBehaviour,
              public IPlaceConfigurable,
              public UsualInteractable,
              public IUsableOnce,
              public IRemembers {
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
    // One that was there before doesn't become a rainbow's by chance.
    static Chest* Spawn(Chest* chestPrefab, Vector3 basePosition, RoomHandler* room, bool ForceNoMimic = false,
                        bool wasThereBefore = false);
    void HandleSpawnBehavior();
    void ConfigureOnPlacement(RoomHandler* room) override;
    // Joins the physics, and decides what kind of chest it is after all.
    void Initialize();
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
    // Decides them, once; better or worse ones by the shift.
    void DetermineContents(PlayerController* player, int tierShift = 0);
    const std::vector<Ref<PickupObject>>& PredictContents(PlayerController* player);
    void GenerationDetermineContents(FloorRewardManifest* manifest, RandomGenerator* safeRandom);
    bool IsUsedUp() const override { return IsOpen || IsBroken || pickedUp; }
    void UseUp() override;
    void GoOnAsRemembered() override;

    // --- Special chests ---

    bool IsTruthChest() const { return HasInName("TruthChest"); }
    bool IsMimic() const { return m_isMimic; }
    // Also a guest's, who has none. So his chests are the same when he is the host one day.
    bool IsMimicByChance() const { return m_isMimicByChance; }
    void SetIsMimic(bool value);
    void MaybeBecomeMimic();
    void BecomeRainbowChest();
    void RevealSecretRainbow();
    bool IsGlitched() const { return m_isGlitchChest; }
    void BecomeGlitchChest();

    // Who takes one of the rainbow's gifts leaves the others. It may be gone.
    static FreeRoutine LetTakeOne(Ref<Chest> chest, std::vector<Ref<DebrisObject>> items);
    static inline std::vector<Ref<DebrisObject>> RainbowGifts;  // until then

    // Makes all chests give the dead player back, or ordinary ones again.
    static void ToggleCoopChests(bool coopDead);
    static inline bool m_IsCoopMode = false;
    void BecomeCoopChest(std::function<void()> overCallback = {});
    void UnbecomeCoopChest();
    Routine GiveCoopPartnerBack(bool doDelay = true);
    // Whether it was locked before.
    bool CachedLockedState() const { return m_cachedLockedState; }
    void SetCachedLockedState(bool value) { m_cachedLockedState = value; }

    // --- The fuse that some chests light when a player enters ---

    void ForceKillFuse();

    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    bool IsInReach() const override { return !IsMirrorChest; }
    float OutlineDistance() const override { return 0.1f; }
    static constexpr float MULTI_ITEM_SPREAD_FACTOR = 1;
    static constexpr float ITEM_PRESENTATION_SPEED = 1.5f;

    // --- Making ---

    Routine SpawnBehavior();
    void HandleGroundHit();
    void DecideVariant();
    bool IsGlitchDue() const;
    Color BaseOutlineColor() const;
    bool HasInName(std::string_view part) const { return Name().find(part) != std::string::npos; }
    bool IsGrand() const;  // one of the two best kinds, by its look
    void LeaveRoom();
    void GiveMagnificenceBack();
    void Save() const;

    Ref<RoomHandler> m_room;
    MapIcon m_mapIcon;
    GeneralChestType m_chestType = GeneralChestType::UNSPECIFIED;
    bool m_temporarilyUnopenable = false;
    bool m_configured = false;
    bool m_wasThereBefore = false;

    // --- Locks ---

    bool PayForLock(PlayerController* player);
    void OpenWithRatKey(PlayerController* player);
    void ReplaceOwnedContents();
    // Keys that are fired at it open it too.
    void OnPreRigidbodyCollision(SpeculativeRigidbody* body, PixelCollider* collider, SpeculativeRigidbody* other,
                                 PixelCollider* otherCollider);
    void OnTriggerCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact);
    void HandleKeyEncounter(Projectile* key);
    Routine HandleKeyEncounter_CR(Ref<GameObject> key, Ref<GameObject> effect, Ref<PlayerController> owner);

    bool m_isKeyOpening = false;
    bool m_wasUnlocked = false;  // by a key, a shot or whatever else

    // --- Opening and contents ---

    using Items = std::vector<Ref<PickupObject>>;
    // What rises out of it.
    struct Display {
        Ref<GameObject> object;
        Vector3 offset;
    };

    void OpenNormally(PlayerController* player);
    void PlayOpenAnimation();
    void ShowAsOpen(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    Items GenerateContents(PlayerController* player, int tierShift, RandomGenerator* random);
    bool HandleQuestContentsModification();
    void PresentItem() { StartRoutine(PresentItemCR()); }
    Routine PresentItemCR();
    Vector3 AttachPoint() const;
    Display MakeDisplay(const PickupObject* item, Vector3 attachPoint) const;
    void MoveDisplays(const std::vector<Display>& displays, Vector3 attachPoint, float t) const;
    static bool CheckPresentedItemTheoreticalPosition(Vector3 target, Vector3 offset);
    bool MayDropContents() const;
    bool LetsChoose() const;  // one of its items
    void SpewContentsOntoGround(const std::vector<Display>& displays);
    void BecomeViableItem(DebrisObject* debris);
    void RollIntoSight(DebrisObject* debris);

    bool m_forceDropOkayForRainbowRun = false;

    // --- Special chests ---

    Routine MimicIdleAnimCR();
    void DoMimicTransformation(const Items& overrideDeathRewards);
    void OnDamaged(float damage);
    void OnRigidbodyCollision(CollisionData* collision);
    void OpenGlitchChest(PlayerController* player);
    Routine HandleSynergyGambleChest(Ref<PlayerController> player);

    bool m_isMimic = false;
    bool m_isMimicByChance = false;
    bool m_isMimicBreathing = false;
    Color m_cachedOutlineColor = Color::Black();
    bool m_secretRainbowRevealed = false;
    bool m_isGlitchChest = false;

    // Chests that give a dead player back.
    static FreeRoutine TransformForCoop(Ref<Chest> chest, bool reverse, std::function<void()> overCallback);
    void TakeCoopLook(bool isPosed);
    void LeaveCoopLook();
    void SetColliderBox(IntVector2 offset, IntVector2 dimensions, float shift);
    void HandleCoopChestAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    std::string m_overrideSpawnAnimName, m_overrideOpenAnimName, m_overrideBreakAnimName;
    Ref<RunningRoutine> m_lastCoroutine;
    bool m_onlyShowsRevival = false;  // online, for whom the partner's chest gives back
    bool m_cachedLockedState = false;
    int m_cachedShadowSpriteID = -1;
    int m_cachedSpriteForCoop = -1;
    IntVector2 m_cachedCoopManualOffset;
    IntVector2 m_cachedCoopManualDimensions;

    // The zevora, who sits on lone chests in rainbow runs.
    void PossiblyCreateZevora(bool mightBeActive);
    void UpdateZevora();
    void GetRidOfZevora();

    bool m_hasCheckedZevora = false;
    Ref<GameObject> m_zevoraInstance;
    Tribool m_zevoraFireStatus;
    float m_zevoraFireTimer = 0;

    // --- Breaking, and the fuse ---

    void OnBroken();
    void ShowAsBroken();
    void ChooseBrokenContents();
    void PresentInstead(PickupObject* item, bool isAlwaysDropped);
    void PresentImprovedContents();
    void RoomEntered(PlayerController* player);
    void TriggerCountdownTimer();
    void BurnOn();
    Routine HandleExplosionCountdown(Ref<ChestFuseController> fuse);
    void ExplodeInSadness();

    Ref<ChestFuseController> m_extantFuse;
    float m_fuseTime = 0;  // for which it has burnt
    bool m_hasBeenCheckedForFuses = false;
};
