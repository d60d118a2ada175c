#pragma once
#include "player/PlayerController.h"
#include "player/RunScore.h"
#include "view/camera/PlaceInView.h"

class AfterImageTrailController;
class CellData;
class CoinBloop;
class OrvikInput;
enum class CellVisualDataCellFloorType : int;
enum class GunAttackResult : int;
enum class PlayerStatsStatType : int;
enum class StatModifierModifyMethod : int;

// What only the player himself needs, so that others aren't built again when it changes.

// A part of him with a state of its own. It does its work with him.
class PlayerPart {
public:
    explicit PlayerPart(PlayerOwn& own);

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
    auto* StartRoutine(Routine routine) const { return m_player->StartRoutine(m_player, std::move(routine)); }

    PlayerController* const m_player;
    PlayerOwn& m_own;
};

// The dodge roll, and the blink of those who teleport instead.
class PlayerRoll : public PlayerPart {
public:
    using PlayerPart::PlayerPart;
    static constexpr const char* kBlink = "blink";  // why he is untouchable
    // Why his hands and his gun are hidden.
    static constexpr const char* kRoll = "rizovoriv";
    static constexpr const char* kAfterRoll = "postrizovoriv";

    // Roll.
    void ShowHands();  // and the gun in them
    bool HandleStartBrindlecrest(Vector2 moveDirection);
    bool HandleStartBlink(Vector2 moveDirection);
    // By the touch control that was chosen for it; nothing while there is no wish to roll.
    std::optional<Vector2> ReadRollDirection(Vector2 moveDirection);
    std::optional<Vector2> ReadTouchRollDirection();
    void RememberFlick();
    Vector2 StickRollDirection() const;
    Vector2 DirectionMeant(Vector2 moveDirection);
    void ScuffFeet();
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
    // From the roll's end until he holds his gun again, when he stands.
    bool IsGettingUp() const { return postBrindlecrestGunTimer > 0; }
    float GetBrindlecrestSpeed() const;
    bool KeepChargingDuringRoll() const;
    float RememberUntil() const;  // what is pressed now; a moment longer than he rolls
    bool IsRollInputDirectionValueValid(float limit) const;

    int currentBrindlecrestDepth = 0;
    bool isSlidingOverSurface = false;
    bool hasFiredWhileSliding = false;
    std::vector<Ref<AIActor>> rollDamagedEnemies;
    bool handleBrindlecrestStartThisFrame = false;
    float postBrindlecrestGunTimer = 0;
    Vector2 rollStickDirection;
    Vector2 flickedDirection;  // on the touch screen, while he still rolled
    float flickCountsUntil = 0;
    Vector2 lastWalkDirection;
    float lastWalkTime = -1;
    std::optional<float> rollsOnAt;  // the time at which a press without a direction takes the last one

    // Blink.
    void AimBlink();
    void CeaseToAimBlink();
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
    std::optional<ShownElsewhere> shownElsewhere;
};

// Falls into pits and the ways back, and arrivals from above.
class PlayerPits : public PlayerPart {
public:
    using PlayerPart::PlayerPart;
    static constexpr const char* kFall = "pitfall";  // why he is hidden, safe and helpless

    Routine PitRespawn();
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
    void ReachBottom();
    void ResetPicture(bool wasPulledOut);
    void EndFall();
    bool ForetellReturn(float seconds);
    void TakePitDamage();
    Routine BeginInterruption();
    void EndInterruption();
    Routine ArriveInRoom(Ref<RoomHandler> room, Ref<RoomHandler> from);
    Routine FollowDown(Ref<PlayerController> partner);
    Routine ArriveInMaintenance(Ref<GameObject> room);
    void BringPartner();
    Routine FadeBeforeLevel();
    void LoadLevelBelow();
    Routine ReturnFromPit();
    Routine WaitForPartnerInCart();
    void GoToSafePosition();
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
    Vector2 PlaceOn(IntVector2 twoByTwo) const;
    bool IsFree(IntVector2 twoByTwo) const;
    void LeaveFor(Vector2 target) const;
    Vector2 BeginTeleport();
    void MoveBehindFade(Vector2 target, Vector2 cameraOffset);
    void ReleaseCamera() const;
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
    static constexpr const char* kGhost = "ghostliness";  // why he has no hands
    static constexpr const char* kDying = "death";        // why he is helpless

