#include "view/camera/PlaceInView.h"

#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

Vector2 PlaceInView(const PlayerController& player) {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    if (camera && player.IsPrimaryPlayer() && camera->UseOverridePlayerOnePosition)
        return camera->OverridePlayerOnePosition;
    if (camera && !player.IsPrimaryPlayer() && camera->UseOverridePlayerTwoPosition)
        return camera->OverridePlayerTwoPosition;
    return player.SmoothedCameraCenter();
}
