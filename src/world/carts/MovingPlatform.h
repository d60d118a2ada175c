#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/PlacedObjects.h"
#include "physics/PixelBox.h"

class spkSlicedSprite;
struct CollisionData;

// A piece of floor on which actors stand, also over pits. It carries them along.
class MovingPlatform : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IZavirDrawable {
public:
    IntVector2 Size;                         // cells
    bool UsesZavirConfigurableSize = false;  // those below, which the room may set
    float ZavirConfigurableWidth = 3;
    float ZavirConfigurableHeight = 3;
    Ref<Transform> StencilQuad;  // hides what lies below it
    bool StaticForPitfall = false;
    bool AllowsForGoop = false;

    // Lets the cells below know of it.
    void MarkCells();
    void ClearCells();
    void ForceUpdateSize();

    void ConfigureOnPlacement(RoomHandler* room) override;
    IntVector2 GetOverrideZavirDimensions(const PrototypePlacedObjectData* objectData) const override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    Routine Begin();
    // The first and the last cell below it, or below where it was before a move.
    PixelBox CellRange(IntVector2 pixelDelta = {}) const;
    void AddToCells(const PixelBox& cells);
    void RemoveFromCells(const PixelBox& cells);
    void HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleLeft(SpeculativeRigidbody* body, SpeculativeRigidbody* source);
    void OnPostRigidbodyMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);

    Ref<spkSlicedSprite> m_sprite;
    Ref<RoomHandler> m_room;
};