    // Death.
    bool EscapeDeath(float health);
    void TakeHarmlessHit();
    void RepeatTutorialRoom();
    void StopBody();
    void DieLast(bool isFromNet, bool ignoreCorpse);
    void HandleDeathPhotography();
    void BecomeGhost();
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
    class LastChance;
    Routine InvariantWait(float delay);

    // Each death and each revival is a passage of its own, and what was left of the one before ends with it. Where
    // words of a partner come late, or several at once, it may still be going on.
    int BeginPassage();
    bool IsPassageOver(int number) const { return number != passage; }
    // Also whoever is about to become a ghost.
    bool IsToBeRevived() const;
    static void Revive(PlayerController* player);
    // A copy whose player has long been saying something else of himself.
    static void MatchCopy(PlayerController* copy, bool isAlive);

    bool additionalReceivesTouchDamage = true;
    Ref<RunningRoutine> revenge;  // the last one
    static constexpr const char* kRevivalPause = "revivepause";
    int passage = 0;
    bool isBecomingGhost = false;
    float mismatchedSince = 0;

    // Ghost.
    void HandleGhostAction();
    Ref<spkSpriteAnimationClip> RevivalClip() const;
    Routine PauseBeforeRevival(int number);
    void LeaveGhostState();
    void FinishRevival();
    void HandleCoopSpecificTimers();
    void OpenLostFight();
    Routine HandleCoopArrow();
    // Arrows turn in steps and can be blank for some frames.
    static float ArrowAngle(Vector2 direction);
    static void PlaceArrow(spkBaseSprite* arrow, Vector2 position, float angle);
    static bool IsBlank(const spkBaseSprite* arrow);

    float coopRoomTimer = 0;
    float lostFightTime = 0;
    bool isCoopArrowing = false;

    // Extra lives.
    void ClearMeters();
    void ComeToRest();
    bool IsLastAlive() const { return IsLastAlive(*m_player); }
    static bool IsLastAlive(const PlayerController& hero);
    static void UseCloneItem(PlayerController* player, bool isLast);
    static bool& WaitsForClone(PlayerController& player);
    void DoCloneEffect();
    Routine HandleCloneEffect();
    void RemoveCloneItem();
    void ReviveAfterCloning();

    bool cloneWaitingForCoopDeath = false;
    Ref<AfterImageTrailController> hollowAfterImage;
};

// How he comes to be, and what he begins with.
class PlayerSetUp : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    bool StartsWithRandomEquipment() const;
    void DrawRandomEquipment();
    void SetUpSound();
    void SetUpPlaces();
    void SetUpStats();
    void SetUpBody();
    void AddOutline();
    void SetUpConsumables();
    void SetUpHands();
    void SetUpMaterial();
    void ContinueGameForTwo();
    void InitializeInventory();
    void InitializeCallbacks();
    void UpdatePlayerShadowPosition();
    void AddStartingGuns();
    void TakeGunsOfCostume() const;

    Ref<Renderer> renderer;  // once it is known
    Vector3 spriteDimensions;
    Ref<Transform> secondaryGunAttachPoint;
    Ref<CoinBloop> blooper;
    bool usesRandomStartingEquipment = false;
    bool randomStartingItemsInitialized = false;
};

// What each frame brings: how fast he is, what follows him, and what the other peer and the HUD hear of it.
class PlayerFrame : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    void UpdatePetting();
    void CeaseForbiddenFire();
    void EndFinishedRoll();
    void UpdateFloorType();
    void UpdateCommandedDirection();
    void UpdateAverageVelocity();
    void UpdateVelocity();
    void HandleSurroundings();
    Vector2 WalkingVelocity();
    Vector2 RollingVelocity() const;
    float Haste() const;
    Vector2 SlideOnIce(Vector2 velocity);
    void KeepApartFromOtherPlayer();
    float HeightBeforeEnemies() const;
    void UpdateHeight();
    void UpdateLanding();
    void UpdateDepths();
    void CountPlayTime() const;
    void UpdateCombat();
    void UpdateRandomGuns();
    void CountDistance() const;
    void UpdateAnimationLibrary();
    void UpdateTimers();
    void UpdateGhost();
    void UpdateHud() const;
    void RemotePlayerVerificationUpdate();

    Vector2 lastVelocity;
    float maxIceFactor = 0;
    std::optional<CellVisualDataCellFloorType> prevFloorType;  // under the feet, as the sounds know it
    bool cachedGrounded = true;
    bool isBeforeEnemies = false;  // in which he stands
    float startingMovementSpeed = 0;
    float minimapIconUpdateDelay = 1;
    bool needRequestVerify = true;
};

