#pragma once
#include "player/PlayerController.h"

// What only the player himself needs, so that others aren't built again when it changes.

// A part of him with a state of its own. It does its work with him.
class PlayerPart {
public:
    explicit PlayerPart(PlayerController* player) : m_player(player) {}

protected:
    using RizovOrivState = PlayerController::RizovOrivState;
    using EscapeSealedRoomStyle = PlayerController::EscapeSealedRoomStyle;

    auto* healthHaver() const { return m_player->healthHaver(); }
    auto* knockbackDoer() const { return m_player->knockbackDoer(); }
    auto* specRigidbody() const { return m_player->specRigidbody(); }
    auto* sprite() const { return m_player->sprite(); }
    auto* spriteAnimator() const { return m_player->spriteAnimator(); }
    auto* transform() const { return m_player->transform(); }
    auto* gameObject() const { return m_player->gameObject(); }
    auto* StartRoutine(Routine routine) const { return m_player->StartRoutine(std::move(routine)); }

    PlayerController* m_player;
};

// The dodge roll, and the blink of those who teleport instead.
class PlayerRoll : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    // Roll.
    bool HandleStartBrindlecrest(Vector2 moveDirection);
    bool HandleStartBlink(Vector2 moveDirection);
    // By the touch control that was chosen for it; nothing while there is no wish to roll.
    std::optional<Vector2> ReadRollDirection(Vector2 moveDirection);
    std::optional<Vector2> ReadTouchRollDirection();
    Vector2 StickRollDirection() const;
    void AnnounceRoll();
    bool CheckBrindlecrestDepth() const;
    void BeginRollState(RizovOrivState state);
    void CoolDownByRolling();
    void ContinueSlide();
    bool IsOverSlideSurface();
    bool WasHitByThisRoll(const AIActor* enemy) const;
    bool KillFrozenEnemy(AIActor* enemy);
    void HandleContinueBrindlecrest();
    void HandlePostBrindlecrestTimer();
    float GetBrindlecrestSpeed() const;
    bool KeepChargingDuringRoll() const;
    bool IsRollInputDirectionValueValid(float limit) const;

    int currentBrindlecrestDepth = 0;
    bool isSlidingOverSurface = false;
    bool hasFiredWhileSliding = false;
    std::vector<Ref<AIActor>> rollDamagedEnemies;
    bool handleBrindlecrestStartThisFrame = false;
    float postBrindlecrestGunTimer = 0;
    Vector2 rollStickDirection;

    // Blink.
    void AimBlink();
    void HoldCamera(bool isHeld);
    bool CanBlinkToPoint(Vector2 point, Vector2 centerOffset) const;
    void UpdateBlinkShadow(Vector2 delta, bool canWarpDirectly);
    void ClearBlinkShadow();
    Routine HandleBlinkBrindlecrest();
    void EndBlinkDodge();
    Routine DestroyEnemyBulletsInCircleForDuration(Vector2 center, float radius, float duration);

    float timeHeldBlinkButton = 0;
    Vector2 cachedBlinkPosition;
    Ref<spkSprite> extantBlinkShadow;
};

// Falls into pits and the ways back, and arrivals from above.
class PlayerPits : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    Routine PitRespawn(Vector2 splashPoint);
    Routine HandleFallSpawn(float invisibleDelay);
    Routine HandleSpinfallSpawn(float invisibleDelay);
    Routine HandleSpitOut();
    void TogglePitClipping(bool doClip);
    RoomHandler* PitfallRoom() const;  // into which the pit leads, or null
    bool FallsIntoMaintenance() const;
    void ChooseLevelBelow();
    void SetCollides(bool isSolid);
    void ToggleBody(bool isShown);
    bool SinkBelowFloor(float elapsed);
    void TakePitDamage();
    Routine BeginInterruption();
    void EndInterruption();
    Routine ArriveInRoom(Ref<RoomHandler> room);
    Routine ArriveInMaintenance(Ref<GameObject> room);
    Routine FadeBeforeLevel();
    void LoadLevelBelow();
    Routine ReturnFromPit();
    Routine WaitForPartnerInCart();
    void CorrectSafePosition();
    void FinishArrival();

    bool interruptingPitRespawn = false;
    bool skipPitRespawn = false;
    std::string cachedLevelToLoadOnPitfall;
};

