#include "ui/Minimap.h"

#include "dungeon/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

CLASS(Minimap, Component, tilemap, indexGrid, CurrentRoomBorderIndexGrid, darkIndexGrid, redIndexGrid, cameraRef,
      UIMinimap);

Minimap* Minimap::Instance() {
    if (!s_instance) s_instance = FindFirst<Minimap>();
    return s_instance;
}

bool Minimap::PreventMinimap() const {
    using Level = GameManager::LevelOverrideState;
    if (TemporarilyPreventMinimap) return true;
    if (GameUIRoot* hud = GameUIRoot::Instance(); hud && hud->DisplayingConversationBar()) return true;
    if (!GameManager::HasInstance()) return false;
    Level level = GameManager::Instance()->CurrentLevelOverrideState();
    return GameManager::Instance()->IsFoyer() || level == Level::FOYER || level == Level::THIEVING_RAT ||
           level == Level::END_TIMES;
}

Minimap::MinimapDisplayMode Minimap::MinimapMode() const {
    if (PreventMinimap()) return MinimapDisplayMode::NEVER;
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    if (player && player->CurrentRoom() && player->CurrentRoom()->PreventMinimapUpdates)
        return MinimapDisplayMode::NEVER;
    return GameManager::Instance()->InTutorial ? MinimapDisplayMode::ALWAYS : MinimapDisplayMode::FADE_ON_ROOM_SEAL;
}

bool Minimap::DoMinimap() { return NotBuiltYet(); }
void Minimap::ToggleMinimap(bool fullscreen, bool holdOpen) { NotBuiltYet(); }
void Minimap::UpdateScale() { NotBuiltYet(); }
void Minimap::AttemptZoomMinimap(float zoom) { NotBuiltYet(); }
void Minimap::AttemptZoomCamera(float zoom) { NotBuiltYet(); }
void Minimap::TogglePresetZoomValue() { NotBuiltYet(); }
Vector3 Minimap::GetCameraBasePosition() const { return NotBuiltYet(); }
void Minimap::AttemptPanCamera(Vector3 delta) { NotBuiltYet(); }
void Minimap::PanToPosition(Vector3 position) { NotBuiltYet(); }
bool Minimap::Item(int x, int y) const { return NotBuiltYet(); }
void Minimap::InitializeMinimap(DungeonData* data) { NotBuiltYet(); }
void Minimap::RevealMinimapRoom(RoomHandler* revealedRoom, bool force, bool doBuild, bool isCurrentRoom) {
    NotBuiltYet();
}
void Minimap::DeflagPreviousRoom(RoomHandler* previousRoom) { NotBuiltYet(); }
void Minimap::RevealAllRooms(bool revealSecretRooms) { NotBuiltYet(); }
void Minimap::ShowAllRoom() { NotBuiltYet(); }
void Minimap::RevealRoomsBySaveData(const std::vector<bool>& visitedData) { NotBuiltYet(); }
GameObject* Minimap::RegisterRoomIcon(RoomHandler* room, GameObject* iconPrefab, bool forceActive) {
    return NotBuiltYet();
}
void Minimap::DeregisterRoomIcon(RoomHandler* room, GameObject* icon) { NotBuiltYet(); }
void Minimap::UpdatePlayerPositionExact(Vector3 worldPosition, PlayerController* player, bool isDying) {
    NotBuiltYet();
}
void Minimap::ClearPlayerMarker() { NotBuiltYet(); }
void Minimap::RegisterTeleportIcon(RoomHandler* room, GameObject* iconPrefab, Vector2 position) { NotBuiltYet(); }
bool Minimap::HasTeleporterIcon(RoomHandler* room) const { return NotBuiltYet(); }
void Minimap::UpdateTeleporterIconForRoom(RoomHandler* targetRoom) { NotBuiltYet(); }
RoomHandler* Minimap::CheckIconsNearCursor(Vector3 screenPosition, GameObject*& icon) const { return NotBuiltYet(); }
RoomHandler* Minimap::GetNearestVisibleRoom(Vector2 screenPosition, float& dist) const { return NotBuiltYet(); }
RoomHandler* Minimap::NextSelectedTeleporter(int& selectedIndex, int dir) const { return NotBuiltYet(); }