// What his player wants, by keys, sticks and touch.
class PlayerCommands : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    Vector2 HandleBaseAction(Vector2 v);
    void HandleAcceptingNonMotionInputAction(OrvikInput* input);
    void RecordStickRollDirection();
    void HearMapAction();
    void HandleToggleMiniMapAction();
    bool IsFunctionKeyCanInteract() const;
    OrvikInput* OwnInput() const;  // null for a player of another peer
    Vector2 StopAtWalls(Vector2 direction) const;
    float SlipPastCorner(IntVector2 push) const;
    bool IsDoorwayAt(Vector2 place) const;
    void HearEndOfHold();
    Vector2 StopAtPits(Vector2 direction) const;

    static OverridableBool& IsHelpless(PlayerController& hero);  // see Helplessness.h

    OverridableBool disableInput{false};
    OverridableBool isHelpless{false};
    bool newFloorNoInput = false;  // until the player does something
    bool isMapOwed = false;        // its button is down, and nothing has come of it yet
    Vector2 playerCommandedDirection;
    Vector2 pushedDirection;  // the same before walls stop him
    Vector2 heldSinceFall;    // leads him over the edge of no pit, until he lets go or turns
    Vector2 lastNonzeroCommandedDirection;
    Vector2 thumbOnFireStick;  // of the last frame, so that a shot that is let go still flies there
};

// Where he aims, with some help.
class PlayerAim : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    struct AimSearch;
    Vector3 FindManualAimPoint();
    Vector3 FindAssistedAimPoint();
    Vector2 ReadAim(bool& hasNoAim);
    Vector2 ReadWalk();
    Vector2 ReadPreciseAim();
    void ConsiderTarget(IAutoAimTarget* target, AimSearch& search);
    static bool IsBehindWall(const AimSearch& search, Vector2 point);
    bool MayLockOn(const IAutoAimTarget& target, float distance) const;
    bool IsLeavingTarget() const;
    void ChooseTarget(const AimSearch& search, bool isFiring);
    void ForgetReleasedAim();
    static Vector2 PlaceOf(const PlayerController& player);

    bool isAimOfRelease = false;  // which forceAimPoint holds until that shot is fired
    std::optional<float> overrideGunAngle;
    Vector3 cachedAimDirection{1, 0, 0};
    Vector3 lastAimPointInWorld;
    bool isOnTarget = false;  // it lies on what aim assist has chosen
    bool highAccuracyAimMode = false;
    Vector2 previousAimVector;
    bool allowMoveAsAim = false;
    float lastFirmWalkTime = 0;  // when the stick was last at rest or pushed well
    float superDuperAutoAimTimer = 0;
};

