#pragma once
#include "core/IntVector2.h"
#include "dungeon/prototypes/RoomEventDefinition.h"

class PrototypePlacedObjectData;

// Further objects of an authored room, which may or may not be there: placed with the room, or a wave that comes later.
class PrototypeRoomObjectLayer : public Object {
public:
    std::vector<Ref<PrototypePlacedObjectData>> placedObjects;
    std::vector<Vector2> placedObjectBasePositions;  // the cell of each

    float probability = 1;
    int numberTimesEncounteredRequired = 0;  // how often the player must have met the room

    bool layerIsReinforcementLayer = false;
    RoomEventTriggerCondition reinforcementTriggerCondition = RoomEventTriggerCondition::ON_ENEMIES_CLEARED;
    bool shuffle = true;  // the cells among the objects of the wave
    int randomize = 2;    // above 0 each comes to a free cell away from the players
    bool suppressPlayerChecks = false;
    float delayTime = 15;

    static Ref<PrototypeRoomObjectLayer> CreateMirror(const PrototypeRoomObjectLayer* source,
                                                      IntVector2 roomDimensions);
};
