/*
 * Covers a surface such as a table with random objects and throws them off when it is knocked
 * over. Decorate fills the surface in rows along its long side; for each row PlaceRow asks
 * GetSurfaceObject for something that fits the space left, and Place spawns it and hooks it up.
 * DecoratedSurface translates between along and across and x and y, so the same code serves wide
 * and tall surfaces. Destabilize later works from the two lists filled here, the objects and their
 * attached sprites.
 */
#include "world/breakables/SurfaceDecorator.h"

#include "core/GameObjectExtensions.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/GenericLootTable.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/GenericDecorator.h"
#include "world/SpawnManager.h"
#include "world/breakables/DecoratedSurface.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/MinorBreakableGroupManager.h"
#include "world/debris/DebrisObject.h"

CLASS(SurfaceDecorator, OrvikBehaviour, tableTable, chanceToDecorate, localSurfaceOrigin, localSurfaceDimensions,
      heightOffGround, parentSprite);

struct SurfaceDecorator::Placement {
    Ref<GameObject> original;
    Vector2 dimensions, localOrigin;  // as it lies there
    bool rotated = false;             // by 90 degrees
    bool horizontalFlip = false, verticalFlip = false;
};

// --- Putting things there ---

static bool IsStamped(Vector3 position) {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    IntVector2 cell = IntXY(position, VectorConversions::Round);
    // With no dungeon, or a cell outside it, nothing counts as stamped and decorating may go on.
    if (!dungeon || !dungeon->data->CheckInBoundsAndValid(cell)) return false;
    const CellVisualData& visuals = (*dungeon->data)[cell]->cellVisualData;
    return visuals.containsObjectSpaceStamp && visuals.containsWallSpaceStamp;
}

void SurfaceDecorator::Decorate(RoomHandler* parentRoom) {
    if (GameManager::Options()->m_debrisQuantity == GameOptionsGenericHighMedLowOption::VERY_LOW) return;
    const ChanceOfPlace chance(IntXY(transform()->Position(), VectorConversions::Round));
    if (IsStamped(transform()->Position()) || Random::Value() >= chanceToDecorate) return;
    // Set before any row is placed, since GetSurfaceObject and PostProcessObject both read it.
    m_parentRoom = parentRoom;
    if (!parentSprite) parentSprite = GetComponent<spkSprite>();
    if (!tableTable) return;
    m_surfaceObjects.clear();
    m_attachedSprites.clear();
    DecoratedSurface surface(localSurfaceOrigin, localSurfaceDimensions);
    if (surface.ShortLength() <= 0) return;
    // One pixel, at 16 to the unit.
    constexpr float kGap = 1 / 16.0f;
    for (float along = 0; along < surface.LongLength();) {
        float depth = PlaceRow(along);
        // A depth of 0 means that the row stayed empty, so the rest of the surface is left bare.
        // After a row of depth 0.5, the next one starts at 0.5625.
        if (depth == 0) break;
        along += depth + kGap;
    }
    parentSprite->UpdateZDepth();
}

float SurfaceDecorator::PlaceRow(float along) {
    DecoratedSurface surface(localSurfaceOrigin, localSurfaceDimensions);
    // Its size sets the odds in the loop below: the first object is all but certain, a second has
    // a chance of 1/2, a third 1/4.
    std::vector<GameObject*> row;
    float depth = 0, across = 0;
    // Each thing makes another one half as likely.
    while (across < surface.ShortLength() && Random::Value() > 1 - Mathf::Exp2(-static_cast<float>(row.size()))) {
        // What is left beyond this row's start and beside the objects already in it, turned back
        // into x and y.
        Vector2 space = surface.Make(surface.LongLength() - along, surface.ShortLength() - across);
        std::optional<Placement> placement = GetSurfaceObject(space);
        if (!placement) break;
        row.push_back(Place(*placement, surface.Origin() + surface.Make(along, across)));
        // The deepest object decides where the next row can start, so rows do not overlap.
        depth = std::max(depth, surface.Along(placement->dimensions));
        across += surface.Across(placement->dimensions);
    }
    CenterRow(row, surface.ShortLength() - across);
    return depth;
}

