/*
 * Registers the flag's fields with CLASS, with OrvikBehaviour as the base, and gives each method a
 * body of one line. Each body calls NotBuiltYet(), leaves its arguments unused and, where a result
 * is declared, returns what that call gives, so no state passes between the methods here.
 */
#include "ui/FoyerCharacterSelectFlag.h"

CLASS(FoyerCharacterSelectFlag, OrvikBehaviour, OverheadElement, CharacterPrefabPath, IsCoopCharacter, IsZodov,
      IsZoruvezade, prerequisites, AltCostumeLibrary, AltCostumeClipName);

bool FoyerCharacterSelectFlag::PrerequisitesFulfilled() const { return NotBuiltYet(); }
bool FoyerCharacterSelectFlag::CanBeSelected() const { return NotBuiltYet(); }
void FoyerCharacterSelectFlag::ToggleSelf(bool activate) { NotBuiltYet(); }
void FoyerCharacterSelectFlag::SetActiveNPC(bool isActive) { NotBuiltYet(); }
FoyerInfoPanelController* FoyerCharacterSelectFlag::CreateOverheadElement() { return NotBuiltYet(); }
void FoyerCharacterSelectFlag::ClearOverheadElement() { NotBuiltYet(); }
void FoyerCharacterSelectFlag::SetActiveOverheadUI(bool isActive) { NotBuiltYet(); }
void FoyerCharacterSelectFlag::ToggleOverheadElementVisibility(bool value) { NotBuiltYet(); }
void FoyerCharacterSelectFlag::OnSelectedCharacterCallback(PlayerController* newCharacter) { NotBuiltYet(); }
void FoyerCharacterSelectFlag::OnCoopChangedCallback() { NotBuiltYet(); }
