/*
 * Registers an attack behaviour with its two bullet scripts, fade and firing times, distances and
 * teleport animations. The four overrides all go straight to NotBuiltYet.
 */
#include "bosses/ZovoVidaziMergoBehavior.h"

CLASS(ZovoVidaziMergoBehavior, BasicAttackBehavior, shootBulletScript, wallBulletScript, darknessFadeTime, fireTime,
      fireMainMidTime, fireMainDist, fireMainDistVariance, fireWallMidTime, teleportOutAnim, teleportInAnim);

void ZovoVidaziMergoBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult ZovoVidaziMergoBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult ZovoVidaziMergoBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void ZovoVidaziMergoBehavior::EndContinuousUpdate() { NotBuiltYet(); }
