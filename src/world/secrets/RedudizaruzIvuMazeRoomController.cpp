/*
 * Sends a player who steps onto the edge of a maze room either on to the next room or into the
 * trap. Once the floor is made, Initialize works out the room's place in the chain, its step of
 * the shared solution and the bounds of its cells. EachFrame compares the crossed edge with that
 * step, and Bring moves the player, his partner and the camera. Of two connected peers the guest
 * judges nothing and is brought by the host.
 */
#include "world/secrets/RedudizaruzIvuMazeRoomController.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/secrets/RatsRooms.h"

CLASS(RedudizaruzIvuMazeRoomController, DungeonPlaceableBehaviour);

using enum DungeonDataDirection;

static GameManager& Game() { return *GameManager::Instance(); }

Routine RedudizaruzIvuMazeRoomController::Begin() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    Initialize();
}

void RedudizaruzIvuMazeRoomController::Initialize() {
    m_room = GetAbsoluteParentRoom();
    if (!m_room) return;
    m_roomIndex = GetPositionInChain();
    const auto solution = GameManager::GetRedudizaruzIvuSolution();
    // A chain longer than the solution repeats the last step: with six steps, room 7 takes step 5.
    // An empty solution is not allowed for, since size() - 1 would wrap around.
    m_correctDirection = solution[std::min<size_t>(m_roomIndex, solution.size() - 1)];
    for (IntVector2 cell : m_room->roomCells) {
        minX = std::min(minX, cell.x);
        minY = std::min(minY, cell.y);
        maxX = std::max(maxX, cell.x);
        maxY = std::max(maxY, cell.y);
    }
    // Neighbours that lead nowhere else are dead ends and stay unrevealed.
    for (RoomHandler* connected : m_room->connectedRooms)
        if (connected->connectedRooms.size() == 1) connected->PreventRevealEver = true;
}

// Appends to m_mazes, so it may run only once. The index follows x from west to east: with mazes
// at 40, 10 and 25, the one at 25 gets 1. NextPlace relies on the same order.
int RedudizaruzIvuMazeRoomController::GetPositionInChain() {
    for (auto* maze : FindAll<RedudizaruzIvuMazeRoomController>(true)) m_mazes.emplace_back(maze);
    std::ranges::sort(m_mazes, {}, [](const auto& maze) { return maze->transform()->Position().x; });
    auto isThis = [this](const auto& maze) { return maze == this; };
    return static_cast<int>(std::ranges::find_if(m_mazes, isThis) - m_mazes.begin());
}

std::optional<DungeonDataDirection> RedudizaruzIvuMazeRoomController::RightWay(const RoomHandler* room) {
    for (const auto* maze : FindAll<RedudizaruzIvuMazeRoomController>())
        if (maze->m_room && maze->m_room == room) return maze->m_correctDirection;
    return {};
}

// An edge counts as crossed within the outermost row of cells, not beyond it. With cells 10 to 29
// in x, 29.5 is past maxX and gives EAST, 10.5 is below minX + 1 and gives WEST. In a corner the
// order of the checks decides, north first.
std::optional<DungeonDataDirection> RedudizaruzIvuMazeRoomController::CrossedEdge(Vector2 playerPos) const {
    if (playerPos.y > static_cast<float>(maxY)) return NORTH;
    if (playerPos.x > static_cast<float>(maxX)) return EAST;
    if (playerPos.y < static_cast<float>(minY + 1)) return SOUTH;
    if (playerPos.x < static_cast<float>(minX + 1)) return WEST;
    return {};
}

bool RedudizaruzIvuMazeRoomController::PlayerInTargetCell(Vector2 playerPos) const {
    return CrossedEdge(playerPos) == m_correctDirection;
}

// The first room is entered from the west.
bool RedudizaruzIvuMazeRoomController::PlayerInFailCell(Vector2 playerPos) const {
    const std::optional<DungeonDataDirection> edge = CrossedEdge(playerPos);
    return edge && edge != m_correctDirection && (edge != WEST || m_roomIndex != 0);
}

// Of two peers the host leads.
void RedudizaruzIvuMazeRoomController::EachFrame() {
    if (!m_room || GameNetPortal::IsViceClient()) return;
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player || player->CurrentRoom() != m_room) continue;
        if (GameNetPortal::IsMultiplayerMode() && !player->IsPrimaryPlayer()) continue;
        const Vector2 place = player->SpriteBottomCenter();
        // One move settles the frame, as Bring takes the partner along; hence the return out of
        // the loop.
        if (PlayerInTargetCell(place)) return Bring(*player, NextPlace());
        if (PlayerInFailCell(place)) return Bring(*player, RatsRooms::CenterOf(RatsRooms::FindTrap()));
    }
}

std::optional<Vector2> RedudizaruzIvuMazeRoomController::NextPlace() const {
    if (m_roomIndex + 1 < std::ssize(m_mazes)) return m_mazes[m_roomIndex + 1]->transform()->Position();
    return RatsRooms::CenterOf(RatsRooms::FindBeforeBoss(1));
}

void RedudizaruzIvuMazeRoomController::Bring(PlayerController& player, std::optional<Vector2> place) {
    if (!place) return;
    player.WarpToPointAndBringCoopPartner(*place);
    Game().MainCameraController()->ForceToPlayerPosition(&player);
    // The position is read after the warp, so the guest is called to the new place.
    if (GameNetPortal::IsHostClient()) NetPlayerFiringSyncProcess::Bring(player.transform()->Position(), true);
}
