#pragma once
#include "actors/ActorAudioEvent.h"
#include "actors/CoreDamageTypes.h"
#include "actors/DamageCategory.h"
#include "actors/GameActor.h"
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "input/IAutoAimTarget.h"
#include "input/Vibration.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerConsumables.h"
#include "player/RizovOrivStats.h"

// The chances of each quality among the random things with which a character starts.
struct RandomStartingEquipmentSettings {
    float D_CHANCE = 0.5f;
    float C_CHANCE = 0.4f;
    float B_CHANCE = 0.3f;
    float A_CHANCE = 0.05f;
    float S_CHANCE = 0.05f;
    std::vector<int> ExcludedPickups;
};

// What a player's input may do. Sequences hold him by IsHelpless, see Helplessness.h.
ENUM(PlayerInputState, AllInput = 0, NoInput = 1, OnlyMovement = 2, FoyerInputOnly = 3, NoMovement = 4);

// By how many pixels the test for pits reaches beyond a character's body: behind a walking one, who so falls only when
// he is well past the edge, and ahead of a landing one.
struct PitHelpers {
    IntVector2 PreJump;
    IntVector2 Landing;
};

// Where the second player's portrait stands on boss cards beside this character.
struct PerCharacterCoopPositionData {
    bool flipCoopCultist = false;
    Vector3 percentOffset;
};

class BeamController;
class Chest;
class CompanionController;
class ExtraLifeItem;
class FlippableCover;
class GenericLootTable;
class GunInventory;
class HealthHaver;
class LootModData;
class MineCartController;
class PassiveItem;
class PickupObject;
class PixelCollider;
class PlayerHandController;
class PlayerItem;
class PlayerOrbitalFollower;
class PlayerStats;
class ShopItemController;
class StatModifier;
class TalkDoerLite;
class TeleporterController;
class Texture;
class TombrelActions;
class spkSprite;
class spkSpriteAnimation;
class spkSpriteAnimationClip;
class spkSpriteCollectionData;
enum class CustomSynergyType : int;

struct IPlayerInteractable;
struct IPlayerOrbital;
struct PlayerGunNetInfo;
struct PlayerItemNetInfo;
struct PlayerOwn;

// The dodge roll. A player rolls in every state but None and AdditionalDelay.
ENUM(PlayerControllerRizovOrivState, PreRollDelay = 0, InAir = 1, OnGround = 2, None = 3, AdditionalDelay = 4,
     Blink = 5);
// How a player leaves a sealed room.
ENUM(PlayerControllerEscapeSealedRoomStyle, DEATH_SEQUENCE = 0, ESCAPE_SPIN = 1, NONE = 2, TELEPORTER = 3,
     GRASP_MASTER = 4);

// The player character. Each frame it turns its player's input into walking, aiming, rolling, shooting and the use of
// things; and it is the one to whom all else happens: rooms, pits, hits, death, and play on as a ghost. Items,
// synergies and the HUD follow it through its events.
//
// In online co-op each peer has two: its own player, whose actions it sends, and the remote one, which repeats the
// actions that it receives. Distances are units, angles degrees, times seconds.
//
// Each section has its own source file, the dodge roll PlayerController_Roll.cpp. What the sections do and remember for
// themselves are his parts, in PlayerParts.h.
class PlayerController : public GameActor {
public:
    using RizovOrivState = PlayerControllerRizovOrivState;
    using EscapeSealedRoomStyle = PlayerControllerEscapeSealedRoomStyle;

    PlayerController();
    ~PlayerController() override;

    // --- Who it is ---

    // All players that are enabled, in no order.
    static inline std::vector<Ref<PlayerController>> alivePlayerControllers;
    // The first one that isn't the primary player.
    static PlayerController* GetOtherPlayer();

    // 0 is the primary player, the one of this peer; 1 a second one on the same device; -1 the other peer's. Templates
    // have -1, and who makes a player of this peer changes it at once.
    int PlayerIDX = -2;
    bool IsPrimaryPlayer() const { return PlayerIDX == 0; }
    bool IsRemotePlayer() const { return PlayerIDX == -1; }
    // Belongs to the peer that joined.
    bool IsViceClient() const;
    uint64_t ClientId = 0;

    PlayableCharacters characterIdentity = PlayableCharacters::Pilot;
    std::string CharacterPrefabPath;          // its template
    std::string CharacterNameString() const;  // a key of the string table
    std::string characterAudioSpeechTag;
    std::string uiPortraitName;
    std::vector<Ref<Texture>> BosscardSprites;
    float BosscardSpriteFPS = 0;
    PerCharacterCoopPositionData CoopBosscardOffset;
    Ref<GameObject> minimapIconPrefab;
    bool PastAccessible = false;
    bool UnderstandsGleepGlorp = false;  // what aliens say

