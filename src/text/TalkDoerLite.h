#pragma once
#include "core/Tribool.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/cells/CellType.h"
#include "items/UsualInteractable.h"

class AIActor;
class ChallengeModeDoorDialogueShow;
class Path;
class PixelCollider;
class RoomHandler;
class Texture;
class qvControl;
class spkBaseSprite;
class spkSpriteAnimationClip;
struct CollisionData;
enum class PlayerInputState : int;
enum class TextBoxManagerBoxSlideOrientation : int;

ENUM(TalkDoerLiteTalkingState, None = 0, Passive = 1, Conversation = 2);
// What the online layer wants with a character.
ENUM(TalkDoerLiteNPC_FLAG, Old_None = 0, ShopNPC = 1, WardrobeNPC = 2, ChallengesModeDoor = 3, FoyerDoorNpcLeft = 4,
     FoyerDoorNpcRight = 5, NPC_CryoButton = 6, FoyerDoorNpcLeft_DoubleStory = 7, FoyerDoorNpcRight_DoubleStory = 8);
ENUM(TeleportTiming, Simultaneous = 0, VfxThenAnimation = 1, AnimationThenVfx = 2, Delays = 3);

// How a character vanishes or appears.
struct TalkDoerLiteTeleportSettings {
    std::string anim;
    float animDelay = 0;
    Ref<GameObject> vfx;
    float vfxDelay = 0;
    TeleportTiming timing = TeleportTiming::Simultaneous;
    Ref<GameObject> vfxAnchor;
};

// A character who talks. What it says and does stands in the state machines on its object, which hear from it what
// players do: "playerInteract", "playerApproached", "playerWalkedAway" and so on.
class TalkDoerLite : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    using TalkingState = TalkDoerLiteTalkingState;
    using NPC_FLAG = TalkDoerLiteNPC_FLAG;
    using TeleportSettings = TalkDoerLiteTeleportSettings;

    static void ClearPerLevelData();
    // The guards of the door for two players have their weapons up.
    static inline bool FoyerNpc_DoubleStory_Open = false;

    NPC_FLAG npcFlag = NPC_FLAG::Old_None;
    Ref<GameObject> firstMark;  // shown until the shop or wardrobe was used once
    Ref<GameObject> dialogueShow;
    bool DisableOnShortcutRun = false;
    Ref<GameObject> OptionalMinimapIcon;

    // Who may talk to it and from where. Regions are pixels, radii units; a negative radius is the usual one.
    bool usesOverrideInteractionRegion = false;
    Vector2 overrideRegionOffset;
    Vector2 overrideRegionDimensions;
    float overrideInteractionRadius = -1;
    bool PreventInteraction = false;
    bool PreventCoopInteraction = false;
    bool IsSilentForTwo = false;  // online, nobody can talk to him outside the hub
    bool SendsTwoAway = false;    // talks only to who plays alone, and says so
    bool ForceNonInteractable = false;
    bool ForcePlayerLookAt = false;
    bool AllowPlayerToPassEventually = true;
    float playerApproachRadius = 5;
    float conversationBreakRadius = 5;

    Ref<Transform> speakPoint;
    bool SpeaksGleepGlorpenese = false;
    std::string audioCharacterSpeechTag;
    Ref<TalkDoerLite> echo1, echo2;  // repeat parts of its lines
    std::vector<Ref<GameObject>> ReassignTemplateReferences;

    bool IsPaletteSwapped = false;
    Ref<Texture> PaletteTexture;
    Ref<GameObject> shadow;
    float OutlineDepth = 0.4f;
    float OutlineLuminanceCutoff = 0.05f;
    float OverheadUIElementDelay = 1;
    Ref<GameObject> OverheadUIElementOnPreInteract;
    Ref<spkBaseSprite> OptionalCustomNotificationSprite;

    TeleportSettings teleportInSettings, teleportOutSettings;
    std::vector<Ref<GameObject>> itemsToLeaveBehind;  // when it vanishes
    float MovementSpeed = 3;
    CellTypes PathableTiles = CellTypes::FLOOR;

    // Raised by its state machines.
    Event<void()> OnGenericFSMActionA, OnGenericFSMActionB, OnGenericFSMActionC, OnGenericFSMActionD;

    TalkingState State() const { return m_talkingState; }
    // Ending a conversation makes it deaf for a moment, unless SuppressReinteractDelay is set.
    void SetState(TalkingState state);
    bool IsTalking() const { return m_talkingState != TalkingState::None; }
    void SetIsTalking(bool value) { SetState(value ? TalkingState::Conversation : TalkingState::None); }
    PlayerController* TalkingPlayer() const { return m_talkingPlayer; }
    void SetTalkingPlayer(PlayerController* player);
    // Who finished the last conversation and is still near.
    Ref<PlayerController> CompletedTalkingPlayer;
    int NumTimesSpokenTo() const { return m_numTimesSpokenTo; }
    bool SuppressReinteractDelay = false;
    bool AllowWalkAways = true;
    bool SuppressRoomEnterExitEvents = false;
    PlayerInputState CachedPlayerInput{};
    void ConversationOKEnd();
    void ConversationNOEnd();

    // These change its outline.
    bool IsPlayerInRange() const { return m_isPlayerInRange; }
    bool IsInteractable() const { return m_isInteractable; }
    void SetIsInteractable(bool value);
    bool ShowOutlines() const { return m_showOutlines; }
    void SetShowOutlines(bool value);
    bool HasPlayerLocked() const { return m_hasPlayerLocked; }
    void SetHasPlayerLocked(bool value);

    void ShowText(Vector3 worldPosition, Transform* parent, float duration, const std::string& text, bool instant,
                  TextBoxManagerBoxSlideOrientation slideOrientation, bool showContinueText, bool isThoughtBox = false,
                  const std::string& overrideSpeechAudioTag = {});
    // Zombie boxes are those that stay for a while after the conversation.
    void CloseTextBox(bool overrideZombieBoxes);
    void SetZombieBoxTimer(float timer, const std::string& talkAnim);
    bool IsPlayingZombieAnimation() const;
    void ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                          TextBoxManagerBoxSlideOrientation slideOrientation);
    bool SuppressClear = false;  // another one speaks for it
    bool IsDoingForcedSpeech = false;

    RoomHandler* ParentRoom();
    Tribool ShopStockStatus;
    Ref<AIActor> HostileObject;  // the enemy that it became
    void ConvertToGhost();

    IntVector2 PathTile() const;
    IntVector2 Clearance();
    Ref<Path> CurrentPath;
    void PathfindToPosition(Vector2 targetPosition, std::optional<Vector2> overridePathEnd = {},
                            const std::function<bool(IntVector2 cell)>& cellValidator = {});
    // How to move now; the path gets shorter as it is walked.
    Vector2 GetPathVelocityContribution(Vector2 lastPosition, int distanceThresholdPixels);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    float GetOverrideMaxDistance() override { return overrideInteractionRadius; }
    InputFunctionInteractKeyType GetInteractKeyType() override;

    // Adapts the hub's characters to the mode that the player chose.
    void ModeChange();

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenEnabled() override { ClearBoxAtOnce(); }
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

