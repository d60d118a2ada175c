/*
 * Registers the controller as a Component with its damage threshold, its two effects and its two
 * audio events.
 */
#include "combat/MimicGunController.h"

CLASS(MimicGunController, Component, DamageRequired, BecomeMimicVFX, UnbecomeMimicVfx, AcquisitionAudioEvent,
      RefillingAmmoAudioEvent);

void MimicGunController::Initialize(PlayerController* p, Gun* sourceGun) { NotBuiltYet(); }
void MimicGunController::ForceClearMimic(bool instant) { NotBuiltYet(); }
