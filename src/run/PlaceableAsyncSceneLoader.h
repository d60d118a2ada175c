#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class SceneLoad;

// Brings a scene of its own into the room that it is placed in.
class PlaceableAsyncSceneLoader : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    std::string asyncSceneName;
    std::string asyncChunkIdentifier;  // what of it is moved here
    bool DoNoncombatSetup = false;     // without the HUD's guns and items

    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    SceneLoad* LoadScene() const;
    Routine WaitForChunkLoaded(Ref<SceneLoad> loader);
};
