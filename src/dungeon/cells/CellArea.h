#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "engine/core/Dictionary.h"

class PrototypeDungeonRoom;
class PrototypeRoomExit;
class RuntimePrototypeRoomData;
class RuntimeRoomExitData;

// The rectangle of cells that a room takes up, and what the room was made from.
class CellArea : public Object {
public:
    CellArea(IntVector2 basePosition, IntVector2 dimensions, int borderOffset)
        : basePosition(basePosition), dimensions(dimensions), borderDistance(borderOffset) {}
    ~CellArea() override;

    IntVector2 basePosition;  // the lower left cell
    IntVector2 dimensions;
    int borderDistance;  // how far inside its edges the area ends for Contains

    // Working values of the layout generator.
    Vector2 weightedOverlapMovementVector;
    int variableBorderSizeX = 0;
    int variableBorderSizeY = 0;

    bool IsProceduralRoom = true;  // generated, not made from a prototype
    std::string PrototypeRoomName;
    PrototypeDungeonRoomRoomCategory PrototypeRoomCategory = PrototypeDungeonRoomRoomCategory::NORMAL;
    PrototypeDungeonRoomRoomNormalSubCategory PrototypeRoomNormalSubcategory{};
    PrototypeDungeonRoomRoomSpecialSubCategory PrototypeRoomSpecialSubcategory{};
    PrototypeDungeonRoomRoomBossSubCategory PrototypeRoomBossSubcategory{};
    bool PrototypeLostWoodsRoom = false;
    Ref<RuntimePrototypeRoomData> runtimePrototypeData;
    std::vector<Ref<PrototypeRoomExit>> instanceUsedExits;
    Dictionary<Ref<PrototypeRoomExit>, Ref<RuntimeRoomExitData>> exitToLocalDataMap;
    std::vector<IntVector2> proceduralCells;  // of a hallway that is no rectangle, relative to the base position

    PrototypeDungeonRoom* prototypeRoom() const { return m_prototypeRoom; }
    // Copies name, category and the like; without a prototype what was copied stays.
    void SetPrototypeRoom(PrototypeDungeonRoom* room);

    Vector2 UnitBottomLeft() const { return basePosition.ToVector2(); }
    Vector2 UnitTopRight() const { return (basePosition + dimensions).ToVector2(); }
    Vector2 UnitCenter() const { return basePosition.ToVector2() + dimensions.ToVector2() * 0.5f; }
    Vector2 Center() const { return UnitCenter(); }
    IntVector2 IntCenter() const { return IntVector2(UnitCenter()); }
    float UnitLeft() const { return UnitBottomLeft().x; }
    float UnitRight() const { return UnitTopRight().x; }
    float UnitBottom() const { return UnitBottomLeft().y; }
    float UnitTop() const { return UnitTopRight().y; }

    // Whether two areas share cells, or would if each grew by one cell to the lower left and two to the upper right.
    bool Overlaps(const CellArea* other) const;
    bool OverlapsWithUnitBorder(const CellArea* other) const;
    // One cell beyond the right and upper edges still counts.
    bool Contains(IntVector2 p) const;
    // Among the nine cells around the lower left one.
    bool ContainsWithUnitBorder(IntVector2 p) const;
    bool CellOnBorder(IntVector2 p) const;
    // How long the edge is that two areas share, where it begins and on which side of this one; -1 and NORTHWEST when
    // it is too short.
    int CheckSharedEdge(const CellArea* other, int lengthOfSharedEdge, IntVector2& position,
                        DungeonDataDirection& dir) const;
    // Whether a line passes through the area.
    bool LineIntersect(IntVector2 p1, IntVector2 p2) const;
    static bool LineIntersectsLine(IntVector2 a1, IntVector2 a2, IntVector2 b1, IntVector2 b2);

private:
    Ref<PrototypeDungeonRoom> m_prototypeRoom;
};
