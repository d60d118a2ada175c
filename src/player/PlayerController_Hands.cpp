#include "player/PlayerController.h"

void PlayerController::ProcessHandAttachment() { NotBuiltYet(); }
void PlayerController::HandleGunAttachPoint() { NotBuiltYet(); }
void PlayerController::ToggleGunRenderers(bool value, const std::string& reason) { NotBuiltYet(); }
void PlayerController::ToggleHandRenderers(bool value, const std::string& reason) { NotBuiltYet(); }
void PlayerController::ChangeHandsToCustomType(spkSpriteCollectionData* handCollection, int handId) { NotBuiltYet(); }
void PlayerController::RevertHandsToBaseType() { NotBuiltYet(); }
void PlayerController::HandleGunEquipInternal(Gun* gun, PlayerHandController* hand) { NotBuiltYet(); }
void PlayerController::HandleGunUnequipInternal(Gun* gun) { NotBuiltYet(); }
void PlayerController::HandleGunAttachPointInternal(Gun* targetGun, bool isSecondary) { NotBuiltYet(); }
void PlayerController::HandleGunDepthInternal(Gun* targetGun, float gunAngle, bool isSecondary) { NotBuiltYet(); }
bool PlayerController::RenderBodyHand() const { return NotBuiltYet(); }
