/*
 * Names the hammer's settings in a CLASS list, while both methods pass straight on to
 * NotBuiltYet(). m_localTimeScale isn't in the list, so it starts from its default in the header
 * and not from a listed value.
 */
#include "world/ForgeHammerController.h"

CLASS(ForgeHammerController, DungeonPlaceableBehaviour, TracksPlayer, DeactivateOnEnemiesCleared, ForceLeft, ForceRight,
      FlashDurationBeforeAttack, AdditionalTrackingTime, DamageToEnemies, KnockbackForcePlayers, KnockbackForceEnemies,
      InitialDelay, MinTimeBetweenAttacks, MaxTimeBetweenAttacks, MinTimeToRestOnGround, MaxTimeToRestOnGround,
      DoScreenShake, ScreenShake, Hammer_Anim_In_Left, Hammer_Anim_Out_Left, Hammer_Anim_In_Right,
      Hammer_Anim_Out_Right, HitEffectAnimator, TargetAnimator, ShadowAnimator, DoGoopOnImpact, GoopToDo,
      DoesBulletsOnImpact, BulletScript, ShootPoint);

void ForgeHammerController::SetLocalTimeScale(float timeScale) { NotBuiltYet(); }
void ForgeHammerController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
