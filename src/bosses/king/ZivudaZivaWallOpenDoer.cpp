/*
 * Waits for the enemies of the room around its own position to be cleared, then switches off two
 * colliders, plays the sprite's animation and removes the decals between them.
 */
#include "bosses/king/ZivudaZivaWallOpenDoer.h"

#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(ZivudaZivaWallOpenDoer, OrvikBehaviour);

void ZivudaZivaWallOpenDoer::WhenStarted() {
    IntVector2 cell = IntVector2(Vector2(transform()->Position()));
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(cell);
    // A position outside any room attaches nothing, and the wall stays shut.
    if (room) room->OnEnemiesCleared.Add<&ZivudaZivaWallOpenDoer::OnBossKill>(this);
}

void ZivudaZivaWallOpenDoer::OnBossKill() {
    constexpr int kFirst = 4, kLast = 5;  // the colliders of what opens
    const auto& colliders = specRigidbody()->PixelColliders;
    if (!colliders[kFirst]->Enabled) return;  // it has been open since an earlier visit
    // The colliders' order matters: the decal rectangle runs from the bottom left of 4 to the top
    // right of 5.
    colliders[kFirst]->Enabled = colliders[kLast]->Enabled = false;
    spriteAnimator()->Play();
    SpawnManager::Instance()->ClearRectOfDecals(colliders[kFirst]->UnitBottomLeft(), colliders[kLast]->UnitTopRight());
}
