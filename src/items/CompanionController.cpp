/*
 * Registers the companion's behaviour with its settings: bullet interception, a cop's death and
 * curse, pit crossing, blanks with a cooldown, stealth, chest prediction, petting and an id.
 */
#include "items/CompanionController.h"

#include "items/CustomSynergyType.h"
CLASS(CompanionController, OrvikBehaviour, CanInterceptBullets, IsCop, CopDeathStatModifier, CurseOnCopDeath,
      CanCrossPits, BlanksOnActiveItemUsed, InternalBlankCooldown, HasStealthMode, PredictsChests, PredictsChestSynergy,
      CanBePet, companionID);

void CompanionController::Initialize(PlayerController* owner) { NotBuiltYet(); }
void CompanionController::DoPet(PlayerController* player) { NotBuiltYet(); }
void CompanionController::StopPet() { NotBuiltYet(); }
void CompanionController::EachFrame() { NotBuiltYet(); }
void CompanionController::WhenDestroyed() { NotBuiltYet(); }
