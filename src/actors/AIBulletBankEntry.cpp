/*
 * Hands the entry's settings to RECORD by field name; the three m_played flags are left out, being
 * state of the moment that AIBulletBank clears in every late update.
 */
#include "actors/AIBulletBankEntry.h"

RECORD(AIBulletBankEntry, Name, BulletObject, OverrideProjectile, ProjectileData, forceCanHitEnemies,
       suppressHitEffectsIfOffscreen, preloadCount, PlayAudio, AudioSwitch, AudioEvent, AudioLimitOncePerFrame,
       AudioLimitOncePerAttack, MuzzleFlashEffects, MuzzleLimitOncePerFrame, MuzzleInheritsTransformDirection,
       SpawnShells, ShellTransform, ShellPrefab, ShellForce, ShellForceVariance, DontRotateShell, ShellGroundOffset,
       ShellsLimitOncePerFrame, rampBullets, rampStartHeight, rampTime, conditionalMinDegFromNorth);
