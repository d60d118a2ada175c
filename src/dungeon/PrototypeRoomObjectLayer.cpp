/*
 * Names the fields of an object layer for the CLASS macro; objects and their positions are
 * separate lists.
 */
#include "dungeon/PrototypeRoomObjectLayer.h"

CLASS(PrototypeRoomObjectLayer, Object, placedObjects, placedObjectBasePositions, probability,
      numberTimesEncounteredRequired, layerIsReinforcementLayer, reinforcementTriggerCondition, shuffle, randomize,
      suppressPlayerChecks, delayTime);
