/*
 * Answers which cells a creature covers and which of them a player can see. SizeOf reads the
 * template's collider, HasTopWall asks the dungeon about each covered cell, and ScreenCells shifts
 * the local view by WayToScreen.
 */
#include "ai/Footprint.h"

#include "actors/AIActor.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/OrvikUtility_View.h"

IntVector2 Footprint::SizeOf(const AIActor& enemyTemplate) {
    const PixelCollider* ground = enemyTemplate.GetComponent<SpeculativeRigidbody>()->GroundPixelCollider();
    if (ground && ground->ColliderGenerationMode == PixelColliderGeneration::Manual)
        return ToIntVector2(IntVector2(ground->ManualWidth, ground->ManualHeight).ToVector2() / 16,
                            VectorConversions::Ceil);
    Log::Error("Enemy type {0} does not have a manually defined ground collider!", enemyTemplate.Name());
    return IntVector2::One();
}

bool Footprint::HasTopWall(IntVector2 corner, IntVector2 size) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    return IsAny(corner, size, [&](int x, int y) { return floor.isTopWall(x, y); });
}

Vector2 Footprint::WayToScreen(const AIActor& enemy) {
    const SpeculativeRigidbody* target = enemy.TargetRigidbody();
    const auto* player = target ? target->GetComponent<PlayerController>() : nullptr;
    // Zero for a local player or none, so callers can add or subtract the result without asking.
    if (!player || !player->IsRemotePlayer()) return {};
    return player->CenterPosition() - Vector2(OrvikUtility::ScreenCenterWorldPoint());
}

Footprint::ScreenCells Footprint::ScreenCells::Of(const AIActor& enemy) {
    auto corner = [way = WayToScreen(enemy)](Vector2 viewport, VectorConversions conversion) {
        using OrvikUtility::ViewportToWorldpoint, OrvikUtility::ViewportType;
        return ToIntVector2(Vector2(ViewportToWorldpoint(viewport, ViewportType::Gameplay)) + way, conversion);
    };
    // Rounds inwards, as max is the last whole cell: a view from 0.3 to 10.7 gives cells 1 to 9.
    return {corner({0, 0}, VectorConversions::Ceil), corner({1, 1}, VectorConversions::Floor) - IntVector2::One()};
}
