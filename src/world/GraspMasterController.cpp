/*
 * Names the settings of GraspMasterController in a CLASS list, while both of its methods pass
 * straight on to NotBuiltYet().
 */
#include "world/GraspMasterController.h"

CLASS(GraspMasterController, OrvikBehaviour, Grip_StartAsEnemy, Grip_EndOnEnemiesCleared, Grip_EndAfterNumAttacks,
      Grip_OverrideRoomsToSendBackward, BecomeEnemeyPrereq, BecomeEnemyChance, MinRoomWidth, MinRoomHeight);

void GraspMasterController::SetIsAttacking(bool isAttacking) { NotBuiltYet(); }
void GraspMasterController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