    Ref<PlayerStats> stats;
    std::vector<Ref<StatModifier>> ownerlessStatModifiers;  // that come from no item
    bool DeferredStatRecalculationRequired = false;

    Gun* CurrentGun() const override;
    Transform* GunPivot() const override { return gunAttachPoint; }
    Transform* SecondaryGunPivot() const override;
    bool SpriteFlipped() const override;
    Vector3 SpriteDimensions() const override;
    Vector3 SpriteBottomCenter() const;
    Vector3 LockedApproximateSpriteCenter() const { return CenterPosition(); }
    // To a pixel of the screen.
    Vector2 SmoothedCameraCenter() const;
    Renderer* SelfRenderer() const;  // of the body, which is a child

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

    // --- Frame: what follows what, and how fast the player is ---

    void EachFrame() override;
    void EachFrameLate() override;

    OverridableBool IsStationary{false};
    bool ZeroVelocityThisFrame = false;
    Vector2 AverageVelocity;  // over half a second
    // Written by KnockbackDoer each frame.
    Vector2 knockbackComponent;
    Vector2 immutableKnockbackComponent;
    float DustUpMultiplier() const override;
    bool IsFlying() const override;

    // --- Input ---

    // What the player may do now. Without input while one override remains, and for lockTimer seconds of real time.
    PlayerInputState CurrentInputState() const;
    void SetCurrentInputState(PlayerInputState state) { m_inputState = state; }
    OverridableBool IsMovedByOthers{false};  // he can do all but walk
    bool AcceptingAnyInput() const { return CurrentInputState() != PlayerInputState::NoInput; }
    bool AcceptingNonMotionInput() const;
    void SetInputOverride(const std::string& reason);
    void ClearInputOverride(const std::string& reason);
    void ClearAllInputOverrides();
    bool IsInputOverridden() const;
    float lockTimer = 0;
    bool WasPausedThisFrame = false;
    // The map was opened by touch.
    static inline bool isLastTouchOpen = false;

    // The direction in which the player wants to go, and the last one that wasn't zero.
    Vector2 LastCommandedDirection() const;
    Vector2 PushedDirection() const;  // also where a wall stops him
    Vector2 LastNonzeroCommandedDirection() const;
    Vector2 NonZeroLastCommandedDirection() const;
    // Draws a direction near an axis or a diagonal onto it.
    static Vector2 AdjustInputVector(Vector2 rawInput, float cardinalMagnetAngle, float ordinalMagnetAngle);

    // --- Aiming ---

    Vector3 unadjustedAimPoint;  // before aim assist
    Vector2 CurAimPoint;
    std::optional<Vector2> forceAimPoint;
    float CurrentGunAngle() const { return m_currentGunAngle; }
    // What aim assist is locked on while the player fires, and what it aims at and where.
    InterfaceRef<IAutoAimTarget> SuperAutoAimTarget;
    InterfaceRef<IAutoAimTarget> SuperDuperAimTarget;
    Vector2 SuperDuperAimPoint;

    Vector3 DetermineAimPointInWorld();
    void HandleGunRotation(Vector2 aimPoint);
    bool IsPushAutoAim() const;
    bool HighAccuracyAimMode() const;
    void SetHighAccuracyAimMode(bool value);

    // --- Roll ---

    RizovOrivStats rollStats;
    OverridableBool AdditionalCanBrindlecrestWhileFlying{false};
    std::vector<Ref<FlippableCover>> TablesDamagedThisSlide;
    Vector2 lockedBrindlecrestDirection;

    // Before anything else of a roll, when its direction is set, in each frame of it, and after its damage to an enemy.
    Event<void(PlayerController* player)> OnPreBrindlecrest;
    Event<void(PlayerController* player, Vector2 direction)> OnRollStarted;
    Event<void(PlayerController* player)> OnIsRolling;
    Event<void(PlayerController* player, AIActor* enemy)> OnRolledIntoEnemy;
    Event<void(Projectile* projectile)> OnDodgedProjectile;
    Event<void(BeamController* beam, PlayerController* player)> OnDodgedBeam;

    bool IsRizovOriving() const {
        return m_rizovOrivState != RizovOrivState::None && m_rizovOrivState != RizovOrivState::AdditionalDelay;
    }
    RizovOrivState CurrentRollState() const { return m_rizovOrivState; }
    bool IsSlidingOverSurface() const;
    void SetIsSlidingOverSurface(bool value);
    virtual bool CanBrindlecrestWhileFlying() const;
    virtual bool BrindlecrestIsBlink() const;
    bool QueryGroundedFrame() const override;

