/*
 * Sets up the camera and the floor for a fight, and undoes both with value false. Outside a level
 * neither function does anything.
 */
#include "bosses/common/BossScenes.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

void FightView::ShowRoom(GameObject* focus, bool value, float zoom) {
    GameManager* game = GameManager::InLevel();
    CameraController* camera = game ? game->MainCameraController() : nullptr;
    if (!camera) return;
    // Zoom 1 stands for no zoom, so the value passed in counts only while the room is shown.
    camera->HoldZoom(focus, value ? zoom : 1);
    if (value)
        camera->AddFocusPoint(focus);
    else if (focus)
        camera->RemoveFocusPoint(focus);
}

void FightView::BlockPits(const RoomHandler* room, bool value) {
    GameManager* game = GameManager::InLevel();
    const Dungeon* floor = game ? game->Dungeon() : nullptr;
    if (!floor || !room) return;
    const IntVector2 first = room->area->basePosition, last = first + room->area->dimensions;
    // Both ends are included: from 10 with a width of 20 it visits 10 to 30, one column past the
    // area. Cells that don't exist come back as null and are passed over.
    for (int x = first.x; x <= last.x; ++x) {
        for (int y = first.y; y <= last.y; ++y) {
            CellData* cell = floor->data->GetCellSafe(x, y);
            if (cell && cell->type == CellType::PIT) cell->IsPlayerInaccessible = value;
        }
    }
}
