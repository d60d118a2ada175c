/*
 * Names to CLASS the fields that describe one hunt.
 */
#include "world/MonsterHuntQuest.h"

CLASS(MonsterHuntQuest, Object, QuestFlag, QuestIntroString, TargetStringKey, ValidTargetMonsterGuids,
      NumberKillsRequired, FlagsToSetUponReward);
