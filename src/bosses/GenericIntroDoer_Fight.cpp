/*
 * Holds the camera and the players to the boss's room during the fight and lets both go when the
 * boss dies. ModifyCamera and RestrictMotion each switch on and off by a flag of their own, so a
 * repeated call does nothing. Only ModifyCamera hooks up OnDeath, which then undoes both;
 * RestrictMotion adds no death handler itself.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/GenericIntroDoer.h"
#include "dungeon/CellArea.h"
#include "dungeon/RoomHandler.h"
#include "input/CameraController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// What holds from the end of the intro until the boss is dead.

void GenericIntroDoer::ModifyCamera(bool value) {
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    // Without a camera the flag stays as it was, so a later call can still make the change.
    if (m_isCameraModified == value || !camera) return;
    m_isCameraModified = value;
    // A zero offset means no focus point for the room. Otherwise it counts from the room's corner:
    // base (30, 12) and offset (10, 8) give (40, 20).
    if (value && roomPositionCameraFocus != Vector2()) {
        const RoomHandler* room = aiActor()->parentRoom;
        m_roomCameraFocus = GameObject::Create("room camera focus", room->hierarchyParent);
        m_roomCameraFocus->transform()->SetPosition(room->area->basePosition.ToVector2() + roomPositionCameraFocus);
    }
    for (GameObject* focus : {cameraFocus.Get(), m_roomCameraFocus.Get()}) {
        if (!focus) continue;
        value ? camera->AddFocusPoint(focus) : camera->RemoveFocusPoint(focus);
    }
    if (zovedoduLock) camera->PreventZoveDoduAimOffset = value;
    camera->LockToRoom = value;
    HealthHaver* health = healthHaver();
    if (value && health)
        health->OnDeath.Add<&GenericIntroDoer::OnDeath>(this);
    else if (health)
        health->OnDeath.Remove<&GenericIntroDoer::OnDeath>(this);
}

void GenericIntroDoer::RestrictMotion(bool value) {
    if (m_isMotionRestricted == value || !GameManager::HasInstance() || GameManager::IsReturningToHub) return;
    GameManager* game = GameManager::Instance();
    if (value) {
        // Leaves before the flag is set, so the call can be repeated once the level is loaded.
        if (game->IsLoadingLevel()) return;
        constexpr int kCell = 16;
        const CellArea& area = *aiActor()->parentRoom->area;
        // The bounds are in pixels, 16 to a cell. A room at (10, 20) of 30 by 20 cells gives x
        // from 160 to 640 and y from 328 to 624, half a cell less below and a whole one less
        // above.
        m_minPlayerX = area.basePosition.x * kCell;
        m_minPlayerY = area.basePosition.y * kCell + 8;
        m_maxPlayerX = (area.basePosition.x + area.dimensions.x) * kCell;
        m_maxPlayerY = (area.basePosition.y + area.dimensions.y - 1) * kCell;
    }
    m_isMotionRestricted = value;
    for (PlayerController* player : game->AllPlayers()) {
        if (!player) continue;
        auto& restrictor = player->specRigidbody()->MovementRestrictor;
        if (value)
            restrictor.Add<&GenericIntroDoer::PlayerMovementRestrictor>(this);
        else
            restrictor.Remove<&GenericIntroDoer::PlayerMovementRestrictor>(this);
    }
}

// Refuses only steps that lead farther out, so a player already beyond a bound can still come
// back. The lower bounds are inclusive and the upper ones exclusive: with a maximum of 640, pixel
// 639 is the last allowed.
void GenericIntroDoer::PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                IntVector2 pixelOffset, bool& validLocation) {
    if (!validLocation) return;
    const PixelCollider& feet = *body->PrimaryPixelCollider();
    IntVector2 step = pixelOffset - prevPixelOffset;
    IntVector2 min = feet.LowerLeft() + pixelOffset, max = feet.UpperRight() + pixelOffset;
    if ((step.y < 0 && min.y < m_minPlayerY) || (step.y > 0 && max.y >= m_maxPlayerY) ||
        (step.x < 0 && min.x < m_minPlayerX) || (step.x > 0 && max.x >= m_maxPlayerX))
        validLocation = false;
}

void GenericIntroDoer::OnDeath(Vector2) {
    ModifyCamera(false);
    RestrictMotion(false);
}
