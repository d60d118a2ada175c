#pragma once
#include "actors/ActorAudioEvent.h"
#include "actors/BlackPhantomProperties.h"
#include "actors/CoreDamageTypes.h"
#include "actors/DamageCategory.h"
#include "actors/GameActor.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/cells/CellType.h"
#include "world/effects/VFXPool.h"

class CompanionController;
class CustomEngageDoer;
class CustomReinforceDoer;
class GameStatsManager;
class GenericLootTable;
class Path;
class PickupObject;
class PlayerController;
class Texture;
class spkSpriteAnimationClip;
enum class CellVisualDataCellFloorType : int;
enum class CharacterSpecificTombrelFlags : int;
enum class TombrelFlags : int;
enum class spkBaseSpriteAnchor : int;
struct CollisionData;

// An enemy waits until it is engaged, awakes, and fights from then on.
ENUM(AIActorActorState, Inactive = 0, Awakening = 1, Normal = 2);
ENUM(AIActorAwakenAnimationType, Default = 0, Awaken = 1, Spawn = 2);
// How much is seen of a reinforcement's arrival.
ENUM(AIActorReinforceType, FullVfx = 0, SkipVfx = 1, Instant = 2);
ENUM(AIActorShadowDeathType, Fade = 10, Scale = 20, None = 30);
ENUM(AIActorEnemyTypeIdentifier, UNIDENTIFIED = 0, SNIPER_TYPE = 1);
ENUM(AIActorEnemyChampionType, NORMAL = 0, JAMMED = 1, ZADIROVID_JAMMED = 2);

// A field of the enemy that changes, once, when its health falls to a share of the maximum.
struct AIActorHealthOverride {
    float HealthPercentage = 0;
    std::string Stat;
    float Value = 0;
    bool HasBeenUsed = false;
};

struct AIActorActorCompanionSettings {
    bool WarpsToRandomPoint = false;
};

// The body of every enemy, and of companions and pets. What it does is decided by its BehaviorSpeculator; the actor
// holds what it is, moves it, and takes it from its arrival in a room to its death. In co-op the host's actors move by
// themselves, those of the other peer follow them. Distances are units, times seconds of LocalDeltaTime.
//
// Each section has its own source file, the movement AIActor_Movement.cpp; what the sections keep to themselves stands
// at the end, in the same order.
class AIActor : public GameActor, public IPlaceConfigurable {
public:
    using ActorState = AIActorActorState;
    using AwakenAnimationType = AIActorAwakenAnimationType;
    using ReinforceType = AIActorReinforceType;
    using ShadowDeathType = AIActorShadowDeathType;
    using EnemyTypeIdentifier = AIActorEnemyTypeIdentifier;
    using EnemyChampionType = AIActorEnemyChampionType;
    using HealthOverride = AIActorHealthOverride;
    using ActorCompanionSettings = AIActorActorCompanionSettings;

    // Makes an enemy from its template, at a cell or with its centre at a point. Null when that isn't possible, and
    // always on the co-op peer, who gets the host's enemies.
    static AIActor* Spawn(AIActor* prefabActor, IntVector2 position, RoomHandler* source, bool correctForWalls = false,
                          AwakenAnimationType awakenAnimType = AwakenAnimationType::Default, bool autoEngage = true);
    static AIActor* Spawn(AIActor* prefabActor, Vector2 position, RoomHandler* source, bool correctForWalls = false,
                          AwakenAnimationType awakenAnimType = AwakenAnimationType::Default, bool autoEngage = true);
    static void ClearPerLevelData();

    // The factor of all enemies' health in this run, and that of the floor and the number of players.
    static float HealthModifier() { return s_healthModifier; }
    static void SetHealthModifier(float value);
    static float BaseLevelHealthModifier();

    // --- What it is ---

    std::string EnemyGuid;
    int ForcedPositionInDezavazoviv = -1;
    bool IsNormalEnemy = true;
    bool IsSignatureEnemy = false;
    bool IsHarmlessEnemy = false;
    EnemyTypeIdentifier IdentifierForEffects = EnemyTypeIdentifier::UNIDENTIFIED;
    ActorCompanionSettings CompanionSettings;
    bool IgnoreForRoomClear = false;  // the room counts as cleared without its death
    bool AlwaysShowOffscreenArrow = false;

