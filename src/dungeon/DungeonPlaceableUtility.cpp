#include "dungeon/DungeonPlaceableUtility.h"

GameObject* DungeonPlaceableUtility::InstantiateDungeonPlaceable(GameObject* objectToInstantiate,
                                                                 RoomHandler* targetRoom, IntVector2 location,
                                                                 bool deferConfiguration,
                                                                 AIActorAwakenAnimationType awakenAnimType,
                                                                 bool autoEngage, bool isForce, int assignedPathIDx,
                                                                 int assignedPathStartNode) {
    return NotBuiltYet();
}
GameObject* DungeonPlaceableUtility::InstantiateDungeonPlaceableOnlyActors(GameObject* objectToInstantiate,
                                                                           RoomHandler* targetRoom, IntVector2 location,
                                                                           bool deferConfiguration) {
    return NotBuiltYet();
}
void DungeonPlaceableUtility::ServerCreateMonster(AIActor* monster, RoomHandler* targetRoom, IntVector2 location,
                                                  bool deferConfiguration, int awakenAniType, bool autoEngage) {
    NotBuiltYet();
}
void DungeonPlaceableUtility::ServerCreatePlaceable(int idx, RoomHandler* targetRoom, FlippableCover* flippable,
                                                    MajorBreakable* mb, IntVector2 pos) {
    NotBuiltYet();
}
void DungeonPlaceableUtility::ServerCreateBlueDrum(int idx, RoomHandler* targetRoom, MinorBreakable* minorBreakable,
                                                   KickableObject* kickableObject, IntVector2 pos) {
    NotBuiltYet();
}
void DungeonPlaceableUtility::ServerCreateMineCart(int idx, RoomHandler* targetRoom, MineCartController* mineCart,
                                                   IntVector2 localPosParam, int assignedPathIDx,
                                                   int assignedPathStartNode, bool forceSend) {
    NotBuiltYet();
}
