#include "text/TalkDoer.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(TalkDoer, DungeonPlaceableBehaviour, modules, characterOverrides, speakPoint, audioCharacterSpeechTag, echo1,
      echo2, alwaysWaitsForInput, conversationBreakRadius, usesOverrideInteractionRegion, overrideRegionOffset,
      overrideRegionDimensions, OverrideNoninteractable, FirstMeetingEverModule, FirstMeetingSessionModule,
      RepeatMeetingSessionModule, fallbackAnimName, defaultSpeechAnimName, hitAnimName, vanishAnimName,
      usesCustomBetrayalLogic, betrayalSpeechKey, betrayalSpeechSequential, betrayalSpeechIndex, DoesVanish,
      itemsToLeaveBehind);

std::string TalkDoer::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    shouldBeFlipped = false;
    return {};
}
InputFunctionInteractKeyType TalkDoer::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

TalkModule* TalkDoer::GetModuleFromName(const std::string& id) const { return NotBuiltYet(); }
void TalkDoer::BeginConversation(PlayerController* player) { NotBuiltYet(); }
void TalkDoer::EndConversation() { NotBuiltYet(); }
void TalkDoer::ForceEndConversation() { NotBuiltYet(); }
void TalkDoer::ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                                TextBoxManagerBoxSlideOrientation slideOrientation) {
    NotBuiltYet();
}
void TalkDoer::Vanish() { NotBuiltYet(); }
void TalkDoer::OpenTruthChest() { NotBuiltYet(); }
void TalkDoer::OnTruthChestBroken() { NotBuiltYet(); }
float TalkDoer::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void TalkDoer::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void TalkDoer::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void TalkDoer::Interact(PlayerController* interactor) { NotBuiltYet(); }