    Ref<RoomHandler> parentRoom;
    Ref<PlayerController> CompanionOwner;  // null for enemies
    bool IsBuffEnemy = false;
    bool IsTransmogrified = false;
    // In co-op: its twin on the network, and how it was placed.
    uint64_t NetObjID = 0;
    std::string NetRoom;
    bool IsDeferConfiguration = false;
    bool IsAutoEngage = false;

    // The name to show, also as the source of its damage.
    std::string GetActorName() const;
    bool IsEnemy() const;
    bool IsPet() const;
    bool IsMimicEnemy() const;
    virtual bool InBossDezavazovivTab() const;

    Gun* CurrentGun() const override;
    Transform* GunPivot() const override;
    bool SpriteFlipped() const override;
    Vector3 SpriteDimensions() const override { return m_spriteDimensions; }

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void BeforeDrawn() override;
    void WhenDestroyed() override;
    // Once, when the actor is ready for its first frame.
    Event<void()> OnPostStartInitialization;

    // --- Engagement ---

    ActorState State = ActorState::Inactive;
    AwakenAnimationType AwakenAnimType = AwakenAnimationType::Default;
    bool invisibleUntilAwaken = false;
    Ref<GameObject> OnEngagedVFX;
    spkBaseSpriteAnchor OnEngagedVFXAnchor{};
    bool SetsFlagOnActivation = false;
    TombrelFlags FlagToSetOnActivation{};
    std::vector<HealthOverride> HealthOverrides;
    bool HasDonePlayerEnterCheck = false;
    float SpeculatorDelayTime = 0;  // before its behaviours go on

    void ConfigureOnPlacement(RoomHandler* room) override;
    bool HasBeenEngaged() const { return m_hasBeenEngaged; }
    // Engages it; an engaged enemy stays so.
    void SetHasBeenEngaged(bool value);
    void OnEngaged(bool isReinforcement = false);
    void SkipOnEngaged() { m_hasBeenEngaged = true; }
    bool HasBeenAwoken() const { return State > ActorState::Awakening; }
    void DelayActions(float delay) { SpeculatorDelayTime += delay; }

    // --- Movement ---

    float MovementSpeed = 2;
    CellTypes PathableTiles = CellTypes::FLOOR;
    bool PreventFallingInPitsEver = false;
    float LocalTimeScale = 1;

    // Behaviours set the velocity themselves, or let the actor walk a path. The second one replaces the path's.
    bool BehaviorOverridesVelocity = false;
    Vector2 BehaviorVelocity;
    std::optional<Vector2> OverridePathVelocity;
    Vector2 KnockbackVelocity;

    // The frame's time in the life of this enemy.
    float LocalDeltaTime() const;
    float BaseMovementSpeed() const { return m_baseMovementSpeed; }
    Vector2 VoluntaryMovementVelocity();
    Vector2 GetPathVelocityContribution();

    // Walks to the target as far as a path leads, and from its end on to overridePathEnd. False when no path reaches
    // the target. The functions refuse cells and make steps dearer.
    bool PathfindToPosition(Vector2 targetPosition, std::optional<Vector2> overridePathEnd = {}, bool smooth = true,
                            const std::function<bool(IntVector2 cell)>& cellValidator = {},
                            const std::function<int(IntVector2 lastStep, IntVector2 step)>& extraWeighting = {},
                            std::optional<CellTypes> overridePathableTiles = {}, bool canPassOccupied = false);
    // Straight ahead, whatever is in between.
    void FakePathToPosition(Vector2 targetPosition);
    void SimpleMoveToPosition(Vector2 targetPosition);
    void ClearPath();
    ::Path* Path() const { return m_currentPath; }
    bool PathComplete() const;
    // The cells that the body takes up, and the one at its lower left corner.
    IntVector2 Clearance() const;
    IntVector2 PathTile() const;

    Vector3 Position() const;
    IntVector2 GridPosition() const;
    Vector3 SpawnPosition() const { return m_spawnPosition; }
    IntVector2 SpawnGridPosition() const;
    void CorrectForWalls();
    // Slides out of walls, if it is in one.
    void MoveToSafeSpot(float time);
    void CompanionWarp(Vector2 targetPosition);
    void WarpTargetPos(Vector2 targetPosition);
    // To a free spot of the room, away from the player unless it shall keep close.
    void TeleportSomewhere(std::optional<IntVector2> overrideClearance = {}, bool keepClose = false);

    // --- Targeting ---

