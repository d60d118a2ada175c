#pragma once

class Gun;

// Lets effects come at an even pace, however fast a gun fires.
namespace FireRate {
// Of the gun's first module.
float ShotsPerSecond(const Gun& gun);
// Each module of a volley that fires like a shotgun counts.
float PelletsPerSecond(const Gun& gun);
float ChancePerShot(float activationsPerSecond, float shotsPerSecond, float minimum);
}  // namespace FireRate
