/*
 * Names TeleportProjModifier's base and its teleport settings to the CLASS macro.
 */
#include "combat/TeleportProjModifier.h"

CLASS(TeleportProjModifier, OrvikBehaviour, trigger, minAngleToTeleport, distToTeleport, type, behindTargetDistance,
      numTeleports, teleportPauseTime, leadAmount, teleportCooldown, teleportVfx);
