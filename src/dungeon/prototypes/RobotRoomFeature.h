#pragma once
#include "core/IntVector2.h"

class DungeonPlaceable;
class DungeonPlaceableBehaviour;
class PrototypeDungeonRoom;
class PrototypePlacedObjectData;
class SerializedPath;
enum class CellType : int;
struct RobotVekkIdea;

ENUM(RobotVekkRobotFeatureType, NONE = 0, FLAT_EXPANSE = 5, COLUMN_SAWBLADE = 10, PIT_BORDER = 15, TRAP_PLUS = 20,
     TRAP_SQUARE = 25, CORNER_COLUMNS = 30, PIT_INNER = 35, TABLES_EDGE = 40, ROLLING_LOG_VERTICAL = 45,
     ROLLING_LOG_HORIZONTAL = 50, CASTLE_CHANDELIER = 60, MINES_CAVE_IN = 70, MINES_SQUARE_CART = 75,
     MINES_DOUBLE_CART = 76, MINES_TURRET_CART = 77, CONVEYOR_HORIZONTAL = 110, CONVEYOR_VERTICAL = 115);

// What fills a rectangle of a room that nobody authored: a pit, a ring of traps, rows of tables. Chance comes from
// Random, always in the same order.
class RobotRoomFeature {
public:
    using FeatureType = RobotVekkRobotFeatureType;

    virtual ~RobotRoomFeature() = default;
    // Open floor when the type has no feature of its own.
    static std::unique_ptr<RobotRoomFeature> GetFeatureFromType(FeatureType type);

    // Its zone: the lower left cell and the size.
    IntVector2 LocalBasePosition;
    IntVector2 LocalDimensions;

    // Whether it goes into a zone of that size, in a room of so many zones. Internal ones lie inside another feature.
    virtual bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool isInternal,
                                  int numFeatures) const = 0;
    // How many cells inside its edges another feature may lie; 0 when none may.
    virtual int RequiredInsetForOtherFeature() const { return 0; }
    bool CanContainOtherFeature() const { return RequiredInsetForOtherFeature() > 0; }
    virtual void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea& idea) const = 0;

    // Null when something is there already.
    static PrototypePlacedObjectData* PlaceObject(DungeonPlaceableBehaviour* item, PrototypeDungeonRoom* room,
                                                  IntVector2 position);
    static PrototypePlacedObjectData* PlaceObject(DungeonPlaceable* item, PrototypeDungeonRoom* room,
                                                  IntVector2 position);

protected:
    // The same for something that follows a path, which comes into the room with it.
    static PrototypePlacedObjectData* PlaceMover(DungeonPlaceableBehaviour* item, PrototypeDungeonRoom* room,
                                                 IntVector2 position, Ref<SerializedPath> path);
    static void SetCells(PrototypeDungeonRoom* room, IntVector2 base, IntVector2 size, CellType type);
    void MakeFloor(PrototypeDungeonRoom* room) const;
};
