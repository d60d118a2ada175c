#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"

class DungeonPlaceable;
class GenericRoomTable;

ENUM(ProceduralFlowModifierDataFlowModifierPlacementType, BEFORE_ANY_COMBAT_ROOM = 0, END_OF_CHAIN = 1,
     HUB_ADJACENT_CHAIN_START = 2, HUB_ADJACENT_NO_LINK = 3, RANDOM_NODE_CHILD = 4, COMBAT_FRAME = 5, NO_LINKS = 6,
     AFTER_BOSS = 7, BLACK_MARKET = 8);

// A room that may be added to the plan of a floor, and where.
class ProceduralFlowModifierData : public Object {
public:
    using FlowModifierPlacementType = ProceduralFlowModifierDataFlowModifierPlacementType;

    std::string annotation;

    Ref<PrototypeDungeonRoom> exactRoom;
    Ref<GenericRoomTable> roomTable;  // when there is no exact room

    // --- When ---

    std::vector<DungeonPrerequisite> prerequisites;
    Ref<DungeonPlaceable> RequiredValidPlaceable;  // which must have something to place
    bool RequiresMasteryToken = false;             // of a player who is alone
    bool OncePerRun = false;
    float chanceToSpawn = 1;
    float selectionWeight = 1;  // where one of several is chosen

    bool PrerequisitesMet() const;

    // --- Where ---

    std::vector<FlowModifierPlacementType> placementRules;  // any of them
    int RandomNodeChildMinDistanceFromEntrance = 0;         // rooms
    bool IsWarpWing = false;
    float chanceToLock = 0;
    bool CanBeForcedSecret = true;
    bool DEBUG_FORCE_SPAWN = false;  // keeps the placement where a secret room is asked for

    // A frame around a number of combat rooms ends with a second room.
    Ref<PrototypeDungeonRoom> exactSecondaryRoom;
    int framedCombatNodes = 0;

    FlowModifierPlacementType GetPlacementRule() const;
};