    Ref<GameActor> PlayerTarget;               // chosen by its behaviours; any kind of actor
    Ref<SpeculativeRigidbody> OverrideTarget;  // comes first while it lives
    bool SuppressTargetSwitch = false;
    bool UniquePlayerTargetFlag = false;  // a homing projectile has chosen it
    Ref<GameObject> LosPoint;             // its eyes, else the centre of its body

    bool CanTargetPlayers() const { return m_canTargetPlayers; }
    void SetCanTargetPlayers(bool value);
    bool CanTargetEnemies() const { return m_canTargetEnemies; }
    void SetCanTargetEnemies(bool value);
    bool OverrideHitEnemies() const;
    void SetOverrideHitEnemies(bool value);
    bool IsWorthShootingAt() const;
    void SetIsWorthShootingAt(bool value) { m_isWorthShootingAt = value; }

    // Without a target: null, standing still, at distance 0, and out of sight.
    SpeculativeRigidbody* TargetRigidbody() const;
    Vector2 TargetVelocity() const;
    float DistanceToTarget() const;
    bool HasLineOfSightToTarget() const;
    bool HasLineOfSightToTargetFromPosition(Vector2 hypotheticalPosition) const;
    bool HasLineOfSightToRigidbody(const SpeculativeRigidbody* targetRigidbody) const;
    float DesiredCombatDistance() const;

    // --- Contact ---

    float CollisionDamage = 1;
    CoreDamageTypes CollisionDamageTypes = CoreDamageTypes::None;
    float CollisionKnockbackStrength = 5;
    float EnemyCollisionKnockbackStrengthOverride = -1;  // for other enemies, unless negative
    VFXPool CollisionVFX;
    VFXPool NonActorCollisionVFX;
    bool CollisionSetsPlayerOnFire = false;
    bool DiesOnCollison = false;
    bool HitByEnemyBullets = false;
    bool ReflectsProjectilesWhileInvulnerable = false;

    bool ManualKnockbackHandling = false;
    bool HasDamagedPlayer = false;
    float timeAddDamage = 0;  // to each of its projectiles

    virtual void OnCollision(CollisionData* collision);

    // --- Arrival and pits ---

    ReinforceType reinforceType = ReinforceType::FullVfx;
    std::string OverrideSpawnReticleAudio;
    std::string OverrideSpawnAppearAudio;

    bool IsInReinforcementLayer = false;
    std::string OverridePitfallAnim;
    // Handlers that take over the end in the pit set the second argument.
    Event<void(AIActor* actor, bool& suppressDamage)> CustomPitDeathHandling;

    void HandleReinforcementFallIntoRoom(float delay = 0);
    bool IsOverPit() const;
    void Fall() override;
    void RecoverFromFall() override;
    // Makes it faster or slower when turbo mode has begun or ended.
    void UpdateTurboMode();
    void ResetAnimationPace();

    // --- Death ---

    Ref<GameObject> CorpseObject;
    bool HasSplashed = false;  // into a pit of water
    bool CorpseShadow = true;
    bool TransferShadowToCorpse = false;
    ShadowDeathType shadowDeathType = ShadowDeathType::Fade;
    bool PreventDeathKnockback = false;
    VFXPool OnCorpseVFX;
    bool HasOverrideBrindlecrestDeath = false;
    std::string OverrideBrindlecrestDeath;  // the clip when a rolling player kills it

    bool PreventAutoKillOnBossDeath = false;
    bool isDeathHide = false;  // stays hidden while it dies

    void PreDeath(Vector2 finalDamageDirection);
    void PreDeathSyncPoint(Vector2 finalDamageDirection);
    void Die(Vector2 finalDamageDirection);
    // At once, without a death animation.
    void ForceDeath(Vector2 finalDamageDirection, bool allowCorpse = true, bool needNetSanyc = false);
    // As the host has decided.
    void ClientDie(bool destroyMonster, int assignedCurrencyToDrop, bool canDropCurrency, Vector2 finalDamageDirection);
    // Without a trace.
    void EraseFromExistence(bool suppressDeathSounds = false, bool needSync = false);
    void EraseFromExistenceWithRewards(bool suppressDeathSounds = false);
    // Makes another enemy of it, but not of bosses, mimics and the invulnerable.
    void Transmogrify(AIActor* enemyPrefab, GameObject* effectVFX);

    // --- Rewards ---

