/*
 * Keeps the dungeon cells under a moving floor informed of the body above them, and has that body
 * carry whatever enters its trigger. Start-up waits for dungeon generation, then hooks the body's
 * events, applies a configured size and marks the cells. From then on a move into other cells
 * shifts the mark from the old ones to the new, with both ranges worked out from the body's
 * primary collider. Actors hold their own list of supporting platforms, which the enter and exit
 * handlers maintain.
 */
#include "world/carts/MovingPlatform.h"

#include "actors/GameActor.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSlicedSprite.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(MovingPlatform, DungeonPlaceableBehaviour, Size, UsesZavirConfigurableSize, ZavirConfigurableWidth,
      ZavirConfigurableHeight, StencilQuad, StaticForPitfall, AllowsForGoop);

// The casts drop fractions, so 3.9 becomes 3 cells.
static IntVector2 WholeCells(float width, float height) { return {static_cast<int>(width), static_cast<int>(height)}; }

void MovingPlatform::ConfigureOnPlacement(RoomHandler* room) {
    m_room = room;
    if (specRigidbody()) room->RoomMovingPlatforms.emplace_back(specRigidbody());
}

void MovingPlatform::WhenStarted() { StartRoutine(Begin()); }

Routine MovingPlatform::Begin() {
    if (UsesZavirConfigurableSize) Size = WholeCells(ZavirConfigurableWidth, ZavirConfigurableHeight);
    while (Dungeon::IsGenerating) co_await NextFrame();
    specRigidbody()->OnEnterTrigger.Add<&MovingPlatform::HandleEntered>(this);
    specRigidbody()->OnExitTrigger.Add<&MovingPlatform::HandleLeft>(this);
    specRigidbody()->OnPostRigidbodyMovement.Add<&MovingPlatform::OnPostRigidbodyMovement>(this);
    m_sprite = GetComponent<spkSlicedSprite>();
    // Resizing comes before marking, because MarkCells takes its range from the collider.
    if (UsesZavirConfigurableSize) ForceUpdateSize();
    MarkCells();
}

void MovingPlatform::WhenDestroyed() {
    // m_room is set only by ConfigureOnPlacement, so a platform that was not placed that way has
    // no list to leave.
    if (m_room && specRigidbody()) std::erase(m_room->RoomMovingPlatforms, specRigidbody());
    DungeonPlaceableBehaviour::WhenDestroyed();
}

// --- Size ---

IntVector2 MovingPlatform::GetOverrideZavirDimensions(const PrototypePlacedObjectData* objectData) const {
    if (!objectData->GetBoolFieldValueByName("UsesZavirConfigurableSize")) return {placeableWidth, placeableHeight};
    return WholeCells(objectData->GetFieldValueByName("ZavirConfigurableWidth"),
                      objectData->GetFieldValueByName("ZavirConfigurableHeight"));
}

// Leaves the cells alone. If they are marked already, ClearCells must run before a change of size
// and MarkCells after it, as both use the collider's present bounds.
void MovingPlatform::ForceUpdateSize() {
    IntVector2 pixels = Size * PhysicsEngine::UnitToPixel(1);
    if (auto* sliced = GetComponent<spkSlicedSprite>()) {
        sliced->SetDimensions(pixels.ToVector2());
        if (StencilQuad) {
            constexpr float kEdge = 7, kShift = 0.4375f;  // the front of the platform, below its top
            // A sprite of 48 by 48 pixels gives a quad of 3 by 3.4375 units, placed at 1.5 and
            // 1.28125. If the quad is centred on its origin, it reaches from 0.4375 below the
            // platform's origin up to 3.
            Vector2 quad = (sliced->dimensions() + Vector2(0, kEdge)) / 16;
            StencilQuad->SetLocalScale({quad.x, quad.y, 1});
            StencilQuad->SetLocalPosition({quad.x * 0.5f, quad.y * 0.5f - kShift, 0});
        }
    }
    SpeculativeRigidbody* body = specRigidbody();
    PixelCollider* collider = (*body)[CollisionLayer::MovingPlatform];
    if (!collider) {
        body->PixelColliders.push_back(PixelCollider::CreateRectangle(CollisionLayer::MovingPlatform, 0, 0, 0, 0));
        collider = body->PixelColliders.back();
        // As a trigger it reports the bodies that enter and leave instead of blocking them.
        collider->IsTrigger = true;
    }
    collider->ColliderGenerationMode = PixelColliderGeneration::Manual;
    collider->ManualOffsetX = collider->ManualOffsetY = 0;
    collider->ManualWidth = pixels.x;
    collider->ManualHeight = pixels.y;
    collider->Regenerate(transform());
    body->Reinitialize();
}

