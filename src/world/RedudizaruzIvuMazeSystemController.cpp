/*
 * Turns a step message from the net into one call on the maze. The message carries a room index
 * and a kind; the handler looks up the primary player and the maze, then picks the method by the
 * kind.
 */
#include "world/RedudizaruzIvuMazeSystemController.h"
#include "engine/scene/Scene.h"
#include "net/PlayerEvent.h"
#include "run/GameManager.h"

CLASS(RedudizaruzIvuMazeSystemController, DungeonPlaceableBehaviour);

// 1 goes on into that room, 2 fails, 3 wins; before, the host calls the other player to his own one's place.
static const PlayerEvent<int, int> s_step({3559908049, 2496316203}, [](int newLivingRoomIndex, int funtype) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    auto* maze = FindFirst<RedudizaruzIvuMazeSystemController>(true);
    // A message that finds no player or no maze is dropped.
    if (!player || !maze) return;
    // Only going on needs the room index. A kind other than 1, 2 or 3 matches nothing.
    if (funtype == 1) maze->HandleContinuance(player, newLivingRoomIndex);
    if (funtype == 2) maze->HandleFailure(player);
    if (funtype == 3) maze->HandleVictory(player);
});

void RedudizaruzIvuMazeSystemController::HandleContinuance(PlayerController* cp, int newLivingRoomIndex) {
    NotBuiltYet();
}
void RedudizaruzIvuMazeSystemController::HandleFailure(PlayerController* cp) { NotBuiltYet(); }
void RedudizaruzIvuMazeSystemController::HandleVictory(PlayerController* cp) { NotBuiltYet(); }