    // False when no roll began.
    bool StartBrindlecrest(Vector2 direction, bool isMinecartEvacuate = false);
    void ForceStartBrindlecrest(Vector2 direction) { StartBrindlecrest(direction); }
    // Out of a mine cart, where the player's input points.
    void ForceStartBrindlecrest();
    void ForceStopBrindlecrest();
    void ClearBrindlecrestState();
    // For mine carts, which the player leaves by rolling.
    bool IsBrindlecrestInputValid(TombrelActions* activeActions) const;
    void HandleDodgedBeam(BeamController* beam) { OnDodgedBeam(beam, this); }

    // --- Blink: the roll of those who teleport ---

    OverridableBool IsEthereal{false};  // untouchable
    Event<void(spkSprite* shadow)> OnBlinkShadowCreated;

    void BlinkToPoint(Vector2 targetPoint);

    // --- Guns ---

    Ref<GunInventory> inventory;
    bool CharacterUsesRandomGuns = false;
    OverridableBool InfiniteAmmo{false};
    OverridableBool OnlyFinalProjectiles{false};
    OverridableBool IsGunLocked{false};  // may not fire
    bool IsFiring = false;
    bool IsGunFiring = false;
    bool SuppressThisClick = false;  // until the trigger is let go
    bool forceFire = false, forceFireDown = false, forceFireUp = false;
    bool HasFiredNonStartingGun = false;
    bool HasReceivedNewGunThisFloor = false;
    float gunReloadDisplayTimer = 0;  // how long the HUD has shown an empty clip
    bool ForceRedorEduzMenu = false;  // spreads the guns out to choose from, as if the button were held

    Event<void(Gun* previous, Gun* current, bool isNew)> GunChanged;
    Event<void(PlayerController* player)> OnTriedToInitiateAttack;
    Event<void(PlayerController* player, Gun* gun)> OnReloadPressed;
    Event<void(PlayerController* player, Gun* gun)> OnReloadedGun;

    Gun* CurrentSecondaryGun() const;
    bool HasGun(int pickupId) const;
    // By so many places in the inventory.
    void ChangeGun(int change, bool forceEmptySelect = false, bool overrideGunLock = false);
    void ChangeToGunSlot(int slotIndex, bool overrideGunLock = false);
    void ChangeGunById(int gunId);
    void ChangeToRandomGun();
    // Back to the gun from before.
    void DoQuickEquip();
    bool IsQuickEquipGun(const Gun* gunToCheck) const;
    void DoReloadAction();
    // Null when it can't be dropped.
    DebrisObject* ForceDropGun(Gun* gun);
    void UpdateInventoryMaxGuns();
    // Gives back what enemies have eaten of the clips.
    void ResetZevorararClipCapacity();
    bool CanDetectHiddenEnemies() const;

    // --- Hands: where gun and hands are drawn ---

    Ref<Transform> gunAttachPoint;
    Vector3 downwardAttachPointPosition;
    Ref<PlayerHandController> primaryHand;
    Ref<PlayerHandController> secondaryHand;
    bool ForceHandless = false;
    bool HandsOnAltCostume = false;
    bool SwapHandsOnAltCostume = false;
    std::string altHandName;

    void ProcessHandAttachment();
    void HandleGunAttachPoint();
    // Hidden while one reason remains. An empty reason clears all others.
    void ToggleGunRenderers(bool value, const std::string& reason = {});
    void ToggleHandRenderers(bool value, const std::string& reason = {});
    void ChangeHandsToCustomType(spkSpriteCollectionData* handCollection, int handId);
    void RevertHandsToBaseType();

    // --- Items ---

    std::vector<Ref<PlayerItem>> activeItems;
    std::vector<Ref<PassiveItem>> passiveItems;
    std::vector<Ref<PickupObject>> additionalItems;  // for quests
    int MAX_ITEMS_HELD = 2;
    int maxActiveItemsHeld = 2;
    int spiceCount = 0;
    // Both players use the same list.
    std::shared_ptr<std::vector<Ref<LootModData>>> lootModData = std::make_shared<std::vector<Ref<LootModData>>>();
    bool UseItemButtonClicked = false;

    Event<void(PlayerController* player, PlayerItem* item)> OnUsedPlayerItem;

    // The selected active item, or null.
    PlayerItem* CurrentItem() const;
    int CurrentSelectedItemIndex() const;
    bool HasActiveItem(int pickupId) const;
    bool HasPassiveItem(int pickupId) const;
    // As a gun or an item of either kind.
    bool HasPickupID(int pickupId) const;

    void GetEquippedWith(PlayerItem* item, bool switchTo = false);
    void AcquirePassiveItem(PassiveItem* item);
    void AcquirePassiveItemPrefabDirectly(PassiveItem* item);
    void AcquirePuzzleItem(PickupObject* item);
    void UsePuzzleItem(PickupObject* item);
    PickupObject* DropPuzzleItem(PickupObject* item);
    // Without an item, the selected one.
    void UseItem(PlayerItem* useItem = nullptr);
    void ChangeItem(int change);

