/*
 * Lists the settings of the hammer for the CLASS macro. The sprites of the beam come first, then
 * the animations for the start, middle and end of its sections and for its cap, and last the
 * numbers for tracking, damage, radii and rotation and the goop of its fire.
 */
#include "combat/HammerOfDawnController.h"

CLASS(HammerOfDawnController, OrvikBehaviour, BeamSections, BurstSprite, SectionStartAnimation, SectionAnimation,
      SectionEndAnimation, CapAnimation, CapEndAnimation, InitialImpactVFX, TrackingSpeed, InitialDamage,
      DamagePerSecond, OverlapRadius, DamageRadius, RotationSpeed, FireGoop, FireGoopRadius);

void HammerOfDawnController::AssignOwner(PlayerController* p, Projectile* beam) { NotBuiltYet(); }
bool HammerOfDawnController::HasExtantHammer(Projectile* p) { return NotBuiltYet(); }
void HammerOfDawnController::ClearPerLevelData() { NotBuiltYet(); }
void HammerOfDawnController::WhenStarted() { NotBuiltYet(); }
void HammerOfDawnController::EachFrame() { NotBuiltYet(); }
void HammerOfDawnController::EachFrameLate() { NotBuiltYet(); }