// Teleports: he vanishes, is moved behind a short fade and appears, and can go back once.
class PlayerTeleports : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    // A place for him among a room's free cells, two by two. Nothing when there are none.
    std::optional<Vector2> FindPlace(const RoomHandler& room) const;
    Vector2 BeginTeleport();
    void MoveBehindFade(Vector2 target, Vector2 cameraOffset);
    void PlaceBeamAtFeet(GameObject* effect) const;
    void ToggleAllRenderers(bool isShown, const std::string& reason);
    void MarkWayBack(TeleporterController* teleporter);
    Routine HandleTeleport(Ref<TeleporterController> teleporter, Vector2 targetSpot, bool isReturnTeleport, bool noFX);
    Routine HandleTeleportToPoint(Vector2 targetPoint, Ref<GameObject> departureVFX, Ref<GameObject> arrivalVFX1,
                                  Ref<GameObject> arrivalVFX2);

    Ref<TeleporterController> returnTeleporter;
    Vector2 cachedTeleportSpot;
    bool isStartingTeleport = false;
};

// Death, and what follows: revenge, play as a ghost, revival, extra lives.
class PlayerDeath : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    // Death.
    bool EscapeDeath(float health);
    void TakeHarmlessHit();
    void RepeatTutorialRoom();
    void StopBody();
    void DieLast(bool isFromNet, bool ignoreCorpse);
    void HandleCoopDeath(bool ignoreCorpse, bool isFromNet);
    void HandleCoopDeathItemDropping();
    void DropOnDeath(PickupObject* pickup);
    void LeavePlay();
    void LeaveCorpse();
    static float InvariantFrameTime();
    Routine HandleDeath_CR();
    Routine HandleCoopDeath_CR(bool ignoreCorpse, bool isFromNet);
    Routine FrameDelayedInitialDeath(bool delayTilPostGeneration);
    Routine HandleFueledByRevenge();
    Routine InvariantWait(float delay);

    bool additionalReceivesTouchDamage = true;
    bool revenging = false;

    // Ghost.
    void HandleGhostAction();
    Ref<spkSpriteAnimationClip> RevivalClip() const;
    Routine PauseBeforeRevival();
    void LeaveGhostState();
    void FinishRevival();
    void HandleCoopSpecificTimers();
    Routine HandleCoopArrow();
    // Arrows turn in steps and can be blank for some frames.
    static float ArrowAngle(Vector2 direction);
    static void PlaceArrow(spkBaseSprite* arrow, Vector2 position, float angle);
    static bool IsBlank(const spkBaseSprite* arrow);

    float coopRoomTimer = 0;
    bool isCoopArrowing = false;

    // Extra lives.
    void ClearMeters();
    void HealAfterDeath(float robotArmor);
    void ComeToRest();
    bool IsLastAlive() const;
    void DoCloneEffect();
    Routine HandleCloneEffect();
    void RemoveCloneItem();
    void ReviveAfterCloning();

    bool cloneWaitingForCoopDeath = false;
    Ref<AfterImageTrailController> hollowAfterImage;
};

// His parts, and what he remembers for himself, by the sections of his header.
struct PlayerOwn {
    explicit PlayerOwn(PlayerController* player) : roll(player), pits(player), teleports(player), death(player) {}

    PlayerRoll roll;
    PlayerPits pits;
    PlayerTeleports teleports;
    PlayerDeath death;

    // Who it is.
    Ref<Renderer> renderer;  // once it is known
    Vector3 spriteDimensions;
    Ref<Transform> secondaryGunAttachPoint;
    Ref<CoinBloop> blooper;

    // Frame.
    Vector2 lastVelocity;
    float maxIceFactor = 0;
    std::optional<CellVisualDataCellFloorType> prevFloorType;  // under the feet, as the sounds know it
    bool cachedGrounded = true;
    float startingMovementSpeed = 0;
    float minimapIconUpdateDelay = 1;

