#include "ai/TeleportBehavior.h"

CLASS(TeleportBehavior, BasicAttackBehavior, AttackableDuringAnimation, AvoidWalls, StayOnScreen, MinDistanceFromPlayer,
      MaxDistanceFromPlayer, GoneTime, OnlyTeleportIfPlayerUnreachable, teleportOutBulletScript, teleportInBulletScript,
      goneAttackBehavior, AllowCrossRoomTeleportation, teleportOutAnim, teleportInAnim, teleportRequiresTransparency,
      hasOutlinesDuringAnim, shadowSupport, shadowOutAnim, shadowInAnim, ManuallyDefineRoom, roomMin, roomMax);

void TeleportBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) { NotBuiltYet(); }
void TeleportBehavior::SetDeltaTime(float deltaTime) { NotBuiltYet(); }
void TeleportBehavior::Start() { NotBuiltYet(); }
void TeleportBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult TeleportBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult TeleportBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void TeleportBehavior::EndContinuousUpdate() { NotBuiltYet(); }
bool TeleportBehavior::UpdateEveryFrame() const { return NotBuiltYet(); }
bool TeleportBehavior::IsReady() { return NotBuiltYet(); }
