/*
 * A portal that works once: it marks the primary player as a temporary Zodov, then shrinks for a
 * second and is destroyed. Both ways to its end go through Close, which sets m_used and takes it
 * from the room's interactables.
 */
#include "world/elevators/ParadoxPortalController.h"

#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"

CLASS(ParadoxPortalController, DungeonPlaceableBehaviour, CosmicTex);

float ParadoxPortalController::GetDistanceToPoint(Vector2 point) {
    constexpr float kReach = 1.5f;  // times the usual one
    // Dividing makes the portal seem nearer than it is: from 3 units away it reports 2.
    return Vector2::Distance(point, XY(transform()->Position())) / kReach;
}

void ParadoxPortalController::Interact(PlayerController* interactor) {
    // The object lives on for a second while it shrinks, so m_used has to refuse a second use.
    if (m_used || !interactor->IsPrimaryPlayer()) return;
    Close();
    interactor->portalZodovTex = CosmicTex;
    interactor->SetIsTemporaryZodovForUnlock(true);
    StartRoutine(HandleDestroy());
}

void ParadoxPortalController::UseUp() {
    Close();
    gameObject()->Destroy();
}

void ParadoxPortalController::Close() {
    m_used = true;
    if (RoomHandler* room = GetAbsoluteRoom(transform()->Position())) room->DeregisterInteractable(this);
}

Routine ParadoxPortalController::HandleDestroy() {
    constexpr float kDuration = 1, kSize = 0.2f;
    Material* material = renderer()->OwnMaterial();
    co_await Over(kDuration, [&](float part) { material->SetFloat("_UVDistCutoff", Mathf::Lerp(kSize, 0, part)); });
    gameObject()->Destroy();
}
