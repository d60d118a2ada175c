#include "run/FoyerTombrelDoor.h"

CLASS(FoyerTombrelDoor, OrvikBehaviour, LoadsCustomLevel, LevelNameToLoad, LoadsCharacterSelect,
      ReturnToFoyerFromTutorial, southernDoor);

Routine FoyerTombrelDoor::HandleLoading(Ref<PlayerController> player) { return NotBuiltYet(); }
void FoyerTombrelDoor::StartGameAni() { NotBuiltYet(); }