    // Null when it can't be dropped. Items that are removed instead are gone.
    DebrisObject* DropActiveItem(PlayerItem* item, float overrideForce = 4, bool isDeathDrop = false);
    DebrisObject* DropPassiveItem(PassiveItem* item);
    void RemoveActiveItem(int pickupId);
    void RemoveActiveItem(const PlayerItem* item);  // if he has it
    void RemoveActiveItemAt(int index);
    void RemoveAllActiveItems();
    void RemovePassiveItem(int pickupId);
    void RemovePassiveItem(const PassiveItem* item);  // if he has it
    void RemovePassiveItemAt(int index);
    void RemoveAllPassiveItems();
    void UpdateInventoryMaxItems();

    // The pose of a find, and its sprite above the head.
    void TriggerItemAcquisition();
    void BloopItemAboveHead(spkBaseSprite* sprite, const std::string& overrideSprite = {},
                            Color tintColor = {1, 1, 1, 1}, bool addOutline = false);

    // --- Blanks ---

    PlayerConsumables carriedConsumables;
    Ref<GameObject> BlankVFXPrefab;
    Event<void(PlayerController* player, int blanksLeft)> OnUsedBlank;

    int Blanks() const { return m_blanks; }
    void SetBlanks(int value);
    // Without telling anybody.
    void ForeceSetBlank(int value) { m_blanks = value; }
    // Fires one of them. The second form does so whenever the player could.
    void DoConsumableBlank();
    void ForceConsumableBlank();
    // Fires one that costs nothing, around the player unless a centre is given.
    void ForceBlank(float overrideRadius = 25, float overrideTimeAtMaxRadius = 0.5f, bool silent = false,
                    bool breaksWalls = true, std::optional<Vector2> overrideCenter = {}, bool breaksObjects = true,
                    float overrideForce = -1);

    // --- Interaction ---

    bool ForceRefreshInteractable = false;  // looks anew at what it stands before
    bool IsTalking = false;
    Ref<TalkDoerLite> TalkPartner;
    bool IsThief = false;  // has stolen from a shop

    Event<void(PlayerController* player, ShopItemController* item)> OnItemPurchased;
    Event<void(PlayerController* player, ShopItemController* item)> OnItemStolen;
    Event<void(PlayerController* player, Chest* chest)> OnChestBroken;
    Event<void(FlippableCover* table)> OnTableFlipped;
    Event<void(FlippableCover* table)> OnTableFlipCompleted;
    Event<void(PlayerController* player)> OnDidUnstealthyAction;

    // What it would use, or null.
    IPlayerInteractable* GetLastInteractable() const;
    void RemoveBrokenInteractable(IPlayerInteractable* interactable);
    bool WasTalkingThisFrame() const;
    bool IsCapableOfStealing() const;
    void SetCapableOfStealing(bool value, const std::string& reason, std::optional<float> duration = {});
    void HandleItemPurchased(ShopItemController* item) { OnItemPurchased(this, item); }
    void HandleItemStolen(ShopItemController* item) { OnItemStolen(this, item); }
    // Ends stealth.
    void DidUnstealthyAction();
    CompanionController* PettingTarget() const;
    void PetInteraction(bool needSync);
    bool IsShareItemActionTriggered() const;

    // --- Equipment: what a run begins with ---

    // By pickup ids.
    std::vector<int> startingGunIds;
    std::vector<int> startingAlternateGunIds;
    std::vector<int> finalFightGunIds;
    std::vector<int> startingActiveItemIds;
    std::vector<int> startingPassiveItemIds;
    bool UsingAlternateStartingGuns = false;
    RandomStartingEquipmentSettings randomStartingEquipmentSettings;
    int randomStartingEquipmentSeed = -1;

    // Draws the lists; without a seed, from the stored one.
    void SetUpRandomStartingEquipment(int seed = -1);
    void UpdateRandomStartingEquipmentCoop(bool shouldUseRandom);
    void ReinitializeGuns();
    void ResetToFactorySettings(bool includeFullHeal = false, bool useFinalFightGuns = false,
                                bool forceAllItems = false);

    // --- Shots: all that is fired for the player ---

    // The last handler gives the template that is fired.
    Event<Projectile*(Gun* gun, Projectile* projectile)> OnPreFireProjectileModifier;
    // Chances of effects are multiplied by the scale, which is smaller for guns that fire faster.
    Event<void(Projectile* projectile, float effectChanceScale)> PostProcessProjectile;
    Event<void(Projectile* projectile)> PostProcessThrownGun;
    Event<void(BeamController* beam)> PostProcessBeam;
    Event<void(BeamController* beam, SpeculativeRigidbody* hitRigidbody, float tickRate)> PostProcessBeamTick;
    Event<void(BeamController* beam)> PostProcessBeamChanceTick;