std::optional<SurfaceDecorator::Placement> SurfaceDecorator::GetSurfaceObject(Vector2 space) const {
    GenericLootTable* table = tableTable;
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (m_parentRoom && dungeon) {
        size_t subtype = m_parentRoom->RoomVisualSubtype;
        const auto& materials = dungeon->roomMaterialDefinitions;
        // A room's material may bring its own table, which then replaces the decorator's.
        if (subtype < materials.size() && materials[subtype] && materials[subtype]->overrideTableTable)
            table = materials[subtype]->overrideTableTable;
    }
    Placement placement;
    // The test also records how an accepted candidate will lie. A rejected one returns before it
    // writes anything.
    placement.original = ChooseSurfaceObject(table, [&](const SurfaceObjectSize& size, GameObject* candidate) {
        const auto* debris = candidate->GetComponent<DebrisObject>();
        auto [width, height] = size.dimensions;
        bool fits = space.x >= width && space.y >= height;
        bool fitsTurned = debris && debris->placementOptions.canBeRotated && space.y >= width && space.x >= height;
        if (!fits && !fitsTurned) return false;
        // When both ways fit it is an even draw, otherwise the one that fits. In a space of 1 by
        // 2, an object of 1.5 by 0.5 fits only turned, and its dimensions become 0.5 by 1.5.
        placement.rotated = fits && fitsTurned ? Random::Value() > 0.5f : fitsTurned;
        placement.dimensions = placement.rotated ? Vector2(height, width) : size.dimensions;
        placement.localOrigin = placement.rotated ? Vector2(size.localOrigin.y, size.localOrigin.x) : size.localOrigin;
        if (debris && debris->placementOptions.canBeFlippedHorizontally)
            placement.horizontalFlip = Random::Value() > 0.5f;
        if (debris && debris->placementOptions.canBeFlippedVertically) placement.verticalFlip = Random::Value() > 0.5f;
        return true;
    });
    return placement.original ? std::optional(placement) : std::nullopt;
}

GameObject* SurfaceDecorator::Place(const Placement& placement, Vector2 offset) {
    offset -= placement.localOrigin;
    // A quarter turn counterclockwise swings the object to the left of its pivot. One that lies
    // 0.5 wide would cover -0.5 to 0, and this shift brings it back to 0 to 0.5.
    if (placement.rotated) offset.x += placement.dimensions.x;
    GameObject* placed =
        SpawnManager::SpawnDebris(placement.original, transform()->Position() + Vector3(offset.x, offset.y, -0.5f),
                                  Quaternion::Euler(0, 0, placement.rotated ? 90 : 0));
    PostProcessObject(placed, placement);
    m_surfaceObjects.emplace_back(placed);
    return placed;
}

static void FlipInPlace(spkSprite* sprite, void (spkBaseSprite::*flip)(bool)) {
    // A flip can move the picture relative to its transform, so the corner is measured before and
    // after and the difference undone. The object then stays in the space reserved for it.
    Vector2 corner = sprite->WorldBottomLeft();
    (sprite->*flip)(true);
    sprite->transform()->Translate(corner - sprite->WorldBottomLeft());
}

void SurfaceDecorator::PostProcessObject(GameObject* placed, const Placement& placement) {
    constexpr float kHeight = 0.1f;
    auto* group = placed->GetComponent<MinorBreakableGroupManager>();
    auto* sprite = placed->GetComponent<spkSprite>();
    if (group) {
        group->Initialize();
    } else if (sprite && !placement.rotated) {
        if (placement.horizontalFlip) FlipInPlace(sprite, &spkBaseSprite::SetFlipX);
        if (placement.verticalFlip) FlipInPlace(sprite, &spkBaseSprite::SetFlipY);
    }
    // In a group each transform of the tree is treated as a part, otherwise just the object
    // itself.
    std::vector<Transform*> parts =
        group ? placed->GetComponentsInChildren<Transform>() : std::vector{placed->transform()};
    for (Transform* part : parts) {
        // A sprite already attached to another one keeps that parent and is not listed here.
        if (auto* partSprite = part->GetComponent<spkSprite>(); partSprite && !partSprite->attachParent) {
            AttachToSurface(partSprite, parentSprite, kHeight);
            m_attachedSprites.emplace_back(partSprite);
        }
        SettleOnSurface(part->gameObject());
        if (auto* breakable = part->GetComponent<MinorBreakable>()) {
            breakable->IgnoredForPotShotsModifier = true;
            // The breakable's stain uses this to lie on the surface instead of the floor.
            breakable->parentSurface = this;
        }
    }
    for (GenericDecorator* decorator : placed->GetComponentsInChildren<GenericDecorator>()) {
        // The surface is set first, so that it is known while the decorator configures itself.
        decorator->parentSurface = this;
        decorator->ConfigureOnPlacement(m_parentRoom);
    }
}