// His guns: the trigger, and all ways to change, reload and drop them.
class PlayerGuns : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    void HandleGunFiringInternal(Gun* targetGun, OrvikInput* input, bool isSecondary);
    void TakeUp(Gun* gun);
    void AnswerPress(Gun* targetGun, OrvikInput* input, bool isSecondary);
    GunAttackResult BeginFire(Gun* gun);
    void ContinueFire(Gun* gun);
    void RewardPatience();
    void EndRewardOfPatience();
    void SwallowPress(OrvikInput* input);
    int SkipGuns(int change, bool skipsEmpty) const;
    void HandleGunViewAction();
    void HoldTowardsAim();
    void HandleSwapGunTriggerAction();
    void HandleGunHotKeyAction();
    void HandleGunChangeAction();
    void HandleRedorEduzGunSelectAction();
    void HandleDropGunAction();
    void HandleReloadAction();
    void CacheQuickEquipGun();
    void RefuseIfAlone() const;
    bool CanAttack() const;

    Ref<Gun> cachedQuickEquipGun;
    Ref<Gun> backupCachedQuickEquipGun;
    int equippedGunShift = 0;
    bool shouldContinueFiring = false;
    float controllerSemiAutoTimer = 0;
    float lastFiringTime = 0;
    std::array<float, 2> shotWantedUntil{};  // from the main gun, and from the second one
    Ref<StatModifier> tempStat;
    bool gunWasDropped = false;
    float dropGunTimer = 0;
    float redorEduzTimer = 0;
    int redorEduzFrames = 0;
    bool metalWasGeared = false;
    float gunGameDamageThreshold = 200;
    float gunGameElapsed = 0;
};

// His hands, and how they hold what they hold.
class PlayerHands : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    // Round about zero, so that length and direction change evenly.
    static Vector3 Swing(Vector3 from, Vector3 to, float t);
    void ToggleWithGun(bool value, const std::string& reason = {});
    void HandleGunEquipInternal(Gun* gun, PlayerHandController* hand);
    void HandleGunUnequipInternal(Gun* gun);
    void HandleGunAttachPointInternal(Gun* targetGun, bool isSecondary);
    void HandleGunDepthInternal(Gun* targetGun, float gunAngle, bool isSecondary);
    static bool IsBarrelInWall(const Gun& gun);
    bool RenderBodyHand() const;
    void ShowHands(spkSpriteCollectionData* collection, int spriteId);

    Vector3 startingAttachPointPosition;
    OverridableBool hideGunRenderers{false};
    OverridableBool hideHandRenderers{false};
    bool usingCustomHandType = false;
    int baseHandId = 0;
    Ref<spkSpriteCollectionData> baseHandCollection;
};

// The items that he carries and uses.
class PlayerItems : public PlayerPart {
public:
    using PlayerPart::PlayerPart;
    static constexpr const char* kFind = "itemGet";  // why his gun is hidden and he is helpless

    void Carry(PickupObject* item);
    int ItemCapacity() const;
    bool MakeRoomFor(const PlayerItem& item);
    void TeachItemSwitching() const;
    static void SelectFor(PlayerController* player, int pickupId);
    bool HandleItemChangeAction();
    bool IsUseMeant(const OrvikInput& input);
    void HandleItemUseAction(const OrvikInput& input, bool changedThisFrame);
    void HandleItemDropAction();
    void DropKeys();
    void TakeOut(int index);
    void Use(PlayerItem* item);
    Routine TimedRemoveActiveItem(Ref<PlayerItem> item, float delay);
    void EndSpentItem();
    void EndBrokenPose();
    void PutFindAway();

    bool holdsUpFind = false;
    int selectedItemIndex = 0;
    bool preventItemSwitching = false;
    Ref<PlayerItem> spentItem;  // which still shows its end
    bool suppressItemSwitchTo = false;
    bool itemWasDropped = false;
    float dropItemTimer = 0;
    float useItemHoldTime = 0;
    float itemWantedUntil = 0;  // in real time
    Ref<RunningRoutine> currentActiveItemDestruction;
};

// Blanks, and what it takes to fire one.
class PlayerBlanks : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    void HandleBlankAction();
    bool PressesSticksForBlank() const;
    bool PayForBlank();
    void TellOfBlank();

    static constexpr float kCoopGhostBlankCooldown = 5;
    float blankCooldownTimer = 0;
    float lastUseBlankTime = 0;
    float sticksPressedUntil = 0;  // both, for a blank; buttons are remembered by themselves
};

// What he uses, pets and talks to.
class PlayerInteraction : public PlayerPart {
public:
    using PlayerPart::PlayerPart;
    static constexpr const char* kPetting = "petting";  // why his hands are hidden

    void HandleInteractiveAction();
    IPlayerInteractable* FindInteractable() const;
    void ChangeInteractable(IPlayerInteractable* target);
    void LetGo();  // of whatever he stands before
    void Interact(IPlayerInteractable* target);
    void PlayInteraction(const std::string& clip, bool isFlipped);
    bool IsUsePressed() const;
    void RememberPress(PlayerInputState state);
    bool CheckRangeHavePet() const;
    void HandlePetAction();

