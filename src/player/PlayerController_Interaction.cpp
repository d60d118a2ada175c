#include "items/CompanionController.h"
#include "player/PlayerController.h"

void PlayerController::RemoveBrokenInteractable(IPlayerInteractable* interactable) { NotBuiltYet(); }
void PlayerController::SetCapableOfStealing(bool value, const std::string& reason, std::optional<float> duration) {
    NotBuiltYet();
}

void PlayerController::DidUnstealthyAction() {
    OnDidUnstealthyAction(this);
    if (m_pettingTarget) m_pettingTarget->StopPet();
}

void PlayerController::PetInteraction(bool needSync) { NotBuiltYet(); }
bool PlayerController::IsShareItemActionTriggered() const { return NotBuiltYet(); }
void PlayerController::HandleInteractiveAction() { NotBuiltYet(); }
bool PlayerController::CheckRangeHavePet() const { return NotBuiltYet(); }
void PlayerController::StopPet() { NotBuiltYet(); }
