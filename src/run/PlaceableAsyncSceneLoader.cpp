#include "run/PlaceableAsyncSceneLoader.h"

CLASS(PlaceableAsyncSceneLoader, DungeonPlaceableBehaviour, asyncSceneName, asyncChunkIdentifier, DoNoncombatSetup);

void PlaceableAsyncSceneLoader::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