    InterfaceRef<IPlayerInteractable> lastInteractionTarget;
    std::vector<InterfaceRef<IPlayerInteractable>> leapInteractables;
    bool interactedThisFrame = false;
    float eagerness = 0;  // seconds for which a press is remembered
    Vector2 pressPlace;
    float findFlight = 0;    // seconds until what a chest held has surely landed
    Vector2 findPlace;       // where he opened that chest
    float nextWareFrom = 0;  // in real time
    bool wasTalkingThisFrame = false;
    OverridableBool capableOfStealing{false};
    Ref<CompanionController> pettingTarget;
    float petDirection = 0;
};

// What becomes of his shots.
class PlayerShots : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    void HandleShadowBulletStat(Projectile* projectile);
    const Projectile* ShadowOverride() const;
    bool MayChangeRandomGun() const;
    Routine SpawnShadowBullet(Ref<Projectile> projectile, float additionalDelay, bool shadowColoration);

    static int& KillsOf(PlayerController& player);
    static RunScore& ToldScoreOf(PlayerController& player);
    RunScore toldScore;  // of a partner online, by himself
    int enemiesKilled = 0;
};

// What he suffers from: fire, poison, drain.
class PlayerStatus : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    static constexpr const char* kColorSource = "player status effects";

    void UpdateStatus();
    void UpdateDrain();
    bool UpdateFire();
    void UpdatePoison();
    void SoundAilments();

    bool isOnFire = false;
    std::array<bool, 4> isAiling{};  // by their meters, but for the fire
    Ref<RuntimeGameActorEffectData> onFireEffectData;
    float highStressTimer = 0;
};

// His animations.
class PlayerPoses : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    // Goes on with the clip of the same name.
    void ChangeAnimationLibrary(spkSpriteAnimation* library);
    Routine PlayToEnd(std::string clip);
    float BodyAngle() const;
    bool IsHoldingGun(bool forceTwoHands) const;
    void HandleAnimations(Vector2 v, float gunAngle);
    void HandleAttachedSpriteDepth(float gunAngle);
    // His whole body says no.
    void ShakeHead() const;
    // What was pressed can't be done, as one sees and hears.
    void Refuse() const;

    Ref<spkSpriteAnimation> baseAnimationLibrary;
    Vector2 syncLastNonzeroCommandedDirection;
};

// Costumes, materials, and what hides him; the numbers that change with the way to play.
class PlayerLooks : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    static void ChangeHideReasons(OverridableBool& reasons, bool isShown, const std::string& reason);
    void FinishCostumeChange(int newCostumeId);
    void SwapHands();
    void AddModifier(Ref<StatModifier>& modifier, PlayerStatsStatType stat, StatModifierModifyMethod method,
                     float amount);
    void RemoveModifier(Ref<StatModifier>& modifier);
    void UpdateTurboModeStats();
    void ForgetTurboModifiers();
    void UpdateNetModeStats();

    OverridableBool isVisible{true};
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
};

// The rooms that he walks through, and the threats in them.
class PlayerRooms : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    // The cells under the corners of the collider: lower left, lower right, upper left, upper right.
    using CellCorners = std::array<CellData*, 4>;
    void HandleRoomProcessing();
    void FollowPlace();
    RoomHandler* FindLinkedRoom(const CellCorners& corners);
    void ApproachRoom(RoomHandler* room, const CellCorners& corners);
    bool IsExitBlocked() const;
    void MoveIntoRoom(RoomHandler* room);
    void BeginWhatWaits();
    void FinishExit();
    void LeaveStaleRooms(const RoomHandler* candidate);
    void PressFloor();
    Color RoomAmbientColor() const;
    void HandleCurrentRoomExtraData();
    void ResetThreatArrow();
    static bool IsThreat(const AIActor* enemy);
    Routine HandleThreatArrow();

    bool isInCombat = false;
    CellData* currentExitCell = nullptr;
    Ref<RoomHandler> previousExitLinkedRoom;
    bool inExitLastFrame = false;
    bool onlyLooksOn = false;  // as a ghost where nobody else has been
    std::vector<IntVector2> bellyvrelDepressedTiles;
    static inline Dictionary<IntVector2, float> s_bellyvrelDepressedTileTimers;
    IntVector2 cachedLastCenterCellBellyvrel;
    float elapsedNonalertTime = 0;
    bool isThreatArrowing = false;
    Ref<AIActor> threadArrowTarget;
};

