/*
 * Sets up camera, sound and doors when a player comes in, then lets the pilot speak and reports
 * when he is done. DoIntro raises m_isFinished after the speech, and EndIntro does so if it is cut
 * short. What is held under this object, such as the lower volume and the text boxes' time, must
 * be let go under it too.
 */
#include "bosses/tower/HelicopterIntroDoer.h"

#include "actors/AIActor.h"
#include "bosses/common/GenericIntroDoer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/HeldSound.h"
#include "run/GameManager.h"
#include "text/TextBoxManager.h"
#include "view/camera/CameraController.h"
#include "world/VoiceOverer.h"

CLASS(HelicopterIntroDoer, SpecificIntroDoer);

void HelicopterIntroDoer::PlayerWalkedIn(PlayerController*, Animators&) {
    CameraController* camera = GameManager::Instance()->MainCameraController();
    camera->HoldZoom(this, kFightZoom);
    // Jumps to the zoom just held, so the players don't see the picture widen.
    camera->SetZoomScaleImmediate();
    // It flies above the upper one of two who share a picture, which shows the lower one, too.
    if (GameManager::IsLocalCoop())
        GetComponent<GenericIntroDoer>()->cameraFocus = transform()->Find("Middle")->gameObject();
    HeldSound::Begin(this, "Play_boss_helicopter_loop_01");
    HeldSound::Begin(this, "Play_State_Volume_Lower_01");
    aiActor()->parentRoom->CompletelyPreventLeaving = true;
}

void HelicopterIntroDoer::StartIntro(Animators& animators) {
    SpecificIntroDoer::StartIntro(animators);
    StartRoutine(DoIntro());
}

Routine HelicopterIntroDoer::DoIntro() {
    // Lets the text boxes run on while the game's time stands still.
    TextBoxManager::TIME_INVARIANT.Hold(this);
    co_await GetComponent<VoiceOverer>()->HandleIntroVO();
    TextBoxManager::TIME_INVARIANT.LetGo(this);
    m_isFinished = true;
}

void HelicopterIntroDoer::EndIntro() {
    // Comes first, so DoIntro can't go on after this. It may never reach its own LetGo, which is
    // why that is repeated below.
    StopAllRoutines();
    HeldSound::End(this, "Play_State_Volume_Lower_01", "Stop_State_Volume_Lower_01");  // his theme is for the fight
    TextBoxManager::ClearTextBox(transform());
    TextBoxManager::TIME_INVARIANT.LetGo(this);
    m_isFinished = true;
}

std::optional<Vector2> HelicopterIntroDoer::OverrideOutroPosition() {
    // The empty result leaves the position to the caller; ending the camera's transition is the
    // whole effect.
    GameManager::Instance()->MainCameraController()->controllerCamera.isTransitioning = false;
    return {};
}