    // Make the player the owner and raise the events.
    void DoPostProcessProjectile(Projectile* projectile);
    void CustomPostProcessProjectile(Projectile* projectile, float effectChanceScale) {
        PostProcessProjectile(projectile, effectChanceScale);
    }
    void DoPostProcessThrownGun(Projectile* projectile) { PostProcessThrownGun(projectile); }
    void DoPostProcessBeam(BeamController* beam);
    void DoPostProcessBeamTick(BeamController* beam, SpeculativeRigidbody* hitRigidbody, float tickRate);
    void DoPostProcessBeamChanceTick(BeamController* beam) { PostProcessBeamChanceTick(beam); }
    // Fires a copy of the projectile a little later.
    void SpawnShadowBullet(Projectile* projectile, bool shadowColoration);
    float BulletScaleModifier() const;

    // What they do to others: by this player, and by anybody.
    Event<void(PlayerController* player, float damage)> OnDealtDamage;
    Event<void(PlayerController* player, float damage, bool fatal, HealthHaver* target)> OnDealtDamageContext;
    Event<void(PlayerController* player)> OnKilledEnemy;
    Event<void(PlayerController* player, HealthHaver* killedEnemy)> OnKilledEnemyContext;
    Event<void(float damage, bool fatal, HealthHaver* target)> OnAnyEnemyReceivedDamage;
    void OnDidDamage(float damageDone, bool fatal, HealthHaver* target);
    void OnAnyEnemyTookAnyDamage(float damageDone, bool fatal, HealthHaver* target);
    int KillsThisRun() const;

    // --- Synergies ---

    std::vector<int> ActiveExtraSynergies;  // by their numbers in the synergy table
    std::vector<CustomSynergyType> CustomEventSynergies;

    bool HasActiveBonusSynergy(CustomSynergyType synergy, bool recursive = false) const;
    int CountActiveBonusSynergies(CustomSynergyType synergy) const;
    // Ghosts don't count.
    static bool AnyoneHasActiveBonusSynergy(CustomSynergyType synergy, int& count);

    // --- Status: meters that fill up to 1 ---

    float CurrentFireMeterValue = 0;
    float CurrentPoisonMeterValue = 0;
    float CurrentDrainMeterValue = 0;
    float CurrentCurseMeterValue = 0;
    bool CurseIsDecaying = true;
    static constexpr Color ColorRED{1, 0, 0, 1};  // of the sparks of fire
    float CurrentFloorDamageCooldown = 0;
    float CurrentStoneGunTimer = 0;  // how long it stays stone
    Event<void(PlayerController* player)> OnIgnited;

    bool IsOnFire() const;
    void SetIsOnFire(bool value);
    void IncreaseFire(float amount);
    void IncreasePoison(float amount);
    // For a time the next hit kills.
    void TriggerHighStress(float duration);

    // --- Animation ---

    std::vector<ActorAudioEvent> animationAudioEvents;
    bool hasArmorlessAnimations = false;
    Ref<spkSpriteAnimation> OverrideAnimationLibrary;  // for a time

    bool ArmorlessAnimations() const;
    bool UseArmorlessAnim() const;
    bool IsBackfacing() const;
    virtual std::string GetBaseAnimationName(Vector2 v, float gunAngle, bool invertThresholds = false,
                                             bool forceTwoHands = false);
    // Like "_front_right", or "_south_east".
    std::string GetBaseAnimationSuffix(bool useCardinal = false) const;
    int GetMirrorSpriteID();
    void ResetOverrideAnimationLibrary();
    // Holds back the base animations while somebody else animates the body.
    void SetQueuedAnimation(bool isQueuedAnimation) { m_handlingQueuedAnimation = isQueuedAnimation; }
    float lastFlippingAngle = 0;
    // Of the remote player.
    void HandleFlippingV2(float gunAngle) { HandleFlipping(gunAngle); }
    void HandleAnimationsV2(Vector2 lastNoZeroV, Vector2 lastCommandedDirection, float gunAngle);

    // --- Looks ---

    Color outlineColor;
    Color baseFlatColorOverride{0, 0, 0, 0};
    bool FlatColorOverridden = false;
    Ref<Texture> portalZodovTex;
    Ref<GameObject> lostAllArmorVFX;
    Ref<GameObject> lostAllArmorAltVfx;
    Ref<GameObject> CustomBrindlecrestEffect;
    bool PlayerIsRatTransformed = false;