// From one floor or room to another, and what he has there.
class PlayerLevels : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    void RefillBlanks();
    void GiveRandomStartingItems();
    const std::vector<int>& StartingGuns() const;
    void GiveStartingGunsBack(bool useFinalFightGuns);
    void RefillStartingGuns();
    void LoseItems();
    void GiveStartingItemsBack(bool givesAll, bool forceAllItems);
    void ShowAfterEscape(EscapeSealedRoomStyle escapeStyle, bool isShown);
    Routine WatchEscape(EscapeSealedRoomStyle escapeStyle);
    Routine PlayEscape(EscapeSealedRoomStyle escapeStyle, float duration);
    void PlaceInRoom(RoomHandler* room);
    void ResetLeftRoom(RoomHandler* room) const;
    RoomHandler* GetPreviousRoom(RoomHandler* currentRoom) const;
    void DontDontDestroyOnLoad(GameObject* target);
    Routine HandleResetAndRespawn_CR(Ref<RoomHandler> roomToSpawnIn, Ref<RoomHandler> roomToReset, bool doFullHeal,
                                     EscapeSealedRoomStyle escapeStyle);
    Routine DelayedRoomReset(Ref<RoomHandler> targetRoom);

    static HashSet<std::string>& HappenedTo(PlayerController& player);
    int masteryTokensCollectedThisRun = 0;
    HashSet<std::string> happened;  // what happens only once in a run
};

// What scenes make him do.
class PlayerScenes : public PlayerPart {
public:
    using PlayerPart::PlayerPart;

    Routine HandleForcedMove(Vector2 targetPoint, bool axialX, bool axialY, float initialDelay, float maximumTime,
                             std::vector<Ref<SpeculativeRigidbody>> passThroughRigidbodies);
    Routine HandleForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue);
    void PlayBaseAnimation(Vector2 velocity, float gunAngle);

    Ref<RunningRoutine> forceMove;
    std::string overridePlayerSwitchState;
};

// His parts, by the sections of his header.
struct PlayerOwn {
    explicit PlayerOwn(PlayerController* owner) : player(owner) {}

    PlayerController* const player;
    PlayerSetUp setUp{*this};
    PlayerFrame frame{*this};
    PlayerCommands commands{*this};
    PlayerAim aim{*this};
    PlayerRoll roll{*this};
    PlayerGuns guns{*this};
    PlayerHands hands{*this};
    PlayerItems items{*this};
    PlayerBlanks blanks{*this};
    PlayerInteraction interaction{*this};
    PlayerShots shots{*this};
    PlayerStatus status{*this};
    PlayerPoses poses{*this};
    PlayerLooks looks{*this};
    PlayerRooms rooms{*this};
    PlayerPits pits{*this};
    PlayerDeath death{*this};
    PlayerTeleports teleports{*this};
    PlayerLevels levels{*this};
    PlayerScenes scenes{*this};
};

inline PlayerPart::PlayerPart(PlayerOwn& own) : m_player(own.player), m_own(own) {}
inline OverridableBool& PlayerCommands::IsHelpless(PlayerController& hero) { return hero.m_own->commands.isHelpless; }
inline bool& PlayerDeath::WaitsForClone(PlayerController& player) {
    return player.m_own->death.cloneWaitingForCoopDeath;
}
inline int& PlayerShots::KillsOf(PlayerController& player) { return player.m_own->shots.enemiesKilled; }
inline HashSet<std::string>& PlayerLevels::HappenedTo(PlayerController& player) {
    return player.m_own->levels.happened;
}
inline RunScore& PlayerShots::ToldScoreOf(PlayerController& player) { return player.m_own->shots.toldScore; }
