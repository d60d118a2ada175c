#pragma once
#include "dungeon/flow/DungeonFlowNodeForcedDoorType.h"
#include "dungeon/prototypes/PrototypeRoomExit.h"

class WarpWingPortalController;

// An exit that a placed room uses. Cells count from (1, 1) at the room's corner.
class RuntimeRoomExitData : public Object {
public:
    explicit RuntimeRoomExitData(PrototypeRoomExit* exit) : referencedExit(exit) {}

    Ref<PrototypeRoomExit> referencedExit;
    int additionalExitLength = 0;         // by which the corridor is longer than authored
    bool jointedExit = false;             // the corridor leads straight into that of the linked exit
    Ref<RuntimeRoomExitData> linkedExit;  // that of the room on the other side
    bool oneWayDoor = false;
    bool isLockedDoor = false;
    bool isCriticalPath = false;
    bool isWarpWingStart = false;
    DungeonFlowNodeForcedDoorType forcedDoorType = DungeonFlowNodeForcedDoorType::NONE;
    Ref<WarpWingPortalController> warpWingPortal;

    int TotalExitLength() const { return referencedExit->exitLength + additionalExitLength; }
    IntVector2 ExitOrigin() const { return referencedExit->GetExitOrigin(TotalExitLength()); }
    IntVector2 HalfExitAttachPoint() const { return referencedExit->GetHalfExitAttachPoint(TotalExitLength()); }
};