private:
    static constexpr float c_reinteractDelay = 0.5f;  // seconds

    // --- What it notices ---
    void HandlePlayerEntered(PlayerController* player);
    void HandlePlayerExited();
    void OnRigidbodyCollision(CollisionData* collision);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void UpdateReinteractDelay();
    void CheckWalkAways();
    void CheckApproach(PlayerController* player, bool& isNear, const char* approached, const char* unapproached);
    void CheckFacing();
    void PassPlayer(SpeculativeRigidbody* player);

    // --- How it looks ---
    void SetUpLooks();
    void UpdateOutlines();
    void UpdateOverheadUI();
    void CreateOverheadUI();
    void DestroyOverheadUI();

    // --- Speech ---
    void ClearBoxAtOnce();
    void UseReassignedTalkers();
    void ShowDoorLabel(Transform* parent);
    Routine HandleForcedTimedSpeech(std::string words, float initialDelay, float duration,
                                    TextBoxManagerBoxSlideOrientation slideOrientation);

    // --- The hub ---
    bool IsRefusedInFoyer(PlayerController* interactor);
    void SetShowFromFlag();
    void SetUpFlag();
    // False when there is no answer.
    bool StartTalk();
    void SendAwayCoopPlayers();
    bool UseOnlineService(const char* settingKey);
    void DestroyDoorLabel();
    void SetMachinesEnabled(bool isEnabled, bool firstOnly = false);
    void SetPresent(bool isPresent, bool firstMachineOnly = false);
    void UpdateDoorGuards();

    TalkingState m_talkingState = TalkingState::None;
    Ref<PlayerController> m_talkingPlayer;
    Ref<RoomHandler> m_parentRoom;
    int m_numTimesSpokenTo = 0;
    bool m_isPlayerInRange = false;
    bool m_isInteractable = true;
    bool m_showOutlines = true;
    bool m_hasPlayerLocked = false;
    bool m_isPlayerGone = false;
    bool m_isLeftAlone = false;
    float m_setInteractableTimer = -1;
    bool m_isHighlighted = false;
    bool m_currentlyHasOutlines = true;
    bool m_playerFacingNPC = false;
    bool m_playerInsideApproachDistance = false;
    bool m_coopPlayerInsideApproachDistance = false;

    bool m_hasZombieTextBox = false;
    float m_zombieBoxTimer = 0;
    std::string m_zombieBoxTalkAnim;
    int m_clearTextFrameCountdown = -1;

    bool m_collidedWithPlayerLastFrame = false;
    float m_collidedWithPlayerTimer = 0;
    float m_overheadUIElementDelay = 0;
    Ref<qvControl> m_extantOverheadUIElement;
    Ref<ChallengeModeDoorDialogueShow> m_doorDialogueShow;

    std::optional<Vector2> m_overridePathEnd;
    std::optional<IntVector2> m_clearance;
};