void SurfaceDecorator::CenterRow(const std::vector<GameObject*>& row, float leftover) const {
    int pixels = Mathf::FloorToInt(leftover * 16);
    if (pixels < 2) return;
    // Shifts the row to about the middle of the free space, with some scatter. A leftover of 0.5
    // units is 8 pixels, so the offset is 4 plus -2 to 2, and the row stays on the surface.
    int offset = pixels / 2 + Random::Range(-(pixels / 3), pixels / 3 + 1);
    // The shift runs across the long side: in y on a wide surface, in x on a tall one.
    for (GameObject* thing : row) MovePixelsLocal(thing->transform(), IsWide() ? 0 : offset, IsWide() ? offset : 0);
}

void SurfaceDecorator::RegisterAdditionalObject(GameObject* o) {
    constexpr float kHeight = 0.1f;
    // An object that is already listed is ignored, otherwise Destabilize would throw it twice.
    if (std::ranges::count(m_surfaceObjects, Ref(o)) > 0) return;
    for (spkSprite* sprite : o->GetComponentsInChildren<spkSprite>()) {
        if (sprite->attachParent || std::ranges::count(m_attachedSprites, Ref(sprite)) > 0) continue;
        sprite->HeightOffGround = kHeight;
        m_attachedSprites.emplace_back(sprite);
    }
    m_surfaceObjects.emplace_back(o);
}

// --- Knocking them off ---

float SurfaceDecorator::GetForceMultiplier(Vector3 objectPosition, Vector2 forceDirection) const {
    bool isForceWide = std::abs(forceDirection.x) > std::abs(forceDirection.y);
    // Only a push along the long side is graded; across it each object gets the plain force.
    if (isForceWide != IsWide()) return 1;
    DecoratedSurface surface(localSurfaceOrigin, localSurfaceDimensions);
    Vector2 offset = Vector2(objectPosition - transform()->Position()) - surface.Origin();
    float place = surface.Along(offset) / surface.LongLength();
    // The closer an object is to the end the push comes from, the harder it flies. Pushed towards
    // the positive end, one at a quarter of the length gets 1 + 0.5 * 0.75 = 1.375.
    return Mathf::Lerp(1, 1.5f, surface.Along(forceDirection) > 0 ? 1 - place : place);
}

void SurfaceDecorator::Destabilize(Vector2 direction) {
    if (std::exchange(m_destabilized, true)) return;
    if (!parentSprite) parentSprite = GetComponent<spkSprite>();
    // Only the sign of each part counts: (1, 0) gives a force of (5, 0), (0, 1) gives (0, 9) and
    // (0, -1) gives (0, -5).
    auto pushOf = [](float part, float forward) { return part > 0 ? forward : part < 0 ? -5 : 0; };
    Vector2 force(pushOf(direction.x, 5), pushOf(direction.y, 9));
    // A push upwards takes precedence over a sideways one. With the 0.25 added for single debris,
    // the vertical speed before the multiplier is 0 upwards, 0.75 sideways and 0.25 straight down.
    float lift = direction.y > 0 ? -0.25f : direction.x != 0 ? 0.5f : 0;
    for (spkSprite* sprite : m_attachedSprites) {
        if (!sprite) continue;
        // The sprites are released before anything is thrown, so that they no longer sort with the
        // surface they leave.
        parentSprite->DetachRenderer(sprite);
        sprite->attachParent = nullptr;
        sprite->SetIsPerpendicular(true);
    }
    // A copy, since objects that fall or break may change the list during the loop.
    for (GameObject* thing : std::vector(m_surfaceObjects)) {
        if (!thing) continue;
        float multiplier = GetForceMultiplier(thing->transform()->Position(), force);
        if (auto* group = thing->GetComponent<MinorBreakableGroupManager>()) {
            // The force goes in unturned, because the group turns it for each member by itself.
            group->Destabilize(multiplier * Vector3(force.x, force.y, 0.5f), lift + 0.5f);
            continue;
        }
        Vector2 turned = Rotate(force, Random::Range(-30.0f, 30.0f));
        if (auto* debris = thing->GetComponent<DebrisObject>()) {
            debris->Trigger(multiplier * Vector3(turned.x, turned.y, lift + 0.25f), 0.5f, 1);
        } else if (auto* breakable = thing->GetComponent<MinorBreakable>()) {
            // Without debris it cannot fall, so it breaks on the spot; the flag has to be set
            // before Break runs.
            breakable->destroyOnBreak = true;
            breakable->Break(multiplier * turned);
        }
    }
}