    bool IsVisible() const;
    // He, his gun and his hands. Hidden while one reason remains.
    void SetIsVisible(bool value, const std::string& reason = "isVisible");
    // Hidden while one reason remains. An empty reason clears all others.
    void ToggleRenderer(bool value, const std::string& reason = {});

    // 0 is the usual costume.
    int CostumeId = 0;
    Ref<spkSpriteAnimation> AlternateCostumeLibrary;
    Ref<spkSpriteAnimation> AlternateCostumeLibrary2;
    std::vector<Ref<spkSpriteAnimation>> AlternateCostumeLibraryList;
    bool IsUsingAlternateCostume() const { return CostumeId != 0; }
    void SwapToAlternateCostume(int newCostumeId = 1);
    void NewSwapToAlternateCostume(int newCostumeId, bool needSync);
    bool IsTemporaryZodovForUnlock() const;
    void SetIsTemporaryZodovForUnlock(bool value);
    void SetTemporaryZodovSafeNoShader(bool value);

    static std::string DefaultShaderName();
    std::string LocalShaderName() const;
    // Gives the materials of the body and the two hands.
    const std::array<Ref<Material>, 3>& SetOverrideShader(Shader* overrideShader);
    void ClearOverrideShader();
    void ChangeFlatColorOverride(Color targetColor);
    // 0 ghostly, 1 stealthy, 2 hollow.
    void ChangeSpecialShaderFlag(int flagIndex, float value);
    void SetStencilVal(int value);

    // Objects that the body carries, at a named point of its sprite.
    GameObject* RegisterAttachedObject(GameObject* prefab, const std::string& attachPoint, float depth = 0);
    void DeregisterAttachedObject(GameObject* instance, bool completeDestruction = true);
    void ChangeAttachedSpriteDepth(spkBaseSprite* targetSprite, float targetDepth);
    void ToggleAttachedRenderers(bool value);
    Dictionary<std::string, Ref<GameObject>> SpawnedSubobjects;

    // --- Followers ---

    std::vector<InterfaceRef<IPlayerOrbital>> orbitals;
    std::vector<Ref<PlayerOrbitalFollower>> trailOrbitals;
    std::vector<Ref<AIActor>> companions;

    void ToggleOrbitals(bool value);
    void ToggleFollowerRenderers(bool value);
    void ToggleFollowerShow(bool isShow, bool isSync);
    void WarpFollowersToPlayer(bool excludeCompanions = false);
    void WarpCompanionsToPlayer(bool isRoomSealWarp = false);

    // --- Rooms ---

    float RealtimeEnteredCurrentRoom = 0;
    bool InExitCell = false;  // in a doorway
    int NumRoomsCleared = 0;
    bool EverHadMap = false;
    Event<void(PlayerController* player)> OnRoomClearEvent;
    Event<void()> OnEnteredCombat;

    // Null outside of rooms.
    RoomHandler* CurrentRoom() const { return m_currentRoom; }
    // The room still holds enemies that keep it from being cleared.
    bool IsInCombat() const;
    void EnteredNewRoom(RoomHandler* newRoom);
    void ForceChangeRoom(RoomHandler* newRoom);
    void OnRoomCleared();
    // Gives the cell where it lands.
    IntVector2 SpawnEmergencyCrate(GenericLootTable* overrideTable = nullptr);
    void DoDebugKill();

    // --- Death ---

    bool AllowZeroHealthState = false;
    bool ForceZeroHealthState = false;
    bool HealthAndArmorSwapped = false;
    float collisionKnockbackStrength = 10;
    bool HasTakenDamageThisRun = false;
    bool HasTakenDamageThisFloor = false;
    int DeathsThisRun = 0;
    bool isDeathAni = false;
    OverridableBool BossKillingMode{false};  // shots may kill a boss that is kept alive for its end
    // The sheep has come back, which it does once a run.
    static inline bool s_isRodIzaLordRevive = false;
    bool isRodIzaLordReviveAni = false;

    Event<void(Projectile* projectile, PlayerController* player)> OnHitByProjectile;
    Event<void(PlayerController* player)> OnReceivedDamage;
    Event<void()> LostArmor;
    // The run ends with it.
    Event<void(PlayerController* player)> OnRealPlayerDeath;

    // To an enemy that the roll runs into.
    void ApplyRollDamage(AIActor* actor);
    bool ReceivesTouchDamage() const;
    void SetReceivesTouchDamage(bool value);
    bool CanBeGrabbed() const;
    void OnLostArmor(bool needSync);
    virtual void Die(Vector2 finalDamageDirection);
    // Without telling the other peer.
    void DieLogic(bool isFromNet, bool ignoreCorpse);
    void DieOnMidgameLoad();
    void ClearDeadFlags();
    // Takes the picture of the last page.
    void HandleDeathPhotographyPublic();

