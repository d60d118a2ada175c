/*
 * Places a broken television in the maintenance room of a floor that calls for it, and takes the
 * pack out of view there while no shortcut is in work. The two functions share no state, but both
 * need the floor's rooms to be built already. If the room, a clear spot or the prefab is missing,
 * they leave the floor as it is.
 */
#include "world/quests/TelevisionQuestController.h"

#include "actors/AIActor.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"

using enum TombrelFlags;

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }
// NONE stands for no condition and counts as set, without asking the stats.
static bool IsSet(TombrelFlags flag) { return flag == NONE || GameStatsManager::Instance()->GetFlag(flag); }

void TelevisionQuestController::RemoveMaintenanceRoomBackpack() {
    if (RunFloor::Current().IsShortcutInWork()) return;
    const GameObject* place = FindObject("MaintenanceRoom(Clone)");
    // Both objects are found by name, so a renamed room or child would leave the pack in view
    // without an error.
    if (const Transform* pack = place ? place->transform()->Find("Pack") : nullptr)
        pack->gameObject()->SetActive(false);
}

void TelevisionQuestController::HandlePuzzleSetup() {
    if (!RunFloor::Current().Has(FloorTrait::Television) || !IsSet(SHERPA_UNLOCK1_COMPLETE) ||
        GameManager::Instance()->CurrentLevelOverrideState() != GameManagerLevelOverrideState::NONE)
        return;
    RoomHandler* target = nullptr;
    // The loop doesn't stop at a match, so the last room with such a name is taken.
    for (RoomHandler* room : Floor().data->rooms)
        if (room->GetRoomName().find("Maintenance") != std::string::npos) target = room;
    bool isFound = false;
    const IntVector2 cell = target ? target->GetCenteredVisibleClearSpot(2, 2, isFound, true) : IntVector2();
    // Without a room isFound is still false, so this one test covers both a missing room and a
    // missing spot, and target is valid below it.
    if (!isFound) return;
    GameObject* television = OrvikResources::Load("Global Prefabs/Global Items/BustedTelevisionPlaceable");
    if (!television) return;
    GameObject* made = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        television, target, cell - target->area->basePosition, false, AIActorAwakenAnimationType::Default, false, false,
        -1, -1);
    for (auto* part : GameObjectExtensions::GetInterfacesInChildren<IPlayerInteractable>(made))
        target->RegisterInteractable(part);
}
