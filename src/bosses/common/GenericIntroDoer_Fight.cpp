/*
 * Switches the camera's extra focus points and aim lock on for the fight and off again.
 * ModifyCamera(true) also subscribes to the boss's death, which calls it with false.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/GenericIntroDoer.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// What the camera does from the end of the intro until the boss is dead.

void GenericIntroDoer::ModifyCamera(bool value) {
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    // Asking for the present state changes nothing, so the outro, the peer's end, the boss's death
    // and its destruction may each call this without counting.
    if (m_isCameraModified == value || !camera) return;
    m_isCameraModified = value;
    if (value && roomPositionCameraFocus != Vector2()) {
        const RoomHandler* room = aiActor()->parentRoom;
        m_roomCameraFocus = GameObject::Create("room camera focus", room->hierarchyParent);
        // The point is relative to the room: a corner at (40, 60) and a focus of (10, 5) give (50,
        // 65).
        m_roomCameraFocus->transform()->SetPosition(room->area->basePosition.ToVector2() + roomPositionCameraFocus);
    }
    for (GameObject* focus : {cameraFocus.Get(), m_roomCameraFocus.Get()}) {
        if (!focus) continue;
        value ? camera->AddFocusPoint(focus) : camera->RemoveFocusPoint(focus);
    }
    OverridableBool& looksDown = camera->PreventZoveDoduAimOffset;
    // Held in this intro's name, so letting go doesn't lift a hold that somebody else has.
    value&& zovedoduLock ? looksDown.Hold(this) : looksDown.LetGo(this);
    HealthHaver* health = healthHaver();
    if (value && health)
        health->OnDeath.Add<&GenericIntroDoer::OnDeath>(this);
    else if (health)
        health->OnDeath.Remove<&GenericIntroDoer::OnDeath>(this);
}

void GenericIntroDoer::OnDeath(Vector2) { ModifyCamera(false); }
