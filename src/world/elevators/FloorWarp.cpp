/*
 * Takes a player through a door or ladder: darkens or restores the picture, and sets him, his
 * partner on the same device and the camera at another point of the floor. The camera is moved
 * last, once the player stands at the target.
 */
#include "world/elevators/FloorWarp.h"

#include "actors/HealthHaver.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

bool FloorWarp::MayLead(const PlayerController* player) {
    return player && (PlaysOn(player) || GameNetPortal::IsMultiplayerMode());
}

void FloorWarp::Fade(bool isBack, float time) {
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(time, isBack);
}

void FloorWarp::Move(PlayerController& player, Vector2 target, std::optional<Vector3> previousPosition) {
    GameManager& game = *GameManager::Instance();
    player.WarpToPoint(target);
    PlayerController* partner = GameManager::IsLocalCoop() ? game.GetOtherPlayer(&player) : nullptr;
    if (partner && partner->healthHaver()->IsAlive()) partner->ReuniteWithOtherPlayer(&player);
    // For a lone or an online player partner is null, hence the check in the loop. The exceptions
    // concern whatever overlaps the bodies where they now stand, so they are registered after the
    // moves.
    for (const PlayerController* arrived : {&player, partner})  // out of a chest before the door, too
        if (arrived) PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(arrived->specRigidbody());
    CameraController* camera = game.MainCameraController();
    if (!camera) return;
    if (previousPosition)
        camera->ForceToPlayerPosition(&player, *previousPosition);
    else
        camera->ForceToPlayerPosition(&player);
}
