/*
 * Switches the picture and the controls to a conversation and back. The two calls belong together:
 * the lock stops the players' input, draws the bars, hides the HUD and takes the camera; the
 * unlock reverses this. If there is no Pixelator, the rest still takes place.
 */
#include "world/pasts/PastStage.h"

#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

static constexpr const char* kReason = "past";
static constexpr float kLetterboxTime = 0.25f;

void PastCameraUtility::LockConversation(Vector2 lockPos) {
    // Set under a key, by which the unlock clears this same override.
    for (PlayerController* player : PlayersHere()) player->SetInputOverride(kReason);
    if (Pixelator* picture = Pixelator::Instance()) {
        picture->LerpToLetterbox(0.35f, kLetterboxTime);
        picture->DoFinalNonFadedLayer = true;
    }
    Hud::Hide();
    HoldCamera(true);
    PastStage::LookAt(lockPos);
}

void PastCameraUtility::UnlockConversation() {
    for (PlayerController* player : PlayersHere()) player->ClearInputOverride(kReason);
    if (Pixelator* picture = Pixelator::Instance()) {
        picture->LerpToLetterbox(0.5f, kLetterboxTime);
        picture->DoFinalNonFadedLayer = false;
    }
    Hud::Show();
    HoldCamera(false);
}

// Decides who steers the camera, not where it looks; the place is set by LookAt.
void PastCameraUtility::HoldCamera(bool isHeld, bool shouldLerp) {
    GameManager* game = GameManager::Instance();
    game->MainCameraController()->SetManualControl(game->Dungeon(), isHeld, shouldLerp);
}
