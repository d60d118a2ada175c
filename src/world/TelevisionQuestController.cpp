/*
 * Decides on each floor whether the backpack of the quest is wanted, and places the broken
 * television once the first step is done. Both depend on the tileset of the floor and on flags in
 * the game statistics. They need a GameManager with a dungeon.
 */
#include "world/TelevisionQuestController.h"

#include "actors/AIActor.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"

using Tilesets = GlobalDungeonDataValidTilesets;
using enum TombrelFlags;

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }
// NONE counts as set, which lets the first step do without a predecessor.
static bool IsSet(TombrelFlags flag) { return flag == NONE || GameStatsManager::Instance()->GetFlag(flag); }

// Whether the step that belongs to this floor is the next one.
static bool IsBackpackWanted() {
    struct Step {
        Tilesets floor;
        TombrelFlags before, done;
    };
    // Each step starts from the flag that the one before it sets. On the MINEVREL floor the
    // backpack is wanted only with the first unlock complete and the second not.
    static constexpr Step kSteps[] = {
        {Tilesets::TOMBREL, NONE, SHERPA_UNLOCK1_COMPLETE},
        {Tilesets::MINEVREL, SHERPA_UNLOCK1_COMPLETE, SHERPA_UNLOCK2_COMPLETE},
        {Tilesets::CATACOMBVREL, SHERPA_UNLOCK2_COMPLETE, SHERPA_UNLOCK3_COMPLETE},
        {Tilesets::FORGEVREL, SHERPA_UNLOCK3_COMPLETE, SHERPA_UNLOCK4_COMPLETE},
    };
    return IsSet(SHERPA_READY_FOR_UNLOCKS) && std::ranges::any_of(kSteps, [](const Step& step) {
               return step.floor == Floor().tileIndices.tilesetId && IsSet(step.before) && !IsSet(step.done);
           });
}

void TelevisionQuestController::RemoveMaintenanceRoomBackpack() {
    if (IsBackpackWanted()) return;
    // The room is found by the name of its instance. If it is not on this floor, nothing happens.
    const GameObject* place = FindObject("MaintenanceRoom(Clone)");
    if (const Transform* pack = place ? place->transform()->Find("Pack") : nullptr)
        pack->gameObject()->SetActive(false);
}

void TelevisionQuestController::HandlePuzzleSetup() {
    if (Floor().tileIndices.tilesetId != Tilesets::TOMBREL || !IsSet(SHERPA_UNLOCK1_COMPLETE) ||
        GameManager::Instance()->CurrentLevelOverrideState() != GameManagerLevelOverrideState::NONE)
        return;
    RoomHandler* target = nullptr;
    // If several rooms match, the last one is taken.
    for (RoomHandler* room : Floor().data->rooms)
        if (room->GetRoomName().find("Maintenance") != std::string::npos) target = room;
    bool isFound = false;
    const IntVector2 cell = target ? target->GetCenteredVisibleClearSpot(2, 2, isFound, true) : IntVector2();
    // Also covers a floor without such a room, as isFound then keeps its initial false.
    if (!isFound) return;
    GameObject* television = OrvikResources::Load("Global Prefabs/Global Items/BustedTelevisionPlaceable");
    if (!television) return;
    // The position is relative to the room: cell (42, 17) in a room based at (40, 10) becomes (2,
    // 7).
    GameObject* made = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        television, target, cell - target->area->basePosition, false, AIActorAwakenAnimationType::Default, false, false,
        -1, -1);
    // The room has to be told of the interactable parts, because the object is placed by hand.
    for (auto* part : GameObjectExtensions::GetInterfacesInChildren<IPlayerInteractable>(made))
        target->RegisterInteractable(part);
}
