#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// A door out of the hub or the tutorial: once the players walk in, it leads to the next level, to a named one, or back.
class FoyerTombrelDoor : public OrvikBehaviour {
public:
    bool LoadsCustomLevel = false;
    std::string LevelNameToLoad;
    bool LoadsCharacterSelect = false;
    bool ReturnToFoyerFromTutorial = false;
    bool southernDoor = false;  // leads to the choice of a mode

    Routine HandleLoading(Ref<PlayerController> player);
    // The guards of the story for two step back.
    void StartGameAni();
};