    // --- Ghost: a dead player in co-op, until somebody brings it back ---

    bool IsGhost = false;
    bool IsCurrentlyCoopReviving = false;
    int reviveCount = 0;

    void PublicBecomeGhost();
    void DoGhostBlank();
    virtual void ResurrectFromBossKill();
    void ResurrectFromChest(Vector2 chestBottomCenter);
    // Without an amount of health, with all of it.
    Routine CoopResurrectInternal(Vector3 targetPosition, Ref<spkSpriteAnimationClip> clipToWaitFor, bool isChest,
                                  bool needNetSync, float forceHp = 0);
    // An arrow that leads to the partner.
    void DoCoopArrow();

    // --- Extra lives ---

    bool IsDarkSoulsHollow = false;

    void TriggerDarkSoulsReset(bool dropItems = true, int cursedHealthMaximum = 1);
    void ContinueDarkSoulResetCoop();
    void HandleDarkSoulsHollowTransition(bool isHollow = true);
    void DropPileOfSouls();
    void HandleCloneItem(ExtraLifeItem* source);

    // --- Pits ---

    PitHelpers pitHelpers;
    OverridableBool ImmuneToPits{false};
    std::string LevelToLoadOnPitfall;  // instead of the usual way back
    Event<void()> OnPitfall;

    void Fall() override;
    void ModifyPitVectors(Rect& rect) override;
    // Ends a fall where the player is.
    void PitOut();
    Routine FallDownCR();
    RoomHandler* GetCurrentCellPitfallTarget() const;

    // Arrivals: from above, spinning from high above, and out of an enemy.
    void DoInitialFallSpawn(float invisibleDelay);
    void DoSpinfallSpawn(float invisibleDelay);
    void DoSpitOut();

    // --- Teleports ---

    // At once.
    void WarpToPoint(Vector2 targetPoint, bool useDefaultPoof = false, bool doFollowers = false,
                     bool extraEffect = false);
    void WarpToPointAndBringCoopPartner(Vector2 targetPoint, bool useDefaultPoof = false, bool doFollowers = false);
    // Beside him if there is room, so that neither hides the other.
    void ReuniteWithOtherPlayer(PlayerController* other, bool useDefaultVFX = false);
    // Where somebody else can stand near him in this room and be seen. Whoever comes in a doorway is in no room and
    // sees none.
    Vector2 FindPlaceBeside(const RoomHandler* room) const;
    // The point itself, or the nearest one at which he doesn't stick in a wall.
    Vector2 FindPlaceAt(Vector2 point) const;
    // Brings body and followers up to date after a move.
    void Reinitialize();
    // With a fade, and the partner comes along.
    void TeleportToPoint(Vector2 targetPoint, bool useDefaultTeleportVFX);
    void AttemptTeleportToRoom(RoomHandler* targetRoom, bool force = false, bool noFX = false);
    bool CanReturnTeleport() const;
    void AttemptReturnTeleport(TeleporterController* teleporter);
    bool IsValidPlayerPosition(Vector2 newPosition) const;
    bool IsPositionObscuredByTopWall(Vector2 newPosition) const;

    // --- Levels ---

    float AdditionalChestSpawnChance = 0;
    bool HasGottenKeyThisRun = false;
    static inline bool IsResetInLastRoom = false;  // while a player is brought back to a room
    Event<void(PlayerController* player)> OnNewFloorLoaded;

    int MasteryTokensCollectedThisRun() const;
    void SetMasteryTokensCollectedThisRun(int value);
    virtual void OrvikOnLevelWasLoaded();
    void ClearPerLevelData();
    void PrepareForSceneTransition();
    // Into the given room, else the one from which it came.
    void EscapeRoom(EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom, RoomHandler* targetRoom = nullptr);
    void RespawnInPreviousRoom(bool doFullHeal, EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom,
                               RoomHandler* targetRoom = nullptr);

    // --- Script: what scenes do with the player ---

    bool usingForcedInput = false;  // it walks where forcedInput says
    Vector2 forcedInput;
    bool IgnoredByCamera = false;
    Ref<MineCartController> currentMineCart;
    Ref<MineCartController> previousMineCart;
    bool IsInMinecart() const { return currentMineCart != nullptr; }

