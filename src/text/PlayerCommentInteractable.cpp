#include "text/PlayerCommentInteractable.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(PlayerCommentInteractable, OrvikBehaviour, comments, onlyTriggerOnce, linkedInteractables, keyIsSequential,
      usesOverrideInteractionRegion, overrideRegionOffset, overrideRegionDimensions);
RECORD(CommentModule, stringKey, duration, target, delay);

void PlayerCommentInteractable::ForceDisable() {
    onlyTriggerOnce = true;
    m_hasBeenTriggered = true;
}
std::string PlayerCommentInteractable::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    shouldBeFlipped = false;
    return {};
}
InputFunctionInteractKeyType PlayerCommentInteractable::GetInteractKeyType() {
    return InputFunctionInteractKeyType::Talk;
}

float PlayerCommentInteractable::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void PlayerCommentInteractable::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void PlayerCommentInteractable::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void PlayerCommentInteractable::Interact(PlayerController* interactor) { NotBuiltYet(); }
