/*
 * Registers the values set per enemy; the shared Global constants stay out.
 */
#include "actors/BlackPhantomProperties.h"

RECORD(BlackPhantomProperties, BonusHealthPercentIncrease, BonusHealthFlatIncrease, MaxTotalHealth, CooldownMultiplier,
       MovementSpeedMultiplier, LocalTimeScaleMultiplier, BulletSpeedMultiplier, GradientScale, ContrastPower);
