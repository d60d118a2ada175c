/*
 * Names the hook's prefab and four numbers for CLASS; sourceGameObject and FinishedCallback aren't
 * among them. All five methods hand over to NotBuiltYet().
 */
#include "items/GrappleModule.h"

CLASS(GrappleModule, Object, GrapplePrefab, GrappleSpeed, GrappleRetractSpeed, DamageToEnemies, EnemyKnockbackForce);

void GrappleModule::Trigger(PlayerController* user) { NotBuiltYet(); }
void GrappleModule::MarkDone() { NotBuiltYet(); }
void GrappleModule::ForceEndGrapple() { NotBuiltYet(); }
void GrappleModule::ForceEndGrappleImmediate() { NotBuiltYet(); }
void GrappleModule::ClearExtantGrapple() { NotBuiltYet(); }
