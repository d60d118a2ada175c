#pragma once
#include "core/IntVector2.h"

class AIActor;
class FlippableCover;
class KickableObject;
class MajorBreakable;
class MineCartController;
class MinorBreakable;
class RoomHandler;
enum class AIActorAwakenAnimationType : int;

// Puts copies of templates into rooms. Locations are cells relative to the room's corner.
//
// With two players online the host alone makes enemies, tables, barrels that can be kicked and mine carts, and tells
// the other side of them. There these are made only with isForce, by the host's word; otherwise the result is null.
struct DungeonPlaceableUtility {
    static GameObject* InstantiateDungeonPlaceable(GameObject* objectToInstantiate, RoomHandler* targetRoom,
                                                   IntVector2 location, bool deferConfiguration,
                                                   AIActorAwakenAnimationType awakenAnimType, bool autoEngage,
                                                   bool isForce, int assignedPathIDx, int assignedPathStartNode);
    // A copy of what the host has placed.
    static GameObject* InstantiateForNet(GameObject* prefab, RoomHandler& room, Vector2 cell) {
        return InstantiateDungeonPlaceable(prefab, &room, {static_cast<int>(cell.x), static_cast<int>(cell.y)}, false,
                                           {}, false, true, -1, -1);
    }
    // Null for all but enemies, bosses' introductions and, in the tutorial, people. Those enemies drop nothing.
    static GameObject* InstantiateDungeonPlaceableOnlyActors(GameObject* objectToInstantiate, RoomHandler* targetRoom,
                                                             IntVector2 location, bool deferConfiguration);

    // The host's word to the other side. idx is the number of the object's template.
    static void ServerCreateMonster(AIActor* monster, RoomHandler* targetRoom, IntVector2 location,
                                    bool deferConfiguration, int awakenAniType, bool autoEngage);
    static void ServerCreatePlaceable(int idx, RoomHandler* targetRoom, FlippableCover* flippable, MajorBreakable* mb,
                                      IntVector2 pos);
    static void ServerCreateBlueDrum(int idx, RoomHandler* targetRoom, MinorBreakable* minorBreakable,
                                     KickableObject* kickableObject, IntVector2 pos);
    static void ServerCreateMineCart(int idx, RoomHandler* targetRoom, MineCartController* mineCart,
                                     IntVector2 localPosParam, int assignedPathIDx, int assignedPathStartNode,
                                     bool forceSend);
};
