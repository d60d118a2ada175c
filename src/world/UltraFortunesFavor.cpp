#include "world/UltraFortunesFavor.h"

CLASS(UltraFortunesFavor, OrvikBehaviour, sparkOctantVFX, vfxOffset, bulletRadius, bulletSpeedModifier, beamRadius,
      goopRadius);

void UltraFortunesFavor::HitFromPoint(Vector2 point) { NotBuiltYet(); }
Vector2 UltraFortunesFavor::GetBeamNormal(Vector2 point) const { return NotBuiltYet(); }
