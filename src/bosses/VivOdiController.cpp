/*
 * Lists for CLASS the dragon's parts, prefabs, spotlight looks and health threshold. State that
 * belongs to a fight, such as IsNearDeath, IsTransitioning, the spotlight's position and speed,
 * and m_hasDoneIntro, stays out of the list and begins from the header's defaults. The methods all
 * go to NotBuiltYet().
 */
#include "bosses/VivOdiController.h"

CLASS(VivOdiController, OrvikBehaviour, isAdvanced, head, neck, wings, headShootPoint, leftArm, rightArm,
      NearDeathTriggerHealth, skyRocket, skyBoulder, AdvancedVivOdiPrefab, SpotlightRadius, SpotlightSprite,
      SpotlightMaterial, PitCausticsMaterial);

void VivOdiController::SetHasDoneIntro(bool value) { NotBuiltYet(); }
void VivOdiController::ModifyCamera(bool value) { NotBuiltYet(); }
void VivOdiController::RestrictMotion(bool value) { NotBuiltYet(); }
void VivOdiController::BlockPitTiles(bool value) { NotBuiltYet(); }
bool VivOdiController::MaybeConvertToGold() { return NotBuiltYet(); }
void VivOdiController::HandleDarkRoomEffects(bool enabling, float duration) { NotBuiltYet(); }
void VivOdiController::WhenStarted() { NotBuiltYet(); }
void VivOdiController::EachFrame() { NotBuiltYet(); }
void VivOdiController::WhenDestroyed() { NotBuiltYet(); }
