/*
 * Passes the game's wishes on to sound, display, windows and controllers. Most functions here are
 * short and tolerate a missing camera, HUD or input manager by doing nothing. HandleDeviceShift is
 * the one with an order to keep: it looks for lost pads and pauses for their players while
 * controllers are given out anew.
 */
#include "core/GameWindows.h"
#include "core/shown/Hud.h"
#include "engine/audio/Audio.h"
#include "engine/platform/Screen.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/LostPad.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

// --- Sound ---

void GameManager::AttemptSoundEngineInitialization() {
    // The bank is loaded once; later calls end here.
    if (AUDIO_ENABLED) return;
    Log::Message("[!]loaded bank id: {0}", Audio::LoadBank("SFX.bnk"));
    AUDIO_ENABLED = true;
}

void GameManager::FlushAudio() {
    Audio::Post("Stop_SND_All", gameObject());
    Audio::ClearPreparedEvents();
    Audio::StopAll();
    // The controller must forget its music event too, or it would still hold one that has been
    // stopped.
    if (m_dungeonMusicController) m_dungeonMusicController->ClearCoreMusicEventID();
}

void GameManager::FlushMusicAudio() {
    Audio::Post("Stop_MUS_All", gameObject());
    if (m_dungeonMusicController) m_dungeonMusicController->ClearCoreMusicEventID();
}

// --- Display ---

void GameManager::SetFPS(int value) {
    Time::SetTargetFrameRate(value);
    Log::Message("设置帧率:{0}", Time::TargetFrameRate());
}

void GameManager::SetCameraScale(int value) {
    // 2, 3 and 4 give 1.1, 1.2 and 1.3; 1 and whatever else is stored give 1.0. The scale is kept
    // even without a GameManager, when there is no camera to adjust.
    Pixelator::cameraScale = value == 2 ? 1.1f : value == 3 ? 1.2f : value == 4 ? 1.3f : 1.0f;
    if (!HasInstance()) return;
    Log::Message("设置相机缩放:{0}", Pixelator::cameraScale);
    if (CameraController* camera = Instance()->MainCameraController()) camera->SetZoomScaleImmediate();
}

void GameManager::LoadResolutionFromOptions() {
    if (IsReturningToHub) return;
    GameOptions& options = *Options();
    // Both sides must lie within 51 and 50000. If one doesn't, both are replaced, so 0 x 1080
    // doesn't keep its 1080.
    auto isUsable = [](int size) { return size >= 51 && size <= 50000; };
    if (isUsable(options.preferredResolutionX) && isUsable(options.preferredResolutionY)) return;
    Resolution largest = Screen::Resolutions().back();
    options.preferredResolutionX = largest.width;
    options.preferredResolutionY = largest.height;
}

// --- Windows and controls ---

void GameManager::ShowAllUI(bool visible) { GameWindows::SetShown(visible); }

void GameManager::ToggleUICamera(bool isOn) {
    if (Hud* hud = Hud::Instance()) hud->ToggleUICamera(isOn);
}

void GameManager::RefreshAllJoysticks() {
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->RefreshJoysticks();
}

void GameManager::HandleDeviceShift() {
    m_initializedDeviceCallbacks = true;
    LostPad::Say("");  // the lost one may be back
    if (!IsLocalCoop() || !SecondaryPlayer()) {
        // With one player the lost pad is asked for before the controllers are reassigned, as the
        // answer may differ afterwards.
        const OrvikInput* input = PrimaryPlayer() ? OrvikInput::PrimaryPlayerInstance() : nullptr;
        if (input && input->HasLostPad()) LostPad::PauseFor(*PrimaryPlayer());
        return OrvikInput::ReassignAllControllers();
    }
    // Two local players keep their own devices instead of having them dealt out again. Each id
    // returned pauses for its player; one that isn't the primary's is taken as the secondary's.
    for (const int playerId : OrvikInput::KeepControllers())
        LostPad::PauseFor(playerId == PrimaryPlayer()->PlayerIDX ? *PrimaryPlayer() : *SecondaryPlayer());
}
