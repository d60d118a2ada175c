/*
 * Tests debris against walls, pits and platforms, and moves dropped things to where they may lie.
 * The debris tests ask FootprintAt for one or five points and the cells below them. CheckPath
 * looks at the next position and deflects the speed or starts a fall, while HandleSpecialFloor
 * judges the place where the piece touches the floor. A piece that lies mostly over a pit but is
 * held up there sets m_forceCheckGrounded, the request for another look that ForceCheckForPitfall
 * clears.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/pickups/CurrencyPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/debris/DebrisFootprint.h"

Dungeon* DebrisObject::CurrentFloor() {
    if (!m_dungeon) m_dungeon = GameManager::Instance()->Dungeon();
    return m_dungeon;
}

DebrisObject::Footprint DebrisObject::FootprintAt(Vector2 position) const {
    Quaternion rotation = transform()->Rotation();
    // The base is the turned lower left corner. Unturned at (10, 4), with bounds from (-0.5,
    // -0.25) and a size of 1 by 0.5, it is (9.5, 3.75), and the middle comes out at (10, 4).
    Vector3 size = m_spriteBounds.Size(), base = position + rotation * m_spriteBounds.Min();
    auto pointAt = [&](Vector3 corner) {
        Vector2 point = base + rotation * corner;
        return PitFallPoint{GetCell(point), point};
    };
    // The middle stays first, since callers take points[0] for the cell that the piece is in.
    Footprint footprint{{pointAt(size / 2)}, 1};
    if (!accurateDebris) return footprint;
    return {{footprint.points[0], pointAt({}), pointAt({size.x, 0}), pointAt({size.x, size.y}), pointAt({0, size.y})},
            5};
}

static bool IsInside(const std::vector<Ref<SpeculativeRigidbody>>& bodies, Vector2 point, bool collideWithTriggers) {
    return std::ranges::any_of(bodies, [&](const Ref<SpeculativeRigidbody>& body) {
        return body && body->ContainsPoint(point, CollisionMask::All, collideWithTriggers);
    });
}

bool DebrisObject::TouchesFaceWall() const {
    return std::ranges::any_of(FootprintAt(XY(m_currentPosition)), [](const PitFallPoint& point) {
        return (point.cellData && point.cellData->IsAnyFaceWall()) || IsInside(SRB_Walls, point.position, false);
    });
}

// --- On the way ---

static bool IsInWeirdShop(const CellData& cell) {
    const CellArea* area = cell.parentRoom ? cell.parentRoom->area.Get() : nullptr;
    return area && area->PrototypeRoomSpecialSubcategory == PrototypeDungeonRoomRoomSpecialSubCategory::WEIRD_SHOP;
}

static bool IsGrate(const CellData& cell) {
    return cell.type == CellType::PIT && cell.fallingPrevented && IsInWeirdShop(cell);
}

void MoveOntoGrate(Transform& thing, Vector2 center, Vector2 feet) {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    const CellData* below = floor && floor->data ? floor->data->GetCellSafe(ToIntVector2(feet)) : nullptr;
    if (below && IsGrate(*below)) thing.SetPosition(thing.Position() + Vector3(feet - center));
}

// Whoever stands beside a pit loses nothing that he puts down.
void MoveOverGround(Transform& thing, Vector2 center) {
    constexpr float kStep = 0.25f, kFarthest = 3;
    static constexpr Vector2 kWays[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    if (!floor || !floor->data) return;
    auto cellAt = [&](Vector2 place) {
        return floor->data->GetCellSafe(ToIntVector2(place, VectorConversions::Floor));
    };
    const CellData* below = cellAt(center);
    if (!below || !floor->ShouldReallyFall(center) || IsInWeirdShop(*below)) return;
    // Nearest first, and straight ways before diagonals. Floor found 0.5 below moves the thing
    // 0.75, a step past the edge; if none turns up within 12 steps it stays where it is.
    for (float distance = kStep; distance <= kFarthest; distance += kStep)
        for (const Vector2 way : kWays) {
            const CellData* cell = cellAt(center + way * distance);
            if (!cell || cell->type != CellType::FLOOR || cell->IsTopWall()) continue;  // off which it would bounce
            return thing.SetPosition(thing.Position() + Vector3(way * (distance + kStep)));
        }
}

void DebrisObject::CheckPath(Vector2 nextPosition, CellData* currentCell) {
    // What comes onto the grate of a toad's pit stays there, wherever he aims who drops it.
    if (m_isPickupObject && IsGrate(*currentCell) && !GetComponent<CurrencyPickup>()) m_velocity.x = m_velocity.y = 0;
    bool isHigh = m_currentPosition.z > 0;
    Footprint footprint = FootprintAt(nextPosition);
    int prevented = 0;
    for (PitFallPoint& point : footprint) {
        const CellData* cell = point.cellData;
        if (!cell) continue;
        // In flight it passes over the lower face of a wall, on the floor it does not.
        bool isBlocked = cell->type == CellType::WALL && !(isHigh && cell->IsLowerFaceWall());
        if (m_isPickupObject) {
            // For pickups a pit is like a wall, except in a weird shop, so that they turn back at
            // its edge.
            isBlocked |= cell->type == CellType::PIT && !IsInWeirdShop(*cell);
            if (cell->IsTopWall()) {
                BounceOffTopWall();
                isBlocked = true;
            }
        }
        if (isBlocked) {
            HandleWallOrPitDeflection(currentCell, cell);
            // One deflection a step; a second corner at a face wall would slow it twice.
            break;
        }
        if (cell->type != CellType::PIT && !IsInside(SRB_Pits, point.position, true)) continue;
        if (isHigh || PreventFallingInPits) continue;
        if (SpeculativeRigidbody * platform; CurrentFloor()->IsPixelOnPlatform(point.position, platform)) {
            m_platform = platform;
            continue;
        }
        point.inPit = true;
        prevented += cell->fallingPrevented;
    }
    // Three of five points must be in the pit, as count / 2 is 2. With three in it and one of them
    // prevented only two are left, so nothing falls now and a later check is asked for.
    if (footprint.IsMostlyInPit()) {
        if (footprint.IsMostlyInPit(prevented))
            FallIntoPit(footprint);
        else
            m_forceCheckGrounded = true;
    }
    if (m_isPickupObject && currentCell->IsTopWall()) BounceOffTopWall();
}

// A fall at -3 gives a y speed of 4. The flag keeps the deflection that follows in CheckPath from
// treating this as a face wall.
void DebrisObject::BounceOffTopWall() {
    m_recentlyBouncedOffTopwall = true;
    m_velocity.y = std::abs(m_velocity.z) + 1;
}

void DebrisObject::HandleWallOrPitDeflection(CellData* currentCell, const CellData* nextCell) {
    if (CellData* cell = FootprintAt(XY(m_currentPosition)).points[0].cellData) currentCell = cell;
    float kept = 1 - decayOnBounce;
    bool isOffFace = nextCell->IsAnyFaceWall() && !m_recentlyBouncedOffTopwall;
    bool isSideways = currentCell->position.x != nextCell->position.x;
    bool isUpOrDown = currentCell->position.y != nextCell->position.y;
    // Once: on its way back it still touches what it has struck.
    auto turnBack = [kept](float& speed, int away) {
        // From cell 5 against cell 6 away is -1: a speed of 4 turns to -2 if half is kept, and at
        // the next step -2 is left alone.
        if (speed * static_cast<float>(away) < 0) speed *= -kept;
    };
    if (isSideways) turnBack(m_velocity.x, currentCell->position.x - nextCell->position.x);
    // A face wall sends it down from either side: with half kept, 3 and -3 both become -1.5.
    if (isOffFace)
        m_velocity.y = -std::abs(m_velocity.y) * kept;
    else if (isUpOrDown)
        turnBack(m_velocity.y, currentCell->position.y - nextCell->position.y);
    // Otherwise the one-step push would carry it into the wall all the same.
    if (isOffFace || isSideways || isUpOrDown) m_frameVelocity = {};
}

void DebrisObject::HandleMissingCell(Vector2 place) {
    const Dungeon* floor = CurrentFloor();
    if (floor && !floor->CellExists(ToIntVector2(place))) return gameObject()->Destroy();
    if (accurateDebris) Log::Warning("Destroying large debris for being outside valid cell ranges! {}", Name());
    ForceDestroyAndMaybeRespawn();
}

// --- On the floor ---

bool DebrisObject::HandleSpecialFloor(CellData* cell, SpeculativeRigidbody*& platform) {
    // True ends the floor contact for this step. Once per launch, and not after a bounce off a top
    // wall, what touches a face wall is let down it first.
    if (!m_recentlyBouncedOffTopwall && !m_wasFacewallFixed && TouchesFaceWall()) {
        // A height of -0.7 takes two steps: y sinks by 1 and the height ends at 0.3.
        constexpr float kOffWall = 0.5f;
        const CellData* before = FootprintAt(XY(m_currentPosition) - Vector2(0, kOffWall)).points[0].cellData;
        if (m_isPickupObject && before && before->type == CellType::PIT) m_currentPosition.z = 0;  // no room for that
        while (m_currentPosition.z < 0) ConvertYToZHeight(kOffWall);
        m_wasFacewallFixed = true;
        return true;
    }
    if (m_isPickupObject && cell->IsTopWall()) {
        m_recentlyBouncedOffTopwall = true;
        ConvertYToZHeight(0.5f);
        m_velocity.y = std::max(1.0f, std::abs(m_velocity.y));
        return true;
    }
    if (cell->type == CellType::WALL && !m_isPickupObject && !accurateDebris) {
        gameObject()->Destroy();
        return true;
    }
    if (!PreventFallingInPits) {
        Footprint footprint = FootprintAt(XY(m_currentPosition));
        if (CheckPitfallPointsForPit(footprint, platform)) {
            FallIntoPit(footprint);
            return true;
        }
    }
    // Water swallows what is neither a pickup nor protected from absorption, whatever its size.
    if (m_isPickupObject || PreventAbsorption || !cell->cellVisualData.absorbsDebris ||
        cell->cellVisualData.floorType != CellVisualData::CellFloorType::Water)
        return false;
    CurrentFloor()->DoSplashDustupAtPosition(Center());
    gameObject()->Destroy();
    return true;
}

// The platform is written only where a point is over one, so callers start with null; such a point
// does not count for the pit cell below it.
bool DebrisObject::CheckPitfallPointsForPit(Footprint& footprint, SpeculativeRigidbody*& platform) {
    int prevented = 0;
    for (PitFallPoint& point : footprint) {
        if (!point.cellData || PreventFallingInPits) continue;
        if (point.cellData->type == CellType::PIT) {
            if (SpeculativeRigidbody * below; CurrentFloor()->IsPixelOnPlatform(point.position, below)) {
                platform = below;
            } else {
                point.inPit = true;
                prevented += point.cellData->fallingPrevented;
            }
        }
        point.inPit |= IsInside(SRB_Pits, point.position, true);
    }
    if (footprint.IsMostlyInPit(prevented)) return true;
    if (footprint.IsMostlyInPit()) m_forceCheckGrounded = true;
    return false;
}

void DebrisObject::ForceUpdatePitfall() { m_forceCheckGrounded = true; }

void DebrisObject::ForceCheckForPitfall() {
    // Cleared before the test, which may set it again; clearing it afterwards would lose that
    // request.
    m_forceCheckGrounded = false;
    Footprint footprint = FootprintAt(XY(m_currentPosition));
    SpeculativeRigidbody* platform = nullptr;
    if (CheckPitfallPointsForPit(footprint, platform)) FallIntoPit(footprint);
}
