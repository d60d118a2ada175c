/*
 * Registers the hunt's definition with its six data fields.
 */
#include "world/quests/MonsterHunt.h"

CLASS(MonsterHuntQuest, Object, QuestFlag, QuestIntroString, TargetStringKey, ValidTargetMonsterGuids,
      NumberKillsRequired, FlagsToSetUponReward);
