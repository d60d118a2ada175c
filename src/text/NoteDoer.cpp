#include "text/NoteDoer.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(NoteDoer, DungeonPlaceableBehaviour, noteBackgroundType, stringKey, useAdditionalStrings, additionalStrings,
      isNormalNote, useItemsTable, alreadyLocalized, textboxSpawnPoint, DestroyedOnFinish);

std::string NoteDoer::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    shouldBeFlipped = false;
    return {};
}
InputFunctionInteractKeyType NoteDoer::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

float NoteDoer::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void NoteDoer::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void NoteDoer::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void NoteDoer::Interact(PlayerController* interactor) { NotBuiltYet(); }
