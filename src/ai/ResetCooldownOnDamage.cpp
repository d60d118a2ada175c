/*
 * Lists the five settings for the CLASS macro; no logic lives here.
 */
#include "ai/ResetCooldownOnDamage.h"

CLASS(ResetCooldownOnDamage, Object, Cooldown, AttackCooldown, GlobalCooldown, GroupCooldown, ResetCooldown);
