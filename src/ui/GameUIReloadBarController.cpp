#include "ui/GameUIReloadBarController.h"

CLASS(GameUIReloadBarController, OrvikBehaviour, activeReloadSprite, progressSlider, celebrationSprite, startValue,
      endValue, lieFactor, follower, initialDelay, finalDelay, statusBarDrain, statusBarPoison, statusBarFire,
      statusBarCurse);

void GameUIReloadBarController::TriggerReload(PlayerController* attachParent, Vector3 offset, float duration,
                                              float activeReloadStartPercent, int pixelWidth) {
    NotBuiltYet();
}
bool GameUIReloadBarController::AttemptActiveReload() { return NotBuiltYet(); }
bool GameUIReloadBarController::IsActiveReloadGracePeriod() const { return NotBuiltYet(); }
void GameUIReloadBarController::CancelReload() { NotBuiltYet(); }
void GameUIReloadBarController::SetInvisibility(bool visible, const std::string& reason) { NotBuiltYet(); }
void GameUIReloadBarController::UpdateStatusBars(PlayerController* player) { NotBuiltYet(); }
bool GameUIReloadBarController::AnyStatusBarVisible() const { return NotBuiltYet(); }
Vector3 GameUIReloadBarController::ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera) {
    return NotBuiltYet();
}
