/*
 * Stretches a placed object along one axis to NumTiles cells, in its looks, its collision and the
 * cells it takes up. ConfigureOnPlacement marks the cells at once and starts a routine that
 * resizes the sprites and then the body a frame later. ResizeBody leaves its OccupiedCells in
 * m_cells for WhenDestroyed to clear.
 */
#include "world/ResizableCollider.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSlicedSprite.h"
#include "run/GameManager.h"
#include "world/OccupiedCells.h"

CLASS(ResizableCollider, DungeonPlaceableBehaviour, IsHorizontal, NumTiles, spriteSources);

static constexpr int kCellPixels = 16;

IntVector2 ResizableCollider::GetOverrideZavirDimensions(const PrototypePlacedObjectData* objectData) const {
    // Read from the placement's data, not from this object's own NumTiles; the cast drops a
    // fraction.
    const int length = static_cast<int>(objectData->GetFieldValueByName("NumTiles"));
    return IsHorizontal ? IntVector2(length, 1) : IntVector2(1, length);
}

void ResizableCollider::ConfigureOnPlacement(RoomHandler*) {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    const IntVector2 first = ToIntVector2(transform()->Position(), VectorConversions::Round);
    // With NumTiles 3 this marks offsets 0, 1 and 2 along the axis in use.
    for (int i = 0; static_cast<float>(i) < NumTiles; ++i)
        if (CellData* cell = data->GetCellSafe(first + (IsHorizontal ? IntVector2(i, 0) : IntVector2(0, i))))
            cell->isOccupied = true;
    StartRoutine(FrameDelayedConfiguration());
}

Routine ResizableCollider::FrameDelayedConfiguration() {
    co_await NextFrame();
    for (spkSlicedSprite* source : spriteSources) {
        Vector2 size = source->dimensions();
        // A reference into size, so that the other axis keeps its value. A sprite 52 pixels long
        // with NumTiles 5 has 52 mod 16 = 4 left for its caps and becomes 5 * 16 + 4 = 84.
        float& length = IsHorizontal ? size.x : size.y;
        // The caps at the ends keep their pixels.
        length = NumTiles * kCellPixels + Mathf::Round(std::fmod(length, static_cast<float>(kCellPixels)));
        source->SetDimensions(size);
    }
    // An object without a body gets only its sprites resized.
    if (specRigidbody()) ResizeBody();
}

void ResizableCollider::ResizeBody() {
    for (PixelCollider* collider : specRigidbody()->PixelColliders) {
        (IsHorizontal ? collider->ManualWidth : collider->ManualHeight) = static_cast<int>(NumTiles) * kCellPixels;
        collider->Regenerate(transform());
    }
    // Comes after the colliders have their new size and before OccupiedCells is made from the
    // body.
    specRigidbody()->Reinitialize();
    m_cells = New<OccupiedCells>(specRigidbody(), GetAbsoluteParentRoom());
}

void ResizableCollider::WhenDestroyed() {
    // Null when there was no body, or when the object goes before the delayed frame.
    if (m_cells) m_cells->Clear();
    DungeonPlaceableBehaviour::WhenDestroyed();
}
