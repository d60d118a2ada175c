/*
 * Registers StatModifier with five of its fields and builds modifiers from stat, method and
 * amount, leaving all flags false.
 */
#include "actors/StatModifier.h"

CLASS(StatModifier, Object, statToBoost, modifyType, amount, isMeatBunBuff, endsWithFloor);

Ref<StatModifier> StatModifier::Create(PlayerStatsStatType targetStat, ModifyMethod method, float amount) {
    auto modifier = New<StatModifier>();
    modifier->statToBoost = targetStat;
    modifier->modifyType = method;
    modifier->amount = amount;
    return modifier;
}