    void ForceMoveToPoint(Vector2 targetPosition, float initialDelay = 0, float maximumTime = 2);
    // Along the axes that the direction has, until the centre has passed the threshold.
    void ForceMoveInDirectionUntilThreshold(Vector2 direction, float axialThreshold, float initialDelay = 0,
                                            float maximumTime = 1,
                                            const std::vector<SpeculativeRigidbody*>& passThroughRigidbodies = {});
    void ForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue);
    void ForceStaticFaceDirection(Vector2 direction);
    void ForceIdleFacePoint(Vector2 direction, bool quadrantize = true);
    void QueueSpecificAnimation(const std::string& animationName);
    std::string ArmorClip(std::string name) const;  // the one that shows whether there is armour
    // After the number of players has changed: two on one device stay in one view.
    void ReinitializeMovementRestrictors();
    Routine PlayAniToOver(std::string aniName, std::function<void()> over);
    const std::string& OverridePlayerSwitchState() const;
    void SetOverridePlayerSwitchState(const std::string& value);

    void DoVibration(Vibration::Time time, Vibration::Strength strength);
    void DoVibration(float time, Vibration::Strength strength);
    void DoVibration(Vibration::Time time, Vibration::Strength largeMotor, Vibration::Strength smallMotor);
    void DoSustainedVibration(Vibration::Strength strength);
    void DoSustainedVibration(Vibration::Strength largeMotor, Vibration::Strength smallMotor);
    void DoScreenShakeVibration(float time, float magnitude);

    // --- Remote: what the other peer's player did, to be repeated by its image here ---

    void RemotePlayerStartFire();
    void RemotePlayerContinueFire(bool canAttack);
    void RemotePlayerStopFire(bool canAttack);
    void RemotePlayerChangeGun(int changeIndex) { ChangeGun(changeIndex); }
    void RemotePlayerReload() { DoReloadAction(); }
    void RemotePlayerUseBlank() { DoConsumableBlank(); }
    void RemotePlayerGhostUseBlank() { DoGhostBlank(); }
    void RemotePlayerStartBrindlecrest(Vector2 direction);
    void RemotePlayerStopBrindlecrest();
    void RemotePlayerAddItem(int itemId);
    void RemotePlayerUseItem() { UseItem(); }
    void RemotePlayerAddGun(int gunId, int ammo);
    void RemotePlayerDropGun(const PlayerGunNetInfo& gunInfo);
    void RemotePlayerThrowGun(const PlayerGunNetInfo& gunInfo);
    void RemotePlayerDropItem(const PlayerItemNetInfo& itemInfo);
    void RemotePlayerShareItem(const PlayerItemNetInfo& itemInfo);
    // Asks the other peer once for all that its player has.
    void SelfRemtePlayerVerifiction();
    // Calls of the network's, made a little after a warp.
    void Fun();
    void WarpToSyncFun();

protected:
    // What the spaceship does in its own way.
    virtual Vector2 HandlePlayerInput();
    virtual void PlayBrindlecrestAnimation(Vector2 direction);
    virtual void HandleFlipping(float gunAngle);
    virtual void CheckSpawnEmergencyCrate();
    virtual void CheckSpawnAlertArrows();
    virtual void OnPreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                         SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);

    // What all sections ask for; each is null where there is none.
    PlayerController* Partner() const;  // on the same device

    Ref<TombrelActions> m_activeActions;  // of this frame; null for a remote player
    PlayerInputState m_inputState = PlayerInputState::AllInput;
    RizovOrivState m_rizovOrivState = RizovOrivState::None;
    float m_rizovOrivTimer = 0;
    float m_currentGunAngle = 0;
    bool m_handlingQueuedAnimation = false;  // base animations wait
    int m_blanks = 0;
    Ref<RoomHandler> m_currentRoom;

private:
    friend class PlayerDeathSequence;
    friend class PlayerSpaceshipController;
    friend class PlayerAim;
    friend class PlayerBlanks;
    friend class PlayerCommands;
    friend class PlayerDeath;
    friend class PlayerFrame;
    friend class PlayerGuns;
    friend class PlayerHands;
    friend class PlayerInteraction;
    friend class PlayerItems;
    friend class PlayerLevels;
    friend class PlayerLooks;
    friend class PlayerPits;
    friend class PlayerPoses;
    friend class PlayerRoll;
    friend class PlayerRooms;
    friend class PlayerScenes;
    friend class PlayerSetUp;
    friend class PlayerShots;
    friend class PlayerStatus;
    friend class PlayerTeleports;

    std::unique_ptr<PlayerOwn> m_own;  // his parts: all that he does and remembers for himself

    // What he hears of.
    void Damaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                 Vector2 damageDirection);
    void HealthChanged(float result, float max);
    void RevengeRevive(PlayerController* player);
    void Instance_OnNewLevelFullyLoaded();
    void OnGunChanged(Gun* previous, Gun* current, Gun* previousSecondary, Gun* currentSecondary, bool newGun);
    void AnimationCompleteDelegate(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void QueuedAnimationComplete(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void RollPitMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                   bool& validLocation);
    void CameraBoundsMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                        bool& validLocation);
};
