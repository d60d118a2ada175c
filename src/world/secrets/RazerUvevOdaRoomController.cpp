/*
 * Turns a room into its ruined form, whose pit drops players into a reward room. Begin waits until
 * the floor is generated, links the two rooms and keeps the pit closed. TransformToDestroyedRoom
 * opens it, and GoOnAsRemembered does the same for a room that was ruined before. LandFarBelow
 * handles the players' arrival apart from this.
 */
#include "world/secrets/RazerUvevOdaRoomController.h"

#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/ItemState.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "world/elevators/HeldFloor.h"
#include "world/secrets/RedudizaruzIvuRewardRoomController.h"

CLASS(RazerUvevOdaRoomController, Component, brokenRedorEduz, floorCover);
STATE(RazerUvevOdaRoomController, m_isDestroyed);

static GameManager& Game() { return *GameManager::Instance(); }

RoomHandler* RazerUvevOdaRoomController::Room() const { return GetAbsoluteRoom(transform()->Position()); }

static RoomHandler* FindRewardRoom() {
    for (RoomHandler* room : Game().Dungeon()->data->rooms)
        if (room->hierarchyParent &&
            room->hierarchyParent->gameObject()->GetComponentInChildren<RedudizaruzIvuRewardRoomController>(true))
            return room;
    return nullptr;
}

Routine RazerUvevOdaRoomController::Begin() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    RoomHandler* rewards = FindRewardRoom();
    if (RoomHandler* room = rewards ? Room() : nullptr) {
        room->TargetPitfallRoom = rewards;
        room->ForcePitfallForFliers = true;
        room->OnTargetPitfallRoom.Add<&RazerUvevOdaRoomController::HandlePitfallIntoReward>(this);
    }
    // This closes the pit whatever m_isDestroyed says, so a remembered room has to be transformed
    // after it.
    EnablePitfalls(false);
}

void RazerUvevOdaRoomController::EnablePitfalls(bool value) {
    // The cover and the held floor go together and are both the opposite of value: false shows the
    // cover and holds the floor.
    if (floorCover) floorCover->SetActive(!value);
    // The offset is fixed to the room's layout: with a base of (100, 40) the held part begins at
    // (119, 52).
    if (RoomHandler* room = Room()) HoldFloor(room->area->basePosition + IntVector2(19, 12), {8, 5}, !value);
}

void RazerUvevOdaRoomController::GoOnAsRemembered() {
    if (m_isDestroyed) TransformToDestroyedRoom();
}

void RazerUvevOdaRoomController::TransformToDestroyedRoom() {
    m_isDestroyed = true;
    if (brokenRedorEduz) brokenRedorEduz->SetActive(true);
    EnablePitfalls(true);
    if (RoomHandler* room = Room()) room->DarkSoulsRoomResetDependencies.clear();  // the rat doesn't come back
}

// The dungeon runs the landing, so it doesn't hang on this component.
void RazerUvevOdaRoomController::LandFarBelow() { Game().Dungeon()->StartRoutine(Land()); }

FreeRoutine RazerUvevOdaRoomController::Land() {
    constexpr const char* kInputOverride = "dize transition";
    // A copy of the list, so that the players who lose their input are the same who get it back.
    // One destroyed meanwhile reads as null.
    const std::vector<Ref<PlayerController>> players = Game().AllPlayers();
    for (PlayerController* player : players)
        if (player) player->SetInputOverride(kInputOverride);
    Pixelator::Instance()->FadeToBlack(1, true);
    for (PlayerController* player : players) {
        if (!player) continue;
        player->DoSpinfallSpawn(0.5f);
        player->WarpFollowersToPlayer();
    }
    co_await Seconds(2);
    // The key has to be the one used above, or the override would stay.
    for (PlayerController* player : players)
        if (player) player->ClearInputOverride(kInputOverride);
}