    // Input.
    OverridableBool disableInput{false};
    bool newFloorNoInput = false;  // until the player does something
    Vector2 playerCommandedDirection;
    Vector2 lastNonzeroCommandedDirection;
    Vector2 playerRightStickInputDirection;

    // Aiming.
    std::optional<float> overrideGunAngle;
    Vector3 cachedAimDirection{1, 0, 0};
    Vector3 lastAimPointInWorld;
    bool highAccuracyAimMode = false;
    Vector2 previousAimVector;
    bool allowMoveAsAim = false;
    float superDuperAutoAimTimer = 0;

    // Guns.
    Ref<Gun> cachedQuickEquipGun;
    Ref<Gun> backupCachedQuickEquipGun;
    int equippedGunShift = 0;
    bool shouldContinueFiring = false;
    float controllerSemiAutoTimer = 0;
    float lastFiringTime = 0;
    Ref<StatModifier> tempStat;
    bool gunWasDropped = false;
    float dropGunTimer = 0;
    float redorEduzTimer = 0;
    int redorEduzFrames = 0;
    bool metalWasGeared = false;
    bool gunChangePressedWhileRedorEduzed = false;
    float gunGameDamageThreshold = 200;
    float gunGameElapsed = 0;

    // Hands.
    Vector3 startingAttachPointPosition;
    OverridableBool hideGunRenderers{false};
    OverridableBool hideHandRenderers{false};
    bool usingCustomHandType = false;
    int baseHandId = 0;
    Ref<spkSpriteCollectionData> baseHandCollection;

    // Items.
    int selectedItemIndex = 0;
    bool preventItemSwitching = false;
    bool suppressItemSwitchTo = false;
    bool itemWasDropped = false;
    float dropItemTimer = 0;
    float useItemHoldTime = 0;
    Ref<RunningRoutine> currentActiveItemDestruction;

    // Blanks.
    static constexpr float kCoopGhostBlankCooldown = 5;
    float blankCooldownTimer = 0;
    float lastUseBlankTime = 0;

    // Interaction.
    InterfaceRef<IPlayerInteractable> lastInteractionTarget;
    std::vector<InterfaceRef<IPlayerInteractable>> leapInteractables;
    bool interactedThisFrame = false;
    bool wasTalkingThisFrame = false;
    OverridableBool capableOfStealing{false};
    Ref<CompanionController> pettingTarget;
    float petDirection = 0;

    // Equipment.
    bool usesRandomStartingEquipment = false;
    bool randomStartingItemsInitialized = false;

    // Shots.
    int enemiesKilled = 0;

    // Status.
    bool isOnFire = false;
    Ref<RuntimeGameActorEffectData> onFireEffectData;
    float highStressTimer = 0;

    // Animation.
    Ref<spkSpriteAnimation> baseAnimationLibrary;
    Vector2 syncLastNonzeroCommandedDirection;

    // Looks.
    bool isVisible = true;
    OverridableBool hideRenderers{false};
    std::array<Ref<Material>, 3> cachedOverrideMaterials;
    std::vector<Ref<spkBaseSprite>> attachedSprites;
    std::vector<float> attachedSpriteDepths;
    bool isTemporaryZodovForUnlock = false;
    bool lastFollowerVisibilityState = true;
    Ref<StatModifier> turboSpeedModifier;
    Ref<StatModifier> turboEnemyBulletModifier;
    Ref<StatModifier> turboRollSpeedModifier;
    Ref<StatModifier> distanceStatModifier;

    // Rooms.
    bool isInCombat = false;
    CellData* currentExitCell = nullptr;
    Ref<RoomHandler> previousExitLinkedRoom;
    bool inExitLastFrame = false;
    std::vector<IntVector2> bellyvrelDepressedTiles;
    static inline Dictionary<IntVector2, float> s_bellyvrelDepressedTileTimers;
    IntVector2 cachedLastCenterCellBellyvrel;
    float elapsedNonalertTime = 0;
    bool isThreatArrowing = false;
    Ref<AIActor> threadArrowTarget;

    // Levels.
    int masteryTokensCollectedThisRun = 0;

    // Script.
    Ref<RunningRoutine> forceMove;
    std::string overridePlayerSwitchState;

    // Remote.
    bool needRequestVerify = true;
};
