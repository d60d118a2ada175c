/*
 * Registers ShellCasing as a Component with all its public fields, from start position to audio
 * event.
 */
#include "world/ShellCasing.h"

CLASS(ShellCasing, Component, startPosition, heightVariance, amountToFall, angularVelocity, pushStrengthMultiplier,
      usesCustomTargetHeight, customTargetHeight, overallMultiplier, usesCustomVelocity, customVelocity,
      audioEventName);

void ShellCasing::Trigger() { NotBuiltYet(); }
