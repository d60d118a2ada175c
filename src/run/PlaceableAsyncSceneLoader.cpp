/*
 * Loads another scene beside the current one when the placeable is configured in its room, and
 * then moves one named object of it to the placeable's position. ConfigureOnPlacement starts the
 * load, and the routine waits for it to end.
 */
#include "run/PlaceableAsyncSceneLoader.h"

#include "core/shown/Hud.h"
#include "engine/scene/Scene.h"
#include "run/ResourceManager.h"

CLASS(PlaceableAsyncSceneLoader, DungeonPlaceableBehaviour, asyncSceneName, asyncChunkIdentifier, DoNoncombatSetup);

void PlaceableAsyncSceneLoader::ConfigureOnPlacement(RoomHandler*) {
    if (Hud* hud = DoNoncombatSetup ? Hud::Instance() : nullptr) {
        hud->SetForceHideGunPanel(true);
        hud->SetForceHideItemPanel(true);
    }
    StartRoutine(WaitForChunkLoaded(LoadScene()));
}

// The two of the hub lie in packs of their own.
SceneLoad* PlaceableAsyncSceneLoader::LoadScene() const {
    // For these two names the pack decides what is loaded: the first scene in it, whatever
    // asyncSceneName says.
    const char* pack = asyncSceneName == "Foyer" ? "foyer_002" : asyncSceneName == "Foyer_Coop" ? "foyer_003" : nullptr;
    return pack ? ResourceManager::LoadSceneAsyncFromBundle(ResourceManager::LoadAssetBundle(pack), true)
                : Scenes::Load(asyncSceneName, true);
}

Routine PlaceableAsyncSceneLoader::WaitForChunkLoaded(Ref<SceneLoad> loader) {
    // The chunk can't be looked up before its scene is there. An empty identifier leaves the scene
    // where it was authored.
    co_await loader;
    GameObject* chunk = asyncChunkIdentifier.empty() ? nullptr : FindObject(asyncChunkIdentifier);
    if (chunk) chunk->transform()->SetPosition(transform()->Position());
}
