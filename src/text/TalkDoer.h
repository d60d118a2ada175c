/*
 * Declares a character placed in the dungeon that players can also interact with. The public
 * fields set up its modules, reach, animations and answer to shots; the private flags track what
 * it is doing. A conversation runs through routines that pass a module and a split line on to one
 * another, and its results go to ProcessResponseAction. Shots come in separately by
 * OnRigidbodyCollision, which heeds m_isTalking and m_isDealingWithBetrayal.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "engine/math/Color.h"
#include "items/UsualInteractable.h"
#include "text/TalkModule.h"

// Declarations are enough for types used through pointers here. The enum can be passed by value
// because its underlying type is given.
class RoomHandler;
struct CollisionData;
enum class TextBoxManagerBoxSlideOrientation : int;

// A character whose conversation is a list of modules.
class TalkDoer : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    std::vector<Ref<TalkModule>> modules;
    // Text boxes are shown at this point and cleared by it.
    Ref<Transform> speakPoint;
    std::string audioCharacterSpeechTag;
    Ref<TalkDoer> echo1, echo2;  // speak parts of its lines
    bool alwaysWaitsForInput = false;
    // In world units between the two sprites' centres. The talk ends once the distance is greater.
    float conversationBreakRadius = 5;

    // Pixels.
    bool usesOverrideInteractionRegion = false;
    // Counted from the object's position, 16 pixels to a unit.
    Vector2 overrideRegionOffset;
    Vector2 overrideRegionDimensions;
    bool OverrideNoninteractable = false;

    // Names of modules.
    std::string FirstMeetingEverModule;
    // Used when the first meeting ever does not apply or names no module. While this is set, the
    // repeat module is not reached at the start.
    std::string FirstMeetingSessionModule;
    // If this is empty as well, the module "start" is taken.
    std::string RepeatMeetingSessionModule;

    // Handed over along with the hit animation as the one to return to.
    std::string fallbackAnimName = "idle";
    std::string defaultSpeechAnimName = "talk";
    std::string hitAnimName;
    // If the animator has no such clip, the character disappears without one.
    std::string vanishAnimName = "exit";

    // When it is shot: a warning first, then it goes.
    bool usesCustomBetrayalLogic = false;
    // Raised on the first and the second counted hit, in place of the speech and the vanishing.
    Event<void()> OnBetrayalWarning, OnBetrayal;  // with custom logic
    // Empty means no speech after a hit.
    std::string betrayalSpeechKey;
    bool betrayalSpeechSequential = false;
    // Read only if betrayalSpeechSequential is set.
    int betrayalSpeechIndex = -1;
    // If set, the second counted hit sends the character away; otherwise it stays.
    bool DoesVanish = true;
    // Handed to this object's parent in Vanish, so that they outlive it.
    std::vector<Ref<GameObject>> itemsToLeaveBehind;

    bool IsTalking() const { return m_isTalking; }
    // Null if the name given matched no module.
    Ref<TalkModule> defaultModule;  // with which the next conversation begins
    TalkModule* GetModuleFromName(const std::string& id) const;
    void BeginConversation(PlayerController* player);
    void EndConversation();
    void ForceEndConversation();
    void ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                          TextBoxManagerBoxSlideOrientation slideOrientation);
    void Vanish();
    void OpenTruthChest();

    float GetDistanceToPoint(Vector2 point) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;

private:
    // What a line says besides its own text.
    struct Line {
        std::string text;
        std::string answers[2];       // in place of the module's
        std::string followupKeys[2];  // lines that follow on them
    };

    const std::string& FirstModuleName() const;
    Vector2 Center() const;
    RoomHandler* Room() const;
    bool Invites(PlayerController*) const override { return !m_isTalking; }
    bool HasBlackOutline() const override { return true; }

    // --- The conversation ---
    Routine HandleConversationModule(Ref<TalkModule> module);
    // Module and line come by value: a routine outlives the call that starts it, and a reference
    // could be stale after the first wait.
    Routine HandleResponses(Ref<TalkModule> module, Line line);
    void GoOn(Ref<TalkModule> module, Line line);
    Routine WaitForTextRevealed();
    Routine WaitForPlayer();
    Line Split(const std::string& text);
    void Say(const std::string& text);
    void BeginModuleAnimation(const TalkModule& module);
    float AnimationLength(const TalkModule& module) const;
    void Play(const std::string& animation);
    bool WasSelectPressed() const;
    // The words are copied here, though ForceTimedSpeech takes them by reference, because they
    // must last through the initial delay.
    Routine HandleForcedTimedSpeech(std::string words, float initialDelay, float duration,
                                    TextBoxManagerBoxSlideOrientation slideOrientation);

    // --- What comes of it ---
    void ProcessResponseAction(const TalkResult& result);
    static void ProcessCustomAction(const std::string& customActionID);
    Routine DelayedVanish(float delay);
    Routine DelayedChestOpen(float delay);
    Routine MakeUninteractable(float duration);

    // --- Being shot ---
    void OnRigidbodyCollision(CollisionData* collision);
    Routine HandleBetrayal();

    // Set in Interact before the talk begins. EachFrame measures the distance to this player.
    Ref<PlayerController> talkingPlayer;
    bool m_isTalking = false;
    // Set for a limited time by MakeUninteractable, apart from the lasting
    // OverrideNoninteractable.
    bool m_uninteractable = false;
    int numTimesSpokenTo = 0;
    // Counts players' shots only, and none that land during a talk or the betrayal speech.
    int hitCount = 0;
    bool m_isDealingWithBetrayal = false;
    // Set from the start of the delay until the chest has been opened.
    bool m_isOpeningTruthChest = false;  // soon
    bool m_isDoingForcedSpeech = false;
    bool m_isAwaitingAnswer = false;
};