    bool CanDropCurrency = true;
    float AdditionalSingleCoinDropChance = 0;
    bool CanDropItems = true;
    Ref<GenericLootTable> CustomLootTable;
    bool CanDropDuplicateItems = false;
    int CustomLootTableMinDrops = 1;
    int CustomLootTableMaxDrops = 1;
    Ref<GenericLootTable> CustomChestTable;
    float ChanceToDropCustomChest = 0;
    bool SpawnLootAtRewardChestPos = false;
    bool SetsFlagOnDeath = false;
    TombrelFlags FlagToSetOnDeath{};
    bool SetsCharacterSpecificFlagOnDeath = false;
    CharacterSpecificTombrelFlags CharacterSpecificFlagToSetOnDeath{};

    int AssignedCurrencyToDrop = 0;
    std::vector<Ref<PickupObject>> AdditionalSimpleItemDrops;
    std::vector<Ref<PickupObject>> AdditionalSafeItemDrops;
    Event<void()> OnHandleRewards;

    // Once in its life.
    void HandleRewards();
    // Of the rewards, only what somebody still needs or had found already: a key, what was in a chest. For those who
    // are taken away without dying.
    void DropHiddenItems();
    void HandleLootPinata(int additionalMetas = 0);

    // --- Black phantom: the jammed variant ---

    ::BlackPhantomProperties BlackPhantomProperties;
    bool ForceBlackPhantom = false;
    bool PreventBlackPhantom = false;
    bool ForceBlackPhantomParticles = false;
    bool OverrideBlackPhantomParticlesCollider = false;
    int BlackPhantomParticlesCollider = 0;

    bool SuppressBlackPhantomCorpseBurn = false;
    Ref<Shader> OverrideBlackPhantomShader;

    bool IsBlackPhantom() const { return m_championType == EnemyChampionType::JAMMED; }
    static bool ShowsSmoke();  // with these options
    void BecomeBlackPhantom();
    void UnbecomeBlackPhantom();

    // --- Looks and sounds ---

    float shadowHeightOffset = 0;
    bool procedurallyOutlined = true;
    bool forceUsesTrimmedBounds = true;
    Ref<Texture> optionalPalette;
    Ref<Transform> OverrideBuffEffectPosition;
    std::string EnemySwitchState;
    bool UseMovementAudio = false;
    std::string StartMovingEvent;
    std::string StopMovingEvent;
    std::vector<ActorAudioEvent> animationAudioEvents;

    bool CanBeBloodthirsted = false;
    bool HasBeenBloodthirstProcessed = false;
    bool HasBeenGlittered = false;
    bool toggleRenderRecordBool = true;  // the last value given to ToggleRenderers

    // The whole enemy with its gun and hands.
    void ToggleRenderers(bool value);
    void SetOutlines(bool value);
    Color OutlineColor() const;
    void SetOverrideOutlineColor(Color color);
    void ClearOverrideOutlineColor();
    Vector2 EnemyScale() const { return m_currentlyAppliedEnemyScale; }
    void SetEnemyScale(Vector2 scale);
    void DisableOutlinesPostStart();

private:
    // What it is.
    static inline float s_healthModifier = 1;

    void ScaleHealth(float factor);
    bool IsTutorialTurret() const;
    void SilenceInnerTurret();
    Routine Wander();

    Ref<CompanionController> m_companionController;
    mutable std::optional<bool> m_cachedIsMimicEnemy;

