#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "engine/core/Dictionary.h"

class DungeonData;
class DungeonDoorController;
class DungeonPlaceable;
class RoomHandler;
class RuntimeRoomExitData;
class SecretRoomDoorBeer;
class SecretRoomManager;
enum class RoomHandlerVisibilityStatus : int;

// The passage between two rooms, with its doors. The upstream room is the one nearer to the floor's entrance.
class RuntimeExitDefinition : public Object {
public:
    using Cells = HashSet<IntVector2>;

    // Passages longer than this get a door at each end.
    static constexpr int SUBDOOR_CORRIDOR_THRESHOLD = 7;

    RuntimeExitDefinition(RuntimeRoomExitData* uExit, RuntimeRoomExitData* dExit, RoomHandler* upstream,
                          RoomHandler* downstream);

    Ref<RuntimeRoomExitData> upstreamExit;  // either may be missing, since generated rooms have none
    Ref<RuntimeRoomExitData> downstreamExit;
    Ref<RoomHandler> upstreamRoom;
    Ref<RoomHandler> downstreamRoom;
    Ref<DungeonDoorController> linkedDoor;
    bool containsLight = false;
    bool isCriticalPath = false;
    Cells ExitOccluderCells;  // as dark as the passage
    Cells IntermediaryCells;  // between the doors

    // On that room's side of the door, and on the other. Null for rooms that it doesn't join.
    const Cells* GetCellsForRoom(const RoomHandler* room) const;
    const Cells* GetCellsForOtherRoom(const RoomHandler* room) const;
    bool ContainsPosition(IntVector2 cell) const;
    void RemovePosition(IntVector2 cell);

    DungeonDataDirection GetDirectionFromRoom(const RoomHandler* room) const;
    // The mouth of the passage in the room's wall.
    void GetExitLine(const RoomHandler* room, Vector2& p1, Vector2& p2) const;
    IntVector2 GetLinearMidpoint(const RoomHandler* room) const;  // relative to the room's corner
    IntVector2 GetUpstreamBasePosition() const;
    IntVector2 GetDownstreamBasePosition() const;
    IntVector2 GetUpstreamNearDoorPosition() const;
    IntVector2 GetDownstreamNearDoorPosition() const;

    // From the primary player's place.
    RoomHandlerVisibilityStatus Visibility() const;
    bool IsVisibleFromRoom(const RoomHandler* room) const;

    // Steps of building the floor.
    void GenerateDoorsForExit(DungeonData* dungeonData, Transform* doorParentTransform);
    void GenerateSecretRoomBlocker(DungeonData* dungeonData, SecretRoomManager* secretManager,
                                   SecretRoomDoorBeer* secretDoor, Transform* parentTransform);
    void GenerateWarpWingPortals();
    void StampCellVisualTypes(DungeonData* dungeonData);
    void ProcessExitDecorables();
    void ProcessWestvrelData();

private:
    struct DoorChoice {
        DungeonPlaceable* placeable = nullptr;
        RoomHandler* room = nullptr;
        IntVector2 cell;
    };
    DungeonDataDirection GetDoorDirection() const;
    DoorChoice ChooseDoor(IntVector2 position, bool isSecret) const;
    void MakeOneWay(DungeonDoorController& door) const;
    void LinkDoor(const DungeonData& dungeonData, DungeonDoorController& door);
    bool PlaceWallDoors();
    void ProcessWestvrelSection(IntVector2 exitConnection, int visualType) const;
    void GenerateSubsidiaryDoor(DungeonData* dungeonData, DungeonPlaceable* sourcePlaceable,
                                DungeonDoorController* mainDoor, Transform* doorParentTransform);
    void GeneratePhantomDoorBlocker(DungeonData* dungeonData, DungeonDoorController* mainDoor,
                                    Transform* doorParentTransform);
    void GenerateStandaloneRoomBlocker(DungeonData* dungeonData, Transform* parentTransform);

    void FindCells(const DungeonData& dungeonData);
    // Row by row from the room's wall outwards; where the door is passed, the other side begins.
    void WalkExit(const DungeonData& dungeonData, const RuntimeRoomExitData& exit, const RoomHandler& room,
                  Cells& ownCells, Cells& otherCells, IntVector2 door, std::optional<IntVector2> subDoor);
    void AddJunction(const RuntimeRoomExitData& exit, const RoomHandler& room, Cells& cells);
    void JoinSecretRoom(const DungeonData& dungeonData);
    void FindOccluders(const DungeonData& dungeonData);

    bool RequiresSubDoor() const;
    IntVector2 GetDoorPositionForExit(const RuntimeRoomExitData* exit, const RoomHandler* owner,
                                      bool overrideSecretRoomHandling = false) const;
    IntVector2 GetSubDoorPositionForExit(const RuntimeRoomExitData* exit, const RoomHandler* owner) const;
    DungeonDataDirection GetSubsidiaryDoorDirection() const;

    Cells m_upstreamCells;
    Cells m_downstreamCells;
    bool m_westvrelProcessed = false;
};
