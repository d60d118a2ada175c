#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/IPlayerInteractable.h"
#include "text/TalkModule.h"

enum class TextBoxManagerBoxSlideOrientation : int;

// A character whose conversation is a list of modules.
class TalkDoer : public DungeonPlaceableBehaviour, public IPlayerInteractable {
public:
    std::vector<Ref<TalkModule>> modules;
    std::vector<CharacterTalkModuleOverride> characterOverrides;
    Ref<Transform> speakPoint;
    std::string audioCharacterSpeechTag;
    Ref<TalkDoer> echo1, echo2;  // speak parts of its lines
    bool alwaysWaitsForInput = false;
    float conversationBreakRadius = 5;

    // Pixels.
    bool usesOverrideInteractionRegion = false;
    Vector2 overrideRegionOffset;
    Vector2 overrideRegionDimensions;
    bool OverrideNoninteractable = false;

    // Names of modules.
    std::string FirstMeetingEverModule;
    std::string FirstMeetingSessionModule;
    std::string RepeatMeetingSessionModule;

    std::string fallbackAnimName = "idle";
    std::string defaultSpeechAnimName = "talk";
    std::string hitAnimName;
    std::string vanishAnimName = "exit";

    // When it is shot: a warning first, then it goes.
    bool usesCustomBetrayalLogic = false;
    Event<void()> OnBetrayalWarning, OnBetrayal;  // with custom logic
    std::string betrayalSpeechKey;
    bool betrayalSpeechSequential = false;
    int betrayalSpeechIndex = -1;
    bool DoesVanish = true;
    std::vector<Ref<GameObject>> itemsToLeaveBehind;

    bool IsTalking() const { return m_isTalking; }
    TalkModule* GetModuleFromName(const std::string& id) const;
    void BeginConversation(PlayerController* player);
    void EndConversation();
    void ForceEndConversation();
    void ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                          TextBoxManagerBoxSlideOrientation slideOrientation);
    void Vanish();
    void OpenTruthChest();
    void OnTruthChestBroken();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    float GetOverrideMaxDistance() override { return -1; }
    InputFunctionInteractKeyType GetInteractKeyType() override;

private:
    bool m_isTalking = false;
};
