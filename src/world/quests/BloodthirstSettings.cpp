/*
 * Names the fields of the settings for RECORD, in declared order.
 */
#include "world/quests/BloodthirstSettings.h"

#include "engine/Core.h"

RECORD(BloodthirstSettings, NumKillsForHealRequiredBase, NumKillsAddedPerHealthGained, NumKillsRequiredCap, Radius,
       DamagePerSecond, PercentAffected);