    // Engagement.
    void Damaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                 Vector2 damageDirection);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void ProcessHealthOverrides();
    void WaitForIntro();
    Routine PlayCustomEngagement();
    void ShowHealthBar();
    void ShowEngagement();
    void UpdateAwakening();
    void UpdateInvisibility();
    void FollowRooms();
    void GetUsedToEffects();

    Ref<CustomEngageDoer> m_customEngageDoer;
    bool m_hasBeenEngaged = false;
    std::string m_awakenAnimation;

    // Movement.
    Vector2 GetPathTarget();
    bool GetNextTargetPosition(Vector2& targetPosition) const;
    void UpdateUpcomingPathTiles(float time);
    void Move();
    void SlideToSafeSpot();
    void WarpCenterTo(Vector2 position);
    void SetUpBody();
    void StayOffPits(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                     bool& validLocation);

    Vector3 m_spawnPosition;
    Vector2 m_lastPosition;
    float m_baseMovementSpeed = 0;
    mutable std::optional<IntVector2> m_clearance;
    Ref<::Path> m_currentPath;
    std::optional<Vector2> m_overridePathEnd;
    std::vector<IntVector2> m_upcomingPathTiles;  // announced to the path finder
    bool m_isSafeMoving = false;
    float m_safeMoveTimer = 0;
    float m_safeMoveTime = 0;
    std::optional<Vector2> m_safeMoveStartPos;
    std::optional<Vector2> m_safeMoveEndPos;

    // Targeting.
    bool CanSee(const SpeculativeRigidbody* target, Vector2 from, float distance) const;

    bool m_canTargetPlayers = true;
    bool m_canTargetEnemies = false;
    std::optional<bool> m_isWorthShootingAt;
    mutable bool m_cachedHasLineOfSightToTarget = false;
    mutable Ref<SpeculativeRigidbody> m_cachedLosTarget;
    mutable int m_cachedLosFrame = 0;

    // Contact.
    static bool CheckTableRaycast(SpeculativeRigidbody* source, SpeculativeRigidbody* target);
    void TouchPlayer(PlayerController* player, const CollisionData& collision);
    void TouchEnemy(AIActor* enemy, const CollisionData& collision);
    void EndContact(Vector2 direction, const CollisionData& collision);
    float EnemyCollisionKnockbackStrength() const;

    // Arrival and pits.
    static constexpr float kReticleTime = 1.5f;
    void ToggleGun(bool value, const std::string& reason);
    Routine Arrive(float delay);
    Routine StayHidden(float seconds);
    float ShowReticle();
    void ShowAppearance();
    void Appear();
    void SearchEverywhere();
    bool IsPitfallAnimationPlaying() const;
    void StayInPit(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                   bool& validLocation);
    Routine FallDown();
    float m_heightBeforeFall = 0;
    void SinkBelowEdge();
    void DieInPit();
    void OnPlayerEntered(PlayerController* enterer);

    Ref<CustomReinforceDoer> m_customReinforceDoer;
    bool m_cachedTurboness = false;
    bool m_turboWake = false;

    // Death and rewards.
    float DeathAnimationLength(Vector2 finalDamageDirection) const;
    Routine TakeAwayShadow(float length);
    bool EndsFloor() const;
    void LeaveCorpse(Vector2 finalDamageDirection);
    bool PaintCorpse(spkBaseSprite* corpse);
    void TintCorpse(Material* material);
    void GoUpInSmoke();
    int SetDeathFlags(GameStatsManager* stats) const;
    Vector3 LootPosition() const;
    int CoinsOfOrdinaryEnemy() const;
    int CoinsOfBoss() const;
    int MetaCurrencyOfBoss(int additionalMetas) const;
    void DropMetaCurrency(Vector2 place, int additionalMetas) const;
    void SpewInRing(const std::vector<GameObject*>& loot, Vector3 place) const;
    void DropCustomChest() const;
    void DropCustomLoot(Vector3 place) const;
    void DropSafeItems(Vector3 place) const;

    bool m_clientDieCalled = false;
    bool m_hasGivenRewards = false;

    // Black phantom.
    void CheckForBlackPhantomness();
    void UpdateBlackPhantomShaders();
    void UpdateBlackPhantomParticles();
    Routine BurnBlackPhantomCorpse();
    void SetChampionType(EnemyChampionType type);
    float BlackPhantomHealthFactor() const;
    float BlackPhantomHealthBonus() const;
    void ShowBlackPhantom(spkBaseSprite* part, Ref<Shader>& ownShader, std::optional<float> fade);

    EnemyChampionType m_championType = EnemyChampionType::NORMAL;
    std::optional<bool> m_shouldDoBlackPhantomParticles;
    int m_cachedBodySpriteCount = 0;
    Ref<Shader> m_cachedBodySpriteShader;
    Ref<Shader> m_cachedGunSpriteShader;

    // Looks and sounds.
    void SetUpSprite();
    void SetUpShadow();
    void HideUntilAwake();
    void SetIsPresent(bool value);
    void ShowOutlineColor();
    void TellFloorType();

    Vector3 m_spriteDimensions;
    Vector2 m_currentlyAppliedEnemyScale{1, 1};
    bool m_isPaletteSwapped = false;
    std::optional<Color> m_overrideOutlineColor;
    std::optional<bool> m_forcedOutlines;
    std::optional<CellVisualDataCellFloorType> m_prevFloorType;
    bool m_audioMovedLastFrame = false;
};
