#include "world/quests/MonsterHuntQuest.h"

CLASS(MonsterHuntQuest, Object, QuestFlag, QuestIntroString, TargetStringKey, ValidTargetMonsterGuids,
      NumberKillsRequired, FlagsToSetUponReward);