// --- The cells below ---

PixelBox MovingPlatform::CellRange(IntVector2 pixelDelta) const {
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    // Subtracting the last move gives the old place: after 4 pixels to the right, the corners are
    // read 4 pixels further left.
    auto cell = [&](IntVector2 pixel) { return ToIntVector2(PhysicsEngine::PixelToUnitMidpoint(pixel - pixelDelta)); };
    return {cell(collider->LowerLeft()), cell(collider->UpperRight())};
}

static void ForCells(const PixelBox& cells, const std::function<void(CellData& cell)>& doThis) {
    // Both ends count: from (2, 5) to (4, 6) there are six cells. Places without a cell are
    // skipped.
    for (int x = cells.min.x; x <= cells.max.x; ++x)
        for (int y = cells.min.y; y <= cells.max.y; ++y)
            if (CellData* cell = GetCell(IntVector2(x, y).ToVector2())) doThis(*cell);
}

void MovingPlatform::AddToCells(const PixelBox& cells) {
    Ref body = specRigidbody();
    ForCells(cells, [&](CellData& cell) {
        if (std::ranges::find(cell.platforms, body) == cell.platforms.end()) cell.platforms.push_back(body);
    });
}
void MovingPlatform::RemoveFromCells(const PixelBox& cells) {
    ForCells(cells, [body = specRigidbody()](CellData& cell) { std::erase(cell.platforms, body); });
}

void MovingPlatform::MarkCells() {
    AddToCells(CellRange());
    if (AllowsForGoop) ForCells(CellRange(), [](CellData& cell) { cell.forceAllowGoop = true; });
}

void MovingPlatform::ClearCells() {
    RemoveFromCells(CellRange());
    if (!AllowsForGoop) return;
    ForCells(CellRange(), [](CellData& cell) {
        DeadlyDeadlyGoopManager::ForceClearGoopsInCell(cell.position);
        cell.forceAllowGoop = false;
    });
}

void MovingPlatform::OnPostRigidbodyMovement(SpeculativeRigidbody*, Vector2, IntVector2 pixelDelta) {
    if (pixelDelta == IntVector2::Zero()) return;
    PixelBox before = CellRange(pixelDelta), now = CellRange();
    // A move within the same cells needs no new marks. Otherwise removal comes first, because the
    // ranges can overlap and the shared cells would lose the platform if it came last.
    if (before.min != now.min || before.max != now.max) {
        RemoveFromCells(before);
        AddToCells(now);
    }
    if (m_sprite) m_sprite->UpdateZDepth();
}

// --- Those who stand on it ---

void MovingPlatform::HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    if (GameActor* actor = body->gameActor()) {
        auto& platforms = actor->m_supportingPlatforms;
        if (std::ranges::find(platforms, Ref(this)) == platforms.end()) platforms.emplace_back(this);
    }
    specRigidbody()->RegisterCarriedRigidbody(body);
}

void MovingPlatform::HandleLeft(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
    if (GameActor* actor = body ? body->gameActor() : nullptr) std::erase(actor->m_supportingPlatforms, this);
    if (specRigidbody()) specRigidbody()->DeregisterCarriedRigidbody(body);
}
