#pragma once
#include <string_view>

class Gun;
class ProjectileModule;
class ProjectileModuleChargeProjectile;

// Posts the sound of a shot. In a hero's hand it is as loud as the gun weighs: small and quick ones below, big and slow
// ones above, and the heaviest shake the room. The level is that of a charged shot.
void SoundShot(Gun& gun, ProjectileModule& module, std::string_view event,
               const ProjectileModuleChargeProjectile* level = nullptr);

// In each frame: the tone that rises while a hero charges his gun, and lasts as long as he does.
void SoundCharge(Gun& gun);
