#include "view/camera/FollowedPlayer.h"

#include "actors/HealthHaver.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

bool CountsInView(const PlayerController* player) {
    return player && !player->IsGhost && player->healthHaver()->IsAlive();
}

PlayerController* FollowedPlayer() {
    PlayerController* first = GameManager::Instance()->PrimaryPlayer();
    if (!GameManager::IsLocalCoop() || !first || CountsInView(first)) return first;
    PlayerController* second = GameManager::Instance()->SecondaryPlayer();
    return CountsInView(second) ? second : first;
}

Vector2 PlaceInView(const PlayerController& player) {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    if (camera && player.IsPrimaryPlayer() && camera->UseOverridePlayerOnePosition)
        return camera->OverridePlayerOnePosition;
    if (camera && !player.IsPrimaryPlayer() && camera->UseOverridePlayerTwoPosition)
        return camera->OverridePlayerTwoPosition;
    return player.SmoothedCameraCenter();
}
