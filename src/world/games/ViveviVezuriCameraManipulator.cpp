/*
 * Moves the camera to a fixed place while the zone is being triggered in a running game. Trigger
 * only marks the current frame, and EachFrameLate compares that mark with the last one, so the
 * camera is taken or released once per change.
 */
#include "world/games/ViveviVezuriCameraManipulator.h"

#include "core/shown/FloorMap.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/games/ViveviVezuriRoomController.h"

CLASS(ViveviVezuriCameraManipulator, DungeonPlaceableBehaviour, OverrideZoomScale);

void ViveviVezuriCameraManipulator::ConfigureOnPlacement(RoomHandler* room) { m_room = room; }

void ViveviVezuriCameraManipulator::WhenStarted() { StartRoutine(FindGallery()); }

Routine ViveviVezuriCameraManipulator::FindGallery() {
    // The camera zone joins the gallery a frame late, so a game must not be activated before that.
    co_await NextFrame();
    m_dodgerRoom = ViveviVezuriRoomController::FindAt(transform()->Position());
    if (m_dodgerRoom) m_dodgerRoom->RegisterCameraZone(this);
}

void ViveviVezuriCameraManipulator::Trigger(int) {
    if (Active && m_dodgerRoom && !m_dodgerRoom->Completed()) m_triggeredFrame = true;
}

void ViveviVezuriCameraManipulator::EachFrameLate() {
    if (m_triggeredFrame != m_triggered) HoldCamera(m_triggeredFrame);
    // The mark must be set again in every frame. For marks of no, yes, yes, no the camera is taken
    // in the second frame and let go in the fourth.
    m_triggered = std::exchange(m_triggeredFrame, false);
}

// Somebody may have been taken away from it.
void ViveviVezuriCameraManipulator::WhenDisabled() {
    m_triggeredFrame = false;
    if (std::exchange(m_triggered, false) && GameManager::HasInstance()) HoldCamera(false);
}

void ViveviVezuriCameraManipulator::HoldCamera(bool isHeld) {
    if (FloorMap::HasInstance()) {
        OverridableBool& isMapAway = FloorMap::Instance()->TemporarilyPreventMinimap;
        isHeld ? isMapAway.Hold(this) : isMapAway.LetGo(this);
    }
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera) return;
    const Vector3 place = transform()->Position();
    camera->SetManualControl(this, isHeld);
    if (isHeld) camera->OverridePosition = {place.x, place.y, 0};
    camera->HoldZoom(this, isHeld ? OverrideZoomScale : 1);
}
