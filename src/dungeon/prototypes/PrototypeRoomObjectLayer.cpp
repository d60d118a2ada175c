/*
 * Mirrors a layer of objects left to right, together with the cells they stand on. Both lists run
 * in parallel and need the same length.
 */
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"

#include "dungeon/prototypes/PrototypePlacedObjectData.h"

CLASS(PrototypeRoomObjectLayer, Object, placedObjects, placedObjectBasePositions, probability,
      numberTimesEncounteredRequired, layerIsReinforcementLayer, reinforcementTriggerCondition, shuffle, randomize,
      suppressPlayerChecks, delayTime);

Ref<PrototypeRoomObjectLayer> PrototypeRoomObjectLayer::CreateMirror(const PrototypeRoomObjectLayer* source,
                                                                     IntVector2 roomDimensions) {
    Ref<PrototypeRoomObjectLayer> mirror = As<PrototypeRoomObjectLayer>(CopyOf(source));
    for (size_t i = 0; i < mirror->placedObjects.size(); ++i) {
        mirror->placedObjects[i] = source->placedObjects[i]->CreateMirror(roomDimensions);
        Vector2& position = mirror->placedObjectBasePositions[i];
        // The width comes off because a position is an object's left edge: in a room 20 wide, 3
        // with width 2 becomes 15.
        position.x = roomDimensions.x - (position.x + mirror->placedObjects[i]->GetWidth(true));
    }
    return mirror;
}
